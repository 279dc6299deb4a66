#include "menu/save_file.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>

#include <thread>

#include "engine/config.h"
#include "party/party.h"
#include "sample/content/content.h"
#include "sample/formats/text.h"
#include "sample/game.h"
#include "state/game_clock.h"
#include "state/location.h"
#include "state/modes.h"
#include "state/save_vars.h"
#include "tests/support/files.h"
#include "tests/support/log.h"
#include "ui/window.h"

namespace {

namespace fs = std::filesystem;
using enum SavePurpose;
using enum SaveReadResult;

constexpr size_t slot_at(int slot) { return 9 + 4340 * slot; }

Bytes part_of(const Bytes& bytes, size_t from, size_t size) { return {&bytes.at(from), &bytes.at(from) + size}; }
Bytes live_bytes() { return {save_record_bytes().begin(), save_record_bytes().end()}; }

struct SaveFile : testing::Test {
    TempFolder folder;
    std::string path = folder / "save/save00.vmr";

    SaveFile() {
        app_paths.app_path = folder / "";
        save_files_scan(true);
    }

    // The money tells the games apart.
    static bool save(int slot, uint32_t money) {
        save_record.money = money;
        return save_file_write(0, slot, {});
    }

    Bytes five_games() {
        EXPECT_EQ(save_file_read(Save, 0), Read);
        for (int slot = 0; slot < 5; slot++) EXPECT_TRUE(save(slot, 100 + slot));
        return read_file(path);
    }

    static uint32_t money_in(int slot) { return save_slot_restore(slot) ? save_record.money : 0; }
};

TEST(SaveCheckWord, KnownValues) {
    EXPECT_EQ(save_crc16(sample::bytes_of("123456789")), 0xD64E);
    EXPECT_EQ(save_crc16(Bytes(4336)), 0x4D1D);
}

TEST_F(SaveFile, AGameComesBackByteForByte) {
    for (uint8_t value = 0; uint8_t & byte : save_record_bytes()) byte = value += 7;
    save_record.window_colours = {{{1, 2, 3}, {7, 8, 9}, {4, 5, 6}, {10, 11, 12}}};
    app_paused = true;
    ASSERT_EQ(save_file_read(Save, 9), Read);
    ASSERT_TRUE(save_file_write(9, 14, {12, 2}));
    EXPECT_TRUE(app_paused);
    EXPECT_EQ(save_files.presence[9], SavePresence::Exists);
    EXPECT_EQ(save_files.heads[14].preview.money, save_record.money);

    Bytes saved = live_bytes(), file = read_file(folder / "save/save09.vmr");
    ASSERT_EQ(file.size(), 65109u);
    EXPECT_EQ(part_of(file, 0, 9), (Bytes{0x71, 0x73, 0x27, 0x06, 0xC2, 0, 0x40, 0, 0}));
    EXPECT_EQ(part_of(file, 9, 14 * 4340), Bytes(14 * 4340));
    EXPECT_EQ(part_of(file, slot_at(14), 4340), sample::Writer().u32(save_crc16(saved)).append(saved).bytes);
    EXPECT_EQ(part_of(saved, 0x44, 12), (Bytes{1, 2, 3, 7, 8, 9, 4, 5, 6, 10, 11, 12}));

    save_record = {};
    save_files = {};
    ASSERT_EQ(save_file_read(Load, 9), Read);
    EXPECT_EQ(std::pair(save_files.position.first_row, save_files.position.cursor_row), std::pair(12, 2));
    EXPECT_FALSE(save_slot_restore(0));
    ASSERT_TRUE(save_slot_restore(14));
    EXPECT_EQ(live_bytes(), saved);
    EXPECT_EQ(win_colours()[1], 0x80040506);

    app_location_restore();
    EXPECT_EQ(app_next_mode, MAIN_MODE_FIELD);  // whatever the record names
}

TEST_F(SaveFile, ThePreviewShowsTheFirstOccupiedRow) {
    save_record.party = {NO_CHARACTER, 9, 0};
    CharacterRecord& leader = save_record.characters[6];
    leader = {.level = 31, .weapon = 5, .hp = 70, .base_max_hp = 80, .mp = 20, .base_max_mp = 30};
    leader.name.fill(33);
    party_recompute_all();
    save_record.play_time = 99;
    save_var_set(VAR_LOCATION_NAME, {40, TEXT_END, 41});
    save_file_read(Save, 0);
    ASSERT_TRUE(save(0, 5));

    const SlotPreview& shown = save_files.heads[0].preview;
    EXPECT_EQ(std::tuple(shown.level, shown.hp, shown.max_hp, shown.mp, shown.max_mp, shown.play_time),
              std::tuple(31, 70, 80, 20, 30, 99u));
    EXPECT_EQ(shown.party, save_record.party);
    EXPECT_EQ(Bytes(&shown.name[11], &shown.name[14]), (Bytes{33, TEXT_END, 0}));
    EXPECT_EQ(Bytes(&shown.location_name[0], &shown.location_name[3]), (Bytes{40, TEXT_END, 0}));
}

TEST_F(SaveFile, TheScanFindsFilesInAnySpellingAndASaveMakesNoTwin) {
    EXPECT_FALSE(save_files_scan(false));
    five_games();
    fs::rename(path, folder / "save/SAVE00.VMR");
    EXPECT_TRUE(save_files_scan(false));
    EXPECT_EQ(save_files.presence, (std::array<SavePresence, 10>{SavePresence::Exists}));
    save_files_scan(true);
    EXPECT_EQ(save_files.presence[1], SavePresence::OfferedAsNew);
    EXPECT_EQ(save_file_read(Load, 1), NoFile);
    EXPECT_FALSE(save_file_write(1, 0, {}));  // the buffer holds another file
    EXPECT_TRUE(save(7, 1));
    EXPECT_EQ(std::distance(fs::directory_iterator(folder / "save"), {}), 1);
}

TEST_F(SaveFile, AFolderThatCannotBeMadeIsLoggedByTheScan) {
    fs::remove(folder / "save");
    write_file(folder / "save", "in the way");
    LogCapture log;
    save_files_scan(false);
    EXPECT_TRUE(log.has("CANNOT BE SAVED"));
}

TEST_F(SaveFile, AFailedSaveChangesNothingAndDoesNotRideOnTheNext) {
    Bytes before = five_games();
    rlimit usual;
    getrlimit(RLIMIT_FSIZE, &usual);
    rlimit full_disk = {30000, usual.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full_disk);
    bool over_a_game = save(1, 777), into_a_free_slot = save(8, 777);
    setrlimit(RLIMIT_FSIZE, &usual);
    EXPECT_FALSE(over_a_game || into_a_free_slot);

    fs::permissions(path, fs::perms::owner_read);
    EXPECT_FALSE(save(1, 777));
    fs::permissions(path, fs::perms::owner_all);
    EXPECT_EQ(read_file(path), before);
    EXPECT_EQ(save_files.heads[1].preview.money, 101u);

    ASSERT_TRUE(save(2, 888));
    ASSERT_EQ(save_file_read(Load, 0), Read);
    EXPECT_EQ(std::tuple(save_files.used_mask, money_in(1), money_in(2)), std::tuple(0x1F, 101u, 888u));
}

TEST_F(SaveFile, AProcessKilledWhileSavingLeavesAWholeFile) {
    five_games();
    for (int round = 0; round < 40; round++) {
        pid_t child = fork();
        ASSERT_GE(child, 0);
        for (uint32_t money = 1000; child == 0; money++) save(4, money);
        std::this_thread::sleep_for(std::chrono::microseconds(500 + 337 * round));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);

        ASSERT_EQ(save_file_read(Save, 0), Read);
        for (int slot = 0; slot < 4; slot++) ASSERT_EQ(money_in(slot), 100u + slot);
        ASSERT_TRUE(save_slot_restore(4));
    }
    EXPECT_TRUE(save(4, 1));  // whatever the last one left behind
}

