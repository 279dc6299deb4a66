// Whole pictures of the drawing library. They are saved for a person to look at.
#include <gtest/gtest.h>

#include <algorithm>

#include "graphics/draw.h"
#include "sample/formats/text.h"
#include "state/save_record.h"
#include "tests/ui/canvas.h"
#include "ui/layers.h"
#include "ui/message_window.h"
#include "ui/text.h"
#include "ui/widgets.h"
#include "ui/window.h"

namespace {

using sample::encode_text;

void draw_widgets(const Layout& layout) {
    auto point = [&](int x, int y) { return WinPoint(x * layout.scale, y * layout.scale); };
    auto rect = [&](int x, int y, int width, int height) { return WinRect(point(x, y), point(width, height)); };
    win_frame(layout, rect(0, 0, 320, 132), 0.4f);
    const char* lines[] = {"ABCDEFGHIJKLMNOPQRSTUVWXYZ", "abcdefghijklmnopqrstuvwxyz", "0123456789 !\"#$%&'()*+,-./",
                           ":;<=>?@[\\]^_`{{|}~ {A9}",   "Jackdaws love my big",       "sphinx of quartz.",
                           "Items  Magic  Orbs  Equip",  "The Lantern Road, Quayside"};
    for (int ink = 0; ink < 8; ink++) {
        win_text(layout, point(32, 6 + 13 * ink), encode_text(lines[ink]), ink, 0.3f);
        win_number(layout, point(200, 8 + 13 * ink), 1234567890u >> 4 * ink, 10, ink, 0.3f);
        win_sprite(layout, point(262, 8 + 13 * ink), {248, 8 + 8 * (ink % 2), 8, 8}, ink, false, 0.3f);
        win_sprite(layout, point(280, 6 + 13 * ink), {128, 32, 16, 16}, ink, false, 0.3f);
    }
    win_hand_cursor(layout, point(5, 99), 0.1f);
    win_scrollbar(layout, {5, 20, 10, rect(304, 6, 10, 120)}, 0.2f);
    win_icons(layout, point(8, 114), Bytes{0xBB, 0xC3, ICON_COLON}, INK_CYAN, 0.3f);
    win_number(layout, point(30, 113), 312, 4, INK_WHITE, 0.3f);
    win_sprite(layout, point(55, 113), {216, 0, 4, 8}, 1, false, 0.3f);
    win_number_zero(layout, point(59, 113), 480, 4, INK_WHITE, 0.3f);
    win_gauge(layout, {.area = rect(30, 122, 53, 1), .value = 312, .maximum = 480, .colour = 0x800080FF}, 0.3f);
    win_sprite(layout, point(100, 115), {136, 8, 64, 8}, 7, false, 0.301f);
    win_shaded_bar(layout, rect(101, 115, 40, 6), 0x90802020, 0.3f);

    win_frame(layout, rect(0, 132, 320, 108), 0.4f);
    for (int slot = 0; slot < PORTRAIT_BACKDROP; slot++)
        win_portrait(layout, point(12 + 50 * (slot % 6), 137 + 50 * (slot / 6)), slot, 0.3f);
}

MessageWindow open_window(WinRect rect, std::string_view text) {
    MessageWindow window = {MESSAGE_ENDED, rect.x, rect.y, rect.width, rect.height, rect.width, rect.height};
    std::ranges::copy(encode_text(text), window.text.begin());
    window.glyph_count = 256;
    return window;
}

class MenuPictures : public testing::TestWithParam<GraphicsMode> {
protected:
    MenuCanvas canvas{GetParam()};
    TestScreen& screen = *canvas.screen;
    const Layout& layout = menu_layout();

