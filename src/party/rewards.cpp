#include "party/rewards.h"

#include <algorithm>

#include "party/inventory.h"
#include "party/levels.h"
#include "party/member_stats.h"
#include "state/battle_random.h"
#include "state/party_battle_record.h"
#include "state/save_vars.h"

namespace {

// A party row's experience as the rewards screen counts it up.
struct RowCount {
    ExpGain gain;
    uint32_t shown = 0;
    uint8_t carry = 0;  // 256ths of a point
    bool was_empty = false;
    bool done = false;
};

struct RewardsExpState {
    std::array<RowCount, PARTY_ROWS> rows;
    bool started = false;  // the first step only shows where the rows stand
};
RewardsExpState counting;

// Every level takes 256 frames, however wide it is, and the count stops at each threshold for one of them.
void count_on(RowCount& count, uint32_t level_start, uint32_t level_end) {
    if (count.shown >= count.gain.to) {
        count.shown = count.gain.to;
        count.done = true;
        return;
    }
    if (count.shown < level_end) {
        uint32_t step = count.carry + (level_end - level_start);
        count.shown += step >> 8;
        count.carry = step & 0xFF;
    }
    if (count.shown >= level_end) {
        count.shown = level_end;
        count.carry = 0;
    }
}

void step_row(RowCount& count, const CharacterRecord& record, RewardsRow& row) {
    const auto& marks = count.gain.marks;
    const int last_mark = std::ssize(marks) - 1;
    int next = 1;
    while (next < last_mark && count.shown >= marks[next]) next++;
    if (next == last_mark) count.shown = count.gain.to;
    if (counting.started) count_on(count, marks[next - 1], marks[next]);

    int level = count.gain.start_level + next - 1;
    if (count.done || level >= TOP_LEVEL) {
        row.shown_level = record.level;
        row.shown_exp = record.exp;
        row.to_next = record.exp_to_next;
        row.bar = record.exp_bar;
    } else {
        row.shown_level = level;
        row.shown_exp = count.shown;
        row.to_next = marks[next] - std::min(count.shown, marks[next]);  // it may have passed the last mark
        row.bar = lvl_exp_bar(count.shown, marks[next - 1], marks[next]);
    }
    if (count.was_empty) row.shown_level = 0;
}

void add_orbs(int id, int count) {
    for (; count > 0; count--) inv_orb_add(orb_slot(id, 0));
}

void learn_all_limits(CharacterRecord& record) {
    for (int slot = 0; slot < LIMIT_SLOTS; slot++)
        if (btl_char_limit_of(record.id, slot) != NO_LIMIT) record.learned_limits |= 1 << slot;
    record.limit_level = LIMIT_SLOTS / LIMITS_OF_A_LEVEL;
    record.limit_gauge = 0;
}

}  // namespace

void btl_rewards_reset() {
    btl_rewards = {};
    counting = {};
    for (int row = 0; row < PARTY_ROWS; row++) counting.rows[row].was_empty = !save_party_member(row);
}

void lvl_member_gain_exp(CharacterRecord& record, uint32_t gain, int row) {
    ExpGain way = lvl_apply_exp(record, gain);
    if (row < 0 || row >= PARTY_ROWS) return;
    RowCount& count = counting.rows[row];
    count.gain = way;
    count.shown = way.from;
    count.carry = 0;
}

void lvl_reserve_exp_share(uint32_t mask) {
    for (CharacterRecord& record : save_record.characters) {
        if (record.id >= CHARACTER_COUNT || !(mask >> record.id & 1)) continue;
        int max_hp = record.base_max_hp, max_mp = record.base_max_mp;
        lvl_member_gain_exp(record, btl_rewards.exp / 2, NOT_IN_PARTY);
        if (record.hp == 0) continue;
        record.hp += record.base_max_hp - max_hp;
        record.mp += record.base_max_mp - max_mp;
    }
}

bool btl_rewards_exp_step(bool finish) {
    for (int row = 0; row < PARTY_ROWS; row++) {
        RowCount& count = counting.rows[row];
        const CharacterRecord* record = save_party_member(row);
        if (finish || !record) count.done = true;
        if (record) step_row(count, *record, btl_rewards.rows[row]);
    }
    counting.started = true;
    return !std::ranges::all_of(counting.rows, &RowCount::done);
}

void btl_rewards_items_apply() {
    for (const Spoil& spoil : btl_rewards.spoils) {
        if (!spoil.present || spoil.item < 0) continue;
        if (spoil.item >= SPOIL_FIRST_ORB)
            add_orbs(spoil.item - SPOIL_FIRST_ORB, spoil.count);
        else
            inv_item_add(inventory_slot(spoil.item, std::clamp<int>(spoil.count, 0, MOST_OF_AN_ITEM)));
    }
}

void btl_party_write_back(const std::array<MemberOutcome, PARTY_ROWS>& members, bool all_limits) {
    save_var_set(VAR_AP_TOTAL, save_var(VAR_AP_TOTAL) + btl_rewards.ap);
    for (const MemberOutcome& member : members) {
        CharacterRecord* record = save_character(member.character);
        if (!record) continue;
        record->hp = member.hp == LUCKY_HP ? 1 : member.hp;
        record->mp = member.mp;
        record->limit_gauge = member.limit_gauge;
        record->status = member.statuses & (CHARACTER_GLOOM | CHARACTER_WRATH);
        if (all_limits && member.character == 0) learn_all_limits(*record);
    }
}

uint16_t btl_enemy_item_pick(const EnemyItems& items, int kind, bool always, int scale) {
    constexpr int CHANCE_BITS = 0x3F;
    for (size_t index = 0; index < items.rates.size(); index++) {
        int rate = items.rates[index];
        if ((rate & ENEMY_ITEM_KIND_BITS) != kind) continue;
        int chance = always ? CHANCE_BITS : (rate & CHANCE_BITS) * scale / USUAL_ITEM_CHANCE;
        if ((btl_rand8() & CHANCE_BITS) <= chance) return items.ids[index];
    }
    return NO_ENEMY_ITEM;
}
