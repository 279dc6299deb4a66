// The battlefield at 640 x 480 with three members and six monsters: loading it all, and a frame without the present.
// It reads the sample game in the build folder.
#include "bench/drivers.h"
#include "bench/timing.h"
#include "graphics/draw.h"
#include "tests/arena/fixture/battlefield.h"

namespace {

constexpr int WARM_UP_FRAMES = 60, LOADS = 20, FRAMES = 300;

void measure(const std::string& name, int stage, DriverType driver) {
    const BattlefieldSetup setup = {
        .driver = driver,
        .stage = stage,
        .foes = {{2, -1600}, {3, 0}, {2, 1600}, {3, -1600, -3200}, {4, 0, -3200}, {3, 1600, -3200}}};
    Battlefield field(setup);
    bench_print(("load " + name + " (goal: 100 ms)").c_str(), bench_time(LOADS, [&] { field.load(setup); }));

    field.frames(WARM_UP_FRAMES);
    field.screen.save("bench_arena_" + std::to_string(stage));
    field.present = false;
    bench_print(("a frame of " + name + " (goal: 8 ms)").c_str(), bench_time(FRAMES, [&] {
                    field.frame();
                    bench_finish_pixels(field.screen.ctx);
                }));
}

}  // namespace

int main(int count, char** words) {
    measure("the clearing", 1, bench_driver(count, words));
    measure("the moor", 58, bench_driver(count, words));
}
