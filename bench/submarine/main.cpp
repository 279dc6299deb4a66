// The submarine at 640 x 480: its memory, a step, and frames without the present.
#include "bench/drivers.h"
#include "bench/timing.h"
#include "graphics/draw.h"
#include "minigames/submarine/view/view.h"
#include "minigames/visit.h"
#include "tests/minigames/submarine/dive.h"
#include "tests/support/screen.h"

namespace {

constexpr int FULLEST_MISSION = 4;

// Each run also steps the dive, so the frames show a hunt that moves on, and the figure includes a
// step.
Timing time_frames(Dive& dive, const SubBatches& batches, int count, EngineContext& ctx) {
    return bench_time(count, [&] {
        dive.step(1, pilot_buttons(dive.state));
        gfx_clear_all(ctx);
        gfx_frame_pools_reset(ctx);
        gfx_begin_scene(RenderPass::Scene3d, ctx);
        submarine_draw(dive.state, batches, ctx);
        gfx_end_scene(ctx);
        bench_finish_pixels(ctx);
    });
}

}  // namespace

int main(int count, char** words) {
    TestScreen screen({.driver = bench_driver(count, words)});
    app_paths.disc_data_path = build_path("sample-game/data/");
    // Read before the view, the archive and the batches are set up, so that the last line counts
    // them all.
    const double before = megabytes_in_use();
    submarine_view_setup(screen.ctx);
    if (!minigame_open_archive("sub.lgp", LGP_SUBMARINE)) return 1;
    const SubBatches batches = submarine_batches_create(screen.ctx).value();

    Dive dive(FULLEST_MISSION);
    // The same dive goes through all three measurements: the hunt is drawn after these 900 steps,
    // and the free look continues from the 300 frames after that. Changing one count changes what
    // the later ones measure.
    bench_print("a step (goal: under 0.2 ms)", bench_time(900, [&] { dive.step(1, pilot_buttons(dive.state)); }));
    bench_print("a frame of the hunt", time_frames(dive, batches, 300, screen.ctx));
    dive.press(BUTTON_PAGE_DOWN);
    bench_print("a frame in free look (goal: under 10 ms)", time_frames(dive, batches, 288, screen.ctx));
    std::printf("the module's memory: %.1f MB (goal: under 16)\n", megabytes_in_use() - before);
}
