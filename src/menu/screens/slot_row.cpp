/*
 * Draws orbs, the slots of equipment and the blocks of text around them. Both the setting of a
 * single weapon or armour and the equipment of a character end in `orb_slot_row`, the first
 * without orbs, the second with them. Places are relative to the pen that is handed in.
 */
#include "menu/screens/slot_row.h"

#include "menu/screens/texts.h"
#include "party/equip_change.h"
#include "party/inventory.h"
#include "ui/sprites.h"

namespace {

constexpr Spot SLOT_STEP = {28, 0};
constexpr int FIRST_GROWING_KIND = 5;
constexpr int BATTLE_TEXT_SLOTS = 40, BATTLE_TEXT_GROWTH = 41;

bool linked_to_its_left(int kind) { return kind == 3 || kind == 7; }

}  // namespace

void orb_icon_draw(const MenuPen& pen, Spot spot, OrbSlot orb) {
    if (orb != ORB_SLOT_EMPTY) pen.sprite(spot, SPRITE_ORB, inv_orb_colour(orb));
}

void orb_slot_row(const MenuPen& pen, const OrbSlotKinds& kinds, const EquipmentOrbs* orbs) {
    for (int slot = 0; slot < EQUIPMENT_ORB_SLOTS; slot++) {
        // A missing slot leaves a gap: slot 3 stands at 84 whether or not those before it exist.
        if (!kinds[slot]) continue;
        const Spot spot = SLOT_STEP * slot;
        // From near to far: the link, the socket, the orb and the track. Depth decides this, not
        // the order of the calls.
        if (orbs) orb_icon_draw(pen.at_depth(pen.depth + 0.001f), spot, (*orbs)[slot]);
        pen.sprite(spot, kinds[slot] < FIRST_GROWING_KIND ? SPRITE_SOCKET_PLAIN : SPRITE_SOCKET_GROWING);
        if (linked_to_its_left(kinds[slot]))
            pen.at_depth(pen.depth - 0.001f).sprite(spot + Spot(-12, 0), SPRITE_SOCKET_LINK);
    }
    pen.track(area_at({{-3, 0}, {-2, 0}}, SLOT_STEP * EQUIPMENT_ORB_SLOTS + Spot(2, 24)));
}

void equip_orb_setting_draw(const MenuPen& pen, int id, int slots_y, int growth_y) {
    const OrbSetting setting = equip_orb_setting(id);
    pen.text({27, slots_y}, text_block16_expanded(BATTLE_TEXT_SLOTS), INK_CYAN);
    orb_slot_row(pen.moved({153, slots_y}), setting.slots);
    pen.text({27, growth_y}, text_block16_expanded(BATTLE_TEXT_GROWTH), INK_CYAN);
    // A growth beyond the names shows the last one.
    size_t growth = std::min<size_t>(setting.growth, std::size(words::GROWTHS) - 1);
    pen.text_centred({263, growth_y}, text_from_ascii(words::GROWTHS[growth]));
}

void equip_block_draw(const MenuPen& pen, CharacterRecord& character, Spot line) {
    pen.labels({27, 0}, line * 2, words::EQUIPMENT, INK_CYAN);
    for (EquipSlot slot : {EQUIP_WEAPON, EQUIP_ARMOUR, EQUIP_ACCESSORY}) {
        // Each slot takes two lines, the name and below it the orbs. The accessory has no second
        // line.
        const MenuPen row = pen.moved(line * (2 * slot));
        if (std::optional<int> id = equip_worn(character, slot)) row.text({93, 0}, inv_item_name(*id));
        if (slot != EQUIP_ACCESSORY) orb_slot_row(row.moved(line + Spot(77, 0)), orb_row_of(character, slot));
    }
}
