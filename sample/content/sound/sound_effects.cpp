// Every sound effect of the game, in the order of their ids. An id that several users share has one row.
#include "sample/content/sound/sound_effects.h"

#include "sample/content/sound/families.h"

namespace sample {

std::vector<SoundEffect> sound_effects() {
    using namespace sfx;
    // The champions of a summon strike like the party, but ask for numbers of their own.
    const Notes blade = slash(62, 0.25), club = thud(48, 0.28) + louder(0.5, knock(60, 0.08)),
                bell = chime(79, 0.6) + louder(0.5, thud(52, 0.15));
    // clang-format off
    return {
        {1, {{0, 84, 0.09, SOFT, 0.65}}},  // cursor
        {2, run({79, 86}, 0.06, 0.3, SOFT, 0.28)},  // accepted, ready
        {3, run({52, 51}, 0.09, 0.2, HARP, 0.4)},  // refused
        {4, run({79, 72}, 0.05, 0.16, SOFT, 0.35)},  // cancel
        {5, louder(0.8, whoosh(70, 0.22))},  // a blow misses
        {7, bubbles(50, 0.8)},  // hooves or claws in mud
        {10, whoosh(56, 0.9) + louder(0.7, crackle(70, 1.4))},  // something leaps up: a pillar of fire, a fish
        {11, boom(38, 1.3) + quake(33, 1.6)},  // thunder
        {13, rise(57, 0.8) + later(0.45, louder(0.6, chime(81, 0.6)))},  // a spell is gathered
        {15, boom(42, 0.7)},  // a shot bursts
        {20, pop(62, 0.25)},  // something thrown lands
        {22, wilt(66, 0.6) + louder(0.6, hiss(76, 0.8))},  // a monster fades away
        {24, pop(62, 0.25) + louder(0.6, shatter(94, 0.6))},  // a balloon bursts, or a star of frost
        {36, rise(45, 1.1) + louder(0.6, quake(34, 1.1)) + later(0.7, clang(76, 0.7))},  // a limit is gathered
        {37, splash(62, 0.9)},  // a ford
        {38, louder(0.6, hiss(62, 2.2)) + later(0.2, fanfare(72, 1.2))},  // a crowd at the start
        {41, run({76, 72, 69, 64, 60, 57}, 0.05, 0.3, WOOD, 0.18)},  // away from the battle
        {43, run({48, 55, 60, 63, 67, 70, 72, 75, 79, 82, 84, 87, 91}, 0.055, 0.7, HARP, 0.15)},  // swirl
        {44, run({88, 93}, 0.02, 0.07, BELL, 0.5)},  // money is counted
        {45, {{0, 81, 0.05, WOOD, 0.9}}},  // points are counted
        {54, {{0, 62, 0.05, WOOD, 0.35}, {0.08, 50, 0.14, WOOD, 0.5}}},  // a door's latch
        {59, louder(1.4, chime(76, 0.3))},  // pause
        {118, sparkle(81, 0.5)},  // a star is caught
        {132, run({60, 62, 64, 65, 67, 69}, 0.04, 0.06, WOOD, 0.45)},  // cards are turned
        {133, fall(76, 0.45)},  // something drops: an owl, a weight
        {142, louder(0.7, boom(44, 1.2)) + louder(0.7, hiss(62, 2.2))},  // a fountain bursts, or a ball of fire
        {144, cry(84, 0.15) + later(0.2, cry(88, 0.2))},  // a small bird
        {151, whoosh(55, 1.6)},  // a gust
        {152, louder(0.7, boom(44, 0.9)) + later(0.15, louder(0.5, crackle(76, 0.9)))},  // a firework
        {180, blade},  // a blade hits; each of these four is followed by its critical hit
        {181, slash(58, 0.35) + later(0.05, clang(84, 0.4))},
        {182, club},  // something blunt hits
        {183, thud(43, 0.4) + louder(0.7, boom(46, 0.45))},
        {184, knock(67, 0.1) + louder(0.7, thud(55, 0.16))},  // a point hits
        {185, knock(72, 0.1) + thud(48, 0.3) + louder(0.6, shatter(84, 0.3))},
        {186, bell},  // a bell hits
        {187, chime(72, 0.9) + clang(84, 0.6) + louder(0.6, thud(46, 0.25))},
        {191, shatter(76, 0.9)},  // glass breaks
        {197, run({91, 96, 93, 98, 96}, 0.09, 0.12, SOFT, 0.12)},  // a lark
        {203, rattle_loop(40, 1.2)},  // a rope bridge creaks
        {208, run({72, 79, 84}, 0.09, 0.7, BELL)},  // saved, loaded
        {222, run({81, 76, 81, 76}, 0.09, 0.16, BELL, 0.4)},  // the enemy is near the mill
        {225, thud(52, 0.18)},  // a blow lands in the pass
        {226, slash(66, 0.2)},  // a defender strikes
        {227, louder(0.6, whoosh(52, 0.2)) + later(0.12, thud(43, 0.25))},  // a club
        {228, Notes{{0, 55, 0.18, HARP, 0.25}} + louder(0.4, whoosh(82, 0.15))},  // an arrow
        {230, quake(36, 1.6) + knock(50, 0.1)},  // three stones roll
        {231, knock(55, 0.1) + louder(0.6, whoosh(62, 0.5))},  // a sling lets go
        {232, slash(76, 0.15) + louder(0.4, cry(72, 0.2))},  // claws
        {243, louder(0.7, quake(41, 1.2)) + knock(55, 0.1)},  // a stone rolls
        {263, run({72, 76, 79, 84, 88}, 0.05, 0.5, SOFT, 0.18)},  // an item is used
        {264, run({69, 73, 76, 81, 85}, 0.05, 0.5, BELL, 0.16)},  // a spell is used
        {268, crackle(84, 0.35) + louder(0.7, boom(48, 0.5))},  // a flash
        {271, pop(74, 0.18) + louder(0.6, hiss(76, 0.25))},  // paper tears
        {363, pop(55, 0.18) + louder(0.6, cry(45, 0.2))},  // a frog's blow
        {364, pop(50, 0.25) + later(0.08, pop(57, 0.2)) + louder(0.7, cry(43, 0.35))},  // a frog's critical hit
        {375, louder(1.3, rattle_loop(47, 1))},  // wheels on rails
        {381, splash(58, 1)},  // a deep ford
        {384, run({67, 72, 76, 79, 76, 84}, 0.09, 0.6, HARP)},  // a new level
        // the party runs off
        {389, run({50, 55, 50, 55, 51, 56, 52, 57}, 0.085, 0.08, WOOD, 0.24) + later(0.3, louder(0.5, whoosh(62, 0.5)))},
        {396, hiss(70, 2.2) + later(1.3, whoosh(56, 0.9))},  // a gust on the course, and steam in a fight
        {405, louder(0.7, ping(86, 1.5))},  // the sonar
        {410, louder(0.7, hiss(64, 2.5)) + sparkle(84, 1.2)},  // cheers under the evening sky
        {433, slash(60, 0.3) + later(0.1, roar(45, 0.7))},  // the serpent strikes
        {447, run({64, 76}, 0.04, 0.14, WOOD, 0.35)},  // equipment is moved
        // a great monster falls
        {448, quake(33, 4) + boom(40, 1.2) + later(0.4, boom(36, 1.6)) + later(1, louder(0.7, fall(55, 2.8)))},
        {451, run({83, 88, 95}, 0.06, 0.3, BELL, 0.16)},  // coins
        {464, louder(0.7, hiss(64, 2.5)) + fanfare(76, 1.2)},  // cheers
        {466, thud(46, 0.2) + whoosh(50, 0.6) + louder(0.6, bubbles(62, 0.7))},  // a torpedo leaves its tube
        {467, run({60, 67, 72}, 0.04, 0.2, WOOD)},  // the reels start
        {481, run({81, 85, 88, 93}, 0.07, 0.6, BELL, 0.17)},  // something is learned
        {483, {{0, 57, 0.12, WOOD, 0.55}}},  // a reel stops
        {489, rise(50, 1.2) + later(0.3, louder(0.7, warble(74, 0.9)))},  // a summons is gathered
        {492, motor_loop(38, 1)},  // the buggy
        {493, motor_loop(47, 1) + louder(0.5, wind_loop(60, 1))},  // the seaplane
        {496, warble(62, 0.8) + louder(0.6, rise(62, 0.7))},  // a skill is gathered
        {553, boom(33, 1.5) + later(0.2, louder(0.6, bubbles(50, 1.2)))},  // a mine
        {554, boom(41, 0.7) + louder(0.5, clang(55, 0.6))},  // a torpedo hits
        {555, hum_loop(57, 0.5)},  // a beam
        {560, louder(0.7, hum_loop(62, 1)) + louder(0.5, wind_loop(70, 1))},  // torpedoes run
        {561, bubbles(48, 0.7)},  // mud sucks
        {563, pop(48, 0.2) + later(0.15, bubbles(52, 0.5))},  // mud splashes
        {568, louder(0.9, hum_loop(33, 2)) + wind_loop(38, 2)},  // screws under water
        {579, louder(0.6, alarm_loop(57, 1.5))},  // a warning on board
        {700, blade},
        {702, club},
        {706, bell},
        {708, whoosh(64, 0.15)},  // a weapon is swung
        {709, Notes{{0, 50, 0.22, HARP, 0.3}} + louder(0.5, whoosh(80, 0.15))},  // a bowstring
        {727, run({76, 83}, 0.07, 0.25, BELL, 0.3)},  // a message in a fight
        {729, warble(50, 0.7) + later(0.35, roar(43, 0.8))},  // a change of shape
    };
    // clang-format on
}

}  // namespace sample
