/*
 * Builds the set of batches a mission is drawn with, and hands over either the whole set or
 * nothing. Untextured batches come from `plain`, some passed on through `two_sided`; textured ones
 * come from `sheet`, which loads five pictures for each use. A picture that fails to load doesn't
 * stop the work: its name is kept in `missing`, the remaining batches are still created, and the
 * result is decided at the end.
 */
#include "minigames/submarine/view/batches.h"

#include "minigames/visit.h"

namespace {

using enum BatchKind;
using enum BlendMode;

SubBatch plain(BatchKind kind, BlendMode blend_mode, EngineContext& ctx) {
    RsdLoadOptions options = minigame_batch_options(LGP_SUBMARINE, blend_mode);
    // Shapes of fewer than four vertices, such as the triangles and lines, get the winding flag;
    // quads keep the options as they came.
    if (d3d_sfx_kind_shape(kind).vertices < 4) options.batch_flags |= BATCH_FORWARD_WINDING;
    return d3d_sfx_batch_create(kind, options, "", ctx);
}

// For the OpenGL driver, which takes this from a batch's state only.
SubBatch two_sided(SubBatch batch) {
    // A batch that wasn't created passes through as null.
    if (batch) batch->drawable->own_state(0)->set(STATE_NO_CULLING, true);
    return batch;
}

}  // namespace

std::optional<SubBatches> submarine_batches_create(EngineContext& ctx) {
    std::optional<std::string> missing;
    auto sheet = [&](const std::string& name, BatchKind kind, BlendMode blend_mode) {
        RsdLoadOptions options = minigame_batch_options(LGP_SUBMARINE, blend_mode, RENDER_BLIT);
        if (kind == TexturedQuad2d) options.flags |= LOAD_KEEP_PALETTE_ORDER;
        auto page = [&](const char* letter) {
            // For "hud" this asks for hud.tim, then huda.tim to hudd.tim. Braces evaluate left to
            // right, so `missing` keeps the earliest failure in that order.
            SubBatch batch = d3d_sfx_batch_create(kind, options, name + letter + ".tim", ctx);
            if (!batch && !missing) missing = name + letter + ".tex";
            return batch;
        };
        return SubSheet{page(""), {page("a"), page("b"), page("c"), page("d")}};
    };

    SubBatches batches = {.seabed = plain(GouraudTriangle2d, None, ctx),
                          .seabed_clipped = plain(GouraudTriangle3d, None, ctx),
                          .lines = plain(FlatLine, None, ctx),
                          .craft = plain(GouraudTriangle2d, None, ctx),
                          .mines = plain(GouraudTriangle2d, Half, ctx),
                          .columns = two_sided(plain(GouraudTriangle2d, Half, ctx)),
                          .trails = two_sided(plain(GouraudQuad2d, Half, ctx)),
                          .hud_added = sheet("hud", TexturedQuad2d, Add),
                          .hud_solid = sheet("hud", TexturedQuad2d, None),
                          .hud_tinted = sheet("hud", GouraudTexturedQuad2d, Add),
                          .text_added = sheet("text", TexturedQuad2d, Add),
                          .text_solid = sheet("text", TexturedQuad2d, None),
                          .hull_bar = plain(GouraudQuad2d, Add, ctx),
                          .tint = plain(FlatQuad2d, Half, ctx)};
    if (!missing) return batches;
    // Just the first missing picture is reported. The batches already made are freed with
    // `batches` on return.
    minigame_report_file(*missing);
    return {};
}