    // Whether the colour occurs in that rectangle of 320x240 units.
    bool shows(uint16_t colour, WinRect area) const {
        const VideoPicture picture = screen.picture();
        for (int y = area.y * layout.scale; y < (area.y + area.height) * layout.scale; y++)
            for (int x = area.x * layout.scale; x < (area.x + area.width) * layout.scale; x++)
                if (picture.at(menu_viewport.x + x, menu_viewport.y + y) == colour) return true;
        return false;
    }
    void save(const std::string& name) { screen.save(name + (menu_layout_lo ? "_lo" : "_hi")); }
};
INSTANTIATE_TEST_SUITE_P(Layouts, MenuPictures, testing::Values(GRAPHICS_MODE_HIGH, GRAPHICS_MODE_CENTRED));

constexpr uint16_t WHITE = 0xFFFF, TEXT_SHADOW = 0x1084;

TEST_P(MenuPictures, WidgetsShowInTheirOwnColours) {
    menu_running = true;
    menu_textures_load(MenuTextureSet::Menu);
    for (int slot = 0; slot < 2; slot++) menu_portrait_load(9 + slot, slot);
    menu_portraits_load_all(PortraitSet::WithCreature);
    menu_portrait_load(8, 2);
    screen.frame({}, [&] {
        draw_widgets(layout);
        menu_draw_layers(true, screen.ctx);
        menu_draw_layers(false, screen.ctx);
    });
    save("menu_widgets");
    EXPECT_TRUE(shows(WHITE, {32, 97, 150, 12}));
    EXPECT_FALSE(shows(WHITE, {32, 6, 240, 91}));
    EXPECT_TRUE(shows(TEXT_SHADOW, {32, 97, 150, 12})) << "the knob's blending has been left on";
    EXPECT_TRUE(std::ranges::none_of(std::span(menu_portrait_batches).first(PORTRAIT_BACKDROP), std::logical_not()));
}

TEST_P(MenuPictures, OnlyWhatIsDrawnInsideAClipIsCut) {
    const int unit = layout.scale;
    screen.frame({}, [&] {
        win_text(layout, {0, 0}, encode_text("HHHHHHHHHH"), INK_WHITE, 0);
        win_clip_begin(layout, {0, 20 * unit, 40 * unit, 20 * unit});
        win_text(layout, {0, 20 * unit}, encode_text("HHHHHHHHHH"), INK_WHITE, 0);
        win_clip_end(layout);
        win_text(layout, {0, 40 * unit}, encode_text("HHHHHHHHHH"), INK_WHITE, 0);
        win_font_flush(screen.ctx);
    });
    EXPECT_TRUE(shows(WHITE, {40, 0, 40, 20}));
    EXPECT_TRUE(shows(WHITE, {0, 20, 40, 20}));
    EXPECT_FALSE(shows(WHITE, {40, 20, 40, 20}));
    EXPECT_TRUE(shows(WHITE, {40, 40, 40, 20}));
}

TEST_P(MenuPictures, TheFirstMessageWindowLiesInFront) {
    std::array windows = {
        open_window({100, 62, 170, 57}, "Take the ferry?{E7}     Yes, at once{E7}     Not yet{A9}"),
        open_window({8, 8, 300, 73},
                    "{FE D8}Maren{FE D9}{E7}\"The tide turns at dusk. Press {F6} to talk,{E7}{F7}{F8}{F9} for the "
                    "{FE DB}rainbow{FE DB}, and mind the gap.{E7}Quay 7 lies hidden behind the ferry.\""),
        open_window({20, 140, 96, 38}, ""), open_window({130, 140, 170, 60}, "Wager (see-through)")};
    windows[0].cursor_on = true;
    windows[0].cursor_x = 5, windows[0].cursor_y = 22;
    windows[2].extra_kind = MESSAGE_EXTRA_CLOCK;
    windows[2].extra_x = 12, windows[2].extra_y = 8;
    save_record.countdown_time = 1234;
    windows[3].style = 2;
    windows[3].extra_kind = MESSAGE_EXTRA_NUMBER;
    windows[3].extra_x = 40, windows[3].extra_y = 28, windows[3].number = 56789, windows[3].number_digits = 6;
    screen.frame({}, [&] {
        win_quad(layout, {0, 0, 320 * layout.scale, 240 * layout.scale}, {0x406040, 0xA09060, 0x608090, 0x806040}, 0.9f,
                 menu_batch_shade);
        win_msg_draw_all(windows);
        win_msg_flush();
    });
    save("message_windows");
    EXPECT_TRUE(shows(WHITE, {16, 62, 80, 12}));
    EXPECT_FALSE(shows(WHITE, {222, 67, 40, 8}));
}

// The windows lie so close behind each other that a driver's depth buffer may not tell them apart.
class WindowDepths : public testing::TestWithParam<std::tuple<GraphicsMode, DriverType>> {
protected:
    MenuCanvas canvas{std::get<0>(GetParam()), std::get<1>(GetParam())};

    using Content = void (*)(MessageWindow&);

    // Of one window, and perhaps of an empty one over it.
    VideoPicture picture(int number, Content content, bool covered = false) {
        std::array<MessageWindow, MESSAGE_WINDOW_COUNT> windows = {};
        windows[number] = open_window({20, 20, 100, 60}, "");
        windows[number].extra_x = windows[number].extra_y = windows[number].cursor_x = windows[number].cursor_y = 10;
        content(windows[number]);
        if (covered) windows[number - 1] = open_window({20, 20, 100, 60}, "");
        canvas.screen->frame({}, [&] {
            win_msg_draw_all(windows);
            win_msg_flush();
            menu_viewport_apply(canvas.screen->ctx);
        });
        return canvas.screen->picture();
    }
};
INSTANTIATE_TEST_SUITE_P(Drivers, WindowDepths,
                         testing::Combine(testing::Values(GRAPHICS_MODE_HIGH, GRAPHICS_MODE_LOW),
                                          testing::Values(DriverType::Software, DriverType::Direct3D,
                                                          DriverType::OpenGL)));

TEST_P(WindowDepths, WhatIsInAWindowShowsThereAndNotThroughTheNextOne) {
    const Content nothing = [](MessageWindow&) {};
    const std::pair<const char*, Content> contents[] = {
        {"clock", [](MessageWindow& window) { window.extra_kind = MESSAGE_EXTRA_CLOCK; }},
        {"number", [](MessageWindow& window) { window.extra_kind = MESSAGE_EXTRA_NUMBER, window.number_digits = 4; }},
        {"hand", [](MessageWindow& window) { window.cursor_on = true; }},
        {"text", [](MessageWindow& window) { window.text[0] = 'A' - ' ', window.text[1] = 0xFF; }},
    };
    for (auto [name, content] : contents) {
        const auto first = picture(0, content).pixels;
        EXPECT_TRUE(first != picture(0, nothing).pixels) << name;
        for (int number = 1; number < MESSAGE_WINDOW_COUNT; number++) {
            EXPECT_TRUE(picture(number, content).pixels == first) << name << number;
            EXPECT_TRUE(picture(number, content, true).pixels == picture(number, nothing, true).pixels)
                << name << number;
        }
    }
}

}  // namespace
