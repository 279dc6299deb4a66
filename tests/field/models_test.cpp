// The model list, the loading of its models, and the frame pass. Look at the pictures "field_people_*" too.
#include <gtest/gtest.h>

#include "field/map_settings.h"
#include "field/people/scene.h"
#include "field/picture/camera.h"
#include "field/picture/display.h"
#include "field/script/fade.h"
#include "field/script/scroll.h"
#include "sample/content/people/people.h"
#include "sample/content/rooms/rooms.h"
#include "state/field_words.h"
#include "tests/field/cast.h"
#include "tests/support/log.h"
#include "tests/support/pixels.h"

namespace {

using namespace sample;

Bytes list_of(const std::vector<FieldPerson>& people) {
    return encode_field_sections({.people = people})[FIELD_SECTION_MODELS];
}

FieldPerson person_with(auto change) {
    FieldPerson person = FieldCast::person();
    change(person);
    return person;
}

int green_sum(const VideoPicture& picture) {
    int sum = 0;
    for (uint16_t pixel : picture.pixels) sum += pixel_green(pixel);
    return sum;
}

TEST(ModelList, ReadsEntriesWithoutLimitsOnNamesAndAnimations) {
    FieldPerson busy = {.name = std::string(300, 'n'), .hierarchy = "BUSY.HRC", .scale = "512", .speed_factor = 0x302};
    busy.animations.assign(70, std::string(200, 'a'));
    FieldPerson lit = {.hierarchy = "LIT.HRC", .scale = "4097", .ambient = {7, 8, 9}};
    lit.lights[2] = {{1, 2, 3}, {-4, 5, -6}};

    auto list = fent_model_list_read(list_of({busy, lit}));
    ASSERT_TRUE(list && list->size() == 2);
    const FieldModelListEntry &first = (*list)[0], &second = (*list)[1];
    EXPECT_EQ(first.scale, 512);
    ASSERT_EQ(first.animations.size(), 70u);
    EXPECT_EQ(first.animations[69].file, busy.animations[69]);
    EXPECT_EQ(first.animations[69].speed_factor, 2);
    EXPECT_EQ(second.hierarchy, "LIT.HRC");
    EXPECT_EQ(second.scale, 4097);
    EXPECT_EQ(second.lights[2].colour, 0xFF010203);
    EXPECT_EQ(second.lights[2].direction, (Point16{-4, 5, -6}));
    EXPECT_EQ(second.ambient, 0xFF070809);

    EXPECT_EQ(fent_model_list_read(list_of(std::vector(25, lit)))->size(), 20u);
}

TEST(ModelList, IsRefusedWhereverItIsCutOnceItCountsPeople) {
    Bytes whole = list_of({FieldCast::person(), FieldCast::person()});
    for (size_t length = 4; length < whole.size(); length++) {
        EXPECT_FALSE(fent_model_list_read(Bytes(whole.begin(), whole.begin() + length))) << length;
    }
}

TEST(Models, AnyDamagedByteOfTheListLoadsAndDrawsOrNamesAFile) {
    FieldCast cast;
    ASSERT_TRUE(cast.load(1));
    const Bytes whole = cast.section;
    for (size_t place = 0; place < whole.size(); place++) {
        cast.section = whole;
        cast.section[place] ^= 0x9D;
        fld_file.name = "room";
        cast.failed_file.clear();
        if (cast.reload()) {
            cast.frame();
        } else {
            EXPECT_NE(cast.failed_file, "") << place;
        }
    }
}

TEST(Models, AMissingFileIsNamedAndLeavesNothingLoaded) {
    FieldCast cast;
    LogCapture log;
    EXPECT_FALSE(cast.load({cast.person(), person_with([](FieldPerson& p) { p.hierarchy = "NONE.HRC"; })}));
    EXPECT_EQ(cast.failed_file, "NONE.HRC");

    EXPECT_FALSE(cast.load({cast.person(), person_with([](FieldPerson& p) { p.animations[1] = "lost.txt"; })}));
    EXPECT_EQ(cast.failed_file, "lost.a");
    EXPECT_TRUE(log.has("Fail to load lost.txt"));

    EXPECT_EQ(fent_model_anim_count(0), 0);
    EXPECT_FALSE(fent_model_anim_set(0, 0));
    EXPECT_FALSE(fent_model_effect_set(0, 2));
    EXPECT_FALSE(fld_eye_textures_set(0, EYE_OPEN, EYE_OPEN));
    cast.frame();
}

TEST(Models, AreLoadedAsTheirEntriesSay) {
    FieldCast cast;
    FieldPerson other = person_with([](FieldPerson& p) {
        p.hierarchy = "aagb.hrc";
        p.scale = "4097";
        p.animations = {"run.xyz"};
        p.speed_factor = 3;
        p.lights[0].direction = {4096, 2048, -1024};
    });
    FieldPerson greeter = person_with([](FieldPerson& p) { p.hierarchy = GREETER_HIERARCHY; });
    FieldPerson still = {.hierarchy = "NONE.HRC"};
    fld_current_map_id = 343;
    ASSERT_TRUE(cast.load({cast.person(), other, greeter, still}));

    EXPECT_EQ(fent_models[1].party_index, 1);
    EXPECT_EQ(fent_models[2].party_index, 9);
    EXPECT_TRUE(fent_models[2].face_textures[1]);
    EXPECT_EQ(fent_models[1].scale, 4096);
    EXPECT_EQ(fent_models[1].lights.lights[0].direction, (Vec3{-1, 0.25f, 0.5f}));
    EXPECT_EQ(fent_model_speed_factor(1, 0), 3);
    EXPECT_EQ(fent_model_frame_count(1), PERSON_RUN_FRAMES);
    EXPECT_EQ(fent_models[3].lights.ambient, colour_rgb(128, 100, 0));
    EXPECT_NE(fent_models[2].lights.ambient, colour_rgb(128, 100, 0));
    EXPECT_FALSE(fent_posable_model(3));

    EXPECT_TRUE(fent_model_anim_set(0, ANIMATION_WALK));
    EXPECT_FALSE(fent_model_anim_set(0, 3));
    EXPECT_FALSE(fent_model_anim_set(0, -1));
    EXPECT_EQ(fent_model_current_anim(0), ANIMATION_WALK);
    EXPECT_EQ(fent_model_frame_count(0), PERSON_WALK_FRAMES);
    cast.frame();
}

TEST(FramePass, CullsByDepthAndByTheViewWindow) {
    FieldCast cast;
    ASSERT_TRUE(cast.load(1));
    struct Case {
        ScreenPoint in_view;
        int depth;
        bool no_cull, drawn;
    };
    constexpr Case CASES[] = {
        {{160, 112}, 3839, false, true}, {{160, 112}, 3840, false, false}, {{160, 112}, 3840, true, false},
        {{-39, 100}, 300, false, true},  {{-40, 100}, 300, false, false},  {{-40, 100}, 300, true, true},
        {{399, 100}, 300, false, true},  {{400, 100}, 300, false, false},  {{0, -119}, 300, false, true},
        {{0, -120}, 300, false, false},  {{0, 459}, 300, false, true},     {{0, 460}, 300, false, false},
    };
    fld.models[0].offset.z = FIELD_MODEL_SINK;  // the anchor is the origin, on the camera's axis
    for (const Case& row : CASES) {
        fld_camera_record.translation.z = 4 * row.depth;
        fld_view.bg_offset = {int16_t(row.in_view.x - 160), int16_t(row.in_view.y - 112)};
        fld.no_cull = row.no_cull;
        cast.pass();
        EXPECT_EQ(fent_models[0].drawn, row.drawn) << &row - CASES;
        EXPECT_EQ(fent_models[0].parts[0].drawable->enabled, row.drawn) << &row - CASES;
    }
}

TEST(FramePass, ScriptsAndMapsHideModels) {
    FieldCast cast;
    ASSERT_TRUE(cast.load(2));
    fent_model_show(0, false);
    fld_map_settings.model_hidden[1] = true;
    cast.frame();
    EXPECT_EQ(lit_pixels(cast.screen.picture()), 0);
}

class InEveryMode : public testing::TestWithParam<GraphicsMode> {};
INSTANTIATE_TEST_SUITE_P(FramePass, InEveryMode, testing::Values(GraphicsMode(0), GraphicsMode(1), GraphicsMode(2)));

TEST_P(InEveryMode, APersonStandsWhereTheFieldPointLies) {
    FieldCast cast({.mode = GetParam()});
    ASSERT_TRUE(cast.load(1));
    cast.place(0, 100, -60);
    fld.models[0].offset = {30, 0, 5};
    fld_map_settings.model_y_offsets[0] = 20;
    fld_map_settings.model_z_offsets[0] = 5;
    fld.models[0].anim_frame = 1000 * ANIM_FRAME_STEPS;
    fld_view.bg_offset = {-25, 12};
    cast.frame();

    DrawnExtent extent = drawn_extent(cast.screen.picture(), 0);
    ScreenPoint feet = fld_screen_point({130, -40, 0}), head = fld_screen_point({130, -40, 120});
    EXPECT_NEAR((extent.left + extent.right) / 2, (feet.x + head.x) / 2, 3 * fld_display.scale);
    EXPECT_NEAR(extent.bottom, feet.y + 3 * fld_display.scale, 2 * fld_display.scale);
    EXPECT_NEAR(extent.top, head.y, 4 * fld_display.scale);
}

TEST(FramePass, APersonLooksTheWayItFaces) {
    FieldCast cast;
    ASSERT_TRUE(cast.load(8));
    for (int slot = 0; slot < 8; slot++) cast.place(slot, -245 + 70 * slot, -100, 32 * slot);
    cast.pass();  // everybody begins with a blink
    cast.frame();
    cast.screen.save("field_people_facing");

    const std::pair<int, Vec3> WAYS[] = {{0, {0, -1, 0}}, {2, {1, 0, 0}}, {4, {0, 1, 0}}, {6, {-1, 0, 0}}};
    for (auto [slot, way] : WAYS) {
        Vec3 error = mat_rotate_row(fent_models[slot].player->transform.matrix, {0, 0, -1}) -
                     mat_rotate_col(fld_camera_view, way);
        EXPECT_NEAR(std::abs(error.x) + std::abs(error.y) + std::abs(error.z), 0, 0.001) << slot;
    }
}

TEST(FramePass, TheRoomsSunFallsOnPeopleAsOnThePicture) {
    FieldCast cast;
    ASSERT_TRUE(cast.load(1));
    Vec3 to_sun = Vec3{ROOM_SUNLIGHT.x, ROOM_SUNLIGHT.y, ROOM_SUNLIGHT.z} * (-1.0f / 4096);
    Vec3 error = fent_models[0].lights.lights[0].direction - mat_rotate_col(fld_camera_view, to_sun);
    EXPECT_NEAR(std::abs(error.x) + std::abs(error.y) + std::abs(error.z), 0, 0.001);
}

TEST(FramePass, ModelsTakeTheFadeColour) {
    FieldCast cast;
    ASSERT_TRUE(cast.load(1));
    fld.models[0].blink_mode = 1;
    auto brightness = [&](uint32_t fade) {
        fld_fade_colour = fade;
        cast.frame();
        return green_sum(cast.screen.picture());
    };
    int full = brightness(FADE_COLOUR_NONE);
    EXPECT_NEAR(brightness(0x80808080), full / 2, full / 20);
    EXPECT_EQ(brightness(FADE_COLOUR_NONE), full);
}

TEST(FramePass, EyesCloseForOneFrameAfterEachWait) {
    FieldCast cast;
    ASSERT_TRUE(cast.load(3));
    cast.place(0, 0, -250);
    fld.models[1].blink_mode = 1;
    cast.place(1, 100, -250);
    fent_model_show(2, false);
    fld.models[2].blink_timer = 5;
    fld.random_index = 255;

    cast.frame();
    const VideoPicture closed = cast.screen.save("field_people_blink");
    cast.frame();
    const VideoPicture open = cast.screen.picture();
    EXPECT_NE(closed.pixels, open.pixels);

    std::vector<int> blinks, expected;
    for (int frame = 2; frame < 200; frame++) {
        cast.frame();
        if (cast.screen.picture().pixels != open.pixels) blinks.push_back(frame);
    }
    uint8_t index = 255;
    for (int frame = 0; (frame += 65 + (FIELD_RANDOM_TABLE[index++] & 31)) < 200;) expected.push_back(frame);
    EXPECT_EQ(blinks, expected);
    EXPECT_EQ(fld.models[2].blink_timer, 5);
}

}  // namespace
