// The effects at 640 x 480, without the present: a main pool full of sprites, the folders' loading, and every program's
// worst frame on six targets. Arguments other than the driver name the programs to run.
#include "arena/scene.h"
#include "bench/allocations.h"
#include "bench/drivers.h"
#include "bench/timing.h"
#include "effects/common/glitter.h"
#include "effects/kit/kit.h"
#include "effects/programs.h"
#include "graphics/draw.h"
#include "tests/effects/gallery/studio.h"

namespace {

constexpr int FRAMES = 200, LOADS = 5, NAMED = 5;

using Results = std::vector<std::pair<double, std::string>>;

// Sorts its own copy by time, the slowest first. The limit is the smaller of the two counts,
// because resizing a short list to five would add empty entries.
void print_slowest(const char* what, Results results) {
    std::ranges::sort(results, std::greater());
    results.resize(std::min<size_t>(results.size(), NAMED));
    for (const auto& [ms, name] : results) std::printf("%-34s %-28s %9.3f ms\n", what, name.c_str(), ms);
}

// Measures the same full pool twice, first as a whole frame and then as its logic alone. The
// difference is roughly what drawing costs.
void measure_full_pool(Studio& studio) {
    // The two remainders give 15 different looks in turn. For n = 7 they are 1 and 2, so the
    // arguments are 32 and 0x7880.
    const auto sprite = [](int n) {
        return Puff{.look = glitter_strip(32 * (n % 3), 0x7800 + 64 * (n % 5)),
                    .at = rand_in_box({2000, 400, 2000}) - Xyz(0, 800, 0),
                    .life = ENDLESS,
                    .playing = looping(8),
                    .scale = 8192,
                    .push = -500};
    };
    // Adds sprites until the pool refuses one.
    for (int n = 0; eff_task_add(sprite(n)); n++) continue;
    studio.view();
    studio.field.present = false;
    bench_print("a frame with a full pool of sprites (goal: 7 ms)", bench_time(FRAMES, [&] {
                    studio.field.frame();
                    bench_finish_pixels(studio.field.screen.ctx);
                }));

    size_t in_the_pool = 0;
    bench_print("... its logic (goal: 0.2 ms)", bench_time(FRAMES, [&] {
                    // Counted inside the pass, so the timer's own allocations stay out of the sum.
                    const size_t before = allocations;
                    btl_scene_resources_tick();
                    eff_tasks_run();
                    in_the_pool += allocations - before;
                }));
    const size_t before = allocations;
    studio.field.frame();
    std::printf("allocations: %zu in %d passes of the pool (goal: 0), %zu in a whole frame\n", in_the_pool, FRAMES,
                allocations - before);
    studio.reset();
}

void measure_loading() {
    Results results;
    for (const EffectProgram& program : eff_programs()) {
        if (!program.files) continue;
        const Timing timing = bench_time(LOADS, [&] {
            // Drops what the previous pass loaded, so that each pass loads anew. This is part of
            // the time.
            btl_effect_instances_clear();
            eff_files_load(*program.files);
        });
        results.emplace_back(timing.median_ms, program.name);
    }
    print_slowest("loading a folder (goal: 5 ms)", results);
}

// The least of two casts for each frame, so that the machine's other work doesn't count.
double worst_frame(const EffectProgram& program, Studio& studio) {
    // The program must have a gallery row of the same name; the row tells whom the effect is aimed
    // at.
    const GalleryRow& row = *std::ranges::find(gallery_rows(), program.name, &GalleryRow::name);
    const int kind = program.actions[0].kind;
    const bool by_foe = kind == COMMAND_ENEMY_ATTACK;
    // Both sides can cast, so the target depends on two answers. A foe aiming at its opponents and
    // a member not aiming at his both hit the members; the other two cases hit the enemy side.
    const RowMask targets = by_foe == (row.aimed == Aimed::AtOpponents) ? MEMBER_ROWS : ENEMY_SIDE;
    const Shot shot = {.cast = {targets, by_foe ? LONE_FOE : 1, kind, program.actions[0].ids[0]},
                       .several_results = kind == KIND_MAGIC_ON_SEVERAL};

    // The least time of each frame, by its number within the cast.
    std::map<int, double> times;
    studio.timed_frame = [&] {
        const double ms = bench_time(1, [&] {
                              studio.field.frame();
                              bench_finish_pixels(studio.field.screen.ctx);
                          }).worst_ms;
        // Only the first cast inserts; the second finds the entry and can lower it. Frames of 9
        // and then 6 ms leave 6, so a single hiccup doesn't become the worst frame.
        double& least = times.try_emplace(studio.now, ms).first->second;
        least = std::min(least, ms);
    };
    for (int cast = 0; cast < 2; cast++) {
        studio.cast(shot, row);
        studio.reset();
    }
    // The callback refers to this function's locals and must not outlive them.
    studio.timed_frame = nullptr;
    return std::ranges::max_element(times, {}, &std::pair<const int, double>::second)->second;
}

}  // namespace

int main(int count, char** words) {
    std::set<std::string> wishes(words + 1, words + count);
    const DriverType driver = bench_driver(count, words);
    // Without this, "software" alone would count as a wish for a program of that name, and none
    // would run. An empty set means all of them.
    for (const char* not_a_program : {"software", "opengl"}) wishes.erase(not_a_program);
    const auto setup_for = [&](const GalleryRow& row) {
        BattlefieldSetup setup = studio_setup();
        setup.mode = GRAPHICS_MODE_HIGH;
        setup.driver = driver;
        if (row.set_up) row.set_up(setup);
        return setup;
    };
    {
        // This studio lives only in the block, so it is gone before the programs get theirs.
        Studio studio(setup_for({}));
        measure_full_pool(studio);
        measure_loading();
    }

    Results results;
    for (const EffectProgram& program : eff_programs()) {
        // A program without actions has nothing to cast, and worst_frame reads the first one.
        if (program.actions.empty() || (!wishes.empty() && !wishes.contains(program.name))) continue;
        // Each program gets a studio of its own, because its row may change the setup.
        Studio studio(setup_for(*std::ranges::find(gallery_rows(), program.name, &GalleryRow::name)));
        results.emplace_back(worst_frame(program, studio), program.name);
    }
    print_slowest(driver == DriverType::Software ? "the worst frame (goal: 66 ms)" : "the worst frame (goal: 15 ms)",
                  results);
}
