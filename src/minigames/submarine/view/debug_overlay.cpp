// Figures for whoever tunes a mission.
#include <cstdio>

#include "graphics/debug_text.h"
#include "graphics/state.h"
#include "minigames/submarine/view/view.h"

namespace {

// The bottom line leaves exactly one line's height in a picture of 480: 464 + 16.
constexpr int LINE_HEIGHT = 16, BOTTOM_LINE = 464;

// The text is cut at 159 characters. The values must match the format's specifiers in number and
// type, since they go straight to `snprintf`.
void print(EngineContext& ctx, int x, int y, const char* format, auto... values) {
    char text[160];
    std::snprintf(text, sizeof text, format, values...);
    app_debug_text_out(x, y, text, ctx);
}

void print_position(const SubState& state, EngineContext& ctx) {
    const PsxVector &at = state.player.place, units = submarine_units(at);
    const auto& [pitch, heading, roll] = state.player.angles;
    const auto& [right, up, forward] = state.player.axes;
    print(ctx, 0, 0, "pos: (%i, %i, %i)  rot: (%i, %i, %i)  dir: (%i, %i, %i)", at.x, at.y, at.z, pitch, heading, roll,
          forward.x, forward.y, forward.z);
    // Adding half the map moves the origin from its middle to its edge, so the cell numbers count
    // up from 0 there.
    print(ctx, 0, LINE_HEIGHT, "up: (%i, %i, %i)  right: (%i, %i, %i)  grid pos: (x: %i, z: %i)", up.x, up.y, up.z,
          right.x, right.y, right.z, (units.x + SUB_HALF_MAP) / SUB_CELL_SIZE,
          (units.z + SUB_HALF_MAP) / SUB_CELL_SIZE);
    print(ctx, 450, BOTTOM_LINE, "cam offset: %i", state.camera.now.distance);
}

}  // namespace

void submarine_draw_debug_overlay(const SubState& state, EngineContext& ctx) {
    // While minimised the frame statistics aren't reset either, as this returns before the last
    // line.
    if (ctx.minimised) return;
    const SubDebugSwitches& show = state.debug;
    const auto& [pitch, heading, roll] = state.camera.rotation;
    if (show.frame_rate) print(ctx, 0, BOTTOM_LINE, "fps: %.2f", ctx.frames_per_second);
    if (show.position) print_position(state, ctx);
    // The position takes the two top lines, so the camera's rotation moves down to y = 32 when
    // both are shown.
    if (show.camera) print(ctx, 0, show.position ? 2 * LINE_HEIGHT : 0, "cam rot: (%i, %i, %i)", pitch, heading, roll);
    // Done even with all switches off, so the counts start afresh after each call that gets this
    // far.
    frame_stats_reset(ctx.gfx->frame_stats);
}
