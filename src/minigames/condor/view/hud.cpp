// Which sprites the state calls for, and where. Places count from the view's corner.
#include "minigames/condor/cursor.h"
#include "minigames/condor/panels.h"
#include "minigames/condor/projectiles.h"
#include "minigames/condor/ring.h"
#include "minigames/condor/units.h"
#include "minigames/condor/view/view.h"

namespace {

using namespace condor_sprite;
using enum CondorScreen;

// Builds the list of flat sprites for one picture from the state, which it only reads.
// condor_hud_sprites decides by screen, cursor mode and phase which groups are called for, and the
// add_ helpers append them to the one list that it returns. Places on the map are turned into
// places in the view by subtracting the view's corner, while panels have fixed places or follow
// the sliding panel_y.
constexpr CondorPoint POINTER_TIP = {4, 32}, UNIT_PANEL_AT = {158, 2}, ORDERS_AT = {254, 2};
constexpr int NAMED_TYPES = 24, NAMES_IN_A_COLUMN = 6;
constexpr int ROW_UNLIT = 1, ROW_SLOW = 2, ROW_ENEMY = 3, ROW_HEALING = 4;
constexpr uint32_t HEALING_TINT = 0xFF00FF00, SMOKE_TINT = 0x80202020;

// By type: where its caption lies.
constexpr CondorPoint CAPTION_CELLS[] = {{2, 3}, {0, 0}, {0, 1}, {0, 2}, {0, 3}, {1, 0}, {1, 1},
                                         {1, 2}, {1, 3}, {2, 3}, {2, 3}, {2, 3}, {2, 0}, {2, 1}};

bool is_aiming(const CondorState& state) { return state.screen == FacingOfNewUnit || state.screen == Facing; }

// Numbers from CONDOR_GLYPH_COINS on are cells of the coin sheet, counted from 0 again.
void add_glyphs(CondorSpriteList& out, CondorPoint at, const CondorGlyphs& glyphs) {
    for (int glyph : glyphs) {
        if (glyph < CONDOR_GLYPH_COINS)
            out.push_back({GLYPH.cell(glyph, 0), at});
        else if (glyph != CONDOR_GLYPH_BLANK)
            out.push_back({COINS.cell(glyph - CONDOR_GLYPH_COINS, 0), at});
        // A blank adds no sprite but still takes its width, so the glyphs after it keep their
        // columns.
        at.x += GLYPH.size.x;
    }
}

// The serial has room for two digits, so it must lie within 0 to 99: 37 takes cells 3 and 7. A
// type from 24 on gets its number without a name.
void add_name(CondorSpriteList& out, CondorPoint panel, int type, int serial) {
    const CondorPoint at = panel + CondorPoint{8, 4}, digits = at + CondorPoint{TYPE_NAME.size.x, 0};
    // The names fill the sheet column by column: type 8 is in column 1, row 2.
    if (type < NAMED_TYPES) out.push_back({TYPE_NAME.cell(type / NAMES_IN_A_COLUMN, type % NAMES_IN_A_COLUMN), at});
    out.push_back({SERIAL_DIGIT.cell(serial / 10, 0), digits});
    out.push_back({SERIAL_DIGIT.cell(serial % 10, 0), digits + CondorPoint{SERIAL_DIGIT.size.x, 0}});
}

void add_unit_panel(CondorSpriteList& out, const CondorUnit& unit) {
    out.push_back({unit.is_enemy() ? UNIT_PANEL.in_row(ROW_ENEMY) : UNIT_PANEL, UNIT_PANEL_AT});
    add_name(out, UNIT_PANEL_AT + CondorPoint{0, 2}, unit.type, unit.serial);
    add_glyphs(out, UNIT_PANEL_AT + CondorPoint{10, 21}, condor_hp_glyphs(unit));
    // Each of the three low bits of `action` lights one lamp, the lowest bit the leftmost: 5
    // lights the first and the third.
    for (int lamp = 0; lamp < 3; lamp++)
        out.push_back({ACTION_LAMP.cell(lamp, 0).in_row(unit.action >> lamp & 1 ? 0 : ROW_UNLIT),
                       UNIT_PANEL_AT + CondorPoint{16 * lamp, 32}});
}

void add_order_menu(CondorSpriteList& out, const CondorState& state) {
    for (int row = 0; row < std::ssize(state.orders); row++) {
        const CondorPoint at = ORDERS_AT + CondorPoint{0, 16 * row};
        out.push_back({ORDER_PANEL, at});
        // The value of an order is its row on the sheet, so the sheet and the enumeration must
        // keep the same order.
        out.push_back({ORDER.cell(0, int(state.orders[row])), at + CondorPoint{8, 0}});
        if (row == state.menu_index) out.push_back({MENU_CURSOR, at + CondorPoint{-8, 1}});
    }
}

// Where the map ends a sprite leaves its place, so that what is `seen` of it, at its lower left, stays in the picture.
CondorPoint in_picture(const CondorSprite& sprite, CondorPoint corner, CondorPoint seen) {
    // Only the right and the upper edge are guarded. With 22 rows to be seen of a sprite 32 high,
    // y goes no lower than -10.
    return {std::min(corner.x, CONDOR_VIEW_SIZE.x - seen.x), std::max(corner.y, seen.y - sprite.size.y)};
}

// Subtracting POINTER_TIP puts the tip, not the sprite's corner, on the place. The mark for a bad
// place shares the corner, so it stays on the pointer where the edge holds that back.
void add_pointer(CondorSpriteList& out, const CondorState& state, const CondorSprite& pointer, CondorPoint place) {
    const CondorPoint corner = in_picture(pointer, place - state.view - POINTER_TIP, {30, 22});
    out.push_back({pointer, corner});
    if (!state.place_is_good) out.push_back({NOT_HERE, corner});
}

void add_selection(CondorSpriteList& out, const CondorState& state) {
    if (state.outcome != CondorOutcome::Open || state.screen == PreparationMenu || state.screen == Ring) return;
    const CondorUnit* selected = state.unit(state.selected);
    // Aiming at a target goes before the selection: even with a unit selected, its panel gives way
    // to the target pointer.
    if (state.cursor_mode == CondorCursorMode::Target && state.screen != UnitList) {
        add_pointer(out, state, TARGET_POINTER, state.target);
        const CondorPoint beside_it = state.target - state.view + CondorPoint{14, -32};
        // Here the whole size counts as seen, so the label stays entirely below the upper edge and
        // left of the right one.
        out.push_back(
            {TARGET_KIND.cell(0, int(state.target_kind)), in_picture(TARGET_KIND, beside_it, TARGET_KIND.size)});
    } else if (!selected) {
        if (state.screen != DuelStrike && state.screen != DuelReply) add_pointer(out, state, CURSOR, state.cursor);
    } else if (!state.alert && !is_aiming(state)) {
        add_unit_panel(out, *selected);
        if (state.cursor_mode == CondorCursorMode::OrderMenu) add_order_menu(out, state);
    }
}

void add_message(CondorSpriteList& out, CondorMessage message, int y) {
    out.push_back({MESSAGE_PANEL, {32, y - 8}});
    out.push_back({MESSAGE.cell(0, int(message)), {32, y + 6}});
}

void add_message(CondorSpriteList& out, const CondorState& state) {
    if (state.shown_message) add_message(out, *state.shown_message, state.panel_y);
}

// Confirm and cancel, pressed in turn.
void add_prompt_buttons(CondorSpriteList& out, const CondorState& state, int y) {
    // The bit changes every 16 counts of `blink`. The two buttons take opposite rows, so one is
    // down while the other is up.
    const bool beat = state.blink & 0x10;
    out.push_back({PROMPT_BUTTON.cell(1, !beat), {136, y}});
    out.push_back({PROMPT_BUTTON.cell(0, beat), {152, y}});
}

// A bar of `alarm` rows, pieced together from the foot, the head and the middle of its picture.
void add_alarm_gauge(CondorSpriteList& out, int alarm) {
    constexpr int X = 12, BOTTOM = 179, PIECE = 16;
    constexpr int HEAD = 16, MIDDLE = 24, FOOT = 32, LAST_ROW = 47;  // rows of the sheet
    // `height` is how far the top of the piece lies above BOTTOM, and `row` is where on the sheet
    // the piece begins.
    auto add_piece = [&](int row, int height) {
        out.push_back({GAUGE, {X, BOTTOM - height}});
        out.back().sprite.texel.y = row;
    };
    if (alarm < PIECE) {
        if (alarm >= 2) add_piece(LAST_ROW, 1);
        // With alarm 10 the piece begins at row 10: six clear rows, then the upper ten of the
        // head.
        return add_piece(HEAD - (PIECE - alarm), PIECE);  // with some of the clear rows above the head
    }
    add_piece(FOOT, PIECE);
    add_piece(HEAD, alarm);
    // The pieces overlap instead of being cut: alarm 40 puts the foot at height 16, the head at 40
    // and one middle at 24, which runs 8 rows into the foot.
    for (int height = alarm - PIECE; height >= PIECE; height -= PIECE) add_piece(MIDDLE, height);
}

void add_battle_frame(CondorSpriteList& out, const CondorState& state) {
    if (condor_alarm_is_lit(state)) out.push_back({ALARM_LIGHT, {12, 83}});
    out.insert(
        out.end(),
        {{GAUGE_FRAME, {12, 80}}, {OURS, {16, 66}}, {THEIRS, {16, 181}}, {FAST, {272, 136}}, {SLOW, {272, 184}}});
    add_glyphs(out, {16, 66}, condor_digits(state.player_count, 2));
    add_glyphs(out, {16, 189}, condor_digits(state.enemy_count, 2));
    // The level turns negative when the foremost enemy is far enough off, and would then pick a
    // row before the start of the sheet.
    add_alarm_gauge(out, std::max(state.alarm, 0));
    // Speed 2 lights the two lowest lamps, at y 176 and 168.
    for (int lamp = 0; lamp < 4; lamp++)
        out.push_back({SPEED_LAMP.in_row(lamp < state.speed ? 0 : ROW_SLOW), {280, 176 - 8 * lamp}});
}

void add_alert(CondorSpriteList& out, const CondorState& state) {
    // The buttons wait until the panel has stopped sliding.
    if (state.screen != AlertSlidesIn) add_prompt_buttons(out, state, 63);
    out.push_back({ALERT_NAME_PANEL, {32, state.panel_y - 24}});
    if (const CondorUnit* unit = state.unit(state.focus))
        add_name(out, {32, state.panel_y - 21}, unit->type, unit->serial);
    add_message(out, state);
}

// The type shown must have an entry in CAPTION_CELLS, which ends at type 13. The serial beside its
// name is the one that the next unit of that type would get.
void add_purchase(CondorSpriteList& out, const CondorState& state) {
    // A new offset comes every 8 counts of `blink`, so the pointer bobs once in 32.
    constexpr int BOBBING[] = {0, 1, 2, 1};
    const int shown = condor_ring_shown_type(state);
    const CondorType& type = state.data->types[shown];
    out.insert(out.end(), {{MONEY_PANEL, {104, 16}},
                           {TYPE_PANEL, {64, 136}},
                           {TYPE_PANEL.cell(1, 0), {64, 168}},
                           {PREVIEW_PANEL, {160, 136}},
                           {CAPTION.cell(CAPTION_CELLS[shown].x, CAPTION_CELLS[shown].y), {166, 170}},
                           {RING_POINTER.cell(0, BOBBING[state.blink >> 3 & 3]), {144, 100}}});
    add_glyphs(out, {136, 21}, condor_money_glyphs(state.visit.money));
    add_glyphs(out, {136, 33}, condor_money_glyphs(type.price));
    add_name(out, {64, 141}, shown, condor_next_serial(state, shown));
    add_glyphs(out, {132, 159}, condor_digits(type.hp, 3));
    // Attack 7 starts at x 128 and 45 at 132, while 0 and values of three digits stay at 136.
    const int attack_shift = type.attack == 0 || type.attack > 99 ? 0 : type.attack > 9 ? 4 : 8;
    add_glyphs(out, {136 - attack_shift, 172}, condor_attack_glyphs(type));
    add_glyphs(out, {132, 185}, condor_range_glyphs(type));
}

// At the top, in place of the unit's panel: the shots will land in the lower half of the picture.
void add_aiming(CondorSpriteList& out, const CondorState& state) {
    constexpr int Y = 10;
    add_prompt_buttons(out, state, Y + 16);
    add_message(out, CondorMessage::Aim, Y);
}

void add_preparation(CondorSpriteList& out, const CondorState& state) {
    if (state.screen == PreparationMenu) {
        out.insert(out.end(), {{ANSWER_PANEL, {28, 64}},
                               {ANSWER, {64, 75}},
                               {ANSWER.cell(1, 0), {64, 89}},
                               {MENU_CURSOR, {48, 76 + 16 * state.menu_index}}});
        add_message(out, state);
    } else if (state.panel_position > 8) {
        add_prompt_buttons(out, state, 192);
        add_message(out, state);
    }
}

void add_float_number(CondorSpriteList& out, const CondorFloatNumber& number, CondorPoint view) {
    // Blanks add no sprites, so the number of digits added is not known beforehand. Keeping the
    // old size lets the tint reach exactly these digits.
    const size_t first = out.size();
    // The number rises one pixel for every two counts of age, and shows its last two digits: 137
    // reads 37.
    add_glyphs(out, number.place - view - CondorPoint{0, number.age / 2}, condor_digits(number.value % 100, 2));
    if (!number.heals) return;
    for (CondorPlacedSprite& digit : std::span(out).subspan(first))
        digit = {digit.sprite.in_row(ROW_HEALING), digit.place, HEALING_TINT};
}

void add_blast(CondorSpriteList& out, const CondorBlast& blast, const CondorBlastFrame& frame, CondorPoint view) {
    constexpr CondorSheet SHEET_OF_LOOK[] = {CONDOR_SHEET_BLASTS, CONDOR_SHEET_GLOWING_BLASTS,
                                             CONDOR_SHEET_FAINT_BLASTS};
    const bool large = blast.is_large();
    // Four cells make a row, and the large blasts begin two rows down: cell 5 is column 1, row 1
    // for a small blast and row 3 for a large one.
    CondorPlacedSprite placed = {BLAST.cell(frame.cell % 4, frame.cell / 4 + (large ? 2 : 0)),
                                 blast.place - view - CondorPoint{32, large ? 6 : 0}};
    // The look is the index, so SHEET_OF_LOOK must list its sheets in the order of the looks.
    placed.sprite.sheet = SHEET_OF_LOOK[frame.look];
    if (large && frame.look == CondorBlastFrame::Faint) placed.colour = SMOKE_TINT;
    out.push_back(placed);
}

}  // namespace

