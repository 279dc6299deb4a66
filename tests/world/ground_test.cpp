// Moves on all kinds of ground, and the meshes that they need.
#include "sample/content/world/props.h"
#include "tests/world/stage.h"
#include "world/camera.h"
#include "world/entities/placing.h"
#include "world/files.h"
#include "world/terrain/blocks.h"
#include "world/terrain/streaming.h"
#include "world/track.h"

namespace {

using namespace island;

struct Ground : testing::Test {
    Stage stage;

    Ground() {
        stage.enter();
        wm_view_mode_set(VIEW_ABOVE);
        stage.use_land(flat_land());
    }

    WmVector way_after(int updates, uint32_t buttons) {
        const WmVector from = player().position;
        stage.update(updates, buttons);
        return wm_way(from, player().position);
    }
};

TEST_F(Ground, DirectionsAndDistances) {
    const std::array<int, 3> directions[] = {{0, 0, 0},      {1, 0, 1024}, {0, -1, 2048},
                                             {-1, 0, -1024}, {5, 5, 512},  {-2, -1, -1326}};
    for (auto [dx, dz, angle] : directions) EXPECT_EQ(wm_atan2(dx, dz), angle);
    EXPECT_EQ(wm_distance({10, 40000, WORLD_DEPTH - 5}, {WORLD_WIDTH - 10, 0, 5}), 40030);
}

TEST_F(Ground, EachModelHasItsSpeedAndCrossesTheWorldsEdge) {
    const std::tuple<int, uint32_t, WmVector> cases[] = {{0, BUTTON_LEFT, {-600, 0, 0}},
                                                         {1, BUTTON_UP | BUTTON_RIGHT, {450, 0, -450}},
                                                         {2, BUTTON_LEFT | BUTTON_RIGHT, {600, 0, 0}},
                                                         {BUGGY, BUTTON_DOWN | BUTTON_LEFT, {-680, 0, 670}},
                                                         {TAME_BIRD, BUTTON_UP, {0, 0, -1200}}};
    for (auto [model, buttons, way] : cases) {
        stage.play_as(model, {300, 0, 300});
        EXPECT_EQ(way_after(10, buttons), way) << model;
    }
}

TEST_F(Ground, WhoMayGoWhere) {
    const std::tuple<int, int, uint32_t> cases[] = {
        // model, the tame bird's level, and a bit for each type
        {0, 0, 0x721B6F83},         {WILD_BIRD, 4, 0x321B6F83}, {BUGGY, 0, 0x331B6F13},     {PLANE, 0, 0x70},
        {WARSHIP, 0, 0x4040008},    {SUBMARINE, 0, 0x4048008},  {AIRSHIP, 0, 0xFFFFFFFF},   {100, 0, 0x80},
        {TAME_BIRD, 0, 0x321B6F83}, {TAME_BIRD, 1, 0x321B6F87}, {TAME_BIRD, 2, 0x321B6FF3}, {TAME_BIRD, 3, 0x325B7FF7},
        {TAME_BIRD, 4, 0x375B7FFF}};
    for (auto [model, level, types] : cases) {
        wm_walk_level_set(level);
        for (uint8_t type = 0; type < 32; type++)
            EXPECT_EQ(wm_walkable({type}, model), types >> type & 1) << model << " on " << +type;
    }
}

TEST_F(Ground, AWallStopsAWalkerOrLetsThemSlide) {
    Land land = flat_land();
    land.marks = {{{12, 0, 1, 32}, MOUNTAIN}};
    stage.use_land(land);
    stage.play_as(0, place_of({11.5f, 9}));
    stage.update(6, BUTTON_RIGHT);
    const int wall = 12 * CELL - 200;
    EXPECT_NEAR(player().position.x, wall, 20);
    EXPECT_LT(way_after(20, BUTTON_RIGHT | BUTTON_UP).z, -700);
    EXPECT_GT(way_after(30, BUTTON_RIGHT | BUTTON_DOWN).z, 900) << "the other side of the fan";
    EXPECT_LE(player().position.x, wall);
}

TEST_F(Ground, HeightsFollowSlopesAndLayers) {
    Land land = flat_land();
    for (int z = 0; z < land.depth; z++) {
        land.at(12, z) = {0, Surface::Grass, RIVER};
        land.at(21, z).height = 512;
    }
    add_bridge(land, {11, 9.5f}, 2, false, BRIDGE);
    stage.use_land(land);

    stage.play_as(0, place_of({20.25f, 9}));
    EXPECT_EQ(player().position.y, 128);
    stage.play_as(0, place_of({9, 10}));
    stage.update(50, BUTTON_RIGHT);
    EXPECT_EQ(std::pair(player().position.y, +player().ground.type), std::pair(260, +BRIDGE));
    EXPECT_LT(way_after(10, BUTTON_DOWN).z, 330) << "the deck's edge";

    stage.play_as(PLANE, place_of({12, 8}));
    stage.update(17, BUTTON_DOWN);
    EXPECT_EQ(std::tuple(player().position.z / 100, player().position.y, +player().ground.type),
              std::tuple(102, 0, +RIVER));
}

TEST_F(Ground, OutOfAForestTheStepIsClimbedByDoubling) {
    Land land = flat_land();
    land.marks = {{{9, 9}, FOREST}};
    stage.use_land(land);
    stage.play_as(0, {10 * CELL - 30, 0, 9 * CELL + 500});
    std::vector<int> heights;
    for (int i = 0; i < 10; i++) heights.push_back(player().position.y), stage.update(1, BUTTON_RIGHT);
    EXPECT_EQ(heights, (std::vector{-192, -192, -191, -189, -185, -177, -161, -129, -65, 0}));
}

TEST_F(Ground, EntitiesBlockOnlyThoseWhoComeNearer) {
    stage.play_as(0, place_of({9, 9}));
    WmEntity* buggy = wm_entity_create(BUGGY);
    wm_entity_set_position(place_of({10, 9}), *buggy);
    EXPECT_EQ(way_after(20, BUTTON_RIGHT).x, 480);
    stage.update(3);
    EXPECT_EQ(player().contact, buggy);
    EXPECT_EQ(way_after(3, BUTTON_LEFT).x, -180);
    EXPECT_EQ(player().contact, nullptr);
}

TEST_F(Ground, TheTrackFailsWhereThereIsNoWayAndElseRunsOutOfView) {
    Land land = flat_land(MOUNTAIN);
    land.marks = {{{9, 9}, MEADOW}, {{0, 20, 32, 12}, MEADOW}};
    stage.use_land(land);
    const std::pair<Spot, TrackState> cases[] = {{{9.5f, 9.5f}, TrackState::Failed}, {{15.5f, 23}, TrackState::Found}};
    for (auto [spot, outcome] : cases) {
        stage.play_as(0, place_of(spot));
        wm_track_arm();
        for (int i = 0; i < 200 && !wm_track_search_over(); i++) stage.update();
        EXPECT_EQ(wm_track.state, outcome);
    }
    EXPECT_NE(wm_track.path.back().triangle.mesh, wm_track.path.front().triangle.mesh);
    stage.update();
    EXPECT_EQ(wm_camera.orbit_mode, ORBIT_SCRIPTED);

    // Three arrive from its far end, and then two of them leave again.
    for (int model : {38, 41, 42}) wm_entity_create(model), wm_track_place(TRACK_ARRIVE);
    stage.update(400);
    EXPECT_FALSE(wm_track_busy());
    EXPECT_LT(wm_distance(wm_entity_with(38)->position, wm_track.path[0].centre), 300);
    for (int model : {41, 42}) wm_entity_find(model), wm_track_place(TRACK_DEPART);
    stage.update(400);
    EXPECT_TRUE(wm_entities.listed.size() == 2 && wm_camera.orbit_mode == ORBIT_FREE);
}

TEST(Blocks, EachMapRepeatsInItsOwnWay) {
    using enum MapKind;
    const std::tuple<MapKind, int, int, int> cases[] = {
        // swap level, block, its place in the file
        {Main, 0, 50, 50}, {Main, 1, 50, 63}, {Main, 1, 41, 41}, {Main, 2, 42, 65}, {Main, 3, 60, 66},
        {Main, 9, 48, 68}, {Deep, 9, 21, 0},  {Deep, 0, 0, 6},   {Deep, 0, 50, 11}, {Deep, 0, 62, 2},
        {Small, 0, 10, 3}, {Small, 0, 8, 1},  {Small, 0, 54, 2}, {Small, 0, 31, 1}, {Small, 0, 41, 2}};
    for (auto [kind, level, block, in_file] : cases) EXPECT_EQ(wm_file_block(block, kind, level), in_file) << block;
}

TEST_F(Ground, StartBlocksComeFromTheirRecordOrElseFromTheBlockFile) {
    auto numbered = [](int count, size_t size) {
        Bytes file;
        for (int i = 0; i < count; i++) file.insert(file.end(), size, i);
        return file;
    };
    auto first_bytes = [](Spot spot, MapKind kind, int level) {
        std::vector<int> found;
        for (auto& [id, bytes] : wm_start_blocks_read(place_of(spot), kind, level))
            found.insert(found.end(), {id, bytes[0]});
        return found;
    };
    write_file(wm_disk_path(MapKind::Deep, ".MAP"), numbered(12, BLOCK_SIZE));
    EXPECT_EQ(first_bytes({1, 1}, MapKind::Deep, 0), (std::vector{62, 2, 54, 0, 8, 8, 0, 6}));
    write_file(wm_disk_path(MapKind::Main, ".BOT"), numbered(67, 4 * BLOCK_SIZE));
    EXPECT_EQ(first_bytes({180, 180}, MapKind::Main, 0), (std::vector{50, 50, 51, 50, 59, 50, 60, 50}));
    EXPECT_EQ(first_bytes({180, 180}, MapKind::Main, 1)[1], 66);
    EXPECT_EQ(stage.log.text().find("World map:"), std::string::npos);
}

TEST(Meshes, WhatIsWrongCostsOnlyItself) {
    const sample::WorldMesh good = {{{}, {1024}, {0, 0, 1024}},
                                    {{{0, 1, 2}, {5, 3, 17, true}, 300, {{{9, 0}, {9, 64}, {9, 0}}}}}};
    auto unpacked = [](const Bytes& bytes) {
        return wm_mesh_unpack(sample::encode_world_block(std::vector(16, bytes)), {5, 6});
    };
    const Bytes bytes = encode_world_mesh(good);
    const MeshTriangle triangle = unpacked(bytes).triangles.at(0);
    EXPECT_EQ(std::tuple(triangle.ground.type, triangle.ground.trigger, triangle.ground.region, triangle.ground.lure,
                         triangle.texture),
              std::tuple(5, 3, 17, true, 300));
    EXPECT_TRUE((triangle.u == std::array<uint8_t, 3>{10, 10, 10} && triangle.v == std::array<uint8_t, 3>{1, 63, 1}));

    std::vector<sample::WorldMesh> odd(3, good);
    odd[0].triangles.push_back({{0, 1, 3}});
    odd[1].vertices.resize(260);
    odd[2].triangles.resize(380);
    auto cut = [&](size_t size) { return Bytes(bytes.begin(), bytes.begin() + size); };
    const std::tuple<const char*, Bytes, size_t> cases[] = {{"a stray corner", encode_world_mesh(odd[0]), 1},
                                                            {"many vertices", encode_world_mesh(odd[1]), 1},
                                                            {"too long", encode_world_mesh(odd[2]), 0},
                                                            {"no normals", cut(40), 1},
                                                            {"a vertex too few", cut(39), 0},
                                                            {"nothing but counts", cut(4), 0}};
    for (const auto& [what, mesh, triangles] : cases) EXPECT_EQ(unpacked(mesh).triangles.size(), triangles) << what;
}

TEST(Meshes, ATriangleOnItsEdgeIsNoGround) {
    WmMesh mesh = {.vertices{{{0, 300, 0}}, {{100, 300, 0}}, {{200, 300, 0}}, {{0, 300, 200}}}};
    for (MeshVertex& vertex : mesh.vertices) vertex.shown = vertex.position;
    EXPECT_EQ(wm_triangle_height(mesh, {{0, 2, 3}}, {50, 0, 50}), 300);
    EXPECT_EQ(wm_triangle_height(mesh, {{0, 1, 2}}, {5000, 0, 0}), std::nullopt);
    EXPECT_EQ(wm_triangle_height(mesh, {{1, 1, 1}}, {5000, 0, 7000}), std::nullopt);
}

TEST_F(Ground, AfterAJumpThePlayerWaitsWhileBlocksAreReadAtTheirPace) {
    stage.play_as(0, place_of({9, 9}));
    wm_player_place(place_of({128, 128}));
    int updates = 0;
    auto all_there = [] { return std::ranges::all_of(wm_meshes_in_view(player().position), wm_mesh_resident); };
    for (; !wm_mesh_resident(wm_mesh_of(player().position)); updates++)
        ASSERT_EQ(way_after(1, BUTTON_LEFT).x == 0, !wm_mesh_resident({16, 16}));
    for (; !all_there() && updates < 100; updates++) stage.update();
    EXPECT_TRUE(updates > 27 && updates < 50) << updates;  // four blocks, nine updates apart
    wm_camera_angle_set(HALF_TURN);
    stage.update();
    EXPECT_TRUE(all_there()) << "what comes into view needs no more reading";
}

}  // namespace
