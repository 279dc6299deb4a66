// All that is drawn for the fifteen strikes.
#pragma once

#include "effects/program.h"

namespace dash_strikes {

enum Entry {
    HIT_RING,
    LARGE_RING,
    STREAK,
    TARGET_FLASH,
    ATTACKER_FLASH,
    FIRST_LINE,
    AIR_BURST,
    SHOCK_RING,
    SECOND_LINE,
    RUSHING_LINE,
    GLINT,
    DUST,
    FAR_LIGHT,
    AURA,
};

// At the attacker
void kick_up_dust(Xyz at, int puffs, int speed, int rise);
void raise_aura(Xyz feet);
void gather_flash_above(int attacker);
void burst_air(Xyz feet);
void gather_flash_behind(int attacker);

// At the victim
void open_ring(Xyz at, Xyz angles, int scale, int streaks);
void open_last_rings(Xyz at, int scale);
void spread_shock(Entry ring, Xyz on_floor, int scale);
void flash_at(Xyz at);
void glint_on(int row, int count, int scale);

// On the screen
void shine_from_afar();
void white_out();

}  // namespace dash_strikes

extern EffectFiles dash_strikes_files;
