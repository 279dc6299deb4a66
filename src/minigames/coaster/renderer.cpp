/*
 * Creates a ride's batches and puts them on the screen. For each picture the scene and the flat
 * parts first fill the batches from the state, and then a flush draws them in a fixed order. That
 * order, not the order of filling, decides which batch comes over another. Creation succeeds as a
 * whole or not at all, so drawing needn't check for an absent batch.
 */
#include "minigames/coaster/renderer.h"

#include "graphics/draw.h"
#include "minigames/visit.h"

namespace {

void draw_pair(const CoasterBatchPair& pair, EngineContext& ctx) {
    d3d_sfx_batch_draw(pair.projected.get(), ctx);
    gfx_draw_batch_drawable(pair.clipped.get(), ctx);
}

// The translucent triangles and the beams add to what is behind them, so the opaque ones must be
// there first. The gauge comes before its frame, and the fade comes last so that it darkens
// everything else.
void coaster_renderer_flush(const CoasterRenderer& renderer, EngineContext& ctx) {
    draw_pair(renderer.opaque, ctx);
    gfx_set_render_pass(RenderPass::Overlay2d, ctx);
    draw_pair(renderer.translucent, ctx);
    for (const CoasterBatch& beam : renderer.beams) d3d_sfx_batch_draw(beam.get(), ctx);

    gfx_set_render_pass(RenderPass::Scene3d, ctx);
    draw_pair(renderer.track, ctx);
    for (const CoasterBatch* batch :
         {&renderer.sight, &renderer.gauge, &renderer.gauge_frame, &renderer.label, &renderer.score, &renderer.pause})
        d3d_sfx_batch_draw(batch->get(), ctx);

    gfx_set_render_pass(RenderPass::Overlay2d, ctx);
    d3d_sfx_batch_draw(renderer.fade.get(), ctx);
}

}  // namespace

// All keep the usual winding: with BATCH_FORWARD_WINDING the upright rectangles would face away, and be culled.
std::optional<CoasterRenderer> coaster_renderer_create(EngineContext& ctx) {
    using enum BatchKind;
    using enum BlendMode;
    // Just the first failure is kept for the report. The other batches are still tried, and those
    // made are released with the local renderer.
    std::optional<std::string> missing;
    auto batch = [&](BatchKind kind, BlendMode blend_mode, const std::string& picture = "", uint32_t flags = 0) {
        const RsdLoadOptions options = minigame_batch_options(LGP_COASTER, blend_mode, flags);
        CoasterBatch made = d3d_sfx_batch_create(kind, options, picture + ".tim", ctx);
        if (!made && !missing) missing = picture + ".tex";
        return made;
    };
    auto sprite = [&](const std::string& picture) { return batch(TexturedQuad2d, None, picture, RENDER_BLIT_SCALED); };

    CoasterRenderer renderer;
    renderer.score = sprite("score");
    renderer.label = sprite("co1");
    renderer.gauge = batch(GouraudQuad2d, None);
    renderer.gauge_frame = sprite("waku2");
    renderer.pause = sprite("pause");
    renderer.opaque = {batch(GouraudTriangle2d, None), batch(GouraudTriangle3d, None)};
    renderer.translucent = {batch(GouraudTriangle2d, Add), batch(GouraudTriangle3d, Add)};
    renderer.track = {batch(TexturedQuad2d, None, "rail"), batch(TexturedQuad3d, None, "rail")};
    renderer.sight = sprite("sight");
    // The pictures are numbered from 1, so beam_picture 0 shows "beam1".
    for (size_t i = 0; i < renderer.beams.size(); i++)
        renderer.beams[i] = batch(TexturedQuad2d, Add, "beam" + std::to_string(i + 1));
    renderer.fade = batch(FlatQuad2d, Half, "", RENDER_VERTEX_ALPHA);
    if (!missing) return renderer;
    minigame_report_file(*missing);
    return {};
}

void coaster_draw(const CoasterState& state, const CoasterRenderer& renderer, EngineContext& ctx) {
    // With the display off nothing is queued or drawn, and the frame keeps its cleared background.
    if (!state.display_on) return;
    if (state.paused) {
        coaster_draw_pause_overlay(state, renderer);
    } else {
        coaster_draw_scene(state, renderer);
        coaster_draw_hud(state, renderer);
    }
    coaster_renderer_flush(renderer, ctx);
}
