/*
 * Takes a battle from its last blow to the saved game, one frame per call of btl_battle_end. The
 * first call settles the outcome, which the later steps read from the shared Ending instead of
 * working it out again. Then come the poses, which last until their frames are over and the
 * presentation has lowered the victory and defeat flags, and after them the blackout. Only when
 * that is over does finish store the items, pay the rewards and write the party back.
 * btl_ending_clear drops an ending that is under way.
 */
#include "battle/rules/ending.h"

#include "battle/rules/actors.h"
#include "battle/rules/ai_events.h"
#include "battle/rules/events.h"
#include "battle/rules/host.h"
#include "battle/rules/items.h"
#include "battle/rules/phases.h"
#include "battle/rules/results.h"
#include "battle/rules/scene_file.h"
#include "battle/rules/setup.h"
#include "party/inventory.h"
#include "party/levels.h"
#include "party/orbs.h"
#include "state/battle_display.h"
#include "state/battle_words.h"
#include "state/modes.h"

namespace {

constexpr int DEFEAT_FRAMES = 30, ESCAPE_FRAMES = 8, CHEER_FRAMES = 49, BLACKOUT_FRAMES = 16;
constexpr Statuses SHOWN_TO_THE_END = STATUS_FALLEN | STATUS_GLOOM | STATUS_WRATH | STATUS_FROG | STATUS_SMALL;
constexpr Statuses BEATEN = STATUS_FALLEN | STATUS_STONE;

enum EndStage { END_NOT_BEGUN, END_POSES, END_BLACKOUT };

struct Ending {
    EndStage stage = END_NOT_BEGUN;
    int frames_left = 0;
    uint16_t outcome = 0;  // BTL_OVER_*
    // First the sums over the party, later one member's share; write_party_back reads them for
    // merged members.
    int64_t merged_hp = 0, merged_mp = 0;
};
Ending ending;

bool in_series() { return btl_entry_flags & BATTLE_SERIES; }

// At the prompt between two blows: nobody has won, and whoever has fallen is paid for with the victory.
bool fell_back() { return !btl_state.over_flags; }

// Members who have become one part again, and share what is left.
void share_merged_points() {
    // The sum covers the members who are present, but it is divided by the number of merged ones:
    // 900 HP and three merged bits give 300 each.
    int sharers = std::popcount(btl_data.merged);
    bool anybody = false;
    for (int row : RowsOf{PARTY_SIDE}) {
        if (btl_is_absent(row)) continue;
        ending.merged_hp += btl_record(row).hp;
        ending.merged_mp += btl_record(row).mp;
        anybody = true;
    }
    // With nobody present the shares are 0. Clearing the bits makes write_party_back use each
    // member's own points.
    if (!anybody) btl_data.merged = 0;
    ending.merged_hp = divide_or_zero(ending.merged_hp, sharers);
    ending.merged_mp = divide_or_zero(ending.merged_mp, sharers);
}

// The order matters. In a series nothing is decided yet, so that bit goes first and an escape
// survives; elsewhere a decided battle overrules the escape. Decided and escaped together thus
// give escaped in a series and decided outside one.
uint16_t outcome_of(uint16_t over) {
    if (in_series()) over &= ~BTL_OVER_DECIDED;
    if (over & BTL_OVER_DECIDED) over &= ~BTL_OVER_ESCAPED;
    if (!(over & BTL_OVER_DEFEAT)) return over;
    // A party of which somebody has departed is not lost.
    over &= ~(BTL_OVER_DEFEAT | BTL_OVER_ENDED);
    return over | (btl_data.departed & PARTY_SIDE ? BTL_OVER_ENDED : BTL_OVER_DEFEAT);
}

// Running away from a series counts as a defeat too, but whoever still stands is cheered.
bool is_beaten() {
    const bool anybody_stands = btl_masks.taking_part & ~btl_masks.stone & PARTY_SIDE;
    return ending.outcome & BTL_OVER_DEFEAT && !(in_series() && anybody_stands);
}

void pose_party(int pose) {
    for (int row : RowsOf{MEMBER_ROWS}) btl_record(row).forced_pose = pose;
}

// Answers for how many frames.
int begin_poses() {
    // With 0 frames there is no pose, and btl_battle_end can go on to the blackout in the same
    // call.
    if (ending.outcome & BTL_OVER_ENDED || fell_back()) return 0;
    if (is_beaten()) {
        btl_message_post_id(MESSAGE_DEFEAT);
        // Holds the ending in its poses, even when the frames have run out, until the presentation
        // lowers it again.
        btl_defeat_due = true;
        return DEFEAT_FRAMES;
    }
    if (ending.outcome & BTL_OVER_ESCAPED && !in_series()) {
        pose_party(POSE_RUN_OFF);
        return ESCAPE_FRAMES;
    }
    if (!(btl_formation.setup.flags & SETUP_CHEER) || btl_entry_flags & BATTLE_NO_CHEER) return 0;
    pose_party(POSE_CHEER);
    btl_victory_due = true;
    return CHEER_FRAMES;
}

// Starts from a fresh Ending, since share_merged_points adds to sums that must be 0. The outcome
// has to be set here too, because the steps below and begin_poses choose by it.
void begin_ending() {
    ending = {.stage = END_POSES, .outcome = outcome_of(btl_state.over_flags)};
    // The enemies' and members' closing scripts come before HP is kept or shared, so whatever they
    // still change is counted.
    for (int row : RowsOf{ALL_ROWS})
        if (!btl_is_absent(row)) btl_ai_event_run(row, AI_BATTLE_ENDS, PRIORITY_TURN);
    // A decided battle needs no kept HP any more; after any other outcome the enemies' HP is
    // stored for the next meeting.
    if (btl_state.mode_flags & BTL_MODE_KEPT_HP) {
        if (ending.outcome & BTL_OVER_DECIDED)
            btl_kept_hp_forget();
        else
            btl_kept_hp_keep();
    }
    share_merged_points();

    // Otherwise nothing would keep the party's menus closed.
    if (fell_back()) btl_state.mode_flags |= BTL_MODE_TIME_STOPPED;
    btl_rewards_reset();
    for (int row : RowsOf{ALL_ROWS}) btl_event_post(EVENT_UNREADY, row);
    // Only what is displayed loses its statuses. The records keep theirs for write_party_back.
    for (int row : RowsOf{MEMBER_ROWS}) btl_displays[row].status &= SHOWN_TO_THE_END;
    ending.frames_left = begin_poses();
}

// Also true when no enemy row is occupied at all.
bool all_enemies_departed() {
    for (int row : RowsOf{ENEMY_SIDE})
        if (!btl_is_absent(row) && !row_in(btl_data.departed, row)) return false;
    return true;
}

void begin_blackout() {
    ending.stage = END_BLACKOUT;
    ending.frames_left = BLACKOUT_FRAMES;
    if (!(btl_state.mode_flags & BTL_MODE_DUEL)) btl_hit_result_add({.actor = 0, .kind = RESULT_BLACKOUT});
    if (ending.outcome & BTL_OVER_DEFEAT)
        btl_flags |= BATTLE_WAS_LOST;
    else if (ending.outcome & (BTL_OVER_ESCAPED | BTL_OVER_ENDED))
        btl_flags |= BATTLE_WAS_LEFT;
    // Stands apart from the choice above, so a battle can count as lost and left at once.
    if (all_enemies_departed()) btl_flags |= BATTLE_WAS_LEFT;
}

// A fifth kind is lost.
void add_spoil(int item) {
    // Places fill from the front, so an item that is already there is found before the first free
    // place. Two of one item and one of another give counts of 2 and 1.
    auto spoil = std::ranges::find_if(
        btl_rewards.spoils, [item](const Spoil& other) { return other.item == item || other.item == NO_SPOIL; });
    if (item == NO_ENEMY_ITEM || spoil == btl_rewards.spoils.end()) return;
    spoil->item = item;
    spoil->count++;
}

uint32_t at_most_32_bits(uint64_t value) { return std::min<uint64_t>(value, UINT32_MAX); }

// Sixteen is the plain rate: 1000 at 24 gives 1500, at 8 it gives 500. A rate of 0 means that none
// was set and leaves the value as it is.
uint32_t at_rate(uint64_t value, int sixteenths) {
    return at_most_32_bits(sixteenths ? value * sixteenths / 16 : value);
}

// Of a chain of battles, only the last formation is still there to pay.
void add_up_rewards() {
    // Summed in 64 bits and cut down only at the end, so large rewards stop at the 32-bit limit
    // and don't wrap round.
    uint64_t exp = 0, money = 0;
    for (int row : RowsOf{ENEMY_SIDE & ~btl_data.departed}) {
        const EnemyRecord* enemy = btl_enemy_record(row);
        if (!enemy || !btl_has(row, BEATEN)) continue;
        exp += btl_record(row).exp;
        money += btl_record(row).money;
        btl_rewards.ap += enemy->ap;
        // An enemy that was robbed or whittled still pays experience, AP and money, but drops
        // nothing.
        if (!btl_timing(row).robbed && !btl_timing(row).whittled)
            add_spoil(btl_enemy_item_pick(enemy->items, ENEMY_ITEM_DROPPED, false, USUAL_ITEM_CHANCE));
    }
    btl_rewards.exp = at_most_32_bits(exp);
    btl_rewards.money = at_rate(money, btl_party_rates.money);
}

// Whoever is fallen or stone gets no AP for his orbs and 0 experience, yet his limits still
// progress and he keeps the skills he learnt. The exclusive or picks out just the skills that
// differ from those at the start.
void reward_member(int row, CharacterRecord& character) {
    const MemberBattleRecord& member = btl_data.members[row];
    bool standing = !btl_has(row, BEATEN);
    if (standing) btl_member_orbs_gain_ap(row, btl_rewards.ap);
    lvl_member_gain_exp(character, standing ? at_rate(btl_rewards.exp, party_battle_records[row].exp_rate) : 0, row);
    btl_rewards.rows[row].new_limits = lvl_limit_progress(character, member.kills, member.limit_uses);
    if (member.skills != member.start_skills) lvl_skills_learn(character, member.skills ^ member.start_skills);
}

void pay_out() {
    add_up_rewards();
    inv_orb_news_clear();
    btl_orb_growth_masks = {};
    // Starts with everybody available and loses each member of the party, so nobody is paid twice;
    // those left over get the reserve's share.
    uint32_t reserve = save_record.available_mask;
    for (int row : RowsOf{MEMBER_ROWS}) {
        CharacterRecord* character = save_party_member(row);
        if (!character) continue;
        reserve &= ~(1u << CHARACTER_RECORD_OF_ID[save_record.party[row]]);
        reward_member(row, *character);
    }
    lvl_reserve_exp_share(reserve);
}

// An orb can swap the maxima, so MP too may be as many as MOST_HP.
void write_party_back() {
    std::array<MemberOutcome, PARTY_ROWS> outcomes;
    for (int row : RowsOf{btl_member_rows()}) {
        const BattleStatusRecord& record = btl_record(row);
        bool merged = row_in(btl_data.merged, row);
        outcomes[row] = {.character = btl_party_saved[row],
                         .hp = static_cast<int>(std::min<int64_t>(merged ? ending.merged_hp : record.hp, MOST_HP)),
                         .mp = static_cast<int>(std::min<int64_t>(merged ? ending.merged_mp : record.mp, MOST_HP)),
                         .limit_gauge = btl_data.members[row].limit_gauge,
                         .statuses = record.status};
    }
    btl_party_write_back(outcomes, btl_state.mode_flags & BTL_MODE_ALL_LIMITS);
    btl_series_member_restore();
}

void finish() {
    btl_host.info_text(NO_INFO_TEXT);
    // Returned items have to be applied before the inventory is stored, or the stored one would
    // lack them.
    btl_items_returned_apply();
    btl_battle_inventory_store();
    // One reason is enough to leave the battle unpaid, and the rewards transition is then skipped
    // as well.
    bool unpaid = fell_back() ||
                  ending.outcome & (BTL_OVER_DEFEAT | BTL_OVER_ESCAPED | BTL_OVER_ENDED | BTL_OVER_TIME_UP) ||
                  btl_entry_flags & (BATTLE_SERIES | BATTLE_NO_REWARDS) || btl_state.mode_flags & BTL_MODE_NO_REWARDS;
    if (!unpaid) pay_out();
    write_party_back();
    btl_host.end_sound();
    app_transition_code = unpaid ? 0 : TRANSITION_REWARDS;
    ending = {};
}

}  // namespace

bool btl_battle_end() {
    if (ending.stage == END_NOT_BEGUN) begin_ending();
    // While effects are still running, the frames of the poses or the blackout don't count down.
    if (!btl_effect_wait_step()) return false;
    ending.frames_left--;
    if (ending.stage == END_POSES) {
        if (ending.frames_left <= 0 && !btl_victory_due && !btl_defeat_due) begin_blackout();
        return false;
    }
    // Reservations must be gone before finish stores the inventory. This runs on each frame of the
    // blackout, so later ones are caught too.
    btl_item_reservations_release(NOBODYS_ROW);
    for (int row : RowsOf{MEMBER_ROWS}) btl_item_reservations_release(row);
    if (ending.frames_left > 0) return false;
    finish();
    return true;
}

void btl_ending_clear() {
    // The two flags have to be lowered with the rest, or the poses of the next ending would wait
    // on them.
    ending = {};
    btl_victory_due = btl_defeat_due = false;
}