TEST_F(SaveFile, TwoRunsThatSaveAtOnceKeepEachOthersGames) {
    five_games();
    pid_t child = fork();
    ASSERT_GE(child, 0);
    const int slot = child == 0 ? 5 : 6;
    bool all_saved = true;
    for (uint32_t money = 1; money <= 50; money++) all_saved &= save(slot, 1000 * slot + money);
    if (child == 0) _exit(!all_saved);
    int status = 1;
    waitpid(child, &status, 0);
    EXPECT_TRUE(all_saved && status == 0);

    ASSERT_TRUE(save(7, 1));
    EXPECT_EQ(save_files.heads[5].preview.money, 5050u);
    ASSERT_EQ(save_file_read(Load, 0), Read);
    EXPECT_EQ(std::tuple(save_files.used_mask, money_in(5), money_in(6)), std::tuple(0xFF, 5050u, 6050u));
}

TEST_F(SaveFile, AFileCutSinceItWasReadIsLeftAloneAndAVanishedOneComesBack) {
    Bytes cut = part_of(five_games(), 0, slot_at(2));
    write_file(path, cut);
    EXPECT_FALSE(save(5, 1));
    EXPECT_EQ(read_file(path), cut);

    fs::remove(path);
    ASSERT_TRUE(save(5, 1));
    ASSERT_EQ(save_file_read(Load, 0), Read);
    EXPECT_EQ(std::tuple(save_files.used_mask, money_in(4)), std::tuple(0x3F, 104u));
}

