// The sample's ground: what can be reached, and that nobody gets stuck.
#include "tests/world/stage.h"
#include "world/camera.h"
#include "world/entities/boarding.h"
#include "world/mode.h"
#include "world/terrain/blocks.h"
#include "world/terrain/move_fan.h"

namespace {

using namespace island;

// Over points half a cell apart, in the middles of the cells' quarters.
struct Flood {
    static constexpr int STEP = CELL / 2, ACROSS = WORLD_WIDTH / STEP, DOWN = WORLD_DEPTH / STEP;
    std::vector<bool> reached = std::vector<bool>(ACROSS * DOWN);

    static const WmMesh& mesh_at(MeshPlace place) {
        static std::map<int, WmMesh> meshes;
        auto [entry, is_new] = meshes.try_emplace(place.row * MESH_COLUMNS + place.column);
        if (is_new) entry->second = wm_mesh_unpack(wm_block_read(wm_block_of(place), MapKind::Main, 1), place);
        return entry->second;
    }

    static int index_of(const WmVector& point) { return point.z / STEP * ACROSS + point.x / STEP; }

    Flood(int model, Spot start) {
        for (std::vector<WmVector> front = {place_of(start)}; !front.empty();) {
            const WmVector at = wm_wrap_position(front.back());
            front.pop_back();
            if (reached[index_of(at)]) continue;
            // At the height of a bridge's deck.
            const WmVector middle = {at.x / STEP * STEP + STEP / 2 + 8, 260, at.z / STEP * STEP + STEP / 2};
            const auto ground = wm_ground_lookup(mesh_at(wm_mesh_of(middle)), middle, model, nullptr);
            if (!ground || !ground->walkable) continue;
            reached[index_of(at)] = true;
            for (WmVector way : {WmVector{STEP}, {-STEP}, {0, 0, STEP}, {0, 0, -STEP}}) front.push_back(middle + way);
        }
    }

    bool has(Spot spot) const { return reached[index_of(place_of(spot))]; }
    bool has(const Door& door) const { return has(Spot{door.plot.x + 0.6f, door.plot.z + 0.8f}); }
};

TEST(Island, EverySightIsReachedByWhoeverShould) {
    Stage stage;
    stage.enter();
    const Spot snow = {220, 119}, jungle = {241, 126}, far_bank = {45, 152}, far_channel = {40, 148},
               islet_shallows = {175, 186.5f};
    const Flood walker(0, VILLAGE_ARRIVAL), buggy(BUGGY, BUGGY_HOME), boat(PLANE, PLANE_HOME), isles(0, far_bank);
    EXPECT_TRUE(walker.has(VILLAGE_DOOR) && walker.has(WOOD_DOOR));
    for (const Door& sign : SIGNPOSTS) EXPECT_TRUE(walker.has(sign));
    for (Spot spot :
         {WOOD_ARRIVAL, WILD_BIRD_HOME, TAME_BIRD_HOME, BUGGY_HOME, AIRSHIP_HOME, MARSH_MIDDLE, snow, jungle}) {
        EXPECT_TRUE(walker.has(spot)) << spot.x << ", " << spot.z;
    }
    EXPECT_TRUE(!walker.has(DESERT_MIDDLE) && buggy.has(DESERT_MIDDLE) && !buggy.has(MARSH_MIDDLE) &&
                !walker.has(CRATER_MIDDLE));
    EXPECT_TRUE(boat.has(RUNWAY) && boat.has(far_channel) && !boat.has(islet_shallows));
    EXPECT_TRUE(isles.has(Spot{45, 144}) && !isles.has(VILLAGE_ARRIVAL));
}

// Whoever tries each direction in turn gets away from these places.
TEST(Island, NobodyIsHeldByTheEdgeOfABridge) {
    Stage stage;
    stage.enter();
    wm_view_mode_set(VIEW_ABOVE);
    for (auto [model, spot] : {std::pair(0, Spot{44.51f, 150.08f}), {+TAME_BIRD, {208.17f, 157.54f}}}) {
        const WmVector start = place_of(spot) + WmVector{0, 260, 0};
        stage.play_as(model, start);
        int farthest = 0;
        for (uint32_t buttons : {BUTTON_UP, BUTTON_RIGHT, BUTTON_DOWN, BUTTON_LEFT}) {
            stage.update(40, buttons);
            farthest = std::max(farthest, wm_distance(start, player().position));
        }
        EXPECT_GT(farthest, CELL) << model;
    }
}

TEST(Island, WhereverTheAirshipLandsItCanBeBoardedAgain) {
    Stage stage;
    stage.enter(ENTRY_VILLAGE, CHAPTER_WINGS);
    wm_view_mode_set(VIEW_ABOVE);
    wm_entity_find(AIRSHIP), wm_board();
    int landings = 0;
    for (float z = 116; z < 184; z += 7.3f) {
        for (float x = 170; x < 252; x += 7.7f) {
            stage.update(wm_camera.takeoff ? 25 : 0);
            stage.travel(place_of({x, z}));
            if (player().ground.type != MEADOW || player().ground.trigger >= FIRST_CALLING_TRIGGER) continue;
            stage.update(1, BUTTON_CANCEL);
            stage.update(30);
            if (player().model == AIRSHIP) continue;
            landings++;
            stage.update(40, BUTTON_CONFIRM);
            for (int i = 0; i < 40 && player().model != AIRSHIP; i++) stage.update(2), stage.update(2, BUTTON_CONFIRM);
            ASSERT_EQ(player().model, AIRSHIP) << x << ", " << z;
        }
    }
    EXPECT_GT(landings, 15);
}

TEST(Island, ASubmarineThatComesUpUnderLandIsPushedOutToSea) {
    Stage stage;
    stage.enter(ENTRY_VILLAGE, CHAPTER_WINGS);
    wm_entity_find(SUBMARINE), wm_board();
    auto change_depth = [&](Spot spot) {
        stage.travel(place_of(spot));
        stage.update(1, BUTTON_CANCEL);
        stage.update(120);
    };
    change_depth({195, 180});
    ASSERT_TRUE(wm_on(MapKind::Deep));
    change_depth({210, 135});
    EXPECT_TRUE(wm_on(MapKind::Main) && wm_ground_known() && wm_walkable(player().ground, SUBMARINE));
}

}  // namespace
