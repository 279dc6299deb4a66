// Pictures of the sample's world, saved as pictures/world_*.png in the build folder.
#include "tests/support/pixels.h"
#include "tests/world/stage.h"
#include "world/camera.h"
#include "world/entities/boarding.h"
#include "world/entities/model_lists.h"
#include "world/entities/placing.h"
#include "world/mode.h"
#include "world/view/mini_map.h"

namespace {

using namespace island;

// Nothing in the main world is quite black, so a black pixel is the background.
int holes_in(const VideoPicture& picture) {
    int holes = 0;
    for (int y = 0; y < wm_display.height; y++) {
        for (int x = 0; x < wm_display.width; x++) holes += picture.at(wm_display.x + x, wm_display.y + y) == 0;
    }
    return holes;
}

void board(Stage& stage, int model) {
    stage.travel(wm_entity_with(model)->position + WmVector{0, 0, -900});
    wm_entity_find(model);
    wm_board();
    stage.update(40);
}

TEST(Looks, EachLandscapeFromBehindAndFromAbove) {
    const std::pair<const char*, Spot> sights[] = {
        {"village", {200, 156.9f}}, {"bridge", {207.5f, 158}}, {"harbour", {197, 163}}, {"wood", {217, 164}},
        {"marsh", {217, 150}},      {"ford", {194, 142}},      {"desert", {189, 135}},  {"snow", {220, 122}},
        {"crater", {240, 156}},     {"jungle", {241, 134}},    {"isles", {45, 151}}};
    Stage stage(GRAPHICS_MODE_HIGH);
    stage.enter(ENTRY_VILLAGE, CHAPTER_WINGS);
    for (const auto& [name, spot] : sights) {
        for (ViewMode mode : {VIEW_BEHIND, VIEW_ABOVE}) {
            stage.travel(place_of(spot));
            wm_view_mode_set(mode);
            stage.update(30);
            EXPECT_EQ(holes_in(stage.picture(name + std::string(mode == VIEW_ABOVE ? "_above" : ""))), 0) << name;
        }
    }
    EXPECT_FALSE(stage.log.has("World map:")) << stage.log.text();
}

TEST(Looks, EachVehicleUnderWay) {
    const std::tuple<const char*, int, int> vehicles[] = {
        {"wild_bird", WILD_BIRD, CHAPTER_WHEELS}, {"buggy", BUGGY, CHAPTER_WHEELS},
        {"plane", PLANE, CHAPTER_WHEELS},         {"tame_bird", TAME_BIRD, CHAPTER_WINGS},
        {"submarine", SUBMARINE, CHAPTER_WINGS},  {"airship", AIRSHIP, CHAPTER_WINGS},
        {"jet_ship", AIRSHIP, CHAPTER_COMET}};
    Stage stage(GRAPHICS_MODE_HIGH);
    for (const auto& [name, model, chapter] : vehicles) {
        stage.enter(ENTRY_VILLAGE, chapter);
        wm_view_mode_set(VIEW_BEHIND);
        board(stage, model);
        stage.update(16, model == AIRSHIP ? BUTTON_CONFIRM | BUTTON_LEFT : BUTTON_DOWN | BUTTON_RIGHT);
        EXPECT_EQ(holes_in(stage.picture(name, model == AIRSHIP ? BUTTON_CONFIRM : BUTTON_DOWN | BUTTON_RIGHT)), 0)
            << name;
        EXPECT_TRUE(wm_model_slot(model)->busy) << name;
    }
}

TEST(Looks, TheOtherMapsAndTheLargeChart) {
    Stage stage(GRAPHICS_MODE_HIGH);
    stage.enter(30, CHAPTER_WINGS);
    board(stage, SUBMARINE);
    player().airborne = true;
    player().position.y = -3300;
    stage.travel(place_of({WRECK_PLACE.x - 1.5f, WRECK_PLACE.z + 4.5f}));
    stage.update(60);
    stage.picture("deep");

    stage.enter(ENTRY_VOYAGE);
    stage.update(150);
    stage.picture("voyage");

    stage.enter(ENTRY_SNOWFIELD);
    stage.picture("snowfield");

    stage.enter(ENTRY_VILLAGE, CHAPTER_COMET);
    wm_map_mode_set(MAP_LARGE);
    stage.picture("chart");
    EXPECT_FALSE(stage.log.has("World map:")) << stage.log.text();
}

TEST(Looks, TheSightsOfTheLateChaptersAndOfTheDeep) {
    Stage stage(GRAPHICS_MODE_HIGH);
    auto look_at = [&](int model) {
        const WmEntity* sight = wm_entity_with(model);
        ASSERT_TRUE(sight) << model;
        stage.travel(sight->position + WmVector{900, 0, 1800});
        if (wm_on(MapKind::Deep)) player().position.y = -3300;
        stage.update(30);
        stage.picture("sight_" + std::to_string(model));
        EXPECT_TRUE(wm_model_slot(model)->busy) << model;
    };
    stage.enter(ENTRY_VILLAGE, CHAPTER_COMET);
    wm_view_mode_set(VIEW_BEHIND);
    for (int model : {SKY_RAY, LONG_CANNON, MENHIR}) look_at(model);

    stage.enter(30, CHAPTER_WINGS);
    board(stage, SUBMARINE);
    for (int model : {GIANT_CLAM, SUNKEN_BELL, OTHER_SUBMARINE, JELLYFISH}) look_at(model);
}

// A triangle that the edge cuts mustn't reach beyond its part of the texture.
TEST(Looks, WithTheSoftwareDriverGrassIsGreenUpToThePicturesEdge) {
    Stage stage(GRAPHICS_MODE_HIGH, DriverType::Software);
    stage.enter();
    stage.travel(place_of({188, 154}));
    wm_view_mode_set(VIEW_BEHIND);
    stage.update(40);
    int foreign = 0;
    for (int turn = 0; turn < 8; turn++) {
        wm_camera_angle_set(PSX_TURN / 4 + 16 * turn);
        const VideoPicture picture = stage.picture("grass");
        for (int y = 240; y < 440; y++) {
            for (int x = 0; x < 20; x++) {
                const uint16_t pixel = picture.at(x, y);
                foreign += std::max(pixel_red(pixel), pixel_blue(pixel)) > pixel_green(pixel) + 8;
            }
        }
    }
    EXPECT_EQ(foreign, 0);
}

class EveryDriver : public testing::TestWithParam<DriverType> {};
INSTANTIATE_TEST_SUITE_P(Looks, EveryDriver,
                         testing::Values(DriverType::Direct3D, DriverType::Software, DriverType::OpenGL));

// Ground that reaches nearer than the near plane, and mountains behind the player, where the eye would be in them.
TEST_P(EveryDriver, NoBackgroundShowsCloseToAMountain) {
    Stage stage(GRAPHICS_MODE_LOW, GetParam());
    stage.enter(ENTRY_VILLAGE, CHAPTER_COMET);
    auto look = [&](Spot spot, int eighths) {
        stage.travel(place_of(spot));
        player().position.y = 600;
        wm_camera_angle_set(eighths * PSX_TURN / 8);
        stage.update(20);
        const std::string name = eng_format("mountain_%.0f_%.0f_%d", spot.x, spot.z, int(GetParam()));
        EXPECT_EQ(holes_in(stage.picture(name)), 0) << name;
    };
    wm_view_mode_set(VIEW_BEHIND);
    look({187.5f, 103.75f}, 7);
    board(stage, AIRSHIP);
    look({196, 114}, 3);
    look({188, 105}, 0);
}

// The whole time at full speed, banking and at every height; and over the edge of the world.
TEST_P(EveryDriver, NoBackgroundShowsInFlight) {
    Stage stage(GRAPHICS_MODE_CENTRED, GetParam());
    stage.enter(ENTRY_VILLAGE, CHAPTER_WINGS);
    board(stage, AIRSHIP);
    const std::pair<uint32_t, int> legs[] = {{0, 14},          {BUTTON_RIGHT, 3}, {BUTTON_UP, 4},   {0, 12},
                                             {BUTTON_DOWN, 4}, {0, 28},           {BUTTON_LEFT, 10}};
    int shots = 0;
    for (auto [buttons, pictures] : legs) {
        for (int i = 0; i < pictures; i++, shots++) {
            stage.update(10, BUTTON_CONFIRM | buttons);
            if (holes_in(stage.picture("", BUTTON_CONFIRM | buttons)) == 0) continue;
            stage.screen.save("world_holes_" + std::to_string(int(GetParam())) + "_" + std::to_string(shots));
            ADD_FAILURE() << "picture " << shots << " has holes: " << holes_in(stage.screen.picture());
        }
    }
    EXPECT_LT(player().position.x, WORLD_WIDTH / 4);
}

}  // namespace
