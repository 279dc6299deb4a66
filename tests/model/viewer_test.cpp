// The sample's people and monster, from their archive to the screen. Look at the pictures "viewer_*" too.
#include <gtest/gtest.h>

#include "engine/lgp.h"
#include "graphics/batch.h"
#include "graphics/draw.h"
#include "model/pose.h"
#include "sample/content/people/people.h"
#include "tests/support/log.h"
#include "tests/support/pixels.h"
#include "tests/support/screen.h"

namespace {

using namespace sample;

constexpr float SCALE = 10, DISTANCE = 2000;
constexpr float FIELD_OF_VIEW = 27;  // makes two units a pixel
constexpr int PIXELS_PER_UNIT = 5;   // of the models

class Viewer : public testing::Test {
protected:
    Viewer() {
        Game game;
        add_people(game);
        open(game, "data/field/char.lgp", LGP_FIELD_MODELS);
        open(game, "data/field/flevel.lgp", LGP_FIELD_MAPS);
        ctx.field_of_view = FIELD_OF_VIEW;
        mat_projection_rebuild(ctx);
        gfx_set_background_color({0.42f, 0.33f, 0.27f, 1}, ctx);
        anm_set_rotation_flags(ANM_FLAGS_FIELD);
        log.take();
    }
    ~Viewer() override { lgp_close_all(); }

    void open(const Game& game, const std::string& archive, int slot) {
        write_file(screen.folder / archive, encode_lgp(game.archives.at(archive)));
        EXPECT_TRUE(lgp_open(screen.folder / archive, slot));
    }

    std::unique_ptr<Skeleton> load(const char* hierarchy) {
        RsdLoadOptions options = rsd_options_init();
        options.flags |= LOAD_VERTEX_LIGHTING;
        options.blend_mode = BlendMode::Keep;
        options.file = file_in_archive(LGP_FIELD_MODELS);
        options.light_set = &lights;
        options.scale = SCALE;
        auto skeleton = plyp_skeleton_load(options.file, "", hierarchy);
        EXPECT_TRUE(skeleton && plyp_skeleton_prepare("", *skeleton, options, ctx));
        return skeleton;
    }

    static std::unique_ptr<Animation> motion(const char* name) {
        auto animation = anm_load(file_in_archive(LGP_FIELD_MODELS), name);
        if (animation) anm_scale_translation(SCALE, *animation);
        return animation;
    }

    // With the feet at that pixel.
    void show(Skeleton& skeleton, const Animation& animation, int frame, int x, int y, const Vec3& angles = {},
              float size = 1) {
        AnimTransform placement = {.position = {2.0f * (x - 320), 2.0f * (y - 240), DISTANCE}, .rotation = angles};
        placement.scale = size;
        EXPECT_TRUE(anm_draw_pose(frame, &animation, &placement, &skeleton, ctx));
    }

    VideoPicture alone(Skeleton& skeleton, const Animation& animation, int frame, const Vec3& angles = {}) {
        screen.frame([&] { show(skeleton, animation, frame, 320, 240, angles); }, {});
        return screen.picture();
    }

    static DrawnExtent extent_of(const VideoPicture& picture) { return drawn_extent(picture, picture.at(0, 0)); }

