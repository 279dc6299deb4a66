// What the party gets out of a hit: an enemy's item, the item that it turns into, or its skill.
#include "battle/rules/action.h"
#include "battle/rules/events.h"
#include "battle/rules/scene_file.h"
#include "state/battle_display.h"

namespace {

bool has_loot(const EnemyItems& items) {
    for (size_t index = 0; index < items.ids.size(); index++)
        if ((items.rates[index] & ENEMY_ITEM_KIND_BITS) == ENEMY_ITEM_STOLEN && items.ids[index] != NO_ENEMY_ITEM)
            return true;
    return false;
}

void gain(int item, BattleMessage message) {
    btl_event_post(EVENT_ITEM_GAINED, btl_act.actor, item);
    btl_message_post(btl_act.actor, message, {item});
}

}  // namespace

void exe_steal() {
    const EnemyRecord* enemy = btl_enemy_record(btl_hit.row);
    if (!enemy) return;
    bool& robbed = btl_timing(btl_hit.row).robbed;
    if (robbed || !has_loot(enemy->items)) return btl_message_post_id(MESSAGE_NOTHING_TO_STEAL);

    int percent = btl_act.level + 40 - hit_target().level;
    if (btl_timing(btl_act.actor).accessory == ACCESSORY_PILFER) percent = std::max(percent, 100);
    int item = btl_enemy_item_pick(enemy->items, ENEMY_ITEM_STOLEN, false, percent * 2 * USUAL_ITEM_CHANCE / 100);
    if (item == NO_ENEMY_ITEM) return btl_message_post_id(MESSAGE_STOLE_NOTHING);
    robbed = true;
    gain(item, MESSAGE_STOLE);
}

void exe_morph() {
    const EnemyRecord* enemy = btl_enemy_record(btl_hit.row);
    if (!enemy || enemy->whittled_item == NO_ITEM || std::exchange(btl_timing(btl_hit.row).whittled, true)) return;
    gain(enemy->whittled_item, MESSAGE_WHITTLED);
    exe_death_type_set(btl_hit.row, DEATH_WHITTLED);
}

void exe_death_type_set(int row, int type) {
    if (btl_displays[row].death_type < FIRST_BOSS_DEATH) btl_displays[row].death_type = type;
}

// It is enough to be its target: some skills hardly ever take.
void exe_skill_learn() {
    MemberBattleRecord* member = btl_member(btl_hit.row);
    int attack = btl_act.attack;
    if (!member || !member->skills || btl_entry_flags & BATTLE_SERIES) return;
    if (attack < FIRST_SKILL || attack >= FIRST_ABILITY) return;
    uint32_t skill = 1u << (attack - FIRST_SKILL);
    if (member->skills & skill) return;

    member->skills |= skill;
    btl_message_post(btl_hit.row, MESSAGE_SKILL_LEARNT, {attack});
    btl_event_post(EVENT_SKILL_LEARNT, btl_hit.row, attack);
    btl_hit.reaction = REACTION_BRACES;
}
