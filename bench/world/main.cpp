// The world map at 640 x 480: its set-up, a frame from the airship over the island without the present, and the memory
// that a hundred visits leave behind.
#include <malloc.h>

#include "bench/drivers.h"
#include "bench/timing.h"
#include "engine/input.h"
#include "engine/lgp.h"
#include "graphics/draw.h"
#include "graphics/load_options.h"
#include "sample/content/world/places.h"
#include "state/save_vars.h"
#include "state/world_words.h"
#include "tests/support/screen.h"
#include "world/entities/boarding.h"
#include "world/entities/pool.h"
#include "world/service.h"

namespace {

constexpr int WARM_UP_FRAMES = 60, RUNS = 500, VISITS = 100;

// Sets the entry anew for each visit, before wm_begin, and draws one frame, so a visit's time
// includes its first picture.
void begin_visit(EngineContext& ctx) {
    wm_entry = {WM_FROM_FIELD, sample::world::ENTRY_VILLAGE};
    wm_begin(ctx);
    wm_frame(ctx);
}

void measure_flight(TestScreen& screen) {
    auto frame = [&] {
        wm_frame(screen.ctx);
        bench_finish_pixels(screen.ctx);
    };
    begin_visit(screen.ctx);
    wm_entity_find(MODEL_AIRSHIP);
    wm_board();
    // These frames pass untimed, so that the boarding and the first frames after it stay out of
    // the figure.
    for (int i = 0; i < WARM_UP_FRAMES; i++) frame();
    bench_print("a frame from the airship (goal: 6 ms)", bench_time(RUNS, frame));
    // The timed frames are not presented. One present after them, outside the timing, comes before
    // the picture is saved.
    gfx_present(screen.ctx);
    screen.save("bench_world");
    wm_end(screen.ctx);
}

void measure_visits(EngineContext& ctx) {
    // Signed, because memory in use can also shrink between two readings; the sign is printed too.
    const auto in_use = [] { return static_cast<long>(mallinfo2().uordblks + mallinfo2().hblkhd); };
    const long before = in_use();
    // Every begin has its end within the run, so what is still in use after the last run was left
    // behind by the visits.
    const Timing timing = bench_time(VISITS, [&] {
        begin_visit(ctx);
        wm_end(ctx);
    });
    bench_print("a set-up with its first frame (goal: 100 ms)", timing);
    std::printf("memory after %d visits: %+ld KB\n", VISITS, (in_use() - before) / 1024);
}

}  // namespace

int main(int count, char** words) {
    TestScreen screen({.driver = bench_driver(count, words)});  // on the virtual clock, so the waits take no time
    app_paths.data_path = build_path("sample-game/data/");
    lgp_open(app_paths.data_path + "wm/world_us.lgp", LGP_WORLD);
    rsd_build_mode_set(false);
    input_start(screen.ctx);
    save_var_set(VAR_STORY_PROGRESS, sample::world::CHAPTER_WINGS);
    // The flight comes first, so whatever the first visit allocates and keeps is already in use
    // when measure_visits takes its starting value.
    measure_flight(screen);
    measure_visits(screen.ctx);
    input_stop();
}
