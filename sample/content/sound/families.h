// The families that most sound effects come from. Each takes a key (36 is deep, 60 middling, 84 high) and about how
// many seconds it lasts. `+`, later() and louder() put several together.
#pragma once

#include "sample/content/sound/instrument.h"

namespace sample::sfx {

// Tones
Notes blip(double key, double seconds);
Notes chime(double key, double seconds);    // two bells
Notes sparkle(double key, double seconds);  // a rising run of bells: healing, a blessing
Notes wilt(double key, double seconds);     // a sour falling run: an ailment
Notes fanfare(double key, double seconds);
Notes rise(double key, double seconds);  // power gathers
Notes fall(double key, double seconds);
Notes zap(double key, double seconds);
Notes warble(double key, double seconds);
Notes cry(double key, double seconds);   // of a bird or a small beast
Notes ping(double key, double seconds);  // with two echoes

// Blows
Notes knock(double key, double seconds);
Notes thud(double key, double seconds);
Notes slash(double key, double seconds);
Notes clang(double key, double seconds);
Notes pop(double key, double seconds);
Notes shatter(double key, double seconds);
Notes boom(double key, double seconds);

// Noises
Notes hiss(double key, double seconds);
Notes whoosh(double key, double seconds);
Notes crackle(double key, double seconds);  // fire; high up, lightning
Notes splash(double key, double seconds);
Notes bubbles(double key, double seconds);
Notes quake(double key, double seconds);
Notes roar(double key, double seconds);

// These loop until they are stopped. Put together they must be equally long.
Notes hum_loop(double key, double seconds);
Notes motor_loop(double key, double seconds);
Notes wind_loop(double key, double seconds);
Notes rattle_loop(double key, double seconds);  // wheels, hooves
Notes alarm_loop(double key, double seconds);   // throbs once in that time

}  // namespace sample::sfx
