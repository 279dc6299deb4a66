// Whatever is wrong with a file, the fight goes on. VELMORA_SOAK=n scrambles each file n times.
#include <malloc.h>

#include <random>

#include "arena/action.h"
#include "arena/camera/view.h"
#include "arena/scene.h"
#include "graphics/state.h"
#include "sample/content/battle/battlefield.h"
#include "tests/arena/printing.h"
#include "tests/arena/small_game.h"
#include "tests/support/log.h"

namespace {

using Files = std::vector<sample::ArchiveMember>;

struct Damage {
    const char* what;
    void (*apply)(Bytes& bytes, std::mt19937& random);
    bool always_shows;
};

const Damage DAMAGES[] = {
    {"missing", [](Bytes& bytes, std::mt19937&) { bytes.clear(); }, true},
    {"cut to its start", [](Bytes& bytes, std::mt19937&) { bytes.resize(10); }, true},
    {"cut in half", [](Bytes& bytes, std::mt19937&) { bytes.resize(bytes.size() / 2); }, false},
    {"random", [](Bytes& bytes, std::mt19937& random) { std::ranges::generate(bytes, std::ref(random)); }, true},
    {"scrambled",
     [](Bytes& bytes, std::mt19937& random) {
         for (int i = 0; i < 12; i++) bytes[random() % std::min<size_t>(bytes.size(), 40 << i)] = uint8_t(random());
     },
     false},
};

class DamagedFile : public testing::TestWithParam<const char*> {};

TEST_P(DamagedFile, IsLoggedAndTheFightGoesOn) {
    const std::string name = GetParam();
    Files split = sample::split_files("ENEMY003", sample::monster_model(sample::STRAWMAN)), loose;
    std::ranges::copy(sample::split_files("STAGE58", sample::moor_stage()), std::back_inserter(split));
    for (const char* file : {"camdat0.bin", "KAGE.DAT", "MARK.DAT", "RAIN7.TEX"})
        loose.push_back({file, read_file(build_path("sample-game/data/battle") / file)});
    // Any bytes make a data block, if there are enough of them.
    const bool is_data_block = name.ends_with(".B");

    SmallGame game;
    const BattlefieldSetup setup = {.mode = GRAPHICS_MODE_LOW,
                                    .stage = 58,
                                    .party = {NO_MEMBER, NO_MEMBER, NO_MEMBER},
                                    .foes = {{3}, {3, 1500}},
                                    .game = game.folder.path()};
    Battlefield field(setup);
    std::mt19937 random(7);
    const char* soak = std::getenv("VELMORA_SOAK");
    for (size_t round = 0; round < std::size(DAMAGES) + (soak ? std::atoi(soak) : 2); round++) {
        const Damage& damage = DAMAGES[std::min(round, std::size(DAMAGES) - 1)];
        const auto damaged = [&](Files files) {
            for (auto& [path, bytes] : files)
                if (path == name) damage.apply(bytes, random);
            std::erase_if(files, [](const auto& file) { return file.data.empty(); });
            return files;
        };
        std::filesystem::remove_all(game.battle_folder());
        game.write_archives(damaged(split));
        game.write_loose(damaged(loose));

        LogCapture log;
        field.load(setup);
        btl_attacker_row = 4;
        btl_action_aim_at(5);
        btl_idle = false;
        for (int selector : {0, int(CAMERA_VICTORY)}) {
            bcam_restart(selector);
            field.frames(2);
        }
        if (damage.always_shows && (round == 0 || !is_data_block)) {
            EXPECT_TRUE(log.has(name)) << damage.what << ":\n" << log.text();
        }
    }
}

INSTANTIATE_TEST_SUITE_P(, DamagedFile,
                         testing::Values("ENEMY003.D", "ENEMY003.B", "ENEMY003.P01", "ENEMY003.W00", "ENEMY003.A00",
                                         "STAGE58.D", "STAGE58.B", "STAGE58.P00", "STAGE58.T00", "camdat0.bin",
                                         "KAGE.DAT", "MARK.DAT", "RAIN7.TEX"),
                         [](const auto& info) {
                             std::string name = info.param;
                             std::ranges::replace(name, '.', '_');
                             return name;
                         });

TEST(Scene, FiftyFightsLeaveNothingBehind) {
    const BattlefieldSetup setup = {
        .mode = GRAPHICS_MODE_LOW, .stage = 58, .party = {0, NO_MEMBER, NO_MEMBER}, .foes = {{3}}};
    Battlefield field(setup);
    const auto left_after = [&](int fights) {
        for (int i = 0; i < fights; i++) {
            field.load(setup);
            field.frame();
        }
        btl_scene_free();
        return std::pair(field.screen.ctx.gfx->drawable_list.size(), mallinfo2().uordblks);
    };
    const auto [drawables, bytes] = left_after(5);
    const auto [later_drawables, later_bytes] = left_after(45);
    EXPECT_EQ(later_drawables, drawables);
    EXPECT_LT(later_bytes, bytes + 32'000);
}

}  // namespace
