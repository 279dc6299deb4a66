#include "ui/message_box.h"

#include <gtest/gtest.h>

#include "tests/ui/canvas.h"
#include "ui/window.h"

namespace {

const Bytes TEXT = {'O' - 32, 'K' - 32, 0xFF};

// Frames spent opening, shown and closing, up to 100 in all.
std::array<int, 3> frames_in_each_state(MenuCanvas& canvas) {
    std::array<int, 3> frames{};
    for (int frame = 0; frame < 100 && menu_msgbox_state() != MSGBOX_IDLE; frame++) {
        frames[menu_msgbox_state() - MSGBOX_OPENING]++;
        canvas.quads([] { menu_msgbox_draw(HI); });
    }
    return frames;
}

TEST(MessageBox, StaysByTheFrameRateOrUntilAButtonOrUnpinned) {
    MenuCanvas canvas(GRAPHICS_MODE_HIGH);
    PackedColours colours = win_colours();
    for (auto [rate, stay] : {std::pair{30.0, 40}, {29.0, 20}}) {
        canvas.screen->ctx.frames_per_second = rate;
        menu_msgbox_show(TEXT, INK_YELLOW, true);
        EXPECT_EQ(frames_in_each_state(canvas), (std::array{2, 98, 0}));
        menu_msgbox_show(TEXT, INK_WHITE);  // which doesn't wait
        EXPECT_EQ(frames_in_each_state(canvas), (std::array{2, stay, 2}));
    }
    EXPECT_EQ(win_colours(), colours);

    menu_msgbox_place(true, {10, 10});
    menu_msgbox_show(TEXT, INK_WHITE);
    EXPECT_EQ(frames_in_each_state(canvas), (std::array{2, 98, 0}));
    menu_msgbox_place(false);
    EXPECT_EQ(menu_msgbox_state(), MSGBOX_IDLE);
}

}  // namespace
