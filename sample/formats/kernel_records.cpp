#include "sample/formats/kernel_records.h"

#include "sample/formats/text.h"

namespace sample {
namespace {

void put(Writer& out, const Command& command) {
    out.u8(command.menu_type).u8(command.targets).u16(0).u16(command.camera).u16(command.camera);
}

void put(Writer& out, const Effect& effect) {
    out.u8(effect.targets).u8(effect.presentation).u8(effect.formula).u8(effect.power);
    out.u8(effect.condition).u8(effect.status_change).u8(effect.added_effect).u8(effect.added_effect_parameter);
    out.u32(effect.statuses).u16(effect.elements).u16(effect.special_flags);
}

void put(Writer& out, const Attack& attack) {
    out.u8(attack.accuracy).u8(attack.impact_effect).u8(attack.hurt_reaction).u8(0);
    out.u16(attack.mp_cost).u16(attack.impact_presentation).u16(attack.camera).u16(attack.camera_for_several);
    put(out, attack.effect);
}

void put(Writer& out, const Item& item) {
    out.fill(8).u16(item.camera).u16(item.restrictions);
    put(out, item.effect);
}

// The first of `places` stat ids, then the first of as many amounts.
void put_bonus(Writer& out, StatBonus bonus, size_t places) {
    out.u8(bonus.stat).fill(places - 1, NONE).u8(bonus.amount).fill(places - 1);
}

void put(Writer& out, const Weapon& weapon) {
    const auto& impacts = weapon.impact_presentations;
    for (int impact : impacts) require_fits(impact, 9);
    out.u8(weapon.targets).u8(0).u8(weapon.formula).u8(0);
    out.u8(weapon.attack).u8(weapon.status_bit).u8(weapon.ap_growth).u8(weapon.critical_bonus);
    out.u8(weapon.accuracy).u8(weapon.model).u8(0).u8(impacts[0] >> 8 | impacts[1] >> 8 << 1 | impacts[2] >> 8 << 2);
    out.u16(weapon.camera).u16(weapon.characters).u16(weapon.elements).u16(0);
    put_bonus(out, weapon.bonus, 4);
    out.append(weapon.slots);
    for (int impact : impacts) out.u8(impact & 0xFF);
    out.u8(weapon.impact_effect).u16(0xFFFF).u16(weapon.restrictions);
}

void put(Writer& out, const Armour& armour) {
    out.u8(0).u8(armour.defence_kind).u8(armour.defence).u8(armour.magic_defence);
    out.u8(armour.evade).u8(armour.magic_evade).u8(armour.status_bit).fill(2);
    out.append(armour.slots).u8(armour.ap_growth).u16(armour.characters).u16(armour.elements).u16(0);
    put_bonus(out, armour.bonus, 4);
    out.u16(armour.restrictions).u16(0);
}

void put(Writer& out, const Accessory& accessory) {
    put_bonus(out, accessory.bonus, 2);
    out.u8(accessory.defence_kind).u8(accessory.auto_status_kind).u16(accessory.elements);
    out.u32(accessory.statuses).u16(accessory.characters).u16(accessory.restrictions);
}

void put(Writer& out, const Orb& orb) {
    for (int level : orb.ap_levels) out.u16(level);
    out.u8(orb.stat_row).u16(orb.statuses & 0xFFFF).u8(orb.statuses >> 16);
    out.u8(orb.element).u8(orb.kind).append(orb.data);
}

void put(Writer& out, const Growth& growth) {
    out.append(growth.curves).u8(0).u8(growth.join_rule).u8(0).append(growth.limits);
    for (int kills : growth.kill_thresholds) out.u16(kills);
    for (int uses : growth.use_thresholds) out.u16(uses);
    for (int rate : growth.limit_rates) out.u32(rate);
}

void put(Writer& out, const Curve& curve) {
    for (int band = 0; band < 8; band++) out.u8(curve.gradient).u8(curve.base);
}

void put_orbs(Writer& out, const std::vector<uint32_t>& orbs, size_t slots) {
    for (size_t slot = 0; slot < slots; slot++) out.u32(slot < orbs.size() ? orbs[slot] : 0xFFFFFFFF);
}

void put_character(Writer& out, int id, const Character& character) {
    out.u8(id).u8(character.level).append(character.stats).fill(6).u8(character.limit_level).u8(0);
    out.append(encode_text(character.name, 12));
    out.u8(character.weapon).u8(character.armour).u8(character.accessory).u8(0);
    out.u8(character.flags).u8(0).u16(character.learned_limits).fill(8);
    out.u16(character.hp).u16(character.hp).u16(character.mp).u16(character.mp).fill(4);
    out.u16(character.hp).u16(character.mp).u32(character.exp);
    put_orbs(out, character.weapon_orbs, 8);
    put_orbs(out, character.armour_orbs, 8);
    out.u32(character.exp_to_next);
}

template <class Table>
Bytes encode_table(const Table& table) {
    Writer out;
    for (const auto& record : table) put(out, record);
    return out.bytes;
}

// Every byte once, in an order that looks like chance and is the same each time.
Bytes random_table() {
    Bytes table(256);
    uint32_t state = 1;
    for (size_t count = 0; count < table.size(); count++) {
        state = state * 1664525 + 1013904223;
        table[count] = count;
        std::swap(table[count], table[(state >> 16) % (count + 1)]);
    }
    return table;
}

Bytes encode_battle_tables(const Kernel& kernel) {
    constexpr size_t SCRIPT_AREA_SIZE = 2048;
    constexpr size_t SCENE_BLOCKS = 64;

    Writer out;
    out.append(encode_table(kernel.growth)).append(kernel.stat_gains).append(kernel.hp_gains).append(kernel.mp_gains);
    out.append(encode_table(kernel.curves));
    out.append(encode_ai_area(kernel.character_minds, SCRIPT_AREA_SIZE));
    out.append(random_table());
    Bytes scene_index = kernel.first_scene_of_block;
    scene_index.resize(SCENE_BLOCKS, 0xFF);
    return out.append(scene_index).append(kernel.magic_layout).bytes;
}

}  // namespace

Bytes encode_attack(const Attack& attack) { return encode_table(std::array{attack}); }

Bytes encode_new_game(const NewGame& game) {
    Writer out;
    for (size_t id = 0; id < game.characters.size(); id++) put_character(out, id, game.characters[id]);
    out.append(game.party).u8(NONE);
    for (size_t slot = 0; slot < 320; slot++) {
        out.u16(slot < game.items.size() ? game.items[slot].id | game.items[slot].count << 9 : 0xFFFF);
    }
    put_orbs(out, game.orbs, 200);
    put_orbs(out, {}, 48);  // the stash
    return out.fill(32).u32(game.money).bytes;
}

std::vector<KernelSection> kernel_sections(const Kernel& kernel) {
    return {
        {0, encode_table(kernel.commands)},    {1, encode_table(kernel.attacks)},     {2, encode_battle_tables(kernel)},
        {3, encode_new_game(kernel.new_game)}, {4, encode_table(kernel.items)},       {5, encode_table(kernel.weapons)},
        {6, encode_table(kernel.armours)},     {7, encode_table(kernel.accessories)}, {8, encode_table(kernel.orbs)},
    };
}

}  // namespace sample
