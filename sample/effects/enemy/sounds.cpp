// The sounds of the enemies' attacks, many of which several have.
#include "sample/effects/folder.h"

namespace sample {

using namespace sfx;

void enemy_sounds(EffectFolder& folder) {
    const auto charge = [](double key, double seconds) { return rise(key, seconds) + hiss(key + 24, seconds); };
    const auto shot = [](double key) { return zap(key, 0.6) + whoosh(key - 12, 0.9); };
    const auto blast = [](double key) { return boom(key, 1.4) + crackle(key + 24, 0.9); };
    const std::pair<int, Notes> sounds[] = {

        {120, charge(64, 1.2)},
        {149, blast(46)},
        {235, splash(66, 0.7)},
        {246, sparkle(76, 1.5)},
        {280, fanfare(72, 1.4)},
        {287, hiss(72, 1.8) + sparkle(79, 1.2)},
        {302, crackle(52, 2)},
        {305, zap(78, 0.5) + crackle(86, 2.5)},
        {306, splash(42, 2.4) + roar(36, 2)},
        {316, quake(50, 1.1)},
        {317, charge(40, 4)},
        {318, roar(44, 3.6)},
        {322, whoosh(76, 0.4) + clang(80, 0.3)},
        {355, whoosh(64, 0.4)},
        {356, blast(36)},
        {371, crackle(84, 1.4)},

        {386, blast(32) + louder(0.6, roar(38, 6))},  // also the long roar of three limits
        {392, chime(86, 0.7)},
        {393, shatter(80, 0.8)},
        {395, charge(46, 1.3)},
        {411, chime(81, 1.1)},

        {446, splash(52, 1.4) + bubbles(58, 2.2)},
        {456, rise(62, 1.3) + crackle(88, 2)},
        {463, bubbles(66, 2)},

        {473, crackle(80, 3) + later(1.6, blast(38))},
        {475, sparkle(91, 1.2) + later(0.9, shatter(92, 0.8))},
        {535, charge(50, 2.4)},
        {577, shot(70) + louder(0.7, rise(48, 2.4))},  // limits gather their strength with it
        {680, charge(43, 2.2)},
    };
    for (const auto& [id, notes] : sounds) folder.sound(id, notes);
}

}  // namespace sample
