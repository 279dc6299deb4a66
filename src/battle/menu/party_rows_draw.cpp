// The party's rows in the base window, and in the window that shows whom a healing spell or item would help.
#include <algorithm>

#include "battle/menu/choice.h"
#include "battle/menu/commands.h"
#include "battle/menu/draw.h"
#include "battle/menu/lists.h"
#include "battle/menu/party_rows.h"
#include "battle/rules/gauges.h"
#include "battle/rules/queues.h"
#include "party/member_stats.h"
#include "state/battle_display.h"
#include "ui/sprites.h"
#include "ui/status_names.h"
#include "ui/widgets.h"

namespace {

constexpr float DEPTH_ROWS = 0.6f, DEPTH_NAMES = 0.601f, DEPTH_PREVIEW = 0.301f;
constexpr float HEADING_NEARER = 0.002f;  // it overlaps the frame
constexpr int ROW_HEIGHT = 32;
constexpr uint32_t HP_COLOUR = 0x800080FF, MP_COLOUR = 0x8000FF80;

constexpr WinRect SPRITE_HEADING_NAME = {128, 16, 26, 5}, SPRITE_HEADING_WARDS = {56, 8, 38, 5};
constexpr WinRect SPRITE_HEADING_HP = {80, 0, 16, 5}, SPRITE_HEADING_MP = {96, 0, 16, 5};
constexpr WinRect SPRITE_HEADING_TIME = {112, 0, 24, 5}, SPRITE_HEADING_WAIT = {96, 8, 24, 5};
constexpr WinRect SPRITE_HEADING_STATUS = {128, 24, 32, 5};
constexpr WinRect SPRITE_GAUGE_FRAME = {16, 0, 40, 10}, SPRITE_WARDS_FRAME = {160, 16, 38, 12};

bool has_fallen(int row) { return btl_displays[row].status & STATUS_FALLEN; }
bool is_choosing(int row) { return bmenu_is_open(BMWIN_COMMAND) && row == btlmenu_member; }

void draw_heading(const BattleMenuPen& pen, WinPoint place, WinRect heading) {
    // A smaller depth is nearer.
    BattleMenuPen{pen.layout, pen.depth - HEADING_NEARER}.sprite(place, heading);
}

// What is still to be gained or lost shows behind the bar.
void draw_gauge(const BattleMenuPen& pen, WinPoint place, int width, RollingPoints points, int maximum,
                uint32_t colour) {
    // The bar shows the smaller value and the second bar the larger. With 300 shown and 200 true,
    // the bar stands at 200 and the loss reaches to 300; with 200 shown and 300 true, the same
    // stretch appears as a gain. The comparison is in 256ths, so even a part of a point still to
    // roll counts.
    const auto [least, most] = std::minmax(points.shown, points.target);
    win_gauge(pen.layout,
              {.area = at(pen.layout, WinRect(place, {width, 2})),
               .value = int16_t(std::min(least / 256, maximum)),
               .maximum = int16_t(maximum),
               .second_mode = least == most           ? GAUGE_SECOND_NONE
                              : points.shown == least ? GAUGE_SECOND_GAIN
                                                      : GAUGE_SECOND_LOSS,
               .second_value = int16_t(std::min(most / 256, maximum)),
               .colour = colour},
              pen.depth);
}

void draw_points(const BattleMenuPen& pen, WinPoint place, RollingPoints points, int maximum, bool stands) {
    const int value = points.shown / 256;
    // The colour follows the rolling number and not the true one. With a maximum of 1,000, 251 is
    // white and 250 yellow; a fallen member is red at any value.
    pen.number(place, value, 4, !stands ? INK_RED : value > maximum / 4 ? INK_WHITE : INK_YELLOW);
}

void draw_name(const Layout& layout, WinPoint place, int row) {
    const BattleMenuPen pen = {layout, DEPTH_NAMES};
    const ByteView name = save_party_member(row)->name;
    // This goes before the other inks, so neither the blinking nor the red of the fallen shows at
    // this HP. It tests the true HP, not the rolling one.
    if (party_battle_records[row].hp == LUCKY_HP) return pen.rainbow(place, name, btlmenu_frame / 8);
    const bool blinks = is_choosing(row) && !bmenu_is_open(BMWIN_LIMIT);
    // Bit 3 of the step counter switches the ink every 8 steps. The name stops blinking while the
    // limit window is open.
    pen.text(place, name, blinks ? ink_of_entry(!(btlmenu_frame & 8)) : has_fallen(row) ? INK_RED : INK_WHITE);
}

uint32_t time_colour(int row) {
    if (party_battle_records[row].gauge != GAUGE_FULL) return 0x80108040;
    const uint32_t pulse = btlmenu_rolling.pulse;
    // The pulse goes into the red byte and half of it into the green: at its peak of 180 this
    // gives 0x80B45A00. Others with a full gauge keep a steady colour.
    return is_choosing(row) ? 0x80000000 | pulse << 16 | pulse / 2 << 8 : 0x80808020;
}

uint32_t limit_colour(int row) {
    constexpr uint32_t READY[] = {0x80000080, 0x80800080, 0x80800000, 0x80804000,
                                  0x80808000, 0x80408000, 0x80008000, 0x80008080};
    // A ready limit outranks both statuses. The colour changes every 2 steps, so the eight repeat
    // after 16.
    if (row_in(btl_turns.limit_ready, row)) return READY[btlmenu_frame / 2 % std::size(READY)];
    const Statuses status = btl_displays[row].status;
    // Gloom wins if both statuses are set.
    return status & STATUS_GLOOM ? 0x80000080 : status & STATUS_WRATH ? 0x80800000 : 0x80802050;
}

// `share` is in 65,536ths.
void draw_bar(const BattleMenuPen& pen, WinPoint place, int height, int share, uint32_t colour) {
    // A full share of 65,536 is 32 times the layout's scale, and half of it 16 times. Multiplying
    // before dividing keeps small shares from vanishing.
    const WinPoint size = {share * pen.layout.scale / 2048, at(pen.layout, height)};
    win_shaded_bar(pen.layout, {at(pen.layout, place), size}, colour, pen.depth);
}

// Draws one member's row at its fixed place. HP and MP come from the rolling values, while the
// limit, time and status bars are taken straight from the record.
void draw_row(const BattleMenuPen& pen, int row, const PartyBattleRecord& member) {
    const int y = 348 + ROW_HEIGHT * row;
    const BattleMenuRolling::Row& rolling = btlmenu_rolling.rows[row];
    draw_name(pen.layout, {28, y}, row);
    draw_gauge(pen, {288, y + 16}, 120, rolling.hp, member.max_hp, HP_COLOUR);
    draw_gauge(pen, {414, y + 16}, 60, rolling.mp, member.max_mp, MP_COLOUR);
    pen.sprite({476, y + 2}, SPRITE_GAUGE_FRAME);
    draw_bar(pen, {482, y + 4}, 12, member.shown_limit, limit_colour(row));
    pen.sprite({554, y + 2}, SPRITE_GAUGE_FRAME);
    draw_bar(pen, {560, y + 4}, 12, member.gauge, time_colour(row));

    // What lies under the command window is left out.
    const int columns_over = bmenu_is_open(BMWIN_COMMAND) && !bmenu_hidden() ? bmenu_command_columns() : 0;
    const bool stands = !has_fallen(row);
    // Each command column hides one more part from the left: first the wards, then the HP with its
    // slash, then the maximum HP. With two columns only the maximum HP is left of these. A hidden
    // menu counts as no columns, and MP is drawn in any case.
    if (columns_over < 1) {
        pen.sprite({190, y}, SPRITE_WARDS_FRAME);
        // The factor turns 256ths into the 65,536ths that draw_bar expects, so 128 fills half of
        // the bar.
        draw_bar(pen, {196, y + 2}, 8, 256 * member.status_bars[0], 0x80800000);
        draw_bar(pen, {196, y + 12}, 8, 256 * member.status_bars[1], 0x80804000);
    }
    if (columns_over < 2) {
        draw_points(pen, {288, y}, rolling.hp, member.max_hp, stands);
        pen.sprite({344, y}, SPRITE_SLASH);
    }
    if (columns_over < 3) pen.number({352, y}, member.max_hp, 4, stands ? INK_WHITE : INK_RED);
    draw_points(pen, {416, y}, rolling.mp, member.max_mp, stands);
}

void draw_preview_points(const BattleMenuPen& pen, int y, int row, RollingPoints points, int maximum, uint32_t colour) {
    // Here the red goes by who takes part in the battle, while the name beside it goes by the
    // fallen status.
    const bool stands = row_in(btl_masks.taking_part, row);
    draw_points(pen, {406, y + 4}, points, maximum, stands);
    pen.sprite({462, y + 4}, SPRITE_SLASH);
    pen.number({470, y + 4}, maximum, 4, stands ? INK_WHITE : INK_RED);
    draw_gauge(pen, {406, y + 20}, 120, points, maximum, colour);
}

}  // namespace

