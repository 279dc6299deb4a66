// Condor Pass at 640 x 480: its begin, its memory, and a frame with 40 units without the present.
#include "bench/drivers.h"
#include "bench/timing.h"
#include "engine/lgp.h"
#include "graphics/draw.h"
#include "minigames/condor/round.h"
#include "minigames/condor/service.h"
#include "minigames/condor/units.h"
#include "minigames/condor/view/view.h"
#include "tests/support/screen.h"

namespace {

// Twenty of each side, wherever the view has room for them.
void crowd_the_view(CondorState& state) {
    // Sets the state up directly, without playing through the preparations.
    state.visit.preparing = false;
    state.screen = CondorScreen::Map;
    state.view = {128, 420};
    // Tries a grid of 9 rows and 58 columns, and counts only the places where a unit was really
    // made. The first twenty successes go to the player with kinds 1 to 8 in turn; from then on
    // the enemy gets kinds 17 to 19, starting with 19 because 20 % 3 is 2.
    for (int y = 440, count = 0; y < 640; y += 23)
        for (int x = 150; x < 440; x += 5)
            count += condor_unit_spawn(state, count < 20 ? CONDOR_PLAYER_SLOTS : CONDOR_ENEMY_SLOTS,
                                       {count < 20 ? 1 + count % 8 : 17 + count % 3, {x, y}}) != nullptr;
}

}  // namespace

int main(int count, char** words) {
    TestScreen screen({.driver = bench_driver(count, words)});
    EngineContext& ctx = screen.ctx;
    if (!lgp_open(build_path("sample-game/data/minigame/condor.lgp"), LGP_CONDOR)) return 1;
    condor_set_display_mode(false, GRAPHICS_MODE_HIGH);
    // Read after the archive is opened, so what the open archive itself keeps isn't counted as the
    // game's data.
    const double before = megabytes_in_use();
    bench_print("begin (goal: under 300 ms)", bench_time(1, [&] { condor_begin(ctx); }));
    if (!condor.data) return 1;
    std::printf("the game's data: %.1f MB (goal: under 32)\n", megabytes_in_use() - before);

    crowd_the_view(condor);
    std::printf("units: %d\n", condor.player_count + condor.enemy_count);
    // Made once and outside the timing; all the frames draw with the same view.
    CondorView view = condor_view_create(*condor.data, condor_display_for(false, GRAPHICS_MODE_HIGH), ctx).value();
    bench_print("a frame (goal: under 8 ms)", bench_time(200, [&] {
                    // Each frame steps a fresh copy, so all 200 start from the same crowd and no
                    // battle thins it out. The copying is part of the time.
                    CondorState state = condor;
                    condor_step(state, {});
                    gfx_clear_all(ctx);
                    gfx_frame_pools_reset(ctx);
                    gfx_begin_scene(RenderPass::Scene3d, ctx);
                    condor_render_frame(state, view, ctx);
                    gfx_end_scene(ctx);
                    bench_finish_pixels(ctx);
                }));
    condor_end(ctx);
}
