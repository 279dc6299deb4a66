// What the window sheet shows inside the view: the numbers that bounce over whoever is hit, and the enemies' markers.
#pragma once

#include <cstdint>
#include <vector>

#include "ui/layout.h"

// `value` is a number or a NUMBER_*, and `flags` are DAMAGE_*.
void eff_damage_number_start(int row, int value, uint16_t flags);

// One of a number's pictures, in 320x240 units.
struct NumberSprite {
    WinPoint offset;  // from the number's point
    WinRect texels;
    bool operator==(const NumberSprite&) const = default;
};
std::vector<NumberSprite> eff_damage_number_sprites(int value, uint16_t flags);

void eff_actor_cursor_draw(int row);
