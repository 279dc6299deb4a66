#include <gtest/gtest.h>

#include "menu/service.h"
#include "ui/window.h"

TEST(NewGame, HasItsOwnWindowColoursAndNotTheTitles) {
    win_colours.packed = {};
    menu_new_game_setup();
    EXPECT_EQ(win_colours.packed, WindowColours().packed);
}
