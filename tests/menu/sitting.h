// A player sitting at the menu, without the rest of the game: the sample's data, its well-filled saved game, and keys.
//
//     Sitting menu;
//     menu.open(MENU_SCREEN_ITEMS).press({Confirm, Down, Confirm});
//     EXPECT_EQ(menu.take_sounds(), (Sounds{1, 1, 263}));
#pragma once

#include <optional>

#include "engine/input.h"
#include "menu/module.h"
#include "state/save_record.h"
#include "tests/support/buttons.h"
#include "tests/support/screen.h"

using Presses = std::vector<uint32_t>;
using Sounds = std::vector<int>;

// The games of the sample's first save file.
enum SampleGame { GAME_ALONE, GAME_OF_THREE, GAME_WELL_FILLED };

class Sitting {
public:
    explicit Sitting(GraphicsMode mode = GRAPHICS_MODE_HIGH, DriverType driver = DriverType::Software);
    ~Sitting();

    void load(SampleGame game);

    // Each begins a visit, and steps until it takes buttons. One that is under way is broken off.
    Sitting& open_main_menu();
    Sitting& open(MenuScreen screen, int member_row = 0);
    Sitting& visit(void (*frame)(int), int argument);  // shop_frame, formation_frame or name_entry_frame

    // One step with just these down: buttons, by the keys that they have, and further keys.
    void step(uint32_t buttons = 0, std::vector<uint8_t> keys = {});
    Sitting& press(const Presses& presses);    // each down and up again, and until all is at rest
    Sitting& type(std::vector<uint8_t> keys);  // all at once
    Sitting& settle();
    bool left() const { return menu_state.leave_request; }

    VideoPicture picture(const std::string& name = "");  // of the next step; with a name it is saved too
    Sounds take_sounds();

    bool drawing = false;
    std::optional<TestScreen> screen;

private:
    void begin(std::function<void()> frame);
    bool at_rest() const;

    std::function<void()> frame_;
    bool in_main_menu_ = false;
    std::vector<uint8_t> keys_down_;
    Sounds sounds_;
};
