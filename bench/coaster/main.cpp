// The roller coaster at 640 x 480: its busiest frame without the present, its memory, and what a pause costs.
#include <ctime>

#include "bench/drivers.h"
#include "bench/timing.h"
#include "graphics/draw.h"
#include "minigames/coaster/renderer.h"
#include "minigames/coaster/service.h"
#include "minigames/coaster/step.h"
#include "tests/minigames/coaster/marksman.h"
#include "tests/support/screen.h"

namespace {

// Every tenth step of a whole ride is timed; the slowest is answered.
Timing busiest_frame(EngineContext& ctx) {
    const CoasterRenderer renderer = coaster_renderer_create(ctx).value();
    Timing busiest = {};
    for (int step = 0; !coaster_is_over(coaster); step++) {
        const uint32_t buttons = marksman_buttons(coaster), now_ms = step * 1000 / COASTER_STEPS_PER_SECOND;
        const CoasterState before = coaster;
        const Timing timing = bench_time(step % 10 ? 1 : 5, [&] {
            coaster_step(coaster = before, buttons, now_ms);
            if (step % 10) return;
            gfx_clear_all(ctx);
            gfx_frame_pools_reset(ctx);
            gfx_begin_scene(RenderPass::Scene3d, ctx);
            coaster_draw(coaster, renderer, ctx);
            gfx_end_scene(ctx);
            bench_finish_pixels(ctx);
        });
        if (step % 10 == 0 && timing.median_ms > busiest.median_ms) busiest = timing;
    }
    return busiest;
}

// The clock is virtual, so only the work is left of each sixtieth of a second.
void measure_pause(TestScreen& screen) {
    constexpr int FRAMES = 300;
    coaster.paused = coaster.display_on = true;
    const std::clock_t start = std::clock();
    for (int frame = 0; frame < FRAMES; frame++) screen.module_frame(coaster_frame);
    const double seconds = double(std::clock() - start) / CLOCKS_PER_SEC;
    std::printf("a paused ride: %.1f %% of one core\n", 100 * seconds * COASTER_STEPS_PER_SECOND / FRAMES);
    coaster.paused = false;
}

}  // namespace

int main(int count, char** words) {
    TestScreen screen({.driver = bench_driver(count, words)});
    app_paths.disc_data_path = build_path("sample-game/data/");
    const double before = megabytes_in_use();
    coaster_begin(screen.ctx);
    if (!coaster.data) return 1;
    std::printf("the game's data: %.1f MB (goal: under 8)\n", megabytes_in_use() - before);
    measure_pause(screen);
    bench_print("the busiest frame (goal: under 8 ms)", busiest_frame(screen.ctx));
    coaster_end(screen.ctx);
}
