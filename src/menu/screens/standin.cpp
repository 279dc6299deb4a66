// Stands in for the screens that don't exist yet: the main menu's show the placeholder, and a field's leave at once.
#include "engine/log.h"
#include "menu/module.h"
#include "menu/screens/placeholder.h"
#include "menu/screens/screens.h"

namespace {

constexpr ScreenCallbacks STAND_IN = {placeholder_screen_enter, [](int) { placeholder_screen_update(menu_layout()); }};

void leave(const char* screen) {
    eng_log("Stand-in: %s\n", screen);
    menu_state.leave_request = true;
}

}  // namespace

constinit const ScreenCallbacks ITEMS_SCREEN = STAND_IN;
constinit const ScreenCallbacks MAGIC_SCREEN = STAND_IN;
constinit const ScreenCallbacks ORB_SCREEN = STAND_IN;
constinit const ScreenCallbacks EQUIP_SCREEN = STAND_IN;
constinit const ScreenCallbacks STATUS_SCREEN = STAND_IN;
constinit const ScreenCallbacks LIMITS_SCREEN = STAND_IN;
constinit const ScreenCallbacks CONFIG_SCREEN = STAND_IN;
constinit const ScreenCallbacks FORMATION_SCREEN = STAND_IN;

void name_entry_frame(int) { leave("name entry"); }
void formation_frame(int) { leave("formation"); }
void formation_entry_reset() {}
void shop_frame(int) { leave("shop"); }
