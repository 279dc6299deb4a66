// A script frame at its fullest: 64 entities that each run eight instructions. It should take under 20 microseconds
// and allocate nothing.
#include "bench/allocations.h"
#include "bench/timing.h"
#include "field/script/script.h"
#include "field/script/script_block.h"
#include "sample/formats/field_script.h"

namespace {

constexpr int FRAMES = 10;

// Six instructions of its own, and two of the script that the entity before it calls.
sample::ScriptEntity busy_entity(int number) {
    using namespace sample;
    Script round;
    round.set_u8(temp(number), 7);
    round.raw({0x86, 0x25, 2 * number + 32, number, 0});  // adds it to a saved word
    round.if_u8(temp(number), EQUALS, 7, Script().raw({0x10, 1}));
    round.call_entity((number + 1) % FIELD_MAX_ENTITIES, 3, 1);
    return {.base = Script().loop(round), .scripts = {{1, Script().inc_u8_sat(temp(128 + number))}}};
}

}  // namespace

int main() {
    sample::ScriptBlock scripts;
    for (int number = 0; number < FIELD_MAX_ENTITIES; number++) scripts.entities.push_back(busy_entity(number));
    const sample::Bytes block = sample::encode_scripts(scripts);
    fld_script_block = block;
    fld_script_start();

    size_t allocated = 0;
    Timing timing = bench_time(5000, [&] {
        size_t before = allocations;
        for (int frame = 0; frame < FRAMES; frame++) fld_script_frame();
        allocated += allocations - before;
    });
    bench_print("10 script frames of 64 x 8 instructions (limit 0.2 ms)", timing);
    std::printf("allocations: %zu\n", allocated);
    return allocated != 0;
}
