// What a field script tells the race through the saved game, and what it is told.
#pragma once

#include <cstdint>

#include "state/text.h"

// What a bird is able to. An opponent's values are drawn by its class.
struct ZanAbilities {
    int16_t dash_speed = 0, top_speed = 0;
    int16_t acceleration = 0;  // percent of the gap to the wanted speed, at each point
    int16_t cooperation = 0;   // the chance in 64 that it does as it is told
    int16_t intelligence = 0;
    int16_t temper = 0;  // a ZanTemper
    int32_t max_stamina = 0;
};
enum ZanTemper { ZAN_CALM, ZAN_SULKS_BEHIND, ZAN_FIERY };

constexpr int ZAN_CLASSES = 4, ZAN_KINDS = 6, ZAN_RIDER_LOOKS = 3;

struct ZanEntry {
    bool short_course = false;
    int race_class = 0;
    bool with_betting = true;   // and with the results screen
    bool player_rides = false;  // bird 0
    bool mirror_race = false;   // bird 1 is a stronger copy of bird 0
    bool rich = false;          // the story is far enough on for the better prizes

    // The player's bird
    GameText name = {};
    int kind = 0, rider_look = 0;
    ZanAbilities abilities = {};
};

// A class or kind beyond its table is the highest, and an unknown look the first. A race without betting is noted as
// ridden.
ZanEntry zan_entry_read();

void zan_place_store(int place);  // 1-6
void zan_prize_store(int code);
