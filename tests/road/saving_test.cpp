// The title, saving and loading, as a player goes through them.
#include <cstring>

#include "party/party.h"
#include "sample/content/kernel/kernel.h"
#include "sample/content/rooms/rooms.h"
#include "sample/formats/save.h"
#include "state/party_battle_record.h"
#include "tests/road/menu_steps.h"
#include "ui/message_box.h"
#include "ui/window.h"

namespace {

constexpr size_t FIRST_SLOT_AT = 9;

bool message_shown() { return menu_msgbox_state() == MSGBOX_SHOWN; }

class BothLayouts : public testing::TestWithParam<GraphicsMode> {};
INSTANTIATE_TEST_SUITE_P(Saving, BothLayouts, testing::Values(GRAPHICS_MODE_HIGH, GRAPHICS_MODE_CENTRED));

TEST_P(BothLayouts, ANewGameIsSavedAndContinuedInASecondRun) {
    Road road(GetParam());
    auto picture = [&](const char* name) -> Road& { return road.picture(picture_name(name, GetParam())); };
    Shared<SaveRecord> saved;

    open_main_menu(begin_new_game(road)).then([] { party_money_add(1234); });
    until_screen_open(choose_command(road, MENU_COMMAND_SAVE)).press(Down).press(Right, 4);
    picture("save-files").press(Confirm).until([] { return save_screen.progress == 9; });
    picture("save-checking");
    until_stage(road, SaveStage::Slots).press(PageDown).press(Down).press(Confirm);
    picture("save-question").press(Confirm);
    picture("save-writing").until(message_shown);
    picture("save-done").then([&] { *saved = save_files.buffer->slots[4].record; });
    until_stage(road, SaveStage::Slots).press(Cancel).press(Cancel);
    choose_command(until_main_screen(road), MENU_COMMAND_QUIT).frames(2).press(Left);
    picture("quit-dialog").press(Confirm).ends().play();
    EXPECT_EQ(std::filesystem::file_size(road.path("save/save09.vmr")), 65109u);
    EXPECT_EQ(saved->money, 1484u);

    to_start_choice(road);
    picture("title").press(Confirm).press(Up).press(Right, 4);
    picture("load-files").press(Confirm);
    until_stage(road, SaveStage::Slots).check([] { return save_screen.slots.first_row == 3; });
    road.press(Confirm).until([] { return save_screen.fade == FadePhase::Out; });
    road.then([&] { EXPECT_EQ(std::memcmp(&save_record, &*saved, sizeof(SaveRecord)), 0); });
    road.mode(MAIN_MODE_FIELD).check([] { return party_battle_records[0].hp == save_record.characters[0].hp; }).play();
}

TEST_P(BothLayouts, EachSlotIsShownInItsOwnColours) {
    Road road(GetParam());
    to_start_choice(road).press(Confirm).press(Confirm);
    until_stage(road, SaveStage::Slots)
        .picture(picture_name("load-slots", GetParam()))
        .look([](const Picture& picture) {
            auto green_over_blue = [&](WinPoint place) {
                WinPoint shown = win_origin(menu_layout()) + at(menu_layout(), place);
                uint16_t pixel = picture.at(shown.x, shown.y);
                return (pixel >> 6 & 31) > (pixel & 31);
            };
            EXPECT_FALSE(green_over_blue({20, 70}));
            EXPECT_TRUE(green_over_blue({20, 207}));
            EXPECT_FALSE(green_over_blue({20, 344}));
        });
    road.press(Down, 3).frames(2).picture(picture_name("load-slots-scrolling", GetParam())).play();
}

TEST(Saving, WithoutAnyFileContinueIsRefused) {
    Road road;
    forget_sounds(to_start_choice(road.remove("save"))).press(Confirm);
    expect_sounds(road, {3}).check([] { return save_screen.stage == SaveStage::Start; }).play();
}

TEST(Saving, WhatCannotBeLoadedIsRefusedAndTheLiveGameStays) {
    Road road;
    Bytes file = read_file(road.path("save/save00.vmr"));
    road.put_file("save/save02.vmr", Bytes(100, 7)).put_file("save/save03.vmr", file);
    file[FIRST_SLOT_AT + 2000] ^= 1;
    road.put_file("save/save00.vmr", file);
    Shared<SaveRecord> before;

    to_start_choice(road).then([&] { *before = save_record; }).press(Confirm);
    road.then([] { std::filesystem::remove("save/save03.vmr"); });
    for (int missing_invalid_vanished = 0; missing_invalid_vanished < 3; missing_invalid_vanished++) {
        forget_sounds(road.press(Right)).press(Confirm).until(message_shown);
        until_stage(expect_sounds(road, {3}), SaveStage::Files);
    }
    until_stage(road.press(Left, 3).press(Confirm), SaveStage::Slots);
    forget_sounds(road).press(Confirm).until(message_shown);
    until_stage(expect_sounds(road, {1, 3}), SaveStage::Slots).press(Down, 3);
    expect_sounds(until_stage(road, SaveStage::Slots).press(Confirm), {1, 1, 1, 3});  // an empty slot
    road.then([&] { EXPECT_EQ(std::memcmp(&save_record, &*before, sizeof(SaveRecord)), 0); }).play();
}

TEST(Saving, AGameFromAMapThatIsMissingLeadsBackToTheTitle) {
    Road road(GRAPHICS_MODE_LOW);
    sample::SavedGame lost = {sample::make_kernel().new_game, 700}, good = {lost.group, sample::MAP_SQUARE};
    road.put_file("save/save00.vmr", sample::encode_save_file({lost, good}));
    to_start_choice(road).press(Confirm).press(Confirm);
    until_stage(road, SaveStage::Slots).press(Confirm).log("it was saved on map 700, which is missing");
    road.until([] { return menu_running && save_screen.fade == FadePhase::Running; }).press(Confirm).press(Confirm);
    until_back_in_field(until_stage(road, SaveStage::Slots).press(Down).press(Confirm)).play();
}

TEST(Saving, FromAFieldAFailedWriteSaysSoAndAnsweringNoWritesNothing) {
    Road road;
    Bytes before = read_file(road.path("save/save00.vmr"));
    std::filesystem::create_directory(road.path("save/save00.vmr.tmp"));

    raise_request(begin_new_game(road), REQ_SAVE).frames(25).press(Confirm);
    until_stage(road, SaveStage::Slots).press(Down, 3);
    until_stage(road, SaveStage::Slots).press(Confirm).press(Down);
    expect_sounds(forget_sounds(road).press(Confirm).frames(20), {4});
    road.press(Confirm, 2).until(message_shown);
    expect_sounds(road, {1, 1, 3}).check([] { return !save_slot_used(3); });
    road.frames(60).check(message_shown).press(Cancel);  // it waits for a button
    until_stage(road, SaveStage::Slots).press(Cancel, 2);
    until_back_in_field(road).check([] { return !save_files.buffer && !menu_portrait_batches[3]; }).play();
    EXPECT_EQ(read_file(road.path("save/save00.vmr")), before);
}

TEST(Saving, APressClosesTheMessageAndIsNotSeenBelow) {
    Road road(GRAPHICS_MODE_LOW, DriverType::Software);
    to_start_choice(road).frames(130).press(Confirm).press(Right).press(Confirm).until(message_shown);
    road.press(Cancel).frames(22).check(message_shown);  // too early for a button; the long stay with any driver
    road.press(Cancel).frames(3).check([] { return menu_msgbox_state() == MSGBOX_IDLE; });
    road.check([] { return save_screen.stage == SaveStage::Files; }).play();
}

}  // namespace
