#include "tests/menu/sitting.h"

#include <gtest/gtest.h>

#include <cstring>

#include "engine/lgp.h"
#include "menu/input_config.h"
#include "menu/main_menu.h"
#include "menu/main_screen.h"
#include "menu/screens/formation.h"
#include "menu/screens/name_entry.h"
#include "menu/screens/orb_exchange.h"
#include "menu/screens/shop.h"
#include "party/party.h"
#include "platform/clock.h"
#include "platform/devices.h"
#include "state/kernel.h"
#include "ui/message_box.h"

namespace {

constexpr int LONGEST_SCROLL = 11;  // steps; the panel of a sale

std::array<MenuVisit*, 3> visits() { return {&shop_screen.visit, &formation_screen.visit, &name_entry_screen.visit}; }

}  // namespace

Sitting::Sitting(GraphicsMode mode, DriverType driver) {
    screen.emplace(ScreenSetup{.mode = mode, .driver = driver});
    app_paths.app_path = screen->folder / "";
    app_paths.data_path = build_path("sample-game/data/").string();
    EXPECT_TRUE(kernel_load());
    EXPECT_TRUE(lgp_open(app_paths.data_path + "menu/menu_us.lgp", LGP_MENU));
    menu_batches_create();
    menu_textures_load(MenuTextureSet::Menu);
    win_set_layout(mode);
    menu_running = true;
    input_start(screen->ctx);
    keymap_backup = input_button_map();
    snd_effect_listen([this](int effect) { sounds_.push_back(effect); });
    load(GAME_WELL_FILLED);
}

Sitting::~Sitting() {
    snd_effect_listen({});
    input_stop();
    menu_textures_free();
    lgp_close_all();
}

void Sitting::load(SampleGame game) {
    constexpr size_t FILE_HEAD = 9, CHECK_WORD = 4;
    Bytes file = read_file(build_path("sample-game/save/save00.vmr"));
    std::memcpy(&save_record, &file.at(FILE_HEAD + game * (CHECK_WORD + sizeof save_record) + CHECK_WORD),
                sizeof save_record);
    party_recompute_all();
    orb_exchange = {};  // it remembers its place from visit to visit
}

void Sitting::begin(std::function<void()> frame) {
    frame_ = std::move(frame);
    menu_state = {};
    menu_main_reset();
    menu_msgbox_place(false);
    for (MenuVisit* visit : visits()) *visit = {};
    step();
    settle().take_sounds();
}

Sitting& Sitting::open_main_menu() {
    in_main_menu_ = true;
    menu_party_portraits_load();
    begin([] { menu_main_frame({}); });
    return *this;
}

Sitting& Sitting::open(MenuScreen opened, int member_row) {
    open_main_menu();
    menu_state.selected_member = member_row;
    menu_command_set_state(COMMAND_OPENING, opened);
    menu_screen_switch(opened);
    return settle();
}

Sitting& Sitting::visit(void (*frame)(int), int argument) {
    in_main_menu_ = false;
    begin([=] { frame(argument); });
    return *this;
}

void Sitting::step(uint32_t buttons, std::vector<uint8_t> keys) {
    for (size_t bit = 0; buttons >> bit; bit++)
        if (buttons >> bit & 1) keys.push_back(input_button_map()[0][bit]);
    for (uint8_t key : keys_down_)
        if (!std::ranges::count(keys, key)) keyboard_feed(key, false);
    for (uint8_t key : keys)
        if (!std::ranges::count(keys_down_, key)) keyboard_feed(key, true);
    keys_down_ = keys;
    if (left()) return;

    clock_sleep_ms(17);
    input_map_frame(screen->ctx);
    menu_set_draw_enabled(drawing);
    if (!drawing) return frame_();
    screen->frame(
        [&] {
            menu_viewport_apply(screen->ctx);
            frame_();
            menu_draw_layers(menu_shows_all_portraits(), screen->ctx);
        },
        {});
}

bool Sitting::at_rest() const {
    if (!in_main_menu_)
        return std::ranges::any_of(visits(),
                                   [](MenuVisit* it) { return it->entered && it->phase == FadePhase::Running; });
    bool in_list = menu_command_state() == COMMAND_LIST && main_screen.slide_state == SlideState::Still;
    return (in_list || menu_command_state() == COMMAND_COLLAPSED) && menu_msgbox_state() == MSGBOX_IDLE;
}

Sitting& Sitting::settle() {
    for (int count = 0; count < LONGEST_SCROLL || (!left() && !at_rest() && count < 200); count++) step();
    return *this;
}

Sitting& Sitting::press(const Presses& presses) {
    for (uint32_t buttons : presses) {
        step(buttons);
        settle();
    }
    return *this;
}

Sitting& Sitting::type(std::vector<uint8_t> keys) {
    step(0, std::move(keys));
    return settle();
}

VideoPicture Sitting::picture(const std::string& name) {
    bool was_drawing = std::exchange(drawing, true);
    step();
    drawing = was_drawing;
    return name.empty() ? screen->picture() : screen->save(name);
}

Sounds Sitting::take_sounds() { return std::exchange(sounds_, {}); }
