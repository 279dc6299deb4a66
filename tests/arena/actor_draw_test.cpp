// What drawing an actor leaves behind for cameras and effects, and when it is drawn.
#include "arena/actor_draw.h"

#include "arena/hooks.h"
#include "arena/scene.h"
#include "arena/stage_motion.h"
#include "arena/tasks.h"
#include "model/packet.h"
#include "sample/content/battle/moves.h"
#include "state/game_clock.h"
#include "state/party_battle_record.h"
#include "tests/arena/fixture/battlefield.h"
#include "tests/arena/printing.h"
#include "tests/support/pixels.h"

namespace {

constexpr int NOBODY = NO_MEMBER;
constexpr int HIPS = 1, HAND = 12;
constexpr CameraPlacement FROM_THE_SIDE = {{6000, -900, 1400}, {0, -400, 1400}};
constexpr CameraPlacement FROM_ABOVE = {{-2500, -3000, -1500}, {0, -200, 1700}};
const BattlefieldSetup MAREN_ALONE = {.party = {0, NOBODY, NOBODY}, .foes = {}, .view = FROM_THE_SIDE};

// A point of a bone's own space, in battle space.
PsxSVector on_bone(int row, int bone, const PsxSVector& point) {
    const MATRIX to_battle = mat_mul(psx_matrix_to_float_transposed(btl_actor_bone_matrix(row, bone)),
                                     mat_inverse(psx_matrix_to_float_transposed(btl_camera_matrix)).value());
    return psx_short(psx_truncate(mat_transform_row(to_battle, psx_floats(point))));
}

bool is_drawn_near(const PsxPoint& at, int pixels, const VideoPicture& picture) {
    for (int y = at.y - pixels; y <= at.y + pixels; y++)
        for (int x = at.x - pixels; x <= at.x + pixels; x++)
            if (x >= 0 && x < picture.width && y >= 0 && y < picture.height && picture.at(x, y) != 0) return true;
    return false;
}

// Bodies on black.
void strip_scenery() {
    btl_stage_flags = STAGE_HIDE_GROUND | STAGE_HIDE_ALL_BUT_GROUND;
    for (BattleActor& actor : btl_actors) actor.flags.no_shadow = true;
}

TEST(ActorDraw, PartsAreInBattleSpaceAndLieOnThePicture) {
    Battlefield field(MAREN_ALONE);
    strip_scenery();
    BattleActor& maren = btl_actor(0);
    maren.animation.frozen = true;
    maren.rotation.y = 300;
    EXPECT_EQ(eff_actor_part_position(0, HAND), maren.position);  // not yet drawn

    std::vector<PsxSVector> hands;
    for (const CameraPlacement& view : {FROM_THE_SIDE, FROM_ABOVE}) {
        field.look(view);
        const VideoPicture picture = field.next_picture();
        for (int part : {1, 2, 3, 4, 7, 8, 10, 11, 12, 14, 15, 16, 17, 21, 22, 23}) {  // those that have a shape
            const PsxSVector at = eff_actor_part_position(0, part);
            EXPECT_TRUE(is_drawn_near(field.project(at), 1, picture)) << "part " << part;
            EXPECT_TRUE(within(3, on_bone(0, part, {}), at)) << "part " << part;
        }
        EXPECT_TRUE(within(3, on_bone(0, ROOT_PART, {}), eff_actor_part_position(0, ROOT_PART)));
        const PsxPoint chest = field.project(eff_actor_part_position(0, maren.special_parts[SPECIAL_ANCHOR]));
        EXPECT_EQ(maren.screen_position, chest);
        hands.push_back(eff_actor_part_position(0, HAND));
    }
    EXPECT_EQ(hands[0], hands[1]);
    EXPECT_NE(hands[0], eff_actor_part_position(0, HIPS));
    for (int lacking : {33, 49, NO_PART, -5})
        EXPECT_EQ(eff_actor_part_position(0, lacking), eff_actor_part_position(0, 0));

    field.look({{0, -500, 1000}, {0, -500, -1000}});
    field.frame();
    EXPECT_EQ(maren.screen_position, OFF_SCREEN);
}

TEST(ActorDraw, TheWeaponsMatrixFollowsTheBladeThroughAStrike) {
    BattlefieldSetup setup = MAREN_ALONE;
    setup.foes = {{0, 0, -9000}};
    Battlefield field(setup);
    strip_scenery();
    plyp_skeleton_set_visible(false, btl_actor(0).model->skeleton.get());
    for (int move : {sample::MOVE_WIND_UP, sample::MOVE_STRIKE}) {
        field.play(0, move);
        for (int frame = 0; frame < b3d_animation(false, move, btl_actor(0).model)->frame_count(); frame++) {
            const VideoPicture picture = field.next_picture();
            SCOPED_TRACE(testing::Message() << "move " << move << ", frame " << frame);
            EXPECT_TRUE(is_drawn_near(field.project(on_bone(0, WEAPON_BONE, {0, 0, -800})), 4, picture));
            EXPECT_FALSE(is_drawn_near(field.project(on_bone(0, WEAPON_BONE, {0, 0, -1000})), 4, picture));
            EXPECT_TRUE(within(120, on_bone(0, WEAPON_BONE, {}), eff_actor_part_position(0, HAND)));
            EXPECT_TRUE(within(3, on_bone(0, HIPS, {}), eff_actor_part_position(0, HIPS)));
        }
    }
    EXPECT_EQ(btl_actor_bone_matrix(4, WEAPON_BONE), btl_actor_bone_matrix(4, ROOT_PART));  // it has no weapon

    const float degrees =
        b3d_animation(false, 52 + sample::MOVE_STRIKE, btl_actor(0).model)->frames.back().root.rotation.z;
    EXPECT_NEAR(btl_actor_anim_root_rotation(0), degrees * 4096 / 360, 1);
    EXPECT_EQ(btl_actor_anim_root_rotation(4), 0);
}

TEST(ActorDraw, AShadowKeepsItsDarknessAndFadesWithItsActor) {
    for (DriverType driver : {DriverType::Direct3D, DriverType::Software, DriverType::OpenGL}) {
        Battlefield field({.mode = GRAPHICS_MODE_LOW, .driver = driver, .foes = {}, .view = FROM_ABOVE});
        for (int row : RowsOf{MEMBER_ROWS}) {
            btl_actor(row).animation.frozen = true;
            plyp_skeleton_set_visible(false, btl_actor(row).model->skeleton.get());
        }
        const auto ground_at_feet = [&] {
            const VideoPicture picture = field.next_picture();
            const PsxPoint at = field.project({0, 0, 1700});
            return picture.at(at.x, at.y) >> 5 & 0x3F;
        };
        const int shaded = ground_at_feet();
        field.frames(driver == DriverType::Direct3D ? 98 : 3);
        EXPECT_EQ(ground_at_feet(), shaded);
        btl_actor(1).fade_level = 2048;
        const int half_shaded = ground_at_feet();
        btl_actor(1).flags.no_shadow = true;
        EXPECT_LT(shaded, half_shaded) << int(driver);
        EXPECT_LT(half_shaded, ground_at_feet()) << int(driver);
    }
}

TEST(ActorDraw, EnemiesOfAKindDontShareTintOrPose) {
    Battlefield field({.party = {NOBODY, NOBODY, NOBODY}, .foes = {{3, -1500}, {NO_ENEMY}, {3, 1500}}});
    strip_scenery();
    btl_actor(4).animation.frozen = btl_actor(6).animation.frozen = true;
    btl_actor(4).flags.suspended = true;
    const VideoPicture alone = field.next_picture();
    EXPECT_GT(lit_pixels(alone), 500);

    BattleActor& first = btl_actor(4);
    first.flags.suspended = false;
    first.tint = {255, 0, 0};
    first.fade_level = 4096;
    first.pose_offset = {{0, 20, 0}, -10};
    const VideoPicture both = field.next_picture();
    int changed = 0;
    for (size_t i = 0; i < both.pixels.size(); i++) {
        changed += both.pixels[i] != alone.pixels[i];
        ASSERT_EQ(both.pixels[i], alone.pixels[i] ? alone.pixels[i] : both.pixels[i] & 0xF800) << i;
    }
    EXPECT_GT(changed, 300);
}

TEST(ActorDraw, ABlendListSlidesTheTexturesAndOneWeaponShowsItsOwnersHealth) {
    BattlefieldSetup setup = MAREN_ALONE;
    setup.view = {{0, -900, -1500}, {0, -500, 1700}};
    Battlefield field(setup);
    strip_scenery();
    BattleActor& maren = btl_actor(0);
    maren.animation.frozen = true;
    const auto plain = field.next_picture().pixels;
    maren.blend_list = {.active = true, .u = 128};
    EXPECT_NE(field.next_picture().pixels, plain);
    maren.blend_list = {};
    EXPECT_EQ(field.next_picture().pixels, plain);

    plyp_skeleton_set_visible(false, maren.model->skeleton.get());
    maren.model->weapons[15] = std::move(maren.model->weapons[0]);
    party_battle_records[0].weapon.model = 15;
    const auto channels_lit = [&](uint16_t hp_share) {
        bmenu_char0_hp_share = hp_share;
        const auto pixels = field.next_picture().pixels;
        return std::reduce(pixels.begin(), pixels.end(), 0, std::bit_or{});
    };
    EXPECT_EQ(channels_lit(0) & ~0x001F, 0);
    EXPECT_NE(channels_lit(0xFFFF) & 0xF800, 0);
    btl_actor_hide(0);
    EXPECT_EQ(channels_lit(0xFFFF), 0);
}

std::vector<int> rows_drawn;

TEST(ActorDraw, EachRowIsDrawnOnceTheBlendedOnesLastAndARiderAfterItsCarrier) {
    Battlefield field({.mode = GRAPHICS_MODE_LOW, .party = {0, NOBODY, 1}, .foes = {{0}, {NO_ENEMY}, {2, 1500}}});
    btl_hooks.draw_overhead = [](int row) { rows_drawn.push_back(row); };
    const auto rows_of_frame = [&] {
        rows_drawn.clear();
        field.frame();
        return rows_drawn;
    };
    EXPECT_EQ(rows_of_frame(), (std::vector{0, 2, 4, 6}));
    btl_actor_hide(0);
    btl_actor_hide(4);
    EXPECT_EQ(rows_of_frame(), (std::vector{2, 6, 0, 4}));

    btl_actor(0).ride = {4, 1};
    btl_actor(0).position = {};
    EXPECT_EQ(rows_of_frame(), (std::vector{6, 2, 4, 0}));
    EXPECT_TRUE(within(4, on_bone(0, HAND, {}), eff_actor_part_position(0, HAND)));
    EXPECT_TRUE(within(900, eff_actor_part_position(0, ROOT_PART), eff_actor_part_position(4, 1)));
    btl_actor_pose_reset(0);

    // The creature's task makes its requests, and that doesn't run in a pause.
    btl_model_attachment_set(b3d_enemy_model_load(false, 1), eff_battle_scene);
    btl_actor(SPECIAL_ROW).model = eff_battle_scene->extra_model.get();
    field.after_pools = [] { btl_actor_draw_immediate(true, Attachment::Weapon, SPECIAL_ROW); };
    field.frame();
    EXPECT_EQ(rows_of_frame(), (std::vector{2, 6, 3, 0, 4}));
    field.after_pools = {};
    btl_paused = true;
    EXPECT_EQ(rows_of_frame(), (std::vector{2, 6, 3, 0, 4}));
    btl_scene_extra_model_free(eff_battle_scene);
    EXPECT_EQ(rows_of_frame(), (std::vector{2, 6, 0, 4}));

    btl_paused = false;
    field.after_pools = [] { btl_actor_anim_finish(4); };  // as at the end of a death
    EXPECT_EQ(rows_of_frame(), (std::vector{2, 6, 0}));

    gpu_set_enabled(false);
    EXPECT_EQ(rows_of_frame(), std::vector<int>{});
}

TEST(ActorDraw, OneWhoIsHiddenShowsNothingButStillMoves) {
    Battlefield field(MAREN_ALONE);
    btl_stage_flags = STAGE_HIDE_GROUND | STAGE_HIDE_ALL_BUT_GROUND;
    btl_actor(0).flags.hidden = true;
    btl_actor(0).position.y = -700;
    btl_actor(0).animation = {.frozen = true, .index = 999};
    EXPECT_EQ(lit_pixels(field.next_picture()), 0);
    EXPECT_LT(eff_actor_part_position(0, HIPS).y, -900);
}

TEST(Scene, TheCameraIsAStepLateAndAPauseKeepsThePicture) {
    Battlefield field({.mode = GRAPHICS_MODE_LOW, .stage = RAINY_STAGE});
    field.frames(40);
    const PsxPoint before = field.project({});
    field.after_pools = [] { btl_shake_offset.x = btl_actor(0).position.x = 500; };
    field.frame();
    EXPECT_EQ(field.project({}), before);

    const VideoPicture running = field.screen.picture();
    btl_paused = true;
    field.frames(3);
    EXPECT_EQ(field.screen.picture().pixels, running.pixels);

    btl_paused = false;
    field.frame();
    EXPECT_GT(field.project({}).x, before.x + 10);
}

TEST(Scene, HandsOutFourCopiesAndEndsItsTasksWhileAllIsStillThere) {
    Battlefield field({.mode = GRAPHICS_MODE_LOW});
    for (int slot = 0; slot < 4; slot++) btl_stage_copy_alloc()->scene.area = {0, 0, 64, 64};
    EXPECT_FALSE(btl_stage_copy_alloc());
    EXPECT_FALSE(btl_stage_copy_get(2));
    field.frame();
    EXPECT_TRUE(btl_stage_copy_get(2) && !btl_stage_copy_get(4));
    btl_stage_copy_free(2);
    EXPECT_EQ(btl_stage_copy_alloc()->index, 2);

    struct Keeper {
        std::shared_ptr<void> kept;
        bool run(int) { return true; }
    };
    bool all_was_there = false;
    eff_task_add(Keeper{{nullptr, [&](void*) { all_was_there = eff_battle_scene && btl_actor(0).model; }}});
    btl_scene_free();
    EXPECT_TRUE(all_was_there);
    EXPECT_FALSE(eff_battle_scene || btl_actor(0).model || btl_stage_copy_alloc() || btl_seffect_texture(1));
}

}  // namespace
