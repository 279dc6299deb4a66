#include "battle/rules/setup.h"

#include "battle/rules/action.h"
#include "battle/rules/ai_events.h"
#include "battle/rules/events.h"
#include "battle/rules/gauges.h"
#include "battle/rules/host.h"
#include "battle/rules/items.h"
#include "battle/rules/list_states.h"
#include "battle/rules/prompts.h"
#include "battle/rules/running.h"
#include "battle/rules/scene_file.h"
#include "engine/random.h"
#include "party/party.h"
#include "state/battle_random.h"

namespace {

constexpr int DUEL_SPEED = 128;
constexpr int OPTIONS_TIME_MODE_SHIFT = 6;

// The enemies of a follow-on battle come with their gauges half to three quarters full.
int follow_on_gauge() { return 0x8000 + 256 * btl_rand_scaled(64); }

void take_glyph_bases() {
    GameText bases = text_block16_expanded(MESSAGE_GLYPH_BASES);
    ByteReader reader(bases);
    text_digit_base = reader.u8();
    text_letter_base = reader.u8();
}

// What every formation begins with, up to the enemies' first scripts.
bool meet_formation(int battle_id) {
    if (!btl_scene_read(battle_id)) return false;
    btl_running_begin();
    btl_enemies_setup();
    btl_state.present = 0;
    for (int row : RowsOf{ALL_ROWS}) {
        btl_timing_recompute(row);
        if (!btl_is_absent(row)) btl_state.present |= row_bit(row);
    }
    btl_state.battle_id = battle_id;
    btl_state.layout = btl_formation.setup.layout;
    btl_facing_setup();
    btl_presence_masks_update();
    return true;
}

void btl_party_ai_start() {
    for (int row : RowsOf{btl_member_rows()})
        if (!btl_has(row, STATUS_FALLEN)) btl_ai_event_run(row, AI_BATTLE_BEGINS);
}

// The actors keep the speeds that they were given: the new unit only paces what is the same for all.
void begin_duel() {
    btl_gauge_unit_set(DUEL_SPEED);
    btl_time_mode_set(TIME_RUNS_ON);
    for (int row : RowsOf{btl_member_rows()}) btl_member_commands_strip(row);
}

}  // namespace

bool btl_battle_setup(int battle_id) {
    btl_rand_seed(eng_rand());
    party_recompute_all();
    take_glyph_bases();
    btl_host.info_text(NO_INFO_TEXT);
    btl_gauge_unit_set(save_record.battle_speed);
    btl_time_mode_set(save_record.options >> OPTIONS_TIME_MODE_SHIFT & 3);

    for (BattleStatusRecord& record : btl_state.actors) record = ABSENT_ACTOR;
    btl_party_setup();
    btl_battle_inventory_build();
    if (!meet_formation(battle_id)) return false;
    btl_party_ai_start();
    btl_enemies_start();
    btl_formation_events_run();
    btl_presence_masks_update();
    btl_gauges_start();

    for (int row : RowsOf{MEMBER_ROWS}) btl_support_reactions(row, REACT_AT_START);
    if (btl_state.mode_flags & BTL_MODE_DUEL)
        begin_duel();
    else
        btl_7777_check();
    if (btl_state.mode_flags & BTL_MODE_KEPT_HP) btl_kept_hp_restore();
    btl_shown_hp_mp_copy();
    return true;
}

void btl_battle_wind_up() {
    bool new_bout = btl_series_bouts_won() > 0;
    for (int row : RowsOf{new_bout ? ALL_ROWS : ENEMY_SIDE}) {
        btl_action_list_cancel_of(row, PRIORITY_AT_ONCE);
        btl_queues.deferred[row] = {};
    }
    for (RowMask* mask : {&btl_turns.automatic, &btl_turns.coaxed, &btl_turns.waiting, &btl_turns.queued})
        *mask &= ~ENEMY_SIDE;
    for (MemberBattleRecord& member : btl_data.members) member.coaxed = NO_ACTOR;
    if (!new_bout) return;
    btl_event_post(EVENT_NEW_BOUT, 0);
    btl_party_setup_again();
}

bool btl_battle_setup_next(int battle_id) {
    if (!meet_formation(battle_id)) return false;
    btl_enemies_start();
    btl_presence_masks_update();
    for (int row : RowsOf{ENEMY_SIDE}) {
        btl_timing(row).gauge = follow_on_gauge();
        if (!btl_is_absent(row)) btl_actor_result_post(row);
    }
    btl_shown_hp_mp_copy();
    return true;
}