void bmenu_contents_base(const Layout& layout) {
    const BattleMenuPen pen = {layout, DEPTH_ROWS};
    const std::pair<int, WinRect> headings[] = {
        {28, SPRITE_HEADING_NAME},   {186, SPRITE_HEADING_WARDS},
        {288, SPRITE_HEADING_HP},    {420, SPRITE_HEADING_MP},
        {480, SPRITE_HEADING_LIMIT}, {558, btl_time_halted() ? SPRITE_HEADING_WAIT : SPRITE_HEADING_TIME}};
    for (auto [x, heading] : headings) draw_heading(pen, {x, 338}, heading);
    // The headings stay, but the rows are left out while a wide window is open in their place.
    // Hiding the menu brings them back.
    if (bmenu_wide_window_open() && !bmenu_hidden()) return;
    for (int row = 0; row < PARTY_ROWS; row++)
        if (const PartyBattleRecord* member = party_battle_record(row)) draw_row(pen, row, *member);
}

void bmenu_contents_preview(const Layout& layout) {
    const BattleMenuPen pen = {layout, DEPTH_PREVIEW};
    // Exactly one mode is active, so at most one of the three columns is drawn. With PREVIEW_NONE
    // only the names appear.
    const int mode = btlmenu_lists.preview_mode;
    draw_heading(pen, {172, 362}, SPRITE_HEADING_NAME);
    if (mode == PREVIEW_HP) draw_heading(pen, {414, 362}, SPRITE_HEADING_HP);
    if (mode == PREVIEW_MP) draw_heading(pen, {414, 362}, SPRITE_HEADING_MP);
    if (mode == PREVIEW_STATUS) draw_heading(pen, {356, 362}, SPRITE_HEADING_STATUS);

    for (int row = 0; row < PARTY_ROWS; row++) {
        const PartyBattleRecord* member = party_battle_record(row);
        // An empty place in the party leaves a gap; the members after it do not move up.
        if (!member) continue;
        const int y = 372 + ROW_HEIGHT * row;
        const BattleMenuRolling::Row& rolling = btlmenu_rolling.rows[row];
        // It is the same status that bmenu_status_names_step has picked, so the name changes in
        // time with that step. With nothing to name, the column stays blank.
        const std::optional<int> status = bmenu_status_named(row);
        pen.text({176, y}, save_party_member(row)->name, has_fallen(row) ? INK_RED : INK_WHITE);
        if (mode == PREVIEW_HP) draw_preview_points(pen, y, row, rolling.hp, member->max_hp, HP_COLOUR);
        if (mode == PREVIEW_MP) draw_preview_points(pen, y, row, rolling.mp, member->max_mp, MP_COLOUR);
        if (mode == PREVIEW_STATUS && status) pen.text({364, y}, STATUS_NAMES[*status], INK_PINK);
    }
}
