// The frame of the shows, and what single shows do to actors.
#include <gtest/gtest.h>

#include "arena/files/model.h"
#include "effects/summons/shared/show.h"
#include "graphics/drawable.h"
#include "tests/effects/gallery/studio.h"

namespace {

constexpr int CASTER = 1;

Shot summoning(int id) { return {.cast = {THREE_FOES, CASTER, COMMAND_SUMMON, id}}; }

TEST(SummonFrame, StandsBetweenCasterAndTargetsAndLeadsTowardsThem) {
    const struct {
        ShowPlan plan;
        int target_z, facing, anchor_z;
    } cases[] = {
        {{.stand_off = 5000}, -2000, HALF_TURN, 3000},
        {{.stand_off = 5000}, 4000, 0, -1000},
        {{.stand_off = 5000}, 1000, 0, -4000},
        {{.stand_off = 5000, .turns_when_level = true}, 1000, HALF_TURN, 6000},
        {{.backwards = true}, -2000, 0, -2000},
    };
    const Studio studio;
    btl_actor(CASTER).position.z = 1000;
    for (const auto& [plan, target_z, facing, anchor_z] : cases) {
        btl_actor(LONE_FOE).position = Xyz(700, 0, target_z);
        const Show show(plan, {row_bit(LONE_FOE), CASTER});
        EXPECT_EQ(show.facing, facing) << target_z;
        EXPECT_EQ(show.world({}), Xyz(0, 0, anchor_z));
        EXPECT_EQ(show.local({0, 0, target_z}), Xyz(0, 0, plan.stand_off));
    }
}

TEST(SummonFrame, TheRunningBirdsEyesAreBlankWhileItIsDazed) {
    Studio studio;
    std::map<int, int> textures;
    studio.on_queued = [&] {
        const B3dModel* bird = btl_actor(SPECIAL_ROW).model;
        anm_model_for_each_drawable(
            [&](Drawable& part) {
                for (const RenderState& state : part.states) textures[studio.now] += state.texture != nullptr;
            },
            bird ? bird->skeleton.get() : nullptr);
    };
    studio.cast(summoning(0));
    EXPECT_EQ(std::tuple(textures[84], textures[85], textures[149], textures[150]), std::tuple(4, 2, 2, 4));
}

TEST(SummonFrame, OnlyEnemiesWithinTheFloorsWaveRideOnIt) {
    constexpr int FAR_AWAY = 9, OWN_HEIGHT = -300;
    Studio studio;
    btl_actor(FAR_AWAY).position = Xyz(13000, OWN_HEIGHT, 0);
    int highest = 0;
    studio.on_queued = [&] {
        const BattleActor& near = btl_actor(LONE_FOE);
        highest = std::min<int>(highest, near.position.y);
        EXPECT_TRUE(near.position.y == 0 || near.flags.no_shadow);
        EXPECT_EQ(btl_actor(FAR_AWAY).position.y, OWN_HEIGHT);
    };
    studio.cast(summoning(8));
    EXPECT_NEAR(highest, -900, 100);
}

}  // namespace
