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
    const std::string name = GetParam(), family = name.substr(0, name.find('.'));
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
        // A random description shows in the other files that it asks for.
        if (damage.always_shows && (round == 0 || !is_data_block)) {
            EXPECT_TRUE(log.has(family)) << damage.what << ":\n" << log.text();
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

TEST(Description, WordsThatNobodyReadChangeNothingAndALostBoneOnlyItself) {
    struct Patch {
        const char* file;
        size_t at;
        uint32_t word;
    };
    constexpr uint32_t NOISE = 0xFFFFFFFF;
    constexpr size_t FIRST_BONE = 52, BONE_SIZE = 12, BONE_LENGTH = 4, BONE_PARTS = 8;
    const sample::BattleModel strawman = sample::monster_model(sample::STRAWMAN);
    size_t last = strawman.bones.size() - 1;
    while (strawman.bones[last].mesh.groups.empty()) last--;
    const size_t last_bone = FIRST_BONE + last * BONE_SIZE;
    Files whole = sample::split_files("ENEMY003", strawman);
    std::ranges::copy(sample::split_files("STAGE58", sample::moor_stage()), std::back_inserter(whole));

    SmallGame game;
    game.write_archives(whole);
    const BattlefieldSetup setup = {
        .stage = 58, .party = {NO_MEMBER, NO_MEMBER, NO_MEMBER}, .foes = {{3}}, .game = game.folder.path()};
    Battlefield field(setup);
    LogCapture log;
    const auto picture = [&](const char* name, const std::vector<Patch>& patches) {
        Files files = whole;
        for (const Patch& patch : patches)
            sample::put_u32(std::ranges::find(files, patch.file, &sample::ArchiveMember::path)->data, patch.at,
                            patch.word);
        game.write_archives(files);
        log.take();
        field.load(setup);
        field.frames(3);
        return field.screen.save(name).pixels;
    };

    std::vector<Patch> noise = {{"ENEMY003.D", last_bone + BONE_LENGTH, NOISE}};
    for (size_t at : {0, 16, 20, 32, 44, 48}) noise.push_back({"ENEMY003.D", at, NOISE});
    for (size_t at : {0, 4, 12, 16, 28, 32, 36, 40, 44, 48}) noise.push_back({"STAGE58.D", at, NOISE});
    const auto expected = picture("arena_description", {});
    const std::string usual = log.take();
    EXPECT_EQ(picture("arena_description_noise", noise), expected);
    EXPECT_EQ(log.take(), usual);

    const auto without_its_part = picture("arena_description_part", {{"ENEMY003.D", last_bone + BONE_PARTS, 0}});
    EXPECT_NE(without_its_part, expected);
    for (uint32_t parent : {uint32_t(last), NOISE - 1}) {
        EXPECT_EQ(picture("arena_description_lost", {{"ENEMY003.D", last_bone, parent}}), without_its_part);
        EXPECT_TRUE(log.has("ENEMY003.D"));
    }
}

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
