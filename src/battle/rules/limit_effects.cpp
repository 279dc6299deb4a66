// The added effects that make a limit: a change of shape, the two kinds of reels, and the party becoming one.
#include "battle/rules/action.h"
#include "battle/rules/events.h"
#include "battle/rules/gauges.h"
#include "party/levels.h"
#include "state/battle_display.h"
#include "state/battle_random.h"

namespace {

struct Shape {
    std::array<int, PCT_COUNT> percents;  // by StatKind
    int hp_tenths;
};
constexpr std::array<Shape, 4> SHAPES = {{
    {{0, 0, 0, 0, 20, 50}, 13},
    {{0, 0, 50, -70, 0, -20}, 20},
    {{0, 0, 50, 0, 50, 0}, 10},
    {{0, 0, 100, 100, 0, 0}, 10},
}};

// The first summons; the others are the attacks after ATTACK_BEFORE_REELS, and the next is for no match.
constexpr std::array<std::array<uint8_t, 3>, 7> REEL_MATCHES = {
    {{1, 1, 1}, {0, 0, 0}, {0, 0, 1}, {2, 2, 2}, {3, 3, 3}, {4, 4, 4}, {5, 5, 5}}};
constexpr int ATTACK_BEFORE_REELS = 104;
constexpr int FIRST_SLOTS_ATTACK = 98;

// The higher the level, the later the summon.
int draw_summon() {
    int sum = 4;
    for (int draw = 0; draw < 4; draw++) {
        sum += btl_rand_scaled(10);
        btl_rand_advance();
    }
    return FIRST_SUMMON + std::clamp((sum + btl_act.level / 21) / 2 - 4, 0, 15);
}

template <class Value>
int64_t sum_of(RowMask rows, Value BattleStatusRecord::*field) {
    int64_t sum = 0;
    for (int row : RowsOf{rows}) sum += btl_record(row).*field;
    return sum;
}

template <class Value>
void merge_stat(RowMask rows, Value BattleStatusRecord::*stat, int percent) {
    int64_t average = sum_of(rows, stat) / std::popcount(rows);
    btl_record(btl_act.actor).*stat = std::min<int64_t>(average + average * percent / 100, 255);
}

template <class Value>
void pool(RowMask rows, Value BattleStatusRecord::*points, int cap) {
    btl_record(btl_act.actor).*points = std::min<int64_t>(sum_of(rows, points), cap);
}

}  // namespace

void added_transform() {
    int row = btl_act.actor;
    const MemberBattleRecord* member = btl_member(row);
    if (!member) return;
    BattleStatusRecord& record = btl_record(row);
    record.flags |= ACTOR_SCRIPTED;
    record.status &= ~(STATUS_MUDDLED | STATUS_FROG | STATUS_FRENZY);
    btl_timing(row).transformed = true;
    btl_action_list_add(row, PRIORITY_AT_ONCE, COMMAND_BY_SCRIPT);
    btl_state.transformation = btl_act.added_parameter;

    int64_t max_hp = record.max_hp;
    if (btl_state.transformation < SHAPES.size()) {
        const Shape& shape = SHAPES[btl_state.transformation];
        for (int kind = 0; kind < PCT_COUNT; kind++) btl_stat_pct_add(row, shape.percents[kind], {StatKind(kind)});
        max_hp = max_hp * shape.hp_tenths / 10;
    }
    record.hp = record.max_hp = std::min<int64_t>(max_hp, member->hp_cap);
    btl_timing_recompute(row);
    btl_event_post(EVENT_MAXIMA_CHANGED, row, true);
}

void added_reel_result() {
    std::array reels = {btl_dice_faces[0], btl_dice_faces[1], btl_dice_faces[2]};
    int match = std::ranges::find(REEL_MATCHES, reels) - REEL_MATCHES.begin();
    if (match == 0) btl_act.command = COMMAND_SUMMON;
    int script = btl_act.script;
    act_attack_switch(match == 0 ? draw_summon() : ATTACK_BEFORE_REELS + match);
    if (btl_act.script != SCRIPT_CANCELLED) btl_act.script = script;
    btl_act.cost = 0;
}

void added_party_merge() {
    using Record = BattleStatusRecord;
    MemberBattleRecord* member = btl_member(btl_act.actor);
    RowMask rows = btl_state.party_present & MEMBER_ROWS;
    if (!member || !rows) return;
    merge_stat(rows, &Record::attack, 100);
    merge_stat(rows, &Record::magic_attack, 20);
    merge_stat(rows, &Record::defence, 20);
    merge_stat(rows, &Record::magic_defence, 20);
    merge_stat(rows, &Record::evade, -20);
    merge_stat(rows, &Record::magic_evade, -50);
    merge_stat(rows, &Record::dexterity, -50);
    merge_stat(rows, &Record::luck, 0);
    for (auto points : {&Record::hp, &Record::max_hp}) pool(rows, points, member->hp_cap);
    for (auto points : {&Record::mp, &Record::max_mp}) pool(rows, points, member->mp_cap);

    for (int row : RowsOf{rows})
        if (row != btl_act.actor) btl_event_post(EVENT_MEMBER_LEAVES, row);
    btl_data.merged |= rows;
    btl_event_post(EVENT_MAXIMA_CHANGED, btl_act.actor, true);
    member->limit_level = 0;
}

// There is a reel for each limit learnt, and every one that has not missed is a sub-action at a target of its own.
void added_slots_result() {
    const MemberBattleRecord* member = btl_member(btl_act.actor);
    if (!member) return;
    btl_act.targets = 0;
    btl_act.sub_actions = 0;
    btl_act.flags |= ACT_ENDS_WITH_FLOURISH;

    int character = member->character->id;
    unsigned learnt = member->character->learned_limits;
    for (int stopped_on : btl_slots_result) {
        int limit = learnt ? btl_char_limit_of(character, std::countr_zero(learnt)) : NO_LIMIT;
        learnt &= learnt - 1;
        int place = limit - btl_char_limit_of(character, 0);
        if (stopped_on != 0 && limit != NO_LIMIT && place >= 0 && place < std::ssize(btl_slots_result))
            act_followup_add({FIRST_SLOTS_ATTACK + place, stopped_on > 1});
    }
}
