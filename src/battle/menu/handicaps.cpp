// What the series' handicaps do to the one member who fights it.
#include <algorithm>

#include "battle/menu/commands.h"
#include "battle/menu/party_rows.h"
#include "battle/menu/series.h"
#include "battle/rules/prompts.h"
#include "party/inventory.h"
#include "party/member_stats.h"
#include "party/party.h"
#include "state/game_clock.h"
#include "state/save_vars.h"

namespace {

constexpr int ORB_COLOURS[] = {4, 10, 5, 9, 8};  // by handicap, as inv_orb_colour has them
constexpr int HP_FOR_AN_HOUR = 30, HIGHEST_LEVEL = 100;

// Row 0 is the answer even when it is empty too, so the caller has to check the record it gets for
// null.
int last_occupied_row() {
    for (int row = PARTY_ROWS - 1; row > 0; row--)
        if (save_party_member(row)) return row;
    return 0;
}

void remove_orbs(CharacterRecord& character, int code) {
    // SERIES_NO_ORBS empties all slots of both pieces, and is tested first so that it is not used
    // as an index into ORB_COLOURS. A lower code empties only the slots of its own colour.
    for (EquipmentOrbs* orbs : {&character.weapon_orbs, &character.armour_orbs})
        for (OrbSlot& orb : *orbs)
            if (code == SERIES_NO_ORBS || inv_orb_colour(orb) == ORB_COLOURS[code]) orb = ORB_SLOT_EMPTY;
}

int hours_played() {
    // The lock is held while play_time is read and until the hours are worked out.
    const auto lock = app_clock_lock();
    return menu_time_hours(save_record.play_time);
}

// Works on the saved character, so its effects add up: HP halved in two bouts falls from 3000 to
// 1500 and then to 750. It must therefore run once for each handicap drawn, unlike apply_lasting.
void change_character(CharacterRecord& character, int code) {
    if (code <= SERIES_NO_ORBS) remove_orbs(character, code);
    if (code == SERIES_NO_ACCESSORY) character.accessory = NO_ACCESSORY;
    if (code == SERIES_HALF_SPEED) character.base_stats[STAT_DEXTERITY] /= 2;
    if (code == SERIES_HALF_HP || code == SERIES_HALF_HP_AND_MP) character.base_max_hp /= 2;
    if (code == SERIES_HALF_MP || code == SERIES_HALF_HP_AND_MP) character.base_max_mp /= 2;
    if (code == SERIES_NO_MP) character.mp = 0;

    // Reckoned in int, because a level of 7 less 10 is -3, which would wrap in the record's
    // uint8_t.
    const int level = character.level - (code == SERIES_FIVE_LEVELS ? 5 : code == SERIES_TEN_LEVELS ? 10 : 0);
    const int hp = character.hp - (code == SERIES_TIME_TAKES_HP ? HP_FOR_AN_HOUR * hours_played() : 0);
    // A result outside the range becomes 1, on either side of it. With 500 HP and 20 hours played,
    // 500 - 600 gives -100 and the member is left with 1 HP.
    character.level = uint8_t(level < 1 || level > HIGHEST_LEVEL ? 1 : level);
    character.hp = int16_t(hp < 1 || hp > MOST_HP ? 1 : hp);
}

// For the rules, when they set up the next bout.
uint8_t flag_of(int code) {
    // Only these four codes have a flag here, and any other gives 0. SERIES_NO_ITEMS is left to
    // apply_lasting, as it has to hold in later bouts too.
    constexpr std::pair<int, uint8_t> FLAGS[] = {{SERIES_SMALL, HANDICAP_SMALL},
                                                 {SERIES_VENOM, HANDICAP_VENOM},
                                                 {SERIES_FROG, HANDICAP_FROG},
                                                 {SERIES_HEAL, HANDICAP_HEAL}};
    for (auto [handicap, flag] : FLAGS)
        if (handicap == code) return flag;
    return 0;
}

// These are lost whenever the member's record is rebuilt.
void apply_lasting(PartyBattleRecord& member, int code) {
    if (code == SERIES_NO_ITEMS) series_handicap_flags |= HANDICAP_NO_ITEMS;
    if (code == SERIES_HALF_DEFENCE) member.defence /= 2;
    if (code == SERIES_HALF_ATTACK) member.attack /= 2;
    if (code == SERIES_HALF_AIM) member.weapon.accuracy /= 2;
}

}  // namespace

// Applies the newest handicap to the character and then renews the lasting ones on the battle
// record. One call belongs to one bout: a second would add the points again and halve the base
// values again.
void series_bout_apply() {
    // The bouts are counted from 1 and the cells from 0, so bout 3 uses cell 2. At 0 no handicap
    // has been drawn, and past the last cell the count stays at SERIES_HANDICAPS.
    const int drawn = std::min(btlmenu_series.bout, SERIES_HANDICAPS);
    const int row = last_occupied_row();
    CharacterRecord* character = save_party_member(row);
    if (drawn == 0 || !character) return;

    const SeriesCell cell = series_cell(drawn - 1);
    save_var_set(VAR_SERIES_SCORE, save_var(VAR_SERIES_SCORE) + cell.points);
    // An assignment, so the flags of the bout before are cleared. It has to precede the loop
    // below, which puts HANDICAP_NO_ITEMS back if any bout so far has drawn it.
    series_handicap_flags = flag_of(cell.code);
    change_character(*character, cell.code);
    // Both follow change_character, so that they reckon with the changed base values, level and
    // equipment.
    party_member_recompute(row);
    btl_member_stats_recompute(row);
    // Goes through all the bouts so far, since the rebuilding has just undone their effects on the
    // record. If two of them drew half defence, 200 becomes 100 and then 50.
    for (int bout = 0; bout < drawn; bout++) apply_lasting(party_battle_records[row], series_cell(bout).code);

    bmenu_rolling_settle(row);
    // The command cursor starts afresh here even when cursor_memory is on.
    btlmenu_commands.cursors[row] = {};
}
