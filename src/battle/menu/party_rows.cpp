/*
 * Keeps the moving parts of the party's rows in btlmenu_rolling, apart from their drawing. The
 * step functions advance the rolling HP and MP, the pulse and the status whose name is shown, and
 * the drawing code reads the results. Settling a row first avoids a roll from stale values.
 */
#include "battle/menu/party_rows.h"

#include <algorithm>

#include "battle/menu/windows.h"
#include "state/battle_display.h"
#include "state/party_battle_record.h"
#include "ui/status_names.h"

namespace {

constexpr int STEPS_OF_A_FULL_ROLL = 240, PULSE_TURNS_ABOVE = 176, STEPS_OF_A_NAME = 16;
constexpr int NAMES = std::ssize(STATUS_NAMES);

// These can be seen on the member or in his row.
constexpr Statuses UNNAMED = STATUS_FALLEN | STATUS_FAILING | STATUS_FROG | STATUS_SMALL | STATUS_HARDENING |
                             STATUS_BLOW_GUARD | STATUS_SPELL_GUARD | STATUS_DOOMED | STATUS_COAXED;

bool is_named(int row, int bit) { return (btl_displays[row].status & ~UNNAMED) >> bit & 1; }

void roll(RollingPoints& points, int value, int maximum) {
    // A maximum of 480 gives 512, or two points a step, so any full roll takes about 240 steps. A
    // negative maximum counts as 0, because clamp needs its lower bound not to exceed the upper.
    const int pace = std::max(maximum, 0) * 256 / STEPS_OF_A_FULL_ROLL;
    points.target = value * 256;
    points.shown = std::clamp(points.target, points.shown - pace, points.shown + pace);
}

}  // namespace

void bmenu_rolling_settle(int row) {
    const PartyBattleRecord& member = party_battle_records[row];
    btlmenu_rolling.rows[row].hp = {member.hp * 256, member.hp * 256};
    btlmenu_rolling.rows[row].mp = {member.mp * 256, member.mp * 256};
}

void bmenu_rolling_step() {
    auto& [rows, pulse, pulse_step] = btlmenu_rolling;
    pulse += pulse_step;
    // It climbs by 4 to 180, turns, and falls until -4 turns it again, which the next line lifts
    // to 0.
    if (pulse > PULSE_TURNS_ABOVE || pulse < 0) pulse_step = -pulse_step;
    pulse = std::max(pulse, 0);

    for (int row = 0; row < PARTY_ROWS; row++) {
        const PartyBattleRecord* member = party_battle_record(row);
        if (!member) continue;
        roll(rows[row].hp, member->hp, member->max_hp);
        roll(rows[row].mp, member->mp, member->max_mp);
    }
}

void bmenu_status_names_step() {
    for (int row = 0; row < PARTY_ROWS; row++) {
        int& index = btlmenu_rolling.rows[row].status_index;
        // The name stays for 16 steps unless its status ends sooner. The search tries each bit
        // once and comes back to the same one if no other is set.
        if (btlmenu_frame % STEPS_OF_A_NAME != 0 && is_named(row, index)) continue;
        for (int tries = 0; tries < NAMES; tries++) {
            index = (index + 1) % NAMES;
            if (is_named(row, index)) break;
        }
    }
}

std::optional<int> bmenu_status_named(int row) {
    const int index = btlmenu_rolling.rows[row].status_index;
    return is_named(row, index) ? std::optional(index) : std::nullopt;
}

uint16_t bmenu_hp_share_of(int character) {
    const auto found = std::ranges::find(save_record.party, character);
    if (found == save_record.party.end()) return 0;
    const PartyBattleRecord& member = party_battle_records[found - save_record.party.begin()];
    return member.max_hp > 0 ? uint16_t(member.hp * 65535 / member.max_hp) : 0;
}