TEST_F(SaveFile, BadFilesHarmNeitherThemselvesNorTheLiveGame) {
    const Bytes good = five_games();
    auto cut = [&](size_t size) { return part_of(good, 0, size); };
    auto flipped = [&](size_t at, uint8_t bits) {
        Bytes bytes = good;
        bytes[at] ^= bits;
        return bytes;
    };
    struct Case {
        const char* name;
        Bytes file;
        SaveReadResult for_loading, for_saving;
        int offered = 0, loadable = 0;
    };
    const Case cases[] = {
        {"wrong magic", flipped(3, 1), Invalid, Invalid},
        {"empty", {}, NoFile, Read},
        {"cut in the magic", cut(3), Invalid, Invalid},
        {"cut in the header", cut(5), Read, Invalid},
        {"only the header", cut(9), Read, Invalid},
        {"cut in slot 3", cut(slot_at(4) - 1), Read, Invalid, 0x07, 0x07},
        {"too long", sample::Writer{good}.u8(0).bytes, Read, Invalid, 0x1F, 0x1F},
        {"a bit flipped", flipped(slot_at(1) + 2000, 4), Read, Read, 0x1F, 0x1D},
        {"high half of a check word", flipped(slot_at(2) + 2, 1), Read, Read, 0x1F, 0x1B},
        {"position", flipped(4, 0xFF), Read, Read, 0x1F, 0x1F},
        {"mask bit 15", flipped(6, 0x80), Read, Read, 0x1F, 0x1F},
    };
    for (const Case& bad : cases) {
        SCOPED_TRACE(bad.name);
        write_file(path, bad.file);
        save_files = {};
        EXPECT_EQ(save_file_read(Load, 0), bad.for_loading);
        EXPECT_EQ(save_files.used_mask, bad.offered);
        EXPECT_TRUE(save_files.position.first_row <= 12 && save_files.position.cursor_row <= 2);
        for (int slot = 0; slot <= SAVE_SLOT_COUNT; slot++) {
            save_record.money = 7;
            bool loadable = bad.loadable >> slot & 1;
            EXPECT_EQ(save_slot_restore(slot), loadable);
            EXPECT_EQ(save_record.money, loadable ? 100u + slot : 7u);
        }
        EXPECT_EQ(save_file_read(Save, 0), bad.for_saving);
        EXPECT_TRUE(bad.for_saving == Read || !save(0, 1));
        EXPECT_EQ(read_file(path), bad.file);
    }

    fs::remove(path);
    fs::create_directory(path);
    EXPECT_TRUE(save_files_scan(false));
    EXPECT_EQ(save_file_read(Load, 0), Invalid);
    EXPECT_EQ(save_file_read(Save, 0), Invalid);
}

TEST_F(SaveFile, AHugeFileCountsAsDamaged) {
    five_games();
    fs::resize_file(path, 200ull << 30);
    EXPECT_TRUE(save_files_scan(false));
    EXPECT_EQ(save_file_read(Load, 0), Invalid);
    EXPECT_FALSE(save(0, 1));
}

TEST_F(SaveFile, EverySlotSavedWhileTheClockTicksLoads) {
    save_file_read(Save, 0);
    std::jthread clock([](std::stop_token stop) {
        while (!stop.stop_requested()) {
            app_clock_tick();
            std::this_thread::yield();
        }
    });
    for (int round = 0; round < 2000; round++) {
        int slot = round % SAVE_SLOT_COUNT;
        ASSERT_TRUE(save_file_write(0, slot, {}));
        ASSERT_TRUE(save_slot_restore(slot));
        ASSERT_EQ(save_files.heads[slot].preview.play_time, save_files.buffer->slots[slot].record.play_time);
    }
}

TEST_F(SaveFile, TheSamplesGamesLoadAndAreNotWrittenOverAPlayersSave) {
    sample::Game game;
    sample::add_player_files(game);
    sample::write_game(game, folder.path());
    ASSERT_EQ(save_file_read(Save, 0), Read);
    EXPECT_EQ(save_files.used_mask, 7);
    ASSERT_TRUE(save_slot_restore(2) && save_slot_restore(0) && save_slot_restore(1));
    EXPECT_EQ(std::tuple(save_record.location.map_id, save_record.available_mask, save_record.field_message_speed),
              std::tuple(116, 7, 128));
    EXPECT_EQ(save_var(VAR_FIELD_PARTY), (Party{0, 1, 2}));
    EXPECT_EQ(std::pair(save_var(VAR_MENU_SHOWN), save_var(VAR_DISC)), (std::pair<uint16_t, uint8_t>(0xFFFF, 1)));
    EXPECT_EQ(save_var(VAR_LOCATION_NAME), save_record.preview.location_name);
    EXPECT_EQ(party_char_name(2), sample::encode_text("Ilsa"));

    ASSERT_TRUE(save(0, 4242));
    Bytes changed = read_file(path);
    sample::write_game(game, folder.path());
    EXPECT_EQ(read_file(path), changed);
}

}  // namespace
