// Draws the message windows of the field and the world map.
#include "ui/message_window.h"

#include <algorithm>
#include <optional>

#include "engine/context.h"
#include "graphics/draw.h"
#include "state/game_clock.h"
#include "state/save_record.h"
#include "ui/message_layout.h"
#include "ui/window.h"

namespace {

constexpr uint8_t STYLE_NO_FRAME = 1, STYLE_TRANSLUCENT = 2;

// All that is in a window has its depth; only the interior lies between it and the next window.
constexpr float win_msg_depth[MESSAGE_WINDOW_COUNT] = {0.00001f, 0.000011f, 0.000012f, 0.000013f};
constexpr float INTERIOR_BEHIND_FRAME = 0.0000005f;

constexpr int BIG_DIGIT_PALETTE = 12;
constexpr uint32_t LONGEST_COUNTDOWN = 99 * 60 + 59;
constexpr int NUMBER_PLACES = 8;

// In 320x240 units.
constexpr WinPoint SCREEN_SIZE = {320, 240}, CLOCK_SIZE = {72, 21};
constexpr int BIG_DIGIT_ROW_STEP = 24, CLOCK_COLON_X = 32;
struct ClockPlace {
    int x;
    uint32_t seconds;
};
constexpr ClockPlace CLOCK_PLACES[] = {{0, 600}, {16, 60}, {40, 10}, {56, 1}};

int16_t frame_counter = 0;
int y_offset = 0;
bool drawing_windows = false;

struct Dimming {
    uint8_t alpha = 0;
    bool clocks = false, windows = false;  // requested
    bool batched = false;
} dimming;

WinPoint scaled(const Layout& layout, WinPoint units) { return {units.x * layout.scale, units.y * layout.scale}; }

// A point of the window in the layout's pixels.
WinPoint place_in(const Layout& layout, const MessageWindow& window, WinPoint units) {
    return scaled(layout, WinPoint(window.x, window.y) + units) + WinPoint(0, y_offset);
}

// A window opens and closes around its middle.
WinRect shown_rect(const Layout& layout, const MessageWindow& window) {
    const WinPoint full = scaled(layout, {window.width, window.height});
    const WinPoint shown = scaled(layout, {window.shown_width, window.shown_height});
    const WinPoint inwards = {(full.x >> 1) - (shown.x >> 1), (full.y >> 1) - (shown.y >> 1)};
    return {place_in(layout, window, {0, 0}) + inwards, shown};
}

WinRect clip_rect(const Layout& layout, WinRect shown) {
    const WinPoint screen = scaled(layout, SCREEN_SIZE);
    const int left = std::max<int>(shown.x, 0), top = std::max<int>(shown.y, 0);
    return {left, top, std::min<int>({shown.width, screen.x - 1, screen.x - left}),
            std::min<int>({shown.height, screen.y - 1, screen.y - top})};
}

void win_msg_dim(const Layout& layout, WinRect area) {
    win_quad(layout, area, uint32_t(dimming.alpha) << 24, 0, menu_batch_dim);
    dimming.batched = true;
}

void draw_big_digit(const Layout& layout, WinPoint place, uint32_t digit, const PieceLook& look) {
    const WinPoint cell = {int(digit % 5) * layout.clock_digit.texels.width,
                           digit < 5 ? 0 : BIG_DIGIT_ROW_STEP * layout.scale};
    win_piece(layout, place, piece_move(layout.clock_digit, cell), look);
}

void win_msg_clock(const Layout& layout, WinPoint place, uint32_t seconds, const PieceLook& look) {
    seconds = std::min(seconds, LONGEST_COUNTDOWN);
    const WinPoint colon_cell = {seconds % 2 ? layout.clock_colon.texels.width : 0, 0};
    for (const ClockPlace& digit : CLOCK_PLACES) {
        draw_big_digit(layout, place + scaled(layout, {digit.x, 0}), seconds / digit.seconds, look);
        seconds %= digit.seconds;
    }
    win_piece(layout, place + scaled(layout, {CLOCK_COLON_X, 0}), piece_move(layout.clock_colon, colon_cell), look);
    if (dimming.clocks) win_msg_dim(layout, {place, scaled(layout, CLOCK_SIZE)});
}

void win_msg_number(const Layout& layout, WinPoint place, uint32_t value, int digits, const PieceLook& look) {
    uint32_t divisor = 10'000'000;
    for (int places_left = NUMBER_PLACES; places_left > 0; places_left--, divisor /= 10) {
        if (places_left <= digits) {
            draw_big_digit(layout, place, value / divisor, look);
            place.x += layout.clock_digit.texels.width;
        }
        value %= divisor;
    }
}

// Blinking changes to grey; a grey glyph vanishes instead.
std::optional<int> colour_now(const MessageMark& mark) {
    const int phase = frame_counter >> 2;
    if (mark.ink.rainbow) return (phase - mark.step) & 7;
    if (!mark.ink.blink || phase & 1) return mark.ink.colour;
    if (mark.ink.colour == INK_GREY) return std::nullopt;
    return INK_GREY;
}

void win_msg_text(const Layout& layout, const MessageWindow& window, const MessageLayout& text, float depth) {
    for (const MessageMark& mark : std::span(text.marks).first(text.mark_count)) {
        const WinPoint place = place_in(layout, window, mark.place + WinPoint(0, window.text_scroll));
        if (mark.button >= 0)
            win_piece(layout, place, layout.buttons[mark.button], {depth, layout.button_palette});
        else if (std::optional<int> colour = colour_now(mark))
            win_glyph_cell(layout, place, mark.glyph, layout.substitutes_glyphs && mark.glyph.page == 0, *colour,
                           depth);
    }
}

void win_msg_frame(const Layout& layout, WinRect rect, bool translucent, float depth) {
    win_translucent = translucent;
    win_frame_coloured(layout, rect, depth, win_pack_colours(save_record.window_colours),
                       depth + INTERIOR_BEHIND_FRAME);
    win_translucent = false;
}

void draw_window(const Layout& layout, const MessageWindow& window, const MessageLayout& text, float depth) {
    const WinRect shown = shown_rect(layout, window), clip = clip_rect(layout, shown);
    if (clip.width <= 0 || clip.height <= 0) return;

    win_msg_flush();  // the window before this one, still under its own clip
    const WinPoint corner = clip.corner() + win_origin(layout);
    gfx_set_viewport(corner.x, corner.y, clip.width, clip.height, *eng_context_get());

    if (window.cursor_on) win_hand_cursor(layout, place_in(layout, window, {window.cursor_x, window.cursor_y}), depth);
    const WinPoint extra = place_in(layout, window, {window.extra_x, window.extra_y});
    const PieceLook digits = {depth, BIG_DIGIT_PALETTE};
    if (window.extra_kind == MESSAGE_EXTRA_CLOCK) win_msg_clock(layout, extra, app_countdown_seconds(), digits);
    if (window.extra_kind == MESSAGE_EXTRA_NUMBER)
        win_msg_number(layout, extra, window.number, window.number_digits, digits);
    win_msg_text(layout, window, text, depth);
    if (!(window.style & STYLE_NO_FRAME)) win_msg_frame(layout, shown, window.style & STYLE_TRANSLUCENT, depth);
    if (dimming.windows && window.extra_kind != MESSAGE_EXTRA_CLOCK) win_msg_dim(layout, clip);
}

void write_back(const MessageLayout& text, MessageWindow& window) {
    window.text_length = int16_t(text.byte_count);
    window.line_count = int16_t(text.line_count);
    window.overflow = 0;
}

}  // namespace

