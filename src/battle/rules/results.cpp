#include "battle/rules/results.h"

#include "battle/rules/actors.h"
#include "battle/rules/gauges.h"
#include "battle/rules/host.h"
#include "state/battle_display.h"
#include "state/text.h"

namespace {

constexpr int FIRST_STORED_MESSAGE = 256;

struct Playing {
    bool under_way = false;
    int saved_entries = 0, saved_effects = 0;
    ResultEntry dropped_entry;
    EffectEntry dropped_effect;
    DamageResult dropped_damage;
};
Playing playing;

// The last place of a list is kept for its end mark.
template <class Entry, size_t SIZE>
Entry& append(std::array<Entry, SIZE>& list, int& count, const Entry& entry, Entry& dropped) {
    if (count == SIZE - 1) return dropped = entry;
    list[count + 1] = {};
    return list[count++] = entry;
}

void cut_lists(int entries, int effects) {
    btl_results.entries[btl_results.entry_count = entries] = {};
    btl_results.effects[btl_results.effect_count = effects] = {};
}

std::span<ResultEntry> entries() { return std::span(btl_results.entries).first(btl_results.entry_count); }
std::span<EffectEntry> effects() { return std::span(btl_results.effects).first(btl_results.effect_count); }

void show_idle_pose(int row) { btl_displays[row].idle_pose = btl_record(row).idle_pose; }

ResultEntry& post_message(int actor, int message) {
    return btl_hit_result_add({.actor = actor, .kind = RESULT_MESSAGE, .message = message, .delay = 1});
}

}  // namespace

void btl_damage_result_show(int index) {
    if (index < 0 || index >= std::ssize(btl_results.damages)) return;
    const DamageResult& damage = btl_results.damages[index];
    if (!row_is_member(damage.actor)) return;
    const BattleStatusRecord& record = btl_record(damage.actor);
    if (damage.hp >= 0 && int64_t{damage.hp} <= record.max_hp) btl_timing(damage.actor).shown_hp = damage.hp;
    if (damage.mp >= 0 && damage.mp <= record.max_mp) btl_timing(damage.actor).shown_mp = damage.mp;
}

ResultEntry& btl_hit_result_add(const ResultEntry& entry) {
    ResultEntry& added = append(btl_results.entries, btl_results.entry_count, entry, playing.dropped_entry);
    if (entry.kind == RESULT_ACTION || entry.kind == RESULT_EFFECT) added.first_effect = btl_results.effect_count;
    return added;
}

EffectEntry& btl_effect_entry_add(const EffectEntry& entry) {
    return append(btl_results.effects, btl_results.effect_count, entry, playing.dropped_effect);
}

void btl_effect_entry_add_blank() { btl_effect_entry_add({}); }

DamageResult& btl_damage_result_add(EffectEntry& entry) {
    // What will never be shown must not push out of the ring what will.
    if (&entry == &playing.dropped_effect) return playing.dropped_damage;
    entry.damage = btl_results.next_damage;
    btl_results.next_damage = (entry.damage + 1) % btl_results.damages.size();
    return btl_results.damages[entry.damage] = {.actor = entry.target};
}

int btl_message_store(ByteView text, std::span<const uint16_t> values) {
    return FIRST_STORED_MESSAGE + text_msg_store(text, values);
}

int btl_message_fill(int message, std::initializer_list<int> values) {
    std::vector<uint16_t> words(values.begin(), values.end());
    return btl_message_store(text_block16_expanded(message), words);
}

ResultEntry& btl_message_post(int actor, int message, std::initializer_list<int> values) {
    return post_message(actor, btl_message_fill(message, values));
}

void btl_message_post_id(int message) { post_message(NOBODYS_ROW, message); }

void btl_actor_result_post(int row) { btl_hit_result_add({.actor = row, .kind = RESULT_LOOK}); }

void btl_effect_result_post(const ResultEntry& action) {
    ResultEntry entry = action;
    entry.kind = RESULT_ACTION;
    btl_hit_result_add(entry);
    btl_effect_entry_add({.target = entry.actor, .source = entry.actor, .status = btl_record(entry.actor).status});
    btl_effect_entry_add_blank();
}

void btl_hit_result_unlink_last() {
    if (!entries().empty()) entries().back().camera = CAMERA_DEFAULT;
}

void btl_effect_flags_dedupe() {
    std::array<EffectEntry*, BATTLE_ROWS> felling{};
    for (EffectEntry& entry : effects()) {
        if (entry.target == NO_ACTOR || !(entry.flags & EFFECT_FELLED)) continue;
        if (felling[entry.target]) felling[entry.target]->flags &= ~EFFECT_FELLED;
        felling[entry.target] = &entry;
    }
}

void btl_effect_flag_clear(int row) {
    for (EffectEntry& entry : effects())
        if (entry.target == row) entry.flags &= ~EFFECT_FELLED;
}

void btl_effect_entry_retarget(int row, int reaction, int new_reaction) {
    for (EffectEntry& entry : effects())
        if (entry.target == row && entry.reaction == reaction) entry.reaction = new_reaction;
}

void btl_result_lists_clear() { cut_lists(0, 0); }

void btl_result_lists_save() {
    playing.saved_entries = btl_results.entry_count;
    playing.saved_effects = btl_results.effect_count;
}

void btl_result_lists_restore() { cut_lists(playing.saved_entries, playing.saved_effects); }

bool btl_effect_wait_step() {
    if (!playing.under_way) {
        btl_wait_event_post(!entries().empty());
        for (const ResultEntry& entry : entries())
            if (row_is_enemy(entry.actor)) show_idle_pose(entry.actor);
    }
    playing.under_way = !btl_host.play_results();
    if (playing.under_way) return false;

    btl_result_lists_clear();
    for (int row : RowsOf{ENEMY_SIDE}) show_idle_pose(row);
    return true;
}

void btl_results_reset() {
    btl_results = {};
    playing = {};
}
