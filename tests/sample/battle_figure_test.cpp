#include "sample/battle_figure.h"

#include <gtest/gtest.h>

#include "sample/content/battle/battlefield.h"
#include "sample/content/battle/body.h"
#include "sample/formats/battle_header.h"
#include "sample/formats/battle_script.h"

namespace sample {
namespace {

TEST(SampleFigure, AHandReachesItsGoalOrPointsAtIt) {
    const Figure figure = person_figure({LEADER_LOOK});
    Pose pose = {.turns = {{"chest", {20, 35, 0}}}, .shift = {0, 50, -30}, .tilt = {0, -15, 5}};
    const Point3 shoulder = limb_placed(figure, pose, "r_arm").joint;

    for (Point3 way : {Point3{0, 0, -200}, {-60, -250, 0}, {90, 100, 120}}) {
        reach_for(figure, pose, "r_forearm", shoulder + way, {-1, 0, 0.1f});
        EXPECT_LT(length(limb_placed(figure, pose, "r_hand").joint - shoulder - way), 1);
        reach_for(figure, pose, "r_forearm", shoulder + way * 10, {-1, 0, 0.1f});
        EXPECT_GT(dot(unit(limb_placed(figure, pose, "r_hand").joint - shoulder), unit(way)), 0.999f);
    }
}

TEST(SampleFigure, PeopleHaveThePartsThatLimitsAskFor) {
    const Figure figure = person_figure({FRIEND_LOOK, ROBE | HORNS, 1.3f});
    ASSERT_EQ(figure.limbs.size(), 32u);
    for (auto [part, name] : {std::pair(1, "hips"),
                              {12, "r_hand"},
                              {17, "l_hand"},
                              {16, "r_foot"},
                              {23, "l_foot"},
                              {28, "l_grip"},
                              {32, GRIP}})
        EXPECT_EQ(part_number(figure, name), part) << name;

    const std::vector<BattleBone> bones = figure_bones(figure);
    const Keyframe frame = figure_keyframe(figure, {});
    for (int bone = 0; bone < std::ssize(bones); bone++) {
        EXPECT_LT(bones[bone].parent, bone);
        EXPECT_TRUE(std::isfinite(length(frame.bone_rotations[bone]))) << figure.limbs[bone].name;
    }
}

TEST(SampleFigure, StagesKeepToWhatTheSoftwareDriverCanDraw) {
    for (const BattleStage& stage : {clearing_stage(), moor_stage()}) {
        EXPECT_LE(stage.textures.size(), 10u);
        for (const Mesh& part : stage.parts)
            for (const MeshGroup& group : part.groups) EXPECT_LE(group.vertices.size(), 2048u);
    }
}

TEST(SampleBattleScript, RefusesAnOperandThatTheGameWouldTakeForAMark) {
    EXPECT_EQ(BattleScript().wait(0xC8).repeat(7), (Bytes{0xF4, 0xC8, 0xF3, 0xC9, 7, 0xC1}));
    EXPECT_THROW(BattleScript().wait(0xC9).repeat(7), std::invalid_argument);
    EXPECT_THROW(BattleScript().by_side(BattleScript().wait(0xCD).end(), {}), std::invalid_argument);
}

TEST(SampleBattleScript, RefusesOneThatWouldNeverEnd) {
    EXPECT_NO_THROW(encode_creature_data({Bytes(256)}));
    EXPECT_THROW(encode_creature_data({Bytes(257)}), std::length_error);
    EXPECT_THROW(encode_model_header({.scripts = {Bytes(257)}}), std::length_error);
}

}  // namespace
}  // namespace sample
