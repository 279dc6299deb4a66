/*
 * Answers questions about the actors by row, and derives from their records the masks that the
 * other rules work with. btl_presence_masks_update rebuilds most of btl_masks from statuses and
 * flags, in a fixed order, because later masks are made from earlier ones. They are a snapshot:
 * after a change of status, flags or rank they are out of date until it runs again. The
 * percentages that attacks add to stats are kept in btl_data and applied on request.
 */
#include "battle/rules/actors.h"

#include "battle/rules/scene_file.h"

namespace {

RowMask rows_flagged(uint32_t any_of) {
    RowMask rows = 0;
    for (int row : RowsOf{btl_state.present})
        if (btl_record(row).flags & any_of) rows |= row_bit(row);
    return rows;
}

uint16_t cover_of(int row) { return btl_formation.entries[row - FIRST_ENEMY_ROW].cover; }

// Who stands behind whom, among the enemies that can be aimed at.
void sort_ranks(RowMask enemies) {
    for (int row : RowsOf{enemies}) {
        BattleStatusRecord& enemy = btl_record(row);
        // Cleared first, so that an enemy moves up once nobody targetable stands before it.
        enemy.flags &= ~(ACTOR_BACK_ROW | ACTOR_COVERED);
        for (int other : RowsOf{enemies}) {
            // A lower rank stands further forward. Behind it an enemy is in the back row, but
            // covered only if both share a cover bit, as 0b011 and 0b110 do.
            if (btl_record(other).rank >= enemy.rank) continue;
            enemy.flags |= ACTOR_BACK_ROW;
            if (cover_of(other) & cover_of(row)) enemy.flags |= ACTOR_COVERED;
        }
    }
}

int count_closed_flanks() {
    // The far flank counts only while someone on the near one takes part.
    if (btl_layout_class() != LAYOUT_SURROUNDED || !(btl_masks.groups[NEAR_FLANK] & btl_masks.taking_part)) return 0;
    return btl_masks.groups[FAR_FLANK] & btl_masks.taking_part ? 2 : 1;
}

}  // namespace

RowMask btl_member_rows() {
    RowMask rows = 0;
    for (int row : RowsOf{MEMBER_ROWS})
        if (btl_member(row)) rows |= row_bit(row);
    return rows;
}

RowMask btl_rows_with(Statuses any_of) {
    RowMask rows = 0;
    for (int row : RowsOf{ALL_ROWS})
        if (btl_has(row, any_of)) rows |= row_bit(row);
    return rows;
}

void btl_presence_masks_update() {
    PresenceMasks& masks = btl_masks;
    masks.out_of_action = 0;
    for (int row : RowsOf{btl_state.present})
        if (btl_has(row, STATUS_FALLEN) || btl_is_captive_away(row)) masks.out_of_action |= row_bit(row);
    masks.targetable = rows_flagged(ACTOR_TARGETABLE);
    masks.acting = rows_flagged(ACTOR_SCRIPTED);
    masks.stone = btl_rows_with(STATUS_STONE);
    masks.taking_part = btl_state.present & PARTY_SIDE & ~masks.out_of_action;
    masks.taking_part |= (masks.targetable | masks.acting) & ENEMY_SIDE;

    // Must precede the next line, which reads the ACTOR_COVERED flags set here.
    sort_ranks(masks.targetable & ENEMY_SIDE);
    masks.reachable = masks.targetable & ~(rows_flagged(ACTOR_COVERED) & ENEMY_SIDE);
    masks.closed_flanks = count_closed_flanks();
}

void btl_shown_hp_mp_copy() {
    for (int row : RowsOf{ALL_ROWS}) {
        btl_timing(row).shown_hp = btl_record(row).hp;
        btl_timing(row).shown_mp = btl_record(row).mp;
    }
}

int btl_group_of(int row) {
    if (row_in(btl_masks.groups[NEAR_FLANK], row)) return NEAR_FLANK;
    return row_in(btl_masks.groups[FAR_FLANK], row) ? FAR_FLANK : MIDDLE_GROUP;
}

bool btl_ally_side(int row) {
    // Each of the two statuses changes the side, so an actor with both is back on its own.
    return row_in(PARTY_SIDE, row) ^ btl_has(row, STATUS_MUDDLED) ^ btl_has(row, STATUS_COAXED);
}

bool btl_hp_critical(int row) { return btl_record(row).hp <= btl_record(row).max_hp / 4; }

bool btl_is_captive_away(int row) {
    bool away = btl_data.captive_mode == CAPTIVE_AWAY || btl_data.captive_mode == CAPTIVE_POSED;
    return away && btl_has(row, STATUS_CAPTIVE);
}

bool btl_has_long_reach(int member) { return party_battle_records[member].orb_flags & ORB_FLAG_LONG_REACH; }

int btl_stat_pct_apply(int row, int value, StatKind kind) {
    // The division truncates towards zero: 15 at -50 percent loses 7 and becomes 8.
    return value + value * btl_timing(row).percents[kind] / 100;
}

void btl_stat_pct_add(int row, int amount, std::initializer_list<StatKind> kinds) {
    for (StatKind kind : kinds) {
        int& percent = btl_timing(row).percents[kind];
        // Within these limits a stat goes no lower than 0 and no higher than double.
        percent = std::clamp(percent + amount, -100, 100);
    }
}
