// What the screens are made of besides windows and texts: icons, numbers, gauges, scroll bars, sprites; and clipping.
#pragma once

#include "platform/bytes.h"
#include "ui/layout.h"

constexpr uint8_t ICON_LETTER_A = 180, ICON_COLON = 213;

void win_icon(const Layout& layout, WinPoint place, uint8_t code, int palette, float depth);
void win_icons(const Layout& layout, WinPoint place, ByteView codes, int palette, float depth);  // up to 0xFF

// Right-aligned in a field of `digits` places. Three places show 999 at most.
void win_number(const Layout& layout, WinPoint place, uint32_t value, int digits, int colour, float depth);
void win_number_zero(const Layout& layout, WinPoint place, uint32_t value, int digits, int colour, float depth);

// `source` is a rectangle of the window sheet in 320x240 units.
void win_sprite(const Layout& layout, WinPoint place, WinRect source, int palette, bool translucent, float depth);

enum GaugeSecond : int { GAUGE_SECOND_NONE, GAUGE_SECOND_GAIN, GAUGE_SECOND_LOSS };
struct WinGauge {
    WinRect area;
    int16_t value = 0, maximum = 0;
    int second_mode = GAUGE_SECOND_NONE;  // a bar behind the first
    int16_t second_value = 0;
    uint32_t colour = 0;
};
void win_gauge(const Layout& layout, const WinGauge& gauge, float depth);

struct WinScrollBar {
    int visible_rows = 0, total_rows = 0, first_row = 0;
    WinRect area;
};
void win_scrollbar(const Layout& layout, const WinScrollBar& bar, float depth);
void win_scroll_track(const Layout& layout, WinRect rect, float depth);
void win_scroll_knob(const Layout& layout, WinRect rect, float depth);

void win_grey_box(const Layout& layout, WinRect rect, uint8_t grey);
void win_shaded_bar(const Layout& layout, WinRect rect, uint32_t colour, float depth);
void win_edge_fade(const Layout& layout, WinRect rect);  // darkens its top and bottom

// Both first draw the windows and texts that have been batched so far.
void win_clip_begin(const Layout& layout, WinRect rect);
void win_clip_end(const Layout& layout);
