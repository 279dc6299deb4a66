/*
 * Hands out load options seeded from process-wide settings, and loads textures either through an
 * installed converter or from a file. Each options object carries copies, so a change to the
 * default flags or the build mode reaches only options created afterwards, while the converter is
 * looked up at every texture load.
 */
#include "graphics/load_options.h"

#include "engine/log.h"
#include "graphics/texture.h"

namespace {

bool build_mode = true;
uint32_t default_flags = LOAD_KEEP_BLACK;
RsdTextureConverter texture_converter = nullptr;

}  // namespace

RsdLoadOptions rsd_options_init() {
    RsdLoadOptions options;
    options.flags = default_flags;
    options.build_mode = build_mode;
    return options;
}

// The default flags are not copied here, so rsd_default_flags_set has no effect on these options.
RsdLoadOptions rsd_options_init_sprite(BlendMode blend_mode) {
    RsdLoadOptions options;
    options.build_mode = build_mode;
    options.matrix_mode = InstanceMatrixMode::None;
    options.matrix_count = 1;
    options.group_record_flags = GROUP_RECORDS_VERTICES;
    options.blend_mode = blend_mode;
    return options;
}

bool rsd_build_mode_get() { return build_mode; }
void rsd_build_mode_set(bool on) { build_mode = on; }
uint32_t rsd_default_flags_get() { return default_flags; }
void rsd_default_flags_set(uint32_t flags) { default_flags = flags; }
void rsd_texture_converter_set(RsdTextureConverter converter) { texture_converter = converter; }

RsdTextureResult rsd_load_texture(const RsdLoadOptions& options, std::string_view name) {
    // The converter's result goes back unchanged, so a failure there gets no log line here.
    if (options.build_mode && texture_converter) return texture_converter(options, name);

    std::string path = options.flags & LOAD_NAMES_AS_GIVEN ? std::string(name) : file_name_with_ext("TEX", name);
    RsdTextureResult result;
    result.set = d3d_texset_load(options.file, path);
    if (!result.set) eng_log("ERROR: COULD NOT LOAD TEXTURE DATA FILE %s\n", std::string(name).c_str());
    return result;
}
