// The zandrel race at 640 x 480: its begin, and a frame with all six birds in view, without the present.
#include "bench/drivers.h"
#include "bench/timing.h"
#include "graphics/draw.h"
#include "minigames/zandrel/service.h"
#include "minigames/zandrel/view/view.h"
#include "tests/minigames/zandrel/races.h"
#include "tests/support/screen.h"

int main(int count, char** words) {
    TestScreen screen({.driver = bench_driver(count, words)});
    EngineContext& ctx = screen.ctx;
    zan_set_layout(false, GRAPHICS_MODE_HIGH);
    ZanState race = sample_race(lent_bird_entry(), 1);

    const double before = megabytes_in_use();
    // A single run, so median and worst are the same number, and the memory printed next is that
    // of one begin.
    bench_print("begin (goal: under 500 ms)", bench_time(1, [&] { zan_begin(ctx); }));
    std::printf("the race's data: %.1f MB (goal: under 48)\n", megabytes_in_use() - before);

    // Loaded after the memory is printed, so the view is not part of that figure.
    ZanView view = zan_view_load(race, ctx).value();
    while (!race.race_started()) step(race);
    // The race is stepped up to its start and not during the timing, so the runs draw the birds at
    // the start.
    bench_print("a frame at the start (goal: under 12 ms)", bench_time(100, [&] {
                    gfx_clear_all(ctx);
                    zan_draw_frame(race, view, ctx);
                    bench_finish_pixels(ctx);
                }));
    zan_end(ctx);
}
