// What the equip screen shows.
#include "menu/screens/equip.h"
#include "menu/screens/item_line.h"
#include "menu/screens/slot_row.h"
#include "menu/screens/texts.h"
#include "state/kernel.h"

namespace {

const EquipScreen& screen = equip_screen;

constexpr Area TOP_WINDOW = {0, 0, 640, 120}, HELP_BAR = {0, 120, 640, 51}, SLOTS_WINDOW = {0, 163, 400, 111};
// The second rectangle is about half of the first, rounded either way: 257 becomes 128 and 223
// becomes 112. It is written out, so a change to one needs the same change to the other.
constexpr Area PREVIEW_WINDOW = {{0, 257, 400, 223}, {0, 128, 200, 112}};
constexpr Area LIST_WINDOW = {{393, 163, 247, 317}, {197, 81, 123, 159}};

// In the order of words::GEAR_VALUES. No equipment gives magic.
std::array<int, 7> values_of(int weapon_id, int armour_id) {
    // Both ids count from 0 within their own table; they are not inventory ids.
    const WeaponRecord& weapon = kernel_weapon(weapon_id);
    const ArmourRecord& armour = kernel_armour(armour_id);
    return {weapon.attack, weapon.accuracy, armour.defence, armour.evade, 0, armour.magic_defence, armour.magic_evade};
}

void equip_preview(const MenuPen& pen, const CharacterRecord& member, std::optional<int> shown) {
    bool new_weapon = screen.slot() == EQUIP_WEAPON, new_armour = screen.slot() == EQUIP_ARMOUR;
    auto now = values_of(member.weapon, member.armour);
    // What is shown carries an inventory id, so the start of its range comes off first:
    // INVENTORY_FIRST_WEAPON + 5 is weapon record 5. With the accessory slot neither branch reads
    // shown, which may then be empty, and both columns agree.
    auto then = values_of(new_weapon ? *shown - INVENTORY_FIRST_WEAPON : member.weapon,
                          new_armour ? *shown - INVENTORY_FIRST_ARMOUR : member.armour);
    for (int line = 0; line < std::ssize(now); line++) {
        const MenuPen row = pen.moved({0, 26 * line});
        row.label({0, -4}, words::GEAR_VALUES[line], INK_CYAN);
        row.number({147, 0}, now[line], 3);
        row.icon({{194, 0}, {98, 0}}, ICON_ARROW, INK_CYAN);
        row.number({217, 0}, then[line], 3, ink_of_change(now[line], then[line]));
    }
}

void draw_list(const MenuPen& pen) {
    const ListCursor& list = screen.list;
    // The hand takes the row within the view, not the row in the whole list: row 2 puts it at 197
    // + 72 = 269 however far the list has scrolled.
    pen.hand({380, 197 + 36 * list.row});
    if (list.total_rows > list.visible_rows) pen.scrollbar(list, {618, 171, 17, 303});
    pen.rows(list, {316, 171, 324, 303}, {0, 36}, {0, 9}, [](const MenuPen& row, int index) {
        row.text({427, 193}, inv_item_name(screen.fitting[index]));
    });
}

}  // namespace

void equip_screen_draw(int frame) {
    const MenuPen pen{menu_layout()};
    pen.windows({TOP_WINDOW, HELP_BAR, SLOTS_WINDOW, PREVIEW_WINDOW, LIST_WINDOW});
    const CharacterRecord* member = save_party_member(screen.member);
    // An empty party row still gets its windows, but nothing inside them.
    if (!member) return;

    pen.member(screen.member, {17, 11}, {110, 15});
    pen.hand({207, 17 + 34 * screen.slot()}, !screen.choosing, frame);
    pen.labels({254, 13}, {0, 34}, words::EQUIPMENT, INK_CYAN);
    for (EquipSlot slot : {EQUIP_WEAPON, EQUIP_ARMOUR, EQUIP_ACCESSORY})
        if (std::optional<int> id = equip_worn(*member, slot)) pen.text({303, 13 + 34 * slot}, inv_item_name(*id));
    if (screen.choosing) draw_list(pen);

    // While choosing, this is the piece under the hand; otherwise it is the piece worn, so the
    // preview compares the equipment with itself.
    std::optional<int> shown =
        screen.choosing ? screen.fitting[screen.list.list_row()] : equip_worn(*member, screen.slot());
    if (shown) pen.text(HELP_BAR.corner + Spot(24, 13), item_help_text(inventory_slot(*shown, 1)));
    // Here and in the preview shown is dereferenced for weapon and armour, which relies on those
    // two slots being filled. An accessory may be absent.
    if (screen.slot() != EQUIP_ACCESSORY) equip_orb_setting_draw(pen.moved(SLOTS_WINDOW.corner), *shown, 21, 64);
    equip_preview(pen.moved(PREVIEW_WINDOW.corner + Spot(53, 28)), *member, shown);
}
