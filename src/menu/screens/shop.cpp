/*
 * Runs a visit to a shop, one step for each call of `shop_frame`. The first call sets up the
 * screen, and each step draws, lets the handler of the current state read the buttons, and then
 * moves the fade on. The handlers work together through `shop_screen`: its state picks the
 * handler, the cursor and the drawer. As drawing comes before the input, a change of state shows
 * one step later.
 */
#include "menu/screens/shop.h"

#include "menu/screens/screens.h"
#include "menu/screens/texts.h"
#include "menu/shop_prices.h"
#include "party/inventory.h"
#include "ui/textures.h"

namespace {

ShopScreen& screen = shop_screen;

enum ShopCommand { BUY, SELL, LEAVE };
constexpr int FADE_SPEED = 10, SLIDE_STEPS = 10, OFFERS_IN_VIEW = 5;

// Follows the state at the moment of the call, so the same expression names another cursor once
// the state has changed.
ListCursor& cursor() { return screen.cursors[screen.state]; }

void back_to_commands() {
    menu_go_back(screen.state, SHOP_STATE_COMMANDS);
    menu_set_clear_screen(true);
}

void leave(int sound) {
    snd_play_effect(sound);
    menu_visit_finish(screen.visit);
}

void choose_command() {
    if (!confirm_pressed()) {
        if (cancel_pressed()) leave(MENU_SOUND_CANCEL);
        return;
    }
    if (cursor().column == LEAVE) return leave(MENU_SOUND_CURSOR);
    menu_set_clear_screen(false);
    if (cursor().column == BUY) {
        menu_go_on(screen.state, SHOP_STATE_BUY_LIST);
        cursor() = list_scrolling(OFFERS_IN_VIEW, screen.shop->entries.size());
    } else {
        // The state has to change before `cursor()` is assigned, or the new cursor would overwrite
        // that of the commands.
        screen.state = SHOP_STATE_SELL_KIND;
        cursor() = list_of_columns(std::size(words::SHOP_SELL_KINDS));
    }
}

void ask_quantity(ShopState state) {
    screen.quantity = 1;
    menu_go_on(screen.state, state);
}

// The step of ten stops one short of `most`.
void change_quantity(int most, const std::function<bool(int)>& affordable) {
    // Across goes before up and down. A step below 1 is cut to 1, so ten down from 5 gives 1, but
    // a step that goes too high is dropped whole: with 99 as `most`, ten up from 92 leaves 92.
    int across = menu_way_across(), wanted = screen.quantity + (across ? across : -10 * menu_way_down());
    if (wanted <= screen.quantity)
        screen.quantity = std::max(wanted, 1);
    else if (wanted <= (across ? most : most - 1) && affordable(wanted))
        screen.quantity = wanted;
}

void take_offer() {
    if (!shop_can_buy(screen.offer())) return menu_refuse();
    // Orbs are bought one at a time, without a question, and the list stays open for the next.
    if (!screen.offer().orb) return ask_quantity(SHOP_STATE_BUY_QUANTITY);
    shop_buy(screen.offer());
    snd_play_effect(MENU_SOUND_DEAL);
}

// A list that scrolls would stand still, with its rows shifted, while the quantity is asked.
void choose_offer() {
    if (confirm_pressed() && list_still(cursor()))
        take_offer();
    else if (cancel_pressed())
        back_to_commands();
}

void choose_quantity_to_buy() {
    if (confirm_pressed()) {
        shop_buy(screen.offer(), screen.quantity);
        snd_play_effect(MENU_SOUND_DEAL);
        screen.state = SHOP_STATE_BUY_LIST;
    } else if (cancel_pressed()) {
        menu_go_back(screen.state, SHOP_STATE_BUY_LIST);
    } else {
        change_quantity(shop_buy_max(screen.offer()), [](int wanted) { return shop_can_buy(screen.offer(), wanted); });
    }
}

void choose_kind_to_sell() {
    if (confirm_pressed()) {
        menu_go_on(screen.state, cursor().column == 0 ? SHOP_STATE_SELL_ITEMS : SHOP_STATE_SELL_ORBS);
        // Only the orb list starts anew here. The cursor of the items is set up once in
        // `shop_init` and keeps its place through the visit.
        screen.cursors[SHOP_STATE_SELL_ORBS] = list_scrolling(10, save_record.orbs.size());
    } else if (cancel_pressed()) {
        back_to_commands();
    }
}

void choose_item_to_sell() {
    if (confirm_pressed() && list_still(cursor())) {
        // The empty slot is tested first, so that no flags are looked up for an id it doesn't
        // have.
        if (screen.item() == INVENTORY_SLOT_EMPTY || inv_item_flags(inventory_slot_id(screen.item())) & ITEM_PRECIOUS)
            return menu_refuse();
        screen.slide = SLIDE_STEPS;
        ask_quantity(SHOP_STATE_SELL_QUANTITY);
    } else if (cancel_pressed()) {
        menu_go_back(screen.state, SHOP_STATE_SELL_KIND);
    }
}

void choose_quantity_to_sell() {
    // Buttons are ignored until the panel has arrived, which takes SLIDE_STEPS steps.
    if (screen.slide > 0) {
        screen.slide--;
    } else if (confirm_pressed()) {
        shop_sell(inventory_slot_id(screen.item()), screen.quantity);
        snd_play_effect(MENU_SOUND_DEAL);
        screen.state = SHOP_STATE_SELL_ITEMS;
    } else if (cancel_pressed()) {
        menu_go_back(screen.state, SHOP_STATE_SELL_ITEMS);
    } else {
        change_quantity(inventory_slot_count(screen.item()), [](int) { return true; });
    }
}

void choose_orb_to_sell() {
    if (!list_still(cursor())) return;
    if (confirm_pressed()) {
        if (screen.orb() == ORB_SLOT_EMPTY) return menu_refuse();
        shop_sell_orb(screen.orb());
        snd_play_effect(MENU_SOUND_DEAL);
    } else if (cancel_pressed()) {
        menu_go_back(screen.state, SHOP_STATE_SELL_KIND);
    }
}

// In the order of ShopState, which indexes it. A new state needs its handler at the same position.
constexpr std::array<void (*)(), SHOP_STATES> HANDLERS = {
    choose_command,          choose_offer,       choose_item_to_sell, choose_orb_to_sell, choose_quantity_to_buy,
    choose_quantity_to_sell, choose_kind_to_sell};

void shop_init(const ShopRecord* shop) {
    // Resets the whole screen, the visit and the quantity included, so it must come before the
    // cursors and `menu_visit_begin`.
    screen = {.shop = shop};
    screen.cursors[SHOP_STATE_COMMANDS] = list_of_columns(std::size(words::SHOP_COMMANDS));
    screen.cursors[SHOP_STATE_SELL_ITEMS] = list_scrolling(10, INVENTORY_IDS / 2, 2);
    menu_portraits_load_all(PortraitSet::Characters);
    menu_visit_begin(screen.visit);
}

}  // namespace

void shop_frame(int shop) {
    // A shop without a record is refused before anything is set up, so the drawing and the
    // handlers can rely on `screen.shop`.
    if (!screen.visit.entered) {
        if (!shop_record(shop)) return menu_visit_refuse("shop", shop);
        shop_init(shop_record(shop));
    }
    if (menu_draw_enabled()) shop_draw(screen.visit.frame);
    // The screen is drawn during the fades too, but the list and the handlers move only between
    // them.
    if (screen.visit.phase == FadePhase::Running) {
        win_list_step(cursor());
        HANDLERS[screen.state]();
    }
    if (menu_visit_step(screen.visit, FADE_SPEED)) menu_portraits_free();
}
