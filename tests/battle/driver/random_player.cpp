/*
 * Makes up parties and turns from the throws of one `Dice`, so that a seed settles what is chosen.
 * random_party overwrites the party, items and settings in `save_record` and has the party
 * recomputed. random_turn then picks a command that is not disabled, an entry from that command's
 * list and the targets, and answers an empty turn when there is nothing to pick. It reads the
 * lists that the rules keep, so they must be up to date when it is called.
 */
#include "tests/battle/driver/random_player.h"

#include "battle/rules/items.h"
#include "battle/rules/list_states.h"
#include "battle/rules/scene_file.h"
#include "party/inventory.h"
#include "party/levels.h"
#include "party/party.h"
#include "state/battle_display.h"
#include "state/kernel.h"

namespace {

// Mostly as the flags suggest, but also at friends and at the fallen.
RowMask random_targets(int flags, Dice& dice) {
    bool at_enemies = flags & TARGET_FOES;
    if (!(flags & TARGET_FIXED_SIDE) && dice.one_in(8)) at_enemies = !at_enemies;
    RowMask side = btl_masks.targetable & (at_enemies ? ENEMY_SIDE : PARTY_SIDE);
    // Where the player may have one or all, half of the throws narrow it to a single row. A plain
    // whole side stays whole.
    bool all = flags & TARGET_WHOLE_SIDE && !(flags & TARGET_ONE_OR_ALL && dice.one_in(2));
    return all ? side : row_bit(dice.row_of(side));
}

// Null when none is allowed.
template <class Entries, class Allowed>
auto* random_entry(Entries&& entries, Dice& dice, Allowed allowed) {
    int left = std::ranges::count_if(entries, allowed);
    // The throw says how many allowed entries to pass over: with three allowed and a throw of 1,
    // the first brings `left` to 0 and the second is taken. With none allowed there is no throw,
    // as below(0) would divide by zero, and the search runs to the end.
    if (left > 0) left = dice.below(left);
    auto entry = std::ranges::find_if(entries, [&](const auto& each) { return allowed(each) && left-- == 0; });
    return entry == std::ranges::end(entries) ? nullptr : &*entry;
}

std::optional<Choice> random_ability(int member, int command, Dice& dice) {
    const PartyAbility* entry = random_entry(btl_ability_list(member, btl_list_of_command(command)), dice,
                                             [](const PartyAbility& each) { return !(each.state & ENTRY_DISABLED); });
    if (!entry) return std::nullopt;
    return Choice{command, entry->id, random_targets(entry->attack_flags, dice)};
}

std::optional<Choice> random_item(int command, Dice& dice) {
    int forbidden = command == COMMAND_HURL ? ITEM_NOT_THROWN : ITEM_NOT_IN_BATTLE;
    const BattleItem* item = random_entry(btl_items.entries, dice, [=](const BattleItem& each) {
        return !each.empty() && !(each.restrictions & forbidden);
    });
    if (!item) return std::nullopt;
    return Choice{command, item->id, random_targets(item->target_flags, dice)};
}

Choice random_limit(int member, Dice& dice) {
    int symbol = dice.below(6);
    // A reel shows the common symbol at least three times in four, so that matching reels turn up
    // often.
    for (uint8_t& reel : btl_dice_faces) reel = dice.one_in(4) ? dice.below(6) : symbol;
    for (uint8_t& reel : btl_slots_result) reel = dice.below(3);
    const PartyLimits& limits = party_battle_records[member].limits;
    // The clamp keeps the limit of the throw at 1 or more, also for a count of 0, and the place
    // inside the arrays.
    int place = dice.below(std::clamp<int>(limits.count, 1, LIMITS_OF_A_LEVEL));
    return {COMMAND_LIMIT, limits.ids[place], random_targets(limits.target_flags[place], dice)};
}

std::optional<Choice> random_choice(int member, const PartyCommand& slot, Dice& dice) {
    if (btl_list_of_command(slot.id) != LIST_COMMANDS) return random_ability(member, slot.id, dice);
    switch (slot.id) {
    case COMMAND_ITEM:
    case COMMAND_RUMMAGE: return random_item(slot.id, dice);
    case COMMAND_LIMIT: return random_limit(member, dice);
    case COMMAND_SCATTER:
        if (dice.one_in(2)) return random_item(COMMAND_HURL, dice);
        // The amount is in tens of coins, as note_action in soak.cpp hands it on: 299 stands for
        // 2990.
        return Choice{slot.id, dice.below(300),
                      random_targets(TARGET_FOES | TARGET_WHOLE_SIDE | TARGET_FIXED_SIDE, dice)};
    default: return Choice{slot.id, 0, random_targets(slot.target_flags, dice)};
    }
}

OrbSlot random_orb(Dice& dice) {
    for (int tries = 0; tries < 4; tries++) {
        int id = dice.below(NO_ORB / 2);
        if (inv_orb_name(id).size() > 1) return orb_slot(id, dice.one_in(2) ? ORB_AP_MASTERED : dice.below(20'000));
    }
    return ORB_SLOT_EMPTY;
}

void vary(CharacterRecord& character, Dice& dice) {
    character.level = dice.between(1, TOP_LEVEL);
    for (uint8_t& stat : character.base_stats) stat = dice.between(1, 20 + character.level);
    character.base_max_hp = dice.between(100, 100 * character.level);
    character.base_max_mp = dice.between(10, 10 * character.level);
    // About one in 40 gets 7777 and one in 12 of the others is down. The rest may have up to twice
    // their base maximum, so HP above the maximum also goes into the recomputing.
    character.hp = dice.one_in(40) ? 7777 : dice.one_in(12) ? 0 : dice.between(1, 2 * character.base_max_hp);
    character.mp = dice.between(0, 3 * character.base_max_mp);
    character.status = dice.one_in(4) ? CHARACTER_GLOOM << dice.below(2) : 0;
    character.flags = dice.below(2);
    character.learned_limits = 0x2DB;
    character.limit_gauge = dice.one_in(3) ? 255 : dice.below(255);
    // Thrown again until the character has a limit at the level's first place, which is 6 for
    // level 3. Level 1 is taken unchecked, so the loop can end for a character without higher
    // limits.
    do character.limit_level = dice.between(1, 4);
    while (character.limit_level > 1 && btl_char_limit_of(character.id, 3 * (character.limit_level - 1)) == NO_LIMIT);
    // A weapon without attack is passed over. When both tries meet one, the old weapon stays.
    for (int tries = 0; tries < 2; tries++)
        if (int id = dice.below(kernel_data.weapons.size()); kernel_weapon(id).attack != 0) character.weapon = id;
    if (dice.one_in(3)) character.accessory = dice.below(kernel_data.accessories.size() / 2);
    if (dice.one_in(2)) return;
    for (EquipmentOrbs* orbs : {&character.weapon_orbs, &character.armour_orbs})
        for (OrbSlot& orb : *orbs)
            if (dice.one_in(2)) orb = random_orb(dice);
}

}  // namespace

int Dice::row_of(RowMask rows) {
    // The number of set rows to pass over: of three rows, a throw of 1 takes the second. An empty
    // mask makes no throw and falls through to NO_ACTOR.
    int skipped = rows ? below(std::popcount(rows)) : 0;
    for (int row : RowsOf{rows})
        if (skipped-- == 0) return row;
    return NO_ACTOR;
}

Turn random_turn(int actor, Dice& dice) {
    if (row_is_enemy(actor)) {
        const CoaxedAttack& attack = btl_controlled_attacks[actor - FIRST_ENEMY_ROW][dice.below(3)];
        if (attack.state & ENTRY_DISABLED) return {};
        return {{COMMAND_ENEMY_ATTACK, attack.index, random_targets(attack.target_flags, dice)}};
    }
    if (dice.one_in(25)) return {{btl_layout_near() && dice.one_in(2) ? COMMAND_CHANGE_ROW : COMMAND_DEFEND}};

    const PartyCommand* slot = random_entry(party_battle_records[actor].commands, dice, [](const PartyCommand& each) {
        return each.id != NO_ABILITY && !(each.unplaced & ENTRY_DISABLED);
    });
    Turn turn;
    // The commands from COMMAND_DUET to COMMAND_RUMMAGE ask for two choices, which relies on their
    // ids lying side by side. A pick that finds nothing is dropped, so such a turn may hold one
    // choice or none.
    for (int picks = !slot ? 0 : slot->id >= COMMAND_DUET && slot->id <= COMMAND_RUMMAGE ? 2 : 1; picks > 0; picks--)
        if (std::optional<Choice> choice = random_choice(actor, *slot, dice)) turn.push_back(*choice);
    return turn;
}

void random_party(Dice& dice) {
    save_record.party.fill(NO_CHARACTER);
    for (int wanted = dice.one_in(3) ? dice.between(1, 2) : PARTY_ROWS; wanted > 0;) {
        int id = dice.below(CHARACTER_COUNT);
        uint8_t& place = save_record.party[dice.below(PARTY_ROWS)];
        // A taken place or a character who is already in the party costs nothing but another
        // throw. The loop ends because `wanted` is at most PARTY_ROWS.
        if (place != NO_CHARACTER || std::ranges::count(save_record.party, id)) continue;
        place = id;
        vary(save_record.characters[id], dice);
        wanted--;
    }
    save_record.items.fill(INVENTORY_SLOT_EMPTY);
    // `slot` moves on only when an item is stored, so the inventory fills from the front without
    // gaps.
    for (int id = 0, slot = 0; id < INVENTORY_FIRST_ARMOUR; id++)
        if (dice.one_in(2) && inv_item_name(id).size() > 1)
            save_record.items[slot++] = inventory_slot(id, dice.between(1, 3));
    save_record.money = dice.below(20'000);
    save_record.play_time = dice.below(100'000);
    save_record.battle_speed = dice.below(128);
    save_record.options = dice.below(3) << 6;
    // Must stay last, since it works from the levels, equipment and orbs set above.
    party_recompute_all();
}
