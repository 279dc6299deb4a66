// The sounds that programs of several recipes play, and those of no recipe's own. A change is heard in all of them:
// look for the number in src/effects.
#include "sample/effects/folder.h"

namespace sample {
namespace {

using namespace sfx;

Notes charge(double key, double seconds) { return rise(key, seconds) + hiss(key + 24, seconds); }
Notes blast(double key) { return boom(key, 1.4) + crackle(key + 24, 0.9); }

Notes bells() {
    Notes all;
    for (int n = 0; n < 8; n++) all = all + later(0.07 + 0.27 * n, chime(n < 4 ? 84 - 3 * n : 63 + 3 * n, 0.5));
    return all;
}

Notes clock_that_stops() {
    Notes all = later(1.53, clang(62, 1));
    for (int n = 0; n < 6; n++) all = all + later(0.25 * n, knock(n % 2 ? 76 : 82, 0.08));
    return all;
}

}  // namespace

void shared_sounds(EffectFolder& folder) {
    const std::pair<int, Notes> sounds[] = {
        {6, sparkle(76, 1.5)},  // the glitters
        {8, sparkle(81, 1.9) + warble(57, 1.9)},
        {18, slash(76, 0.3) + thud(50, 0.25)},
        {21, whoosh(74, 0.3)},
        {31, wilt(84, 1.2) + later(0.6, sparkle(84, 1.2))},
        {33, boom(48, 0.9) + shatter(76, 0.6)},
        {48, whoosh(66, 0.4)},
        {69, sparkle(72, 2.2) + later(0.4, sparkle(84, 1.8)) + warble(60, 2.2)},
        {71, quake(40, 1.3) + later(0.45, thud(44, 0.4))},
        {79, splash(48, 2) + bubbles(48, 4) + later(1.3, fall(62, 2.2))},
        {84, whoosh(74, 0.5) + later(0.53, thud(54, 0.3)) + later(0.8, wilt(70, 1))},
        {87, clock_that_stops()},
        {91, splash(84, 1.5) + sparkle(74, 1.5)},
        {92, whoosh(84, 1.1) + sparkle(86, 1.1)},
        {93, warble(50, 2.2) + later(2, shatter(88, 1.6))},  // the screen ripples and breaks
        {98, cry(79, 0.9) + whoosh(70, 1.4)},
        {120, charge(64, 1.2)},
        {130, warble(72, 1.2) + whoosh(82, 1.2)},
        {139, zap(84, 0.4) + crackle(96, 1.3)},  // the burst of sparks
        {149, blast(46)},
        {163, whoosh(76, 3) + rise(60, 3)},  // the rainbow rings
        {164, rise(72, 0.5) + later(0.9, knock(60, 0.3) + pop(72, 0.2))},
        {166, thud(33, 0.8) + clang(48, 0.8)},
        {204, thud(40, 0.35)},  // heavy ones
        {235, splash(66, 0.7)},
        {246, sparkle(76, 1.5)},
        {250, boom(42, 1.1)},  // a blast
        {278, louder(0.7, hiss(84, 3.2) + crackle(80, 3.2))},
        {280, fanfare(72, 1.4)},
        {286, wilt(91, 2.4)},  // falling glitter
        {287, hiss(72, 1.8) + sparkle(79, 1.2)},
        {296, warble(50, 9)},  // no loop, since a skill plays it too
        {302, crackle(52, 2)},
        {304, bells()},
        {305, zap(78, 0.5) + crackle(86, 2.5)},
        {306, splash(42, 2.4) + roar(36, 2)},
        {308, ping(79, 0.8) + later(0.3, sparkle(84, 1.2))},
        {310, sparkle(88, 1.4) + rise(55, 2.3)},
        {314, zap(76, 0.3) + later(0.13, zap(72, 0.3)) + later(0.27, boom(46, 0.9) + crackle(92, 1))},
        {316, quake(50, 1.1)},
        {317, charge(40, 4)},
        {318, roar(44, 3.6)},
        {321, pop(50, 0.3) + crackle(70, 0.6)},
        {322, whoosh(76, 0.4) + clang(80, 0.3)},
        {325, later(1.3, warble(64, 2)) + later(3.3, rise(70, 1.3))},
        {329, thud(40, 0.4)},
        {331, quake(41, 1) + crackle(45, 1)},
        {332, quake(36, 2.6)},
        {333, pop(55, 0.3) + warble(48, 1.2)},
        {338, boom(38, 1.2) + hiss(58, 1.2)},
        {341, slash(80, 0.3) + clang(86, 0.3)},
        {345, slash(90, 0.18)},
        {355, whoosh(64, 0.4)},
        {356, blast(36)},
        {358, wilt(76, 1.8)},
        {371, crackle(84, 1.4)},
        {372, rise(52, 1.7) + whoosh(76, 1.4)},
        {373, crackle(86, 1.4)},
        {374, boom(32, 2) + roar(40, 1.6)},  // a great blast
        {382, sparkle(83, 1.4) + whoosh(90, 1.4)},
        {383, roar(34, 2.5)},
        {386, blast(32) + louder(0.6, roar(38, 6))},  // a long roar
        {392, chime(86, 0.7)},
        {393, shatter(80, 0.8)},
        {395, charge(46, 1.3)},
        {411, chime(81, 1.1)},
        {419, whoosh(70, 0.5)},
        {420, clang(43, 2)},  // a knell
        {421, whoosh(45, 3) + warble(36, 3)},
        {424, slash(66, 0.4) + fall(55, 1)},
        {428, quake(33, 2.2)},
        {437, whoosh(48, 1.4)},
        {446, splash(52, 1.4) + bubbles(58, 2.2)},
        {454, whoosh(86, 0.2) + later(0.12, clang(78, 0.7))},  // the strider's blow
        {456, rise(62, 1.3) + crackle(88, 2)},
        {463, bubbles(66, 2)},
        {469, whoosh(80, 0.6)},  // a card rises, floats, is thrown and strikes
        {470, warble(72, 2.4)},
        {471, whoosh(88, 0.5)},
        {472, slash(84, 0.3)},
        {473, crackle(80, 3) + later(1.6, blast(38))},
        {475, sparkle(91, 1.2) + later(0.9, shatter(92, 0.8))},
        {503, roar(46, 3.5)},
        {525, boom(30, 3)},
        {535, charge(50, 2.4)},
        {539, rise(60, 0.6) + later(0.4, whoosh(80, 1.6)) + later(3.2, whoosh(80, 1.6))},
        {547, boom(48, 0.5) + later(0.4, boom(45, 0.5)) + later(0.8, boom(50, 0.5)) + later(1.2, boom(43, 0.8))},
        {572, clang(79, 1)},
        {577, zap(70, 0.6) + whoosh(58, 0.9) + louder(0.7, rise(48, 2.4))},  // strength is gathered
        {602, quake(31, 4)},
        {611, thud(62, 0.18)},  // the creatures' steps
        {613, wilt(96, 1.4) + later(0.8, sparkle(91, 2.2))},
        {632, quake(40, 2.2)},
        {638, hiss(62, 5)},
        {645, boom(33, 2.2)},
        {652, later(4, whoosh(40, 1.6)) + later(5.6, whoosh(40, 1.6)) + later(7.2, whoosh(40, 1.6))},
        {654, wind_loop(50, 1) + hum_loop(38, 1)},
        {657, boom(34, 2.2)},
        {676, later(6, whoosh(43, 3))},
        {680, charge(43, 2.2)},
        {688, later(1, crackle(45, 3))},
        {724, later(2, sparkle(88, 1)) + later(3.2, shatter(72, 1))},
    };
    for (const auto& [id, notes] : sounds) folder.sound(id, notes);
}

}  // namespace sample
