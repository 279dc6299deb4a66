#include "field/picture/sprites.h"

#include "field/picture/display.h"
#include "graphics/batch.h"
#include "graphics/draw.h"
#include "state/save_vars.h"

namespace {

std::unique_ptr<SfxBatch> batch;
bool has_content = false;

}  // namespace

bool fld_marks_wanted() {
    uint8_t option = save_var(VAR_FIELD_POINTER);
    return (option == MARKS_ON && !fld.control_lock) || option & MARKS_ALWAYS;
}

void fld_sprite_batch_create(RsdLoadOptions options, EngineContext& ctx) {
    options.flags |= LOAD_KEEP_PALETTE_ORDER;
    batch = d3d_sfx_batch_create(BatchKind::TexturedQuad2d, options, fld_display.hand_texture, ctx);
}

void fld_sprite_batch_free() { batch.reset(); }

void fld_sprite_quad_write(const ScreenRect& quad) {
    if (d3d_sfx_batch_add_rect(quad, batch.get())) has_content = true;
}

void fld_sprite_batch_draw(EngineContext& ctx) {
    if (!has_content) return;
    gfx_set_render_state(STATE_BILINEAR, false, ctx);
    d3d_sfx_batch_draw(batch.get(), ctx);
}

void fld_sprite_batch_reset() {
    d3d_sfx_batch_reset(batch.get());
    has_content = false;
}
