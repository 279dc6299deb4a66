// The arithmetic, and how the player's craft, the camera and the enemy's move.
#include <gtest/gtest.h>

#include "minigames/submarine/view/meshes.h"
#include "tests/minigames/submarine/dive.h"

namespace {

TEST(SubRoots, FallALittleShort) {
    for (auto [n, bits] : {std::pair{1, 31}, {0xFFFFFF, 8}, {0x7FFFFFFF, 1}, {0, 0}, {-1, 32}, {-256, 24}})
        EXPECT_EQ(submarine_lead_bits(n), bits) << n;
    for (auto [n, root] : {std::pair{0, 0}, {1, 1}, {25, 5}, {10000, 99}, {1 << 24, 4096}, {255 << 18, 8175}})
        EXPECT_EQ(submarine_table_root(n), root) << n;

    const std::tuple<PsxVector, PsxVector, int> UNITS[] = {
        {{4096, 0, 0}, {4096, 0, 0}, 4096}, {{3, 4, 0}, {2457, 3276, 0}, 5}, {{0, 0, -5}, {0, 0, -4095}, 5}, {}};
    for (auto [v, unit, length] : UNITS) {
        EXPECT_EQ(submarine_vector_normalize(v), length);
        EXPECT_EQ(v, unit);
    }
}

TEST(SubSpace, AnglesLeadBackToTheirDirection) {
    psx_set_column_vector_mode(true);
    for (SubAngles angles : {SubAngles{0, 0}, {0, 1024}, {-300, -700}, {500, 1900}, {900, -1500}}) {
        const PsxVector direction = submarine_angles_to_dir(angles);
        const SubAngles found = submarine_angles_toward(direction);
        EXPECT_NEAR(found.pitch, angles.pitch, 4);
        EXPECT_NEAR(found.heading, angles.heading, 4);
        EXPECT_LT(submarine_length(submarine_orientation(angles).forward - direction), 3);
    }
    EXPECT_EQ(submarine_angles_toward({0, 100, 0}).pitch, -1024);
    EXPECT_EQ(submarine_cell_at(PsxVector{2048, 0, -2048} * SUB_UNIT), 4095);
}

TEST(SubPlayer, MeetsGroundSurfaceBorderAndMine) {
    constexpr uint32_t ROCK = SUB_STATUS_PROBE | SUB_STATUS_BLOCKED;
    constexpr SubCell OPEN = {1024}, MINED = {1024, SubMine::Live, 576};
    const struct {
        const char* what;
        PsxVector from;
        int pitch;
        SubCell everywhere;
        PsxVector to;
        int pitch_after;
        uint32_t status;
        int damage = 0;
    } CASES[] = {
        {"open water", {0, 512, 0}, 0, OPEN, {0, 512, 3}, 0, 0},
        {"the ground", {0, 639, 0}, -512, {640}, {0, 639, 0}, -496, ROCK},
        {"a wall", {0, 640, 0}, -12, {640}, {0, 640, 0}, 0, ROCK},
        {"ground ahead", {0, 600, 0}, -512, {640}, {0, 602, 2}, -512, SUB_STATUS_PROBE},
        {"ground below", {0, 630, 0}, 0, {640}, {0, 630, 3}, 0, 0},
        {"the surface", {0, 0, 0}, 512, OPEN, {0, 0, 2}, 496, 0},
        {"the border", {0, 100, 2046}, 0, OPEN, {0, 100, 2046}, 0, SUB_STATUS_BLOCKED},
        {"above a mine", {0, 500, 0}, 0, MINED, {0, 500, 3}, 0, SUB_STATUS_MINE_NEAR},
        {"a mine's top", {0, 513, 0}, 0, MINED, {0, 513, 3}, 0, SUB_STATUS_MINE_NEAR, 2048},
        {"just over it", {0, 512, 0}, 0, MINED, {0, 512, 3}, 0, 0},
        {"just under it", {0, 576, 0}, 0, MINED, {0, 576, 3}, 0, 0},
    };
    Dive dive = Dive::in_open_water();
    for (const auto& row : CASES) {
        SCOPED_TRACE(row.what);
        dive.state.cells.fill(row.everywhere);
        SubPlayer& player = dive.state.player = {.place = row.from * SUB_UNIT, .angles = {row.pitch}, .gear = 17};
        dive.step();
        EXPECT_EQ(submarine_units(player.place), row.to);
        EXPECT_EQ(player.angles.pitch, row.pitch_after);
        EXPECT_EQ(player.status, row.status);
        dive.step();
        EXPECT_EQ(player.hull, SUB_FULL_HULL - row.damage);
    }
}

TEST(SubPlayer, AMineShakesThePictureAndIsClearedAway) {
    Dive dive = Dive::in_open_water();
    const SubCell& cell = dive.state.cells[32 * SUB_GRID + 32] = {1024, SubMine::Live, 560};
    dive.step();
    EXPECT_EQ(dive.state.shake.offset, (PsxPoint{6, 8}));
    dive.step(127);
    EXPECT_EQ(cell.mine, SubMine::Hit);
    EXPECT_EQ(dive.state.shake.offset, PsxPoint{});
    dive.step();
    EXPECT_EQ(cell.mine, SubMine::None);
}

TEST(SubPlayer, FollowsTheControls) {
    Dive dive = Dive::in_open_water();
    const SubPlayer& player = dive.state.player;
    dive.step(300, BUTTON_UP | BUTTON_RIGHT | BUTTON_CAMERA);
    EXPECT_EQ(player.angles, (SubAngles{-1008, 2400 - 4096, 0})) << "at rest it doesn't bank";
    EXPECT_EQ(player.place.y, 812 * SUB_UNIT);
    dive.step(300, BUTTON_CAMERA);
    EXPECT_EQ(player.place.y, 1023 * SUB_UNIT);

    for (auto [buttons, held, released] : {std::tuple{BUTTON_MENU, 24576, 12288}, {BUTTON_CANCEL, -24576, -12288}}) {
        dive.step(20, buttons | BUTTON_LEFT);
        EXPECT_EQ(player.speed, held);
        EXPECT_EQ(player.angles.roll, -128);
        dive.step(16);
        EXPECT_EQ(player.speed, released);
        EXPECT_EQ(player.angles.roll, 0);
    }
}

TEST(SubCamera, LagsBehindATurnInTheFirstTwoViewsOnly) {
    Dive dive = Dive::in_open_water();
    const SubState& state = dive.state;
    auto lag = [&] { return submarine_turn_between(state.camera.rotation.heading, state.player.angles.heading); };
    dive.step(20, BUTTON_RIGHT);
    EXPECT_EQ(state.camera.rotation.heading, 0);
    dive.step(250, BUTTON_RIGHT);
    EXPECT_EQ(lag(), 248);
    dive.step(100, BUTTON_LEFT);
    EXPECT_EQ(lag(), -248);
    dive.step(31);
    EXPECT_EQ(lag(), 0);
    dive.press(BUTTON_TARGET);
    dive.step(20, BUTTON_RIGHT);
    EXPECT_EQ(lag(), 0);
}

TEST(SubCamera, GlidesBetweenViewsWithoutAJump) {
    Dive dive = Dive::in_open_water();
    const SubCamera& camera = dive.state.camera;
    dive.step(25, BUTTON_UP);
    dive.step(104);
    ASSERT_FALSE(camera.transition);
    const PsxMatrix before = camera.matrix;
    dive.step(1, BUTTON_TARGET);
    EXPECT_EQ(camera.now.angles.pitch, -270);
    EXPECT_TRUE(camera.matrix == before);
    dive.step(16);
    EXPECT_EQ(camera.now.angles.pitch, -910);

    for (auto [button, distance] : {std::pair{BUTTON_PAGE_DOWN, 2048},
                                    {BUTTON_PAGE_DOWN, 128},
                                    {BUTTON_PAGE_DOWN, 2048},
                                    {BUTTON_TARGET, 0},
                                    {BUTTON_TARGET, 256}}) {
        dive.step(17, button);
        dive.step();
        const PsxVector craft = psx_apply_matrix_lv(camera.matrix, submarine_units(dive.state.player.place));
        EXPECT_EQ(craft + camera.matrix.translation(), (PsxVector{0, 0, distance}));
    }
}

TEST(SubEnemy, WaversAndGathersSpeed) {
    Dive dive = Dive::in_open_water();
    dive.state.waypoints = {{{0, 8, 30}}};
    SubEnemy& craft = dive.put_craft(0, {0, 0, 600});
    craft.angles.heading = -6;
    for (int heading : {2, -6, 2}) {
        dive.step();
        EXPECT_EQ(craft.angles.heading, heading);
    }
    craft.speed = 300;
    craft.wanted_speed = 14000;
    dive.step();
    EXPECT_EQ(craft.speed, 2012);
}

TEST(SubEnemy, StrandsAtTheEdgeAndSinksThere) {
    Dive dive = Dive::in_open_water();
    SubEnemy& craft = dive.put_craft(0, {0, 0, -2047});
    craft.angles.heading = 2048;
    craft.speed = craft.wanted_speed = 8192;
    dive.step(5);
    EXPECT_EQ(craft.course, SubCourse::Stranded);
    EXPECT_EQ(craft.place.z, -2047 * SUB_UNIT);

    craft.strength = 0;
    dive.step(1 + 1024);
    EXPECT_EQ(dive.state.targets_destroyed, 1);
    EXPECT_EQ(craft.course, SubCourse::Sinking);
    EXPECT_EQ(craft.angles.roll, -768);
    EXPECT_LT(craft.place.z, -2090 * SUB_UNIT);
    dive.step();
    EXPECT_EQ(craft.course, SubCourse::Gone);
}

TEST(SubModels, HaveTheirSizes) {
    using Sizes = std::array<int, 8>;
    for (auto [which, expected] : {std::pair{SubModel::Player, Sizes{52, 105, -18, 18, -10, 12, -42, 14}},
                                   {SubModel::Lead, {79, 151, -17, 17, -10, 12, -42, 14}}}) {
        const auto& [vertices, faces] = submarine_craft_model(which);
        auto span = [&](int PsxVector::*axis) { return std::ranges::minmax(vertices, {}, axis); };
        const auto x = span(&PsxVector::x), y = span(&PsxVector::y), z = span(&PsxVector::z);
        EXPECT_EQ(
            (Sizes{int(vertices.size()), int(faces.size()), x.min.x, x.max.x, y.min.y, y.max.y, z.min.z, z.max.z}),
            expected);
    }
}

}  // namespace
