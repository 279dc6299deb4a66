// Every state of every screen, saved for a person to look at: build/pictures/screen-*.png.
#include <gtest/gtest.h>

#include "menu/main_menu.h"
#include "menu/screens/screens.h"
#include "tests/menu/sitting.h"

namespace {

using Look = std::tuple<GraphicsMode, DriverType>;

struct ScreenPictures : testing::TestWithParam<Look> {
    Sitting menu{std::get<0>(GetParam()), std::get<1>(GetParam())};
    std::vector<uint16_t> last;

    ScreenPictures() {
        auto& characters = save_record.characters;
        characters[0].hp = 61;
        characters[0].limit_gauge = 170;
        characters[0].exp_bar = 25;
        characters[0].accessory = 8;
        characters[3].accessory = 11;
        characters[3].status = CHARACTER_WRATH;
    }

    // Within the menu's area, and leaving out the command window's corner if asked.
    static int lit_pixels(const VideoPicture& picture, bool inside, bool but_the_corner = false) {
        const auto [left, top, width, height] = menu_viewport;
        int lit = 0;
        for (int y = 0; y < picture.height; y++)
            for (int x = 0; x < picture.width; x++) {
                if (but_the_corner && x - left >= width * 47 / 64 && y - top < height / 8) continue;
                bool within = x >= left && x < left + width && y >= top && y < top + height;
                lit += within == inside && picture.at(x, y) & 0xE71C;
            }
        return lit;
    }

    void shot(const std::string& name) {
        const VideoPicture picture = menu.picture("screen-" + std::to_string(int(std::get<0>(GetParam()))) +
                                                  std::to_string(int(std::get<1>(GetParam()))) + "-" + name);
        EXPECT_NE(picture.pixels, last) << name;
        if (std::get<0>(GetParam()) == GRAPHICS_MODE_CENTRED) {
            EXPECT_EQ(lit_pixels(picture, false), 0) << name;
        }
        last = picture.pixels;
    }
    void shot(const std::string& name, const Presses& presses) {
        menu.press(presses);
        shot(name);
    }
    void shot_scrolling(const std::string& name, int rows) {
        menu.press(Presses(rows - 1, Down)).step(Down);
        menu.step();
        shot(name);
        menu.settle();
    }

    void items_and_magic() {
        menu.open(MENU_SCREEN_ITEMS);
        shot("items-target", {Confirm});
        menu.press({Cancel, PageDown, PageDown});
        shot_scrolling("items-scrolling", 10);
        shot("items-sort", {Cancel, Right, Confirm});
        shot("items-arrange", {Confirm, Down, Confirm, Down, Down});
        shot("items-keys", {Cancel, Right, Confirm, Right});

        menu.open(MENU_SCREEN_MAGIC, 2);
        shot("magic-commands");
        shot("magic-spells", {Confirm});
        shot("magic-target", {Confirm});
        shot("magic-summons", {Cancel, Cancel, PageUp, Down, Confirm});
        shot("magic-skills", {Cancel, Down, Confirm});
    }

    void orbs() {
        menu.open(MENU_SCREEN_ORBS);
        shot("orbs-slots");
        shot("orbs-pick", {Confirm, Down, Down, Down, Down});
        shot("orbs-skills", {Down, Down, Down});
        shot("orbs-check", {Cancel, Left, PageDown, Confirm});
        shot("orbs-check-summons", {Down, Down, Confirm});
        shot("orbs-check-spells", {Cancel, Cancel, PageDown, Confirm, Down, Confirm});
        shot("orbs-arrange", {Cancel, Cancel, Down, Confirm});
        shot("orbs-discard", {Up, Confirm, Down, Down, Confirm});
        shot("orbs-exchange", {Cancel, Cancel, Up, Up, Confirm, Confirm, Right});
        menu.press(Presses(7, Right));
        shot("orbs-exchange-list");
        menu.press({Cancel});
        shot_scrolling("orbs-exchange-scrolling", 8);
    }

    void the_member() {
        menu.open(MENU_SCREEN_EQUIP);
        shot("equip-slots");
        shot("equip-list", {Down, Confirm});
        menu.open(MENU_SCREEN_STATUS, 1);
        shot("status-main");
        shot("status-statuses", {Confirm, Confirm});
        shot("status-elements", {PageUp, Confirm, Confirm});
        menu.open(MENU_SCREEN_LIMITS);
        shot("limits-set", {Confirm});
        shot("limits-question", {Confirm});
        shot("limits-check", {Cancel, Cancel, PageDown, Right, Confirm, Right, Confirm, Down});
    }

    void the_rest() {
        menu.open(MENU_SCREEN_CONFIG);
        shot("config-rows");
        shot("config-colours", {Confirm, Right, Confirm, Down});
        shot("config-volumes", {Cancel, Cancel, Down, Confirm, Down, Left});
        shot("config-keys", {Cancel, Down, Right, Confirm, Down, Confirm});
        menu.open(MENU_SCREEN_FORMATION);
        shot("formation-picked", {Down, Confirm, Right, Right});
        menu.visit(formation_frame, 2);
        shot("formation-detail", {Right, Down, Confirm, Confirm});
        menu.visit(name_entry_frame, 1);
        shot("name-character", {Down, Right});
        menu.visit(name_entry_frame, 100);
        shot("name-bird", {Escape});
    }

    void shop() {
        menu.visit(shop_frame, 1);
        shot("shop-commands");
        shot("shop-quantity", {Confirm, Down, Down, Confirm, Right});
        menu.press({Cancel});
        shot_scrolling("shop-offers", 3);
        shot("shop-sell-kind", {Cancel, Right, Confirm});
        shot("shop-sell-items", {Confirm, PageDown, Down, Down, Right});
        shot("shop-sale", {Confirm});
        shot("shop-sell-orbs", {Cancel, Cancel, Right, Confirm, Down, Down});
    }
};

TEST_P(ScreenPictures, OfEveryState) {
    items_and_magic();
    orbs();
    the_member();
    the_rest();
    shop();
}

INSTANTIATE_TEST_SUITE_P(Looks, ScreenPictures,
                         testing::Combine(testing::Values(GRAPHICS_MODE_HIGH, GRAPHICS_MODE_LOW, GRAPHICS_MODE_CENTRED),
                                          testing::Values(DriverType::Direct3D, DriverType::Software,
                                                          DriverType::OpenGL)));

using ScreenFades = ScreenPictures;

TEST_P(ScreenFades, HideAllButTheCommandWindow) {
    for (MenuScreen screen : {MENU_SCREEN_ITEMS, MENU_SCREEN_MAGIC, MENU_SCREEN_ORBS, MENU_SCREEN_EQUIP,
                              MENU_SCREEN_STATUS, MENU_SCREEN_LIMITS, MENU_SCREEN_CONFIG, MENU_SCREEN_FORMATION}) {
        menu.open(screen);
        EXPECT_GT(lit_pixels(menu.picture(), true, true), 1000) << screen;
        menu_screen_close();
        for (int step = 1; step < 16; step++) menu.step();
        EXPECT_EQ(lit_pixels(menu.picture(), true, true), 0) << screen;
    }
}

INSTANTIATE_TEST_SUITE_P(Looks, ScreenFades, testing::Values(Look{GRAPHICS_MODE_LOW, DriverType::Direct3D}));

}  // namespace
