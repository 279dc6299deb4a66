// Alerts, floating numbers, the map's dimming, and the panels' figures.
#pragma once

#include "minigames/condor/state.h"

constexpr int CONDOR_PANEL_ABOVE_SCREEN = -32, CONDOR_ALERT_Y = 48, CONDOR_OUTCOME_Y = 64;

// Stops the time until the player answers, or eight seconds have passed.
void condor_message_start(CondorState& state, CondorMessage message, int slot);
void condor_alert_close(CondorState& state);

// Nothing is shown when all numbers are in use.
void condor_float_number_start(CondorState& state, int value, CondorPoint place, bool heals = false);

// Time goes on, and the map brightens.
void condor_back_to_map(CondorState& state);
void condor_panel_slide_step(CondorState& state);
int condor_map_brightness(const CondorState& state);  // up to CONDOR_FULL_PANEL
bool condor_alarm_is_lit(const CondorState& state);

// All that goes on beside the battle, on every screen: timers of the display, floating numbers, blasts.
void condor_hud_step(CondorState& state);

// The glyphs of a panel's line: digits, and these.
enum CondorGlyph {
    CONDOR_GLYPH_SLASH = 12,
    CONDOR_GLYPH_UP_TO = 13,
    CONDOR_GLYPH_NONE = 14,
    CONDOR_GLYPH_COINS = 139,  // the first of three
    CONDOR_GLYPH_BLANK = 255,
};
using CondorGlyphs = std::vector<int>;

CondorGlyphs condor_digits(uint32_t value, int places);  // with leading blanks; all nines if it doesn't fit
CondorGlyphs condor_money_glyphs(uint32_t money);
CondorGlyphs condor_hp_glyphs(const CondorUnit& unit);
CondorGlyphs condor_attack_glyphs(const CondorType& type);
CondorGlyphs condor_range_glyphs(const CondorType& type);
