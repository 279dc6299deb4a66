// People in the painted square: what hides them, and what changes as they come and go.
#include "sample/content/rooms/room_pictures.h"

#include "field/file.h"
#include "field/picture/layers.h"
#include "sample/content/rooms/square_ways.h"
#include "state/request.h"
#include "state/save_vars.h"
#include "tests/road/fight_steps.h"
#include "tests/road/rooms.h"

namespace {

// Nothing moves in the left part of the square but the leader and the door.
constexpr int QUIET_WIDTH = 130;

Road& enter_the_square(Road& road) {
    read_page(arrive(skip_to_new_game(road), sample::MAP_SQUARE), "", 1);
    return road.frames(10).then([] { save_var_set(VAR_FIELD_POINTER, 0); });
}

// Standing still, in the first frame of the animation.
void put_leader(int x, int y) {
    FieldModel& leader = fld_player();
    leader.position = {x << FIELD_UNIT_SHIFT, y << FIELD_UNIT_SHIFT, 0};
    leader.triangle = sample::triangle_at(sample::square_room().floor, x, y);
    fld.control_lock = 1;
    leader.anim_state = ANIM_HOLD;
    leader.anim_frame = leader.anim_last = 0;
    leader.blink_mode = 1;
}

int count_pixels(const Picture& picture, int scale, const std::function<bool(int x, int y)>& test) {
    int count = 0;
    for (int y = 0; y < picture.height; y++)
        for (int x = 0; x < QUIET_WIDTH * scale; x++) count += test(x, y);
    return count;
}

void expect_the_tree_to_hide_the_leader(GraphicsMode mode, DriverType driver, const std::string& name) {
    const int scale = mode == GRAPHICS_MODE_HIGH ? 2 : 1;
    const Bytes no_picture = sample::blank_sections().background;
    Picture empty, behind, before;
    Road road(mode, driver);
    auto keep = [&](Picture& kept) { road.frames(2).look([&](const Picture& picture) { kept = picture; }); };

    enter_the_square(road);
    keep(empty);
    road.then([] { put_leader(-200, 0); });
    keep(behind);
    road.picture("tree-behind-" + name).then([] { put_leader(-200, -200); });
    keep(before);
    road.picture("tree-before-" + name).then([&] {
        fld_file.sections[FIELD_SECTION_BACKGROUND] = no_picture;
        ASSERT_TRUE(fbg_load(*eng_context_get()));
    });
    road.frames(2).look([&](const Picture& alone) {
        EXPECT_EQ(count_pixels(alone, scale, [&](int x, int y) { return behind.at(x, y) != empty.at(x, y); }), 0);
        int all = count_pixels(alone, scale, [&](int x, int y) { return alone.at(x, y) != 0; });
        // A filtered edge, as of the eyes, is neither quite the leader's colour nor the square's.
        int seen = count_pixels(alone, scale, [&](int x, int y) {
            return alone.at(x, y) != 0 && (before.at(x, y) == alone.at(x, y) || before.at(x, y) != empty.at(x, y));
        });
        EXPECT_GT(all, 400 * scale * scale);
        // OpenGL blends the filtered edges of the eyes with what lies behind.
        EXPECT_NEAR(seen, all, driver == DriverType::OpenGL ? all / 100 : 0);
    });
    road.play();
}

TEST(RoomPictures, TheLeaderIsWhollyHiddenBehindTheTreeAndWhollySeenBeforeIt) {
    expect_the_tree_to_hide_the_leader(GRAPHICS_MODE_HIGH, DriverType::Direct3D, "d3d");
    expect_the_tree_to_hide_the_leader(GRAPHICS_MODE_LOW, DriverType::Software, "software");
    expect_the_tree_to_hide_the_leader(GRAPHICS_MODE_HIGH, DriverType::OpenGL, "opengl");
}

TEST(RoomPictures, RoomAndWindowAreOpaqueWithOpenGlToo) {
    Shared<std::array<int, 2>> reds;
    for (DriverType driver : {DriverType::Direct3D, DriverType::OpenGL}) {
        Road road(GRAPHICS_MODE_LOW, driver);
        arrive(skip_to_new_game(road), sample::MAP_SQUARE).frames(60).look([&](const Picture& picture) {
            const std::array<int, 2> here = {picture.at(200, 110) >> 11, picture.at(270, 175) >> 11};  // paving, window
            for (int i = 0; i < 2 && driver == DriverType::OpenGL; i++) EXPECT_NEAR(here[i], (*reds)[i], 1) << i;
            *reds = here;
        });
        road.play();
    }
}

TEST(RoomPictures, EveningFallsAsPaintedAndStaysUntilTheLeaderGoes) {
    const sample::Picture dusk = sample::square_picture().dusk;
    Road road(GRAPHICS_MODE_LOW);
    auto it_is_dusk = [&](bool expected) {
        road.frames(2).look([&dusk, expected](const Picture& shown) {
            int alike = count_pixels(shown, 1, [&](int x, int y) {
                return y < dusk.height && std::abs((shown.at(x, y) >> 5 & 63) - dusk.at(x, y).g * 63 / 255) <= 2;
            });
            EXPECT_EQ(alike == QUIET_WIDTH * dusk.height, expected) << alike;
        });
    };
    enter_the_square(road).hold(Up, 32);
    it_is_dusk(false);
    for (int ring = 0; ring < 2; ring++) {
        talk_is_over(read_page(read_page(talk(road, BELL))));
        it_is_dusk(true);
    }
    arrive(win_by_blows(request_fight(road, 4)), sample::MAP_SQUARE);
    it_is_dusk(true);
    road.hold(Down, 32);
    road.hold_until(Right, [] { return app_mode_request == REQ_MAP_JUMP; });
    arrive(road, sample::MAP_WOOD).hold_until(Left, [] { return app_mode_request == REQ_MAP_JUMP; });
    arrive(road, sample::MAP_SQUARE);
    it_is_dusk(false);
    road.play();
}

TEST(RoomPictures, EveryWayOutLeadsSomewhere) {
    for (auto [way, outwards] :
         {std::pair{sample::Way::World, Left}, {sample::Way::Yard, Down}, {sample::Way::Fair, Down}}) {
        Road road(GRAPHICS_MODE_LOW);
        const sample::Place place = sample::square_arrival(way);
        enter_the_square(road).then([=] { put_leader(place.x, place.y), fld.control_lock = 0; }).patience(60);
        road.hold_until(outwards, [] { return app_mode_request == REQ_MAP_JUMP; });
        road.picture("way-out-" + std::to_string(int(way))).play();
    }
}

TEST(RoomPictures, TheDoorStandsOpenWhileTheLeaderIsNear) {
    Road road(GRAPHICS_MODE_LOW);
    auto door_is = [&](bool open) {
        road.frames(2).look([=](const Picture& picture) {
            bool lamplit = (picture.at(88, 16) >> 5 & 63) > 36;  // the leaf is red, the room behind it yellow
            EXPECT_EQ(lamplit, open);
        });
    };
    enter_the_square(road).then([] { put_leader(-245, 150), fld.control_lock = 0; });
    door_is(false);
    road.hold(Up, 18).picture("door-open");
    door_is(true);
    road.hold(Down, 18);
    door_is(false);
    road.play();
}

}  // namespace
