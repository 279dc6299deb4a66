// The rain of one stage: drops that fall, splash and start again.
#pragma once

constexpr int RAINY_STAGE = 58;

using RandomFunction = int (*)();  // 0-65535

// Scatters the drops and loads their picture into the scene. The function is kept, for each drop's next height.
void eff_rain_init(RandomFunction random);
void eff_rain_frame();  // moves and draws; in a pause it does neither
