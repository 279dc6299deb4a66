// Every sound effect of the game, in the order of their ids. An id that several users share has one row.
#include "sample/content/sound/sound_effects.h"

#include "sample/content/sound/families.h"

namespace sample {

std::vector<SoundEffect> sound_effects() {
    using namespace sfx;
    // clang-format off
    return {
        {1, {{0, 84, 0.09}}},  // cursor
        {2, run({79, 86}, 0.06, 0.3, SOFT)},  // accepted, ready
        {3, run({52, 51}, 0.09, 0.2, HARP, 0.3)},  // refused
        {4, run({79, 72}, 0.05, 0.16, SOFT)},  // cancel
        {10, splash(58, 0.8)},  // something leaps out of water
        {41, run({76, 72, 69, 64, 60, 57}, 0.05, 0.3, WOOD, 0.18)},  // away from the battle
        {43, run({48, 55, 60, 63, 67, 70, 72, 75, 79, 82, 84, 87, 91}, 0.055, 0.7, HARP, 0.15)},  // swirl
        {44, run({88, 93}, 0.02, 0.07, BELL, 0.16)},  // money is counted
        {45, {{0, 81, 0.04, WOOD, 0.18}}},  // points are counted
        {54, {{0, 62, 0.05, WOOD, 0.2}, {0.08, 50, 0.14, WOOD, 0.3}}},  // a door's latch
        {59, chime(76, 0.3)},  // pause
        {142, splash(46, 1.4)},  // a fountain bursts
        {152, boom(44, 0.9) + later(0.15, louder(0.5, crackle(76, 0.9)))},  // a firework
        {208, run({72, 79, 84}, 0.09, 0.7, BELL)},  // saved, loaded
        {263, run({72, 76, 79, 84, 88}, 0.05, 0.5, SOFT, 0.18)},  // an item is used
        {264, run({69, 73, 76, 81, 85}, 0.05, 0.5, BELL, 0.16)},  // a spell is used
        {375, rattle_loop(47, 1)},  // wheels on rails
        {384, run({67, 72, 76, 79, 76, 84}, 0.09, 0.6, HARP)},  // a new level
        {447, run({64, 76}, 0.04, 0.14, WOOD)},  // equipment is moved
        {451, run({83, 88, 95}, 0.06, 0.3, BELL, 0.16)},  // coins
        {467, run({60, 67, 72}, 0.04, 0.2, WOOD)},  // the reels start
        {481, run({81, 85, 88, 93}, 0.07, 0.6, BELL, 0.17)},  // something is learned
        {483, {{0, 57, 0.12, WOOD, 0.35}}},  // a reel stops
        {555, hum_loop(57, 0.5)},  // a beam
    };
    // clang-format on
}

}  // namespace sample
