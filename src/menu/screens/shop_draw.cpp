// What the shop shows.
#include "menu/screens/item_line.h"
#include "menu/screens/orb_detail.h"
#include "menu/screens/shop.h"
#include "menu/screens/slot_row.h"
#include "menu/screens/texts.h"
#include "menu/shop_prices.h"
#include "party/equip_change.h"
#include "party/party.h"
#include "state/kernel.h"
#include "ui/window.h"

namespace {

// The drawers only read the state of the shop through this. The handlers in shop.cpp change it.
const ShopScreen& screen = shop_screen;

constexpr Area TITLE_BOX = {404, 0, 236, 51}, MESSAGE_BAR = {0, 0, 410, 51}, HELP_BAR = {0, 51, 640, 51};
constexpr Area OFFERS_WINDOW = {0, 94, 454, 207}, MONEY_PANEL = {440, 94, 200, 207};
// The lo half is given by hand because halves round up: 179 would become 90, and the panel would
// end at 151 + 90 = 241 instead of 240. BACKGROUND does the same with its corner, 25 instead of
// 26.
constexpr Area COMPANY_PANEL = {{0, 301, 640, 179}, {0, 151, 320, 89}};
constexpr Area COMMAND_BOX = {167, 51, 300, 51}, KIND_BOX = {197, 105, 240, 51};
constexpr Area BACKGROUND = {{0, 51, 640, 429}, {0, 25, 320, 215}};
constexpr Area ORB_PRICE_PANEL = {0, 51, 640, 94}, ORB_HELP_BAR = {0, 145, 640, 51};
constexpr Spot HELP = {27, 64};

// In the order of ShopState. The last entry belongs to the choice between items and orbs, which
// already asks what to sell.
constexpr std::array<words::Label, SHOP_STATES> MESSAGES = {
    words::SHOP_WELCOME,         words::SHOP_WHAT_TO_BUY,      words::SHOP_WHAT_TO_SELL, words::SHOP_WHAT_TO_SELL,
    words::SHOP_HOW_MANY_TO_BUY, words::SHOP_HOW_MANY_TO_SELL, words::SHOP_WHAT_TO_SELL};

// A label, and a number of ten places at `offset` from it.
void draw_figure(const MenuPen& pen, Spot spot, words::Label label, Spot offset, uint32_t value) {
    pen.label(spot, label, INK_CYAN);
    pen.number(spot + offset, value, 10);
}

// Adds no more than still fits, so the sum stops at the largest value instead of wrapping: with
// room for 5 more, a sale of 100 adds 5.
uint32_t money_after(uint32_t sale) { return save_record.money + std::min(sale, UINT32_MAX - save_record.money); }

void draw_choice(const MenuPen& pen, Area box, std::span<const words::Label> labels, int step, ShopState state,
                 int frame) {
    const MenuPen inside = pen.moved(box.corner);
    inside.labels({50, 13}, {step, 0}, labels);
    // The hand stays 48 to the left of its label: with a step of 92, column 2 has its label at 234
    // and its hand at 186. It blinks while another state is active.
    inside.hand({2 + step * screen.cursors[state].column, 17}, screen.state == state, frame);
    pen.window(box);
}

void draw_commands(const MenuPen& pen, int frame) {
    draw_choice(pen, COMMAND_BOX, words::SHOP_COMMANDS, 92, SHOP_STATE_COMMANDS, frame);
    // The command box stays on the screen behind this choice, and its hand blinks there to show
    // what was chosen.
    if (screen.state == SHOP_STATE_SELL_KIND)
        draw_choice(pen, KIND_BOX, words::SHOP_SELL_KINDS, 112, SHOP_STATE_SELL_KIND, frame);
    pen.windows({TITLE_BOX, MESSAGE_BAR, BACKGROUND});
}

// ---- Buying

void draw_comparison(const MenuPen& pen, const CharacterRecord& character, int id) {
    const int now[] = {kernel_weapon(character.weapon).attack, kernel_armour(character.armour).defence};
    // Starts as a copy, and only the value that the offer would replace is changed. The other line
    // therefore shows the same number twice, in white.
    int then[] = {now[0], now[1]};
    // Anything that isn't a weapon is taken for armour, so the caller must have checked the id
    // with `has_orb_slots`. The subtraction turns an inventory id into an index among the weapons
    // or the armour.
    if (equip_slot_of(id) == EQUIP_WEAPON)
        then[0] = kernel_weapon(id - INVENTORY_FIRST_WEAPON).attack;
    else
        then[1] = kernel_armour(id - INVENTORY_FIRST_ARMOUR).defence;

    for (int line = 0; line < 2; line++) {
        const MenuPen row = pen.moved({0, 25 * line});
        row.label({48, 4}, words::SHOP_COMPARED[line], INK_CYAN);
        row.number({76, 8}, now[line], 3);
        row.icon({115, 8}, ICON_ARROW, INK_CYAN);
        row.number({130, 8}, then[line], 3, ink_of_change(now[line], then[line]));
    }
}

// `orb` is tested first because the id of an orb is not an inventory id, and `equip_slot_of` must
// not be asked about it.
bool has_orb_slots(ShopEntry entry) {
    return !entry.orb && (equip_slot_of(entry.id) == EQUIP_WEAPON || equip_slot_of(entry.id) == EQUIP_ARMOUR);
}

// The portraits of those in the party have a rim that glows and fades.
void draw_company(const MenuPen& pen, int frame) {
    constexpr float DEPTH_OF_THE_RIM = 0.2f;
    for (int index : party_available_characters()) {
        const MenuPen place = pen.moved({23 + 200 * (index % 3), 311 + 54 * (index / 3)});
        const WinRect portrait = place.rect({0, 0, 42, 48});
        win_portrait_sized(pen.layout, portrait, index, DEPTH_OF_THE_RIM - 0.01f);
        // In its low eight bits the strength climbs from 0 to 252 over 64 frames. Then bit 0x40
        // inverts the frame, and it falls back to 0 over the next 64.
        if (std::ranges::count(save_record.party, index))
            win_grey_box(pen.layout, portrait, 4 * (frame & 0x40 ? ~frame : frame));
        if (has_orb_slots(screen.offer()) && equip_fits(screen.offer().id, index))
            draw_comparison(place, save_record.characters[index], screen.offer().id);
    }
}

void draw_quantity_to_buy(const MenuPen& screen_pen) {
    const ShopEntry offer = screen.offer();
    // The question moves down with the hand, 34 for each row in view: 107 at row 0, 243 at row 4.
    const MenuPen pen = screen_pen.moved({238, 107 + 34 * screen.cursors[SHOP_STATE_BUY_LIST].row});
    draw_figure(pen, {14, 15}, words::SHOP_QUANTITY, {66, 4}, screen.quantity);
    draw_figure(pen, {14, 45}, words::SHOP_TOTAL, {66, 4}, shop_price(offer) * screen.quantity);
    pen.window({0, 0, 218, 84});
    if (!has_orb_slots(offer)) return;

    // The panel starts at 78, while the question above it is 84 high. At the depth of a popup it
    // lies behind the question where they overlap, but still in front of the offers.
    const MenuPen panel = pen.moved({-182, 78}).at_depth(DEPTH_POPUP);
    equip_orb_setting_draw(panel, offer.id, 19, 57);
    panel.window({0, 0, 400, 103});
}

void draw_offers(const MenuPen& pen, int frame) {
    const ListCursor& list = screen.cursors[SHOP_STATE_BUY_LIST];
    pen.hand({0, 24 + 36 * list.row}, screen.state == SHOP_STATE_BUY_LIST, frame);
    if (list.total_rows > list.visible_rows) pen.scrollbar(list, {420, 9, 17, 190});
    // A row is 36 high and the scroll counter shifts by 9, so four counts make up one row. The
    // clip cuts off the rows that stand partly outside during that.
    pen.rows(list, {0, 9, 454, 192}, {0, 36}, {0, 9}, [](const MenuPen& row, int index) {
        const ShopEntry entry = screen.shop->entries[index];
        if (entry.orb)
            orb_line_draw(row.moved({46, 19}), orb_slot(entry.id, 0));
        else
            item_name_draw(row.moved({77, 19}), entry.id);
        row.number({280, 23}, shop_price(entry), 10);
    });
}

// Serves both the list and the question about the quantity, so the offers stay in view, with a
// blinking hand, while the player decides.
void draw_buying(const MenuPen& pen, int frame) {
    const ShopEntry offer = screen.offer();
    // The help functions take slots, not offers, so a slot is made up for the offer: an orb with 0
    // as its second value, or an item with a count of 1.
    pen.text(HELP, offer.orb ? orb_help_text(orb_slot(offer.id, 0)) : item_help_text(inventory_slot(offer.id, 1)));
    draw_offers(pen.moved(OFFERS_WINDOW.corner), frame);

    const MenuPen panel = pen.moved(MONEY_PANEL.corner);
    draw_figure(panel, {30, 21}, words::SHOP_MONEY, {15, 26}, save_record.money);
    draw_figure(panel, {30, 84}, words::SHOP_HELD, {15, 26}, shop_held_count(offer));
    draw_figure(panel, {30, 146}, words::SHOP_WORN, {15, 26}, shop_equipped_count(offer));

    draw_company(pen, frame);
    if (screen.state == SHOP_STATE_BUY_QUANTITY) draw_quantity_to_buy(pen.at_depth(DEPTH_QUESTION));
    // The order settles the overlaps, nearest first: the title box covers the end of the message
    // bar from 404 to 410, and the money panel covers the offers from 440 to 454.
    pen.windows({TITLE_BOX, MESSAGE_BAR, HELP_BAR, COMPANY_PANEL, MONEY_PANEL, OFFERS_WINDOW});
}

// ---- Selling

// It slides in over the column that the item is not in.
void draw_sale(const MenuPen& screen_pen) {
    // An item in the right column gets the panel on the left, which comes from -640 to 0. For the
    // left column it comes from 960 to 320. The slide starts at 10 and counts down to 0.
    bool on_the_left = screen.cursors[SHOP_STATE_SELL_ITEMS].column == 1;
    const MenuPen pen = screen_pen.moved({on_the_left ? -64 * screen.slide : 320 + 64 * screen.slide, 0});
    const ShopEntry sold = {inventory_slot_id(screen.item())};
    const uint32_t total = shop_sale_value(sold.id, screen.quantity);
    draw_figure(pen, {30, 124}, words::SHOP_QUANTITY, {118, 4}, screen.quantity);
    draw_figure(pen, {30, 152}, words::SHOP_TOTAL, {118, 4}, total);
    draw_figure(pen, {30, 190}, words::SHOP_AFTER, {118, 28}, money_after(total));
    draw_figure(pen, {30, 290}, words::SHOP_MONEY, {118, 28}, save_record.money);
    draw_figure(pen, {30, 370}, words::SHOP_HELD, {118, 4}, inventory_slot_count(screen.item()));
    draw_figure(pen, {30, 410}, words::SHOP_WORN, {118, 4}, shop_equipped_count(sold));
    pen.window({0, 96, 300, 384});
}

void draw_selling_items(const MenuPen& pen, int frame) {
    constexpr Spot COLUMN_STEP = {300, 0};
    const ListCursor& grid = screen.cursors[SHOP_STATE_SELL_ITEMS];
    pen.hand(Spot(0, 125 + 36 * grid.row) + COLUMN_STEP * grid.column, screen.state == SHOP_STATE_SELL_ITEMS, frame);
    pen.text(HELP, item_help_text(screen.item()));
    pen.scrollbar(grid, {618, 103, 17, 371});
    pen.rows(grid, {0, 103, 640, 371}, {0, 36}, {0, 9}, [&](const MenuPen& row, int list_row) {
        // Each row of the list holds two slots of the inventory: row 3 shows slots 6 and 7. This
        // must agree with the two columns that `shop_init` gives the cursor.
        for (int column = 0; column < 2; column++) {
            InventorySlot slot = save_record.items[2 * list_row + column];
            item_line_draw(row.moved(Spot(77, 122) + COLUMN_STEP * column), slot, 180,
                           inv_item_flags(inventory_slot_id(slot)) & ITEM_PRECIOUS);
        }
    });
    // Drawn at the depth of a popup, so that it covers the column it slides over, whose content
    // lies farther back.
    if (screen.state == SHOP_STATE_SELL_QUANTITY) draw_sale(pen.at_depth(DEPTH_POPUP));
    pen.windows({TITLE_BOX, MESSAGE_BAR, HELP_BAR, BACKGROUND});
}

void draw_selling_orbs(const MenuPen& pen, int frame) {
    const ListCursor& list = screen.cursors[SHOP_STATE_SELL_ORBS];
    const OrbSlot orb = screen.orb();
    // The second value marks the id as that of an orb, so that the counts of held and worn ones
    // look for orbs and not for items.
    const ShopEntry sold = {orb_slot_id(orb), true};
    draw_figure(pen, {20, 61}, words::SHOP_PRICE, {170, 4}, orb_sell_value(orb));
    draw_figure(pen, {20, 87}, words::SHOP_MASTERED, {170, 4}, orb_mastered_value(orb));
    draw_figure(pen, {340, 61}, words::SHOP_MONEY, {156, 4}, save_record.money);
    draw_figure(pen, {340, 87}, words::SHOP_AFTER, {156, 4}, money_after(orb_sell_value(orb)));
    draw_figure(pen, {20, 113}, words::SHOP_HELD, {170, 4}, shop_held_count(sold));
    draw_figure(pen, {340, 113}, words::SHOP_WORN, {156, 4}, shop_equipped_count(sold));

    pen.text(ORB_HELP_BAR.corner + Spot(27, 13), orb_help_text(orb));
    pen.hand(orb_list_hand(list));
    orb_list_window(pen, list);
    orb_detail_panel(pen, orb, frame);
    pen.windows({TITLE_BOX, MESSAGE_BAR, ORB_PRICE_PANEL, ORB_HELP_BAR, ORB_DETAIL_WINDOW, ORB_LIST_WINDOW});
}

// In the order of ShopState. The two quantity states share the drawer of their list, and the
// choice of a kind shares that of the commands.
constexpr std::array<void (*)(const MenuPen&, int), SHOP_STATES> DRAWERS = {
    draw_commands, draw_buying, draw_selling_items, draw_selling_orbs, draw_buying, draw_selling_items, draw_commands};

}  // namespace

void shop_draw(int frame) {
    static_assert(std::size(words::SHOP_NAMES) == SHOP_NAME_COUNT, "every kind of shop needs its name");
    const MenuPen pen{menu_layout()};
    // The title box is 236 wide, so 118 is its middle, which is what `text_centred` expects.
    pen.text_centred(TITLE_BOX.corner + Spot(118, 13), text_from_ascii(words::SHOP_NAMES[screen.shop->name]));
    pen.label({20, 13}, MESSAGES[screen.state]);
    DRAWERS[screen.state](pen, frame);
}
