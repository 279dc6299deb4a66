#include "arena/files/meshes.h"

#include "arena/files/lmd.h"
#include "arena/files/parts.h"
#include "graphics/state.h"
#include "model/render_flags.h"

namespace {

constexpr int SHADOW_RIM_ALPHA = 96;

}  // namespace

std::unique_ptr<RsdModel> b3d_mesh_file_load(bool flat_shading, bool instanced, BlendMode blend_mode,
                                             std::string_view name) {
    const std::optional<LmdMesh> mesh = b3d_lmd_parse(file_load_whole(b3d_battle_path(name)).value_or(Bytes{}));
    if (!mesh) {
        b3d_log_unusable(name);
        return nullptr;
    }
    RsdLoadOptions options = rsd_options_init();
    options.flags |= LOAD_VERTEX_LIGHTING;
    options.blend_mode = blend_mode;
    options.matrix_count = instanced;
    options.matrix_mode = InstanceMatrixMode::Own;
    return b3d_part_model_load(b3d_lmd_build(*mesh, nullptr, flat_shading), {}, options);
}

// The software driver blends by alpha only what is flat.
std::unique_ptr<RsdModel> b3d_shadow_load(bool instanced) {
    const bool software = eng_context_get()->driver_type == DriverType::Software;
    auto shadow = b3d_mesh_file_load(software, instanced, BlendMode::Half, "KAGE.DAT");
    if (!shadow) return nullptr;
    d3d_mesh_group_vertices_apply(
        [](int index, Vertex& vertex) { vertex.colour = colour_with_alpha(COLOUR_BLACK, b3d_shadow_alpha(index)); },
        shadow->drawable.get());
    if (software) gfx_rsd_set_flags(RENDER_VERTEX_ALPHA, shadow.get());
    return shadow;
}

int b3d_shadow_alpha(int vertex) {
    const bool can_shade = eng_context_get()->gfx->render_caps & RENDER_CAPS_GOURAUD_ALPHA;
    return can_shade && vertex == SHADOW_CENTRE_VERTEX ? 255 : SHADOW_RIM_ALPHA;
}
