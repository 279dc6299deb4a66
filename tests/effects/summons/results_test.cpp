// The shows that look at the action's results, and those that read loose files.
#include <gtest/gtest.h>

#include "arena/action.h"
#include "arena/camera/view.h"
#include "arena/files/names.h"
#include "effects/kit/actors.h"
#include "tests/effects/gallery/gallery.h"
#include "tests/effects/own_folder.h"
#include "tests/support/log.h"

namespace {

constexpr int CASTER = 1;

Shot summoning(int id, RowMask targets = THREE_FOES) {
    return {.cast = {targets, CASTER, COMMAND_SUMMON, id}, .drawing = Drawing::Off};
}

using FramesAndRows = std::vector<std::pair<int, int>>;
FramesAndRows hits_of(const Outcome& outcome) {
    FramesAndRows hits;
    for (const Posted& hit : outcome.hits) hits.emplace_back(hit.frame, hit.event.row);
    return hits;
}

TEST(SwordRider, CutsThoseItFellsAndGivesTheOthersTheirResults) {
    constexpr int SEEN_CLOSE = 144, RIDES_OFF = 304;  // he leaps there, and is looked at
    const struct {
        RowMask cut;
        FramesAndRows hits;
        std::vector<int> cuts_heard;
    } cases[] = {{0, {{259, 4}, {274, 5}, {289, 6}}, {}},
                 {row_bit(5), {{259, 4}, {289, 6}}, {274}},
                 {THREE_FOES, {}, {259, 274, 289}}};
    Studio studio;
    for (const auto& [cut, hits, cuts_heard] : cases) {
        studio.on_queued = [&studio, cut = cut] {
            if (studio.now == 0) btl_connected_mask = THREE_FOES, btl_ko_mask = cut;
            const bool frozen = studio.now >= 223 && studio.now < 259 && (studio.now - 223) % 15 < 6;
            EXPECT_EQ(btl_actor(LONE_FOE).animation.frozen, frozen) << studio.now;
            if (studio.now == SEEN_CLOSE || studio.now == RIDES_OFF) {
                EXPECT_LT(eff_length(Xyz(bcam_focus) - eff_position(SPECIAL_ROW)), 1500) << studio.now;
            }
        };
        const Outcome outcome = studio.cast(summoning(5));
        EXPECT_EQ(hits_of(outcome), hits);
        std::vector<int> heard;
        for (const Heard& sound : outcome.sounds)
            if (sound.sound == 419) heard.push_back(sound.frame);
        EXPECT_EQ(heard, cuts_heard);
        for (int row : RowsOf{THREE_FOES}) EXPECT_EQ(btl_actor(row).flags.on_field, !row_in(cut, row));
        studio.reset();
    }
}

TEST(ThirteenStrikes, EachPostsOneRisingRunOfTheTargetList) {
    const struct {
        std::vector<int> list;
        FramesAndRows hits;
    } cases[] = {{{4, 5, 4, 5}, {{165, 4}, {165, 5}, {219, 4}, {219, 5}}},
                 {{6, 6, 4, 5, 6}, {{165, 6}, {219, 6}, {274, 4}, {274, 5}, {274, 6}}},
                 {{}, {}}};
    Studio studio;
    for (const auto& [list, hits] : cases) {
        studio.on_queued = [&studio, list = list] {
            if (studio.now != 0) return;
            btl_hit_results.clear();
            for (int row : list) btl_target_result_add({.row = row});
        };
        EXPECT_EQ(hits_of(studio.cast(summoning(15))), hits);
        studio.reset();
    }
}

TEST(ThirteenStrikes, OneOnATargetsSpotFloatsWithItWhileTheOthersAreHidden) {
    constexpr int TWIN = 6, BYSTANDER = 4;
    constexpr RowMask AIMED_AT[] = {row_bit(LONE_FOE), row_bit(LONE_FOE) | row_bit(TWIN)};
    BattlefieldSetup setup = studio_setup();
    setup.foes = {{0, 1900}, {2, 0}, {4, 0}};
    Studio studio(setup);
    const int level = -eff_hit_point(LONE_FOE).y;
    studio.on_queued = [&] {
        if (studio.now < 84 || studio.now >= 1039) return;
        ASSERT_NEAR(btl_actor(LONE_FOE).position.y, level, 50);
        ASSERT_EQ(btl_actor(TWIN).position.y, btl_actor(LONE_FOE).position.y);
        ASSERT_TRUE(!btl_actor(TWIN).flags.hidden && btl_actor(BYSTANDER).flags.hidden);
    };
    for (const RowMask targets : AIMED_AT) {
        studio.cast(summoning(15, targets));
        EXPECT_EQ(studio.changes(), std::vector<std::string>());
        studio.reset();
    }
}

// The sample's battle folder, in which one file is cut short.
struct Damaged : OwnFolder {
    Damaged(const std::string& name, size_t size) : OwnFolder([](sample::EffectFolder&) {}) {
        const auto path = game.path() / "data/battle" / name;
        Bytes bytes = read_file(path);
        bytes.resize(size);
        std::filesystem::remove(path);
        if (size > 0) write_file(path, bytes);
    }
};

TEST(BossBreakup, RunsToItsWhiteEndWhateverIsLeftOfTheContainer) {
    const GalleryRow& row = *std::ranges::find(gallery_rows(), "boss_breakup", &GalleryRow::name);
    for (size_t size : {0, 3, 100, 3000}) {
        const Damaged folder("ENEMY331.DAT", size);
        BattlefieldSetup setup = gallery_setup(row);
        setup.game = folder.game.path();
        Studio studio(setup);
        LogCapture log;
        const Outcome outcome =
            studio.cast({.cast = {MEMBER_ROWS, 4, COMMAND_ENEMY_ATTACK, 147}, .drawing = Drawing::Queued});
        EXPECT_TRUE(log.has("ENEMY331.DAT")) << size;
        EXPECT_EQ(outcome.runs, 750);
        EXPECT_EQ(std::ranges::min(studio.view().pixels), 0xFFFF);
        for (int hidden : {0, 1, 2, 4})
            EXPECT_TRUE(btl_actor(hidden).flags.hidden && !btl_actor(hidden).flags.suspended);
        EXPECT_FALSE(btl_effect_sequence);
    }
}

TEST(RayFromSpace, HitsOnTimeWithADamagedCloudFile) {
    for (const char* name : {"SKY_A.LMD", "SKY_D.PLY"}) {
        const Damaged folder(name, 200);
        Studio studio(folder.setup());
        LogCapture log;
        Shot shot = summoning(14, row_bit(LONE_FOE));
        shot.drawing = Drawing::Queued;
        EXPECT_EQ(studio.cast(shot).hit_frames(), std::vector{755});
        EXPECT_TRUE(log.has(name));
    }
}

}  // namespace