void win_msg_lay_out(MessageWindow& window) { write_back(win_msg_layout(window), window); }

void win_msg_draw_all(std::span<MessageWindow> windows) {
    drawing_windows = true;
    frame_counter++;
    for (int i = std::min(int(windows.size()), MESSAGE_WINDOW_COUNT) - 1; i >= 0; i--) {
        if (windows[i].state == MESSAGE_IDLE) continue;
        const MessageLayout text = win_msg_layout(windows[i]);
        write_back(text, windows[i]);
        if (menu_draw_enabled()) draw_window(menu_layout(), windows[i], text, win_msg_depth[i]);
    }
    drawing_windows = false;
}

void win_msg_flush() {
    EngineContext& ctx = *eng_context_get();
    const Layout& layout = menu_layout();
    menu_pass_begin(RenderPass::Scene3d, ctx);
    menu_batch_flush(menu_batch_shade, ctx);

    menu_pass_begin(RenderPass::Overlay2d, ctx);
    menu_batch_flush(menu_batch_shade_half, ctx);
    menu_batch_flush(*layout.half_window, ctx);

    menu_pass_begin(RenderPass::Scene3d, ctx);
    menu_batches_flush(layout.font_pages, ctx);
    menu_batches_flush(layout.message_pieces, ctx);

    if (!dimming.batched) return;
    menu_pass_begin(RenderPass::Overlay2d, ctx);
    menu_batch_flush(menu_batch_dim, ctx);
    dimming.batched = dimming.clocks = false;
    if (!drawing_windows) dimming.windows = false;
}

void win_msg_set_y_offset(int pixels) { y_offset = pixels; }

void win_msg_set_dim(bool on, int alpha) {
    dimming.clocks = on;
    dimming.alpha = uint8_t(alpha);
}

void win_msg_enable_dim(bool on) { dimming.windows = on; }
