/*
 * Maps an inventory id to an icon kind by runs of ids, then draws that kind's picture from a block
 * of the window sheet two pictures wide.
 */
#include "ui/sprites.h"

#include "state/save_record.h"
#include "ui/widgets.h"

namespace {

struct KindRun {
    int end;  // the first inventory id after it
    int kind;
};
constexpr int WEAPONS = INVENTORY_FIRST_WEAPON;
constexpr KindRun KIND_RUNS[] = {{WEAPONS, 0},
                                 {WEAPONS + 16, 1},
                                 {WEAPONS + 32, 3},
                                 {WEAPONS + 48, 2},
                                 {WEAPONS + 62, 5},
                                 {WEAPONS + 73, 4},
                                 {WEAPONS + 87, 9},
                                 {WEAPONS + 101, 6},
                                 {WEAPONS + 114, 7},
                                 {INVENTORY_FIRST_ARMOUR, 8},
                                 {INVENTORY_FIRST_ACCESSORY, 10}};
constexpr int ACCESSORY_KIND = 11;

}  // namespace

int item_icon_kind(int inventory_id) {
    // The ends must ascend, because the first one above the id decides: WEAPONS + 20 passes by
    // WEAPONS and WEAPONS + 16 and stops at WEAPONS + 32, kind 3.
    for (const KindRun& run : KIND_RUNS)
        if (inventory_id < run.end) return run.kind;
    return ACCESSORY_KIND;
}

void win_item_icon(const Layout& layout, WinPoint place, int inventory_id, float depth) {
    const int kind = item_icon_kind(inventory_id);
    // Kind 5 is in column 1 and row 2, so its picture starts at x 112 and y 144.
    win_sprite(layout, place, {96 + 16 * (kind % 2), 112 + 16 * (kind / 2), 16, 16}, INK_BLUE, false, depth);
}
