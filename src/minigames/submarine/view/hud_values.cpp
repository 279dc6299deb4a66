// From the state to the places of the markers and the pictures of the digits.
#include <algorithm>
#include <cstdlib>
#include <ranges>

#include "minigames/submarine/step.h"
#include "minigames/submarine/view/hud.h"

namespace {

// From the picture of one digit to the next
constexpr int SMALL_DIGITS = 4, CLOCK_DIGITS = 8, TEXT_DIGITS = 16;

// The sprites come showing 0.
void show_number(std::span<SubHudSprite> digits, int value, int pitch) {
    // Works from the last digit back, moving each one along the row of pictures. With three digits
    // and a pitch of 4, 407 adds 16, 0 and 28 to `u`. Digits that don't fit are dropped at the
    // front, and the value must not be negative, or `u` would move left.
    for (SubHudSprite& digit : digits | std::views::reverse) {
        digit.u += value % 10 * pitch;
        value /= 10;
    }
}

void set_depth(SubHud& hud, int depth) {
    // Doubling after the division keeps the offset even, a whole pixel of the sheet: a depth of
    // 250 gives 27, so 54 down. The digits ride along with the marker.
    const int down = depth * 11 / 100 * 2;
    hud.depth_marker.y += down;
    for (SubHudSprite& digit : hud.depth_digits) digit.y += down;
    show_number(hud.depth_digits, depth, SMALL_DIGITS);
}

void set_speed(SubHud& hud, int speed) {
    constexpr int PLUS = 240, MINUS = 244;
    // Full speed ahead lifts the marker by 64 and reads 100; a negative speed lowers it.
    const int up = speed * 32 / SUB_SPEED_FACTOR * 2, percent = speed * 100 / SUB_SPEED_FACTOR;
    hud.speed_marker.y -= up;
    hud.speed_sign.y -= up;
    for (SubHudSprite& digit : hud.speed_digits) digit.y -= up;
    // At 0 percent the sign keeps the picture given in the layout.
    if (percent != 0) hud.speed_sign.u = percent > 0 ? PLUS : MINUS;
    show_number(hud.speed_digits, std::abs(percent), SMALL_DIGITS);
}

void set_compass(SubHud& hud, int heading) {
    constexpr int STRIP = 256, WINDOW_AT_NORTH = 139;
    // The mask brings negative headings into one turn. Heading 0 gives `u` = 139, which leaves 117
    // columns before the strip's end.
    hud.compass.u = ((heading & (PSX_TURN - 1)) * STRIP / PSX_TURN + WINDOW_AT_NORTH) % STRIP;
    const int to_the_end = STRIP - hud.compass.u;
    if (to_the_end >= hud.compass.width) return;
    hud.compass_wrap.x += 2 * to_the_end + 1;
    // The second sprite shows the rest from the strip's start: at heading 0 it is 8 wide and
    // begins 235 further right. Its width must be worked out before the first sprite is cut short.
    hud.compass_wrap.width = hud.compass.width - to_the_end;
    hud.compass.width = to_the_end;
}

void set_hull(SubHud& hud, int hull) {
    hull = std::max(hull, 0);
    const int green = hull * 255 / SUB_FULL_HULL;
    // Any hull left shows at least one column, so an empty bar means exactly 0. The layout's width
    // counts as full: half a hull gives 63 of 127.
    hud.hull_bar.width = std::max(hull * hud.hull_bar.width / SUB_FULL_HULL, hull > 0 ? 1 : 0);
    hud.hull_colour = colour_rgb(255 - green, green, 0);
}

// Trace and sweep are narrow windows that travel over the picture of a wave.
void set_animations(SubHud& hud, const SubInstruments& instruments) {
    constexpr int TRACE_STEPS = 40, TRACES = 6, SWEEP_STEPS = 41;
    // Six wave pictures lie in two columns of three, and each is crossed in 40 steps. Step 170 is
    // 10 along trace 4: x moves by 20, `u` by 58 and `v` by 26.
    const int along = instruments.steps % TRACE_STEPS, trace = instruments.steps / TRACE_STEPS % TRACES;
    hud.trace_marker.x += 2 * along;
    hud.trace_marker.u += trace / 3 * 48 + along;
    hud.trace_marker.v += trace % 3 * 26;

    // The place starts over every 41 counts but `u` runs on, so a sweep of 50 shows column 50 at
    // an offset of 19.
    hud.sweep_marker.x += 2 * (instruments.sweep % SWEEP_STEPS) + 1;
    hud.sweep_marker.u += instruments.sweep;

    hud.icons[0].u += instruments.steps / 8 % 4 * 16;
    hud.icons[1].v += instruments.steps / 8 % 4 * 24;
    hud.icons[2].v += instruments.steps / 4 % 4 * 24;
}

void set_tubes(SubHud& hud, const SubTubes& tubes) {
    constexpr int LAMP_ROWS[] = {32, 24, 16};  // by SubTubeState
    // The row is set, not added to, and there must be no more tubes than the four lamps.
    for (size_t i = 0; i < tubes.size(); i++) hud.tube_lamps[i].v = LAMP_ROWS[int(tubes[i].state)];
}

void set_messages(SubHud& hud, const SubState& state) {
    constexpr int BLANK = 14 * TEXT_DIGITS;
    if (state.mission != SUB_FIRST_MISSION) hud.title_card.u += hud.title_card.width;
    hud.yes.palette = state.prompt_yes ? SUB_PALETTE_BRIGHT : SUB_PALETTE_DIM;
    hud.no.palette = state.prompt_yes ? SUB_PALETTE_DIM : SUB_PALETTE_BRIGHT;
    show_number(hud.destroyed_digits, state.targets_destroyed, TEXT_DIGITS);
    show_number(hud.target_digits, state.target_count, TEXT_DIGITS);
    show_number(hud.score_digits, submarine_score(state), TEXT_DIGITS);
    // Leading zeros are blanked, which works only after the digits are set, as `u` = 0 is how a
    // zero is known. The last digit is spared, so a score of 0 still shows one.
    for (size_t i = 0; i + 1 < hud.score_digits.size() && hud.score_digits[i].u == 0; i++)
        hud.score_digits[i].u = BLANK;
}

}  // namespace

SubHud submarine_hud_values(const SubState& state) {
    const SubPlayer& player = state.player;
    SubHud hud;
    set_depth(hud, submarine_units(player.place).y);
    set_speed(hud, player.speed);
    set_compass(hud, player.angles.heading);
    if (player.angles.pitch != 0) hud.trim_label.palette = SUB_PALETTE_PITCHED;
    // Division drops the remainder: a pitch of 100 lifts the marker by 6, and one below 32 leaves
    // it in place although the label has already changed palette.
    hud.pitch_marker.y -= player.angles.pitch / 32 * 2;
    set_hull(hud, player.hull);
    set_animations(hud, state.instruments);
    set_tubes(hud, player.tubes);
    const int seconds = std::max(state.clock.remaining(), 0) / SUB_CLOCK_RATE;
    // Minutes and seconds are packed into one decimal number: 125 seconds become 205, shown as 02
    // and 05.
    show_number(hud.clock_digits, seconds / 60 * 100 + seconds % 60, CLOCK_DIGITS);
    set_messages(hud, state);
    return hud;
}
