#include "field/people/model_fx/splashes.h"

#include "engine/lgp.h"
#include "engine/log.h"
#include "graphics/batch.h"

namespace {

constexpr uint32_t SPLASH_COLOUR = 0x80FFFFFF;

std::array<std::unique_ptr<SfxBatch>, 4> batches;
size_t next_batch = 0;

}  // namespace

void fld_splash_batches_create(EngineContext& ctx) {
    RsdLoadOptions options = rsd_options_init_sprite(BlendMode::Half);
    options.file = file_in_archive(LGP_FIELD_MAPS);
    for (size_t i = 0; i < batches.size(); i++) {
        batches[i] = d3d_sfx_batch_create(BatchKind::TexturedQuad2d, options, eng_format("sibuki%zu.tim", i + 1), ctx);
    }
}

void fld_splash_batches_free() {
    batches = {};
    next_batch = 0;
}

void fld_splash_add(const FloatRect& area, float z) {
    ScreenRect splash = {.area = area, .uv = {0, 0, 1, 1}, .colour = SPLASH_COLOUR, .z = z};
    if (d3d_sfx_batch_add_rect(splash, batches[next_batch].get())) next_batch = (next_batch + 1) % batches.size();
}

void fld_splashes_draw(EngineContext& ctx) {
    for (const auto& batch : batches) d3d_sfx_batch_draw(batch.get(), ctx);
}