// The checks are mostly independent, so several groups can be in one picture. Ring, aiming and
// preparation exclude one another, in that order, since the ring and the aim can be on screen
// during preparation too.
CondorSpriteList condor_hud_sprites(const CondorState& state) {
    CondorSpriteList out;
    const bool preparing = state.visit.preparing;
    if (state.marker_countdown > 0)
        out.push_back({ORDER_MARKER, state.target - state.view - CondorPoint{8, 32 + state.marker_countdown / 4 % 3}});

    if (state.screen == Defeat && state.panel_y == CONDOR_OUTCOME_Y) add_prompt_buttons(out, state, 79);
    // The opening message is left out during preparation, because add_preparation brings the
    // message itself and it would be added twice.
    if (state.screen == Defeat || state.screen == Victory || (state.screen == Opening && !preparing))
        add_message(out, state);

    if (state.screen != Pause)
        add_selection(out, state);
    else if (state.blink & 0x20)
        out.push_back({PAUSE, {136, 104}});

    if (!preparing) add_battle_frame(out, state);
    if (state.alert) add_alert(out, state);
    if (state.screen == Ring)
        add_purchase(out, state);
    else if (is_aiming(state))
        add_aiming(out, state);
    else if (preparing)
        add_preparation(out, state);

    // A number of age 0 or less is not shown yet.
    for (const CondorFloatNumber& number : state.numbers)
        if (number.age > 0) add_float_number(out, number, state.view);
    for (const CondorBlast& blast : state.blasts)
        if (const CondorBlastFrame* frame = condor_blast_frame(blast)) add_blast(out, blast, *frame, state.view);
    return out;
}