    TestScreen screen;
    EngineContext& ctx = screen.ctx;
    LogCapture log;
    LightSet lights =
        light_set_build({{{-0.5f, -0.5f, -0.7f}, {0, -1, 0}, {}}}, {0xFF988C78, 0xFF101828, 0}, 0xFF808080);
};

TEST_F(Viewer, EverybodyStandsOnTheGroundAtTheirStatedSize) {
    auto stand = motion(PERSON_STAND), hop = motion(MONSTER_HOP);
    std::unique_ptr<Skeleton> people[] = {load(LEADER_HIERARCHY), load(GREETER_HIERARCHY), load(FRIEND_HIERARCHY)};
    auto monster = load(MONSTER_HIERARCHY);
    EXPECT_EQ(log.text(), "");
    screen.frame(
        [&] {
            for (int i = 0; i < 3; i++) {
                show(*people[i], *stand, 0, 80 + 150 * i, 270, {0, 25.0f * (i - 1), 0}, 1.7f);
                show(*people[i], *stand, 0, 60 + 150 * i, 440, {45, 0, 0});
                show(*people[i], *stand, 0, 130 + 150 * i, 440, {45, 90.0f + 70 * i, 0});
            }
            show(*monster, *hop, 0, 540, 270, {0, 20, 0}, 1.7f);
            show(*monster, *hop, 7, 560, 450, {30, -20, 0});
        },
        {});
    screen.save("viewer_everybody");

    DrawnExtent person = extent_of(alone(*people[0], *stand, 0));
    EXPECT_NEAR(person.bottom, 240, 2);
    EXPECT_NEAR(person.bottom - person.top, PERSON_HEIGHT * PIXELS_PER_UNIT, 4);
    EXPECT_NEAR(person.right - person.left, PERSON_WIDTH * PIXELS_PER_UNIT, 4);
    EXPECT_NEAR(extent_of(alone(*monster, *hop, 0)).top, 240 - MONSTER_HEIGHT * PIXELS_PER_UNIT, 4);
}

TEST_F(Viewer, EachGaitReachesFurtherAndStaysNearTheGround) {
    auto leader = load(LEADER_HIERARCHY);
    int last_reach = 0;
    for (auto [name, file, frames] : {std::tuple("stand", PERSON_STAND, PERSON_STAND_FRAMES),
                                      {"walk", PERSON_WALK, PERSON_WALK_FRAMES},
                                      {"run", PERSON_RUN, PERSON_RUN_FRAMES}}) {
        auto animation = motion(file);
        ASSERT_EQ(animation->frame_count(), frames);
        screen.frame(
            [&] {
                for (int i = 0; i < 7; i++) {
                    show(*leader, *animation, frames * i / 7, 50 + 90 * i, 200, {0, -90, 0});
                    show(*leader, *animation, frames * i / 7, 50 + 90 * i, 420, {35, -30, 0});
                }
            },
            {});
        screen.save(std::string("viewer_") + name);

        DrawnExtent side = extent_of(alone(*leader, *animation, frames / 4, {0, -90, 0}));
        EXPECT_GT(side.right - side.left, last_reach + 8) << name;
        EXPECT_NEAR(side.bottom, 240, 2 * PIXELS_PER_UNIT) << name;
        last_reach = side.right - side.left;
    }
}

TEST_F(Viewer, TheClosedEyesFitTheFirstTwoGroupsOfTheHead) {
    auto leader = load(LEADER_HIERARCHY);
    auto stand = motion(PERSON_STAND);
    VideoPicture changed = alone(*leader, *stand, 0);

    RsdLoadOptions options = rsd_options_init();
    options.file = file_in_archive(LGP_FIELD_MAPS);
    std::optional<RenderState> closed[] = {d3d_render_create_textured(0, false, "aa_eye2.tim", options, ctx),
                                           d3d_render_create_textured(0, false, "aa_eye2r.tim", options, ctx)};
    ASSERT_TRUE(closed[0] && closed[1]);
    Drawable& head = *std::ranges::find(leader->bones, "head", &Bone::name)->models[0]->drawable;
    gfx_drawable_group_slots_reset(head);
    head.use_group_slots = true;
    for (int eye : {0, 1}) gfx_drawable_set_group_slot(eye, &*closed[eye], head);
    alone(*leader, *stand, 0);
    VideoPicture blinking = screen.save("viewer_blink");

    for (size_t i = 0; i < changed.pixels.size(); i++) changed.pixels[i] ^= blinking.pixels[i];
    DrawnExtent eyes = extent_of(changed);
    EXPECT_NEAR(eyes.right - eyes.left, 6 * PIXELS_PER_UNIT, 4);
    EXPECT_NEAR(eyes.bottom - eyes.top, 2.5 * PIXELS_PER_UNIT, 4);
    EXPECT_NEAR(eyes.bottom, 240 - 22 * PIXELS_PER_UNIT, 6);
}

}  // namespace
