// Hierarchies, animations and what posing makes of them.
#include <cmath>

#include "graphics/draw.h"
#include "model/anim_player.h"
#include "model/offscreen.h"
#include "sample/formats/animation.h"
#include "sample/formats/hierarchy.h"
#include "tests/model/model_files.h"

namespace {

constexpr RotationOrder XYZ = {Axis::X, Axis::Y, Axis::Z};

testing::AssertionResult close_to(const Vec3& a, const Vec3& b) {
    if (std::hypot(a.x - b.x, a.y - b.y, a.z - b.z) < 1e-3) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "it is " << a.x << ", " << a.y << ", " << a.z;
}

class Posing : public ModelFiles {
protected:
    Posing() { anm_set_rotation_flags(ANM_FLAGS_DEFAULT); }

    std::unique_ptr<Skeleton> prepared(const std::vector<sample::HierarchyBone>& bones) {
        write("a.hrc", sample::encode_hierarchy("a", bones));
        auto skeleton = plyp_skeleton_load_file("", "a.hrc");
        EXPECT_TRUE(skeleton && plyp_skeleton_prepare("", *skeleton, options, ctx));
        return skeleton;
    }

    // Where the last bone starts.
    Vec3 end_of(Skeleton& skeleton, const Animation& animation, AnimTransform placement = {}) {
        std::vector<Vec3> positions(skeleton.bones.size() + 1);
        placement.bone_positions = positions;
        skeleton.flags |= LOAD_KEEP_BONE_POSITIONS;
        EXPECT_TRUE(anm_draw_pose(0, &animation, &placement, &skeleton, ctx));
        return positions.back();
    }
};

TEST_F(Posing, AHierarchyBecomesATraversalWithModels) {
    write_square("hip");
    options.scale = 2;
    auto skeleton =
        prepared({{"hip", "root", 10, {"hip"}}, {"leg", "hip", 5}, {"lost", "nobody", 1}, {"arm", "hip", 4}});
    EXPECT_EQ(skeleton->traversal,
              (std::vector<TraversalStep>{{0, true}, {1, true}, {1, false}, {3, true}, {3, false}, {0, false}}));
    EXPECT_EQ(std::tuple(skeleton->root_count, skeleton->bones[0].parent, skeleton->bones[2].parent),
              std::tuple(1, -1, 0));
    EXPECT_EQ(skeleton->bones[1].length, -10);
    EXPECT_EQ(skeleton->bones[0].models[0]->description->mesh->positions[0].x, -100);
}

TEST_F(Posing, AHierarchyMayStateMoreThanItHasButMustEnd) {
    const std::pair<const char*, size_t> cases[] = {
        {"x :HEADER_BLOCK 1 :HEADER_BLOCK 3 :FRAMES :BONES :CHANNELS 0 a root 1 0", 1},
        {":HEADER_BLOCK 1 :BONES 0", 1},
        {":HEADER_BLOCK 1 :BONES 2000000000 a root 1 0", 1},
        {":HEADER_BLOCK 1 :BONES 1 a root 1 2000000000 m", 1},
        {":HEADER_BLOCK 1 :BONES 2 a root 1 2 m n b a", 1},
        {":HEADER_BLOCK 1 :BONES 1", 0},
        {":BONES 1 a root 1 0", 0},
        {":HEADER_BLOCK 1 :bones 1 a root 1 0", 0},
        {":HEADER_BLOCK 2000000000 :BONES -1", 0},
        {":HEADER_BLOCK 1 :BONES 2 a b 1 0 b a 1 0", 2},
        {":HEADER_BLOCK 1 :BONES 2 a root 1 0 a a 1 0", 0},
    };
    for (auto [text, bones] : cases) {
        write("a.hrc", text);
        auto skeleton = plyp_skeleton_load_file("", "a.hrc");
        const bool usable = skeleton && plyp_skeleton_prepare("", *skeleton, options, ctx);
        EXPECT_EQ(usable ? skeleton->bones.size() : 0, bones) << text;
    }

    auto doubling = plyp_skeleton_create(80);
    for (int i = 0; i < 80; i++)
        doubling->bones[i] = {std::to_string(i / 2), i < 2 ? "root" : std::to_string(i / 2 - 1)};
    EXPECT_FALSE(plyp_skeleton_prepare("", *doubling, options, ctx));
}

TEST_F(Posing, AnimationFilesAreReadWholeOrNotAtAll) {
    const sample::Bytes good =
        sample::encode_animation({{{}, {}, {{}, {}}}, {{1, 2, 3}, {4, 5, 6}, {{}, {7, 8, 9}}}}, {2, 0, 1});
    write("a.a", good);
    auto animation = anm_load_file("a.a");
    anm_scale_translation(2, *animation);
    const AnimFrame& frame = animation->frames.at(1);
    EXPECT_EQ(animation->rotation_order, (RotationOrder{Axis::Z, Axis::X, Axis::Y}));
    EXPECT_EQ(std::tuple(frame.root.rotation, frame.root.translation, frame.bone_rotations.at(1)),
              std::tuple(Vec3{1, 2, 3}, Vec3{8, 10, 12}, Vec3{7, 8, 9}));
    EXPECT_EQ(anm_data_size(*animation), good.size() - 36);

    for (auto [at, value] : {std::pair(0, 2), {4, 0}, {4, -1}, {4, 3}, {4, INT32_MAX}, {8, -1}, {8, INT32_MAX}}) {
        sample::Bytes damaged = good;
        sample::put_u32(damaged, at, value);
        write("a.a", damaged);
        EXPECT_FALSE(anm_load_file("a.a")) << at << " " << value;
    }
    for (size_t length = 0; length < good.size(); length += 5) {
        write("a.a", std::span(good).first(length));
        EXPECT_FALSE(anm_load_file("a.a")) << length;
    }
}

TEST_F(Posing, FlagsOrderAndPlacementMoveABonesEnd) {
    auto skeleton = prepared({{"a", "root", 10}, {"end", "a"}});
    constexpr uint32_t PLAIN = ANM_MODEL_MATRIX | ANM_ROOT_ROTATION | ANM_ROOT_TRANSLATION;
    const MATRIX shift = mat_translation({5, 0, 0});
    struct {
        uint32_t flags;
        AnimRoot root;
        Vec3 bone;
        RotationOrder order;
        AnimTransform placement;
        Vec3 expected;
    } cases[] = {
        {ANM_FLAGS_DEFAULT, {{30, 0, 0}, {1, 2, 3}}, {}, XYZ, {}, {-1, -7, 3 - 8.6603f}},
        {ANM_MODEL_MATRIX, {{30, 0, 0}, {1, 2, 3}}, {}, XYZ, {}, {0, 0, -10}},
        {PLAIN | ANM_NEGATE_ANGLE_Y | ANM_NEGATE_Z, {{0, 90, 0}, {1, 2, 3}}, {}, XYZ, {}, {11, 2, -3}},
        {PLAIN, {}, {90, 90, 0}, XYZ, {}, {-10, 0, 0}},
        {PLAIN, {}, {90, 90, 0}, {Axis::Y, Axis::X, Axis::Z}, {}, {0, 10, 0}},
        {PLAIN, {}, {90, 90, 0}, {Axis::X, Axis(9), Axis::Z}, {}, {0, 10, 0}},
        {PLAIN, {{}, {1, 0, 0}}, {}, XYZ, {.position = {0, 7, 0}, .rotation = {0, 90, 0}, .scale = 2}, {-20, 7, -2}},
        {PLAIN, {{0, 90, 0}, {0, 1, 0}}, {}, XYZ, {.axis_scale = {1, 2, 3}}, {-30, 2, 0}},
        {PLAIN, {}, {}, XYZ, {.rotation = {90, 90, 90}}, {0, -10, 0}},
        {PLAIN, {}, {}, XYZ, {.matrix = shift}, {0, 0, -10}},
        {PLAIN | ANM_PLACEMENT_MATRIX, {}, {}, XYZ, {.rotation = {0, 0, 90}, .matrix = shift}, {0, 5, -10}},
        {PLAIN | ANM_TURN_POSITION, {}, {}, XYZ, {.position = {1, 0, 0}, .rotation = {0, 90, 0}}, {-10, 0, -1}},
    };
    for (const auto& row : cases) {
        anm_set_rotation_flags(row.flags);
        auto animation = anm_create(1, 1, row.order);
        anm_set_root_channel(RootChannel::All, 0, row.root, *animation);
        anm_set_bone_rotation(Component::All, 0, 0, row.bone, *animation);
        EXPECT_TRUE(close_to(end_of(*skeleton, *animation, row.placement), row.expected)) << "row " << &row - cases;
    }
}

TEST_F(Posing, OffsetsModelMatrixAndCachedFrames) {
    anm_set_rotation_flags(ANM_MODEL_MATRIX);
    auto skeleton = prepared({{"a", "root", 10}, {"end", "a"}});
    auto animation = anm_create(1, 2, XYZ);
    skeleton->pose_offset = {.rotation = {90, 0, 0}, .translation = {1, 0, 0}};
    mat_model_set(mat_translation({0, 0, 100}), ctx);
    EXPECT_TRUE(close_to(end_of(*skeleton, *animation), {2, 10, 0}));  // positions leave the model matrix out

    skeleton->pose_offset->enabled = false;
    anm_set_bone_rotation(Component::Y, 0, 0, {45, 90, 45}, *animation);
    anm_build_frame_matrices(*animation, *skeleton);
    anm_set_bone_rotation(Component::Y, 0, 0, {}, *animation);
    EXPECT_TRUE(close_to(end_of(*skeleton, *animation), {-10, 0, 0}));
    EXPECT_FALSE(anm_draw_pose(1, animation.get(), nullptr, skeleton.get(), ctx));
    EXPECT_FALSE(anm_draw_pose(-1, animation.get(), nullptr, skeleton.get(), ctx));
}

TEST_F(Posing, ADeepChainWithAShortAnimationKeepsItsBranchesApart) {
    auto skeleton = plyp_skeleton_create(101);
    for (int i = 0; i < 101; i++) skeleton->bones[i] = {.parent = i < 100 ? i - 1 : 49, .length = 1};
    options.flags |= LOAD_KEEP_BONE_MATRICES | LOAD_KEEP_ROOT_ANIMATION | LOAD_KEEP_ROOT_PLACEMENT;
    ASSERT_TRUE(plyp_skeleton_prepare("", *skeleton, options, ctx));
    std::vector<MATRIX> matrices(101);
    EXPECT_EQ(end_of(*skeleton, *anm_create(1, 1, XYZ), {.position = {3, 0, 0}, .bone_matrices = matrices}),
              (Vec3{3, 0, 50}));
    EXPECT_EQ(matrices[100], mat_translation({3, 0, 99}));
    EXPECT_EQ(std::pair(skeleton->root_animation_matrix, skeleton->root_placement_matrix),
              std::pair(mat_identity(), mat_translation({3, 0, 0})));

    // The model matrix moves the bones' matrices, but not their positions.
    mat_model_set(mat_translation({0, 7, 0}), ctx);
    EXPECT_EQ(end_of(*skeleton, *anm_create(1, 1, XYZ), {.bone_matrices = matrices}), (Vec3{0, 0, 50}));
    EXPECT_EQ(matrices[100], mat_translation({0, 7, 99}));
}

TEST_F(Posing, APlayersModelsAreLitTintedAndHidden) {
    write_square("face", COLOUR_WHITE, 200);
    LightSet lights = light_set_build({{{0, 0, -1}, {}, {}}}, {0xFFFF0000, 0, 0}, 0);
    options.flags |= LOAD_VERTEX_LIGHTING;
    options.light_set = &lights;
    auto animation = anm_create(3, 0, XYZ);
    auto player = plyp_anim_player_create(0, prepared({{"a", "root", 0, {"face", "absent"}}}));
    player->current_frame = 2;
    plyp_anim_player_set_animation(*animation, *player);
    EXPECT_EQ(std::tuple(player->current_frame, player->end_frame, player->tick_period),
              std::tuple(2, 3, TICKS_PER_SECOND));
    Skeleton* skeleton = player->skeleton.get();
    auto pose = [&] { anm_draw_pose(2, player->animation, &player->transform, skeleton, ctx); };
    auto draw = [&] { anm_model_draw(skeleton, ctx); };

    EXPECT_EQ(centre_after(pose), SCREEN_RED);
    skeleton->draw = false;
    EXPECT_EQ(centre_after(pose), 0);
    anm_model_add_colour(-1, 0, 1, skeleton);
    EXPECT_EQ(centre_after(draw), SCREEN_BLUE);
    anm_model_restore_colours(skeleton);
    EXPECT_EQ(centre_after(draw), 0xFFFF);
    plyp_skeleton_set_visible(false, skeleton);
    EXPECT_EQ(centre_after(draw), 0);
}

TEST_F(Posing, OffscreenSlotsCaptureModelsAndSkeletons) {
    write_square("red", 0xFFFF0000);
    write_square("green", 0xFF00FF00);
    auto model = rsd_load_file(options, "red.rsd", ctx);
    auto skeleton = prepared({{"a", "root", 0, {"green"}}});
    skeleton->draw = false;
    auto animation = anm_create(1, 0, XYZ);
    OffscreenScene scene = {.model = model.get(), .animation = animation.get(), .skeleton = skeleton.get()};
    scene.world = mat_translation({0, 0, 200});
    scene.area = {0, 0, 64, 60};
    scene.batch_kind = BatchKind::TexturedQuad2d;

    std::array<OffscreenSlot, 3> slots;
    for (auto [kind, blend_mode] :
         {std::pair(OffscreenKind::Model, BlendMode::None), {OffscreenKind::Skeleton, BlendMode::Add}}) {
        scene.kind = kind;
        scene.blend_mode = blend_mode;
        gfx_offscreen_slot_take(slots)->scene = scene;
    }
    EXPECT_EQ(gfx_offscreen_slot_take(slots)->index, 2) << "has no area, and so fails";
    EXPECT_FALSE(gfx_offscreen_slot_take(slots));
    gfx_offscreen_slots_update(slots, ctx);
    EXPECT_EQ(slots[2].state, OffscreenState::Free);
    EXPECT_EQ(slots[0].batch->reciprocal_width, 1.0f / 64);
    EXPECT_FALSE(skeleton->draw);

    gfx_set_viewport(0, 0, 640, 480, ctx);
    auto shown_in = [&](RenderPass pass) {
        return centre_after({}, [&] {
            gfx_set_render_state(STATE_NO_CULLING, true, ctx);
            for (OffscreenSlot& slot : slots)
                d3d_sfx_batch_add_rect(
                    {.area = {288, 208, 64, 64}, .uv = d3d_sfx_batch_texels({0, 0, 64, 64}, slot.batch.get())},
                    slot.batch.get());
            gfx_offscreen_slots_draw(pass, slots, ctx);
        });
    };
    slots[0].state = OffscreenState::ToRelease;
    EXPECT_EQ(shown_in(RenderPass::Scene3d), SCREEN_RED);
    uint16_t translucent = shown_in(RenderPass::Overlay2d);
    EXPECT_TRUE(translucent & SCREEN_GREEN && !(translucent & SCREEN_RED)) << translucent;
    gfx_offscreen_slots_update(slots, ctx);
    EXPECT_EQ(shown_in(RenderPass::Scene3d), 0);
}

}  // namespace
