/*
 * Checks which groups of a drawable reach the driver, in what order and with which matrix, state
 * and vertices. gfx_draw sends opaque groups straight on in the 3D pass and puts translucent ones
 * on a deferred list, which gfx_deferred_draw empties later. Instances multiply each group, and
 * the recorder's list of groups shows the result. The last test covers the functions that walk
 * over a drawable's own vertices.
 */
#include "tests/graphics/recording_driver.h"

namespace {

struct Drawables : RecordingDriver {
    // The x translations of what was drawn since the last call.
    std::vector<float> drawn_at() {
        std::vector<float> places;
        // Taking the list leaves an empty one behind, so a later count covers only what was drawn
        // after this call.
        for (const DrawnGroup& group : std::exchange(groups, {})) places.push_back(group.world.value()[3][0]);
        return places;
    }
    InstanceBlock& add_instance(float x) {
        InstanceBlock& block = gfx_instance_list_add(drawable->instances);
        block.matrix = mat_translation({x, 0, 0});
        return block;
    }
};

TEST_F(Drawables, TranslucentGroupsWaitWithTheirMatrixForTheEndOfThe3dPass) {
    make_drawable({{square(10, COLOUR_WHITE, 0), square(20)}});
    matrices.world = mat_translation({7, 0, 0});
    gfx_draw(drawable.get(), ctx);
    // The matrix changes before the deferred draw, so the second 7 below must come from a copy
    // kept when gfx_draw was called.
    matrices.world = mat_identity();
    gfx_set_render_pass(RenderPass::Overlay2d, ctx);
    gfx_deferred_draw(ctx);

    ASSERT_EQ(groups.size(), 2u);
    EXPECT_EQ(std::pair(groups[0].index, groups[1].index), std::pair(1, 0));
    EXPECT_EQ(groups[1].vertices[0].colour, 0x80FFFFFF) << "the state's blend alpha";
    EXPECT_EQ(drawn_at(), (std::vector<float>{7, 7}));

    drawable.reset();
    // The drawable is gone by now, so the deferred list must hold no entry that still points to
    // it.
    gfx_deferred_draw(ctx);
    EXPECT_TRUE(groups.empty());
}

TEST_F(Drawables, PassAndSwitchesChooseTheGroups) {
    make_drawable({{square(10, COLOUR_WHITE, 0), square(20)}});
    // Pass 0 draws the opaque group and defers the other, passes 1 and 3 draw both at once, and
    // pass 2 draws neither.
    for (auto [pass, count] : {std::pair{0, 1u}, {1, 2u}, {2, 0u}, {3, 2u}}) {
        gfx_set_render_pass(RenderPass(pass), ctx);
        gfx_draw(drawable.get(), ctx);
        EXPECT_EQ(drawn_at().size(), count) << pass;
    }

    RenderState other;
    gfx_drawable_group_slots_reset(*drawable);
    gfx_drawable_set_group_slot(1, &other, *drawable);
    // A null slot falls back to the model's own state for that group. Pass 3 is still set from the
    // loop, so both groups are drawn at once, and the disabled drawable adds nothing to the two.
    gfx_drawable_set_group_slot(0, nullptr, *drawable);
    drawable->use_group_slots = true;
    gfx_draw(drawable.get(), ctx);
    drawable->enabled = false;
    gfx_draw(drawable.get(), ctx);
    ASSERT_EQ(groups.size(), 2u);
    EXPECT_EQ(groups[0].state, &model->render_states[0]);
    EXPECT_EQ(groups[1].state, &other);
}

TEST_F(Drawables, GroupsBeyondTheStatesAreDrawnWithoutOne) {
    model = load({{square(10), square(20)}});
    model->render_states.pop_back();
    gfx_draw(gfx_create_drawable(nullptr, nullptr, model.get(), rsd_options_init(), ctx).get(), ctx);
    ASSERT_EQ(groups.size(), 2u);
    EXPECT_EQ(groups[1].state, nullptr);
}

TEST_F(Drawables, InstancesLastOneFrameAndAreDrawnNewestFirst) {
    make_drawable({{square(10), square(20, COLOUR_WHITE, 1)}});
    mat_model_set(mat_translation({100, 0, 0}), ctx);
    for (float x : {1, 2, 3}) add_instance(x);
    gfx_draw(drawable.get(), ctx);
    gfx_deferred_draw(ctx);
    // The model matrix's 100 is added to each instance's place. The opaque group goes through all
    // three instances first, then the translucent one does the same from the deferred list.
    EXPECT_EQ(drawn_at(), (std::vector<float>{103, 102, 101, 103, 102, 101}));

    gfx_frame_pools_reset(ctx);
    // The pool reset has ended the three instances, so this draw adds nothing to the list checked
    // below.
    gfx_draw(drawable.get(), ctx);
    // With Own the instance's matrix stands alone: the result is 4 and not 104, once for each of
    // the two groups.
    drawable->instances.matrix_mode = InstanceMatrixMode::Own;
    add_instance(4);
    gfx_draw(drawable.get(), ctx);
    gfx_deferred_draw(ctx);
    EXPECT_EQ(drawn_at(), (std::vector<float>{4, 4}));
}

TEST_F(Drawables, EachInstanceBringsItsEffect) {
    make_drawable({{square(100)}}, rsd_options_init_sprite(BlendMode::None));
    drawable->instances.matrix_mode = InstanceMatrixMode::Own;
    for (const MeshEffect& effect :
         {MeshEffect{.kind = MeshEffectKind::SetColour, .colour = 3},
          MeshEffect{.use_offset = true, .offset = {0, 0, -200}},
          MeshEffect{.kind = MeshEffectKind::SetColour, .depth_mode = DepthMode::Fixed, .colour = 1, .depth = 0.25}}) {
        InstanceBlock& block = add_instance(0);
        block.kind = InstanceKind::MatrixAndEffect;
        block.effect = effect;
    }
    gfx_draw(drawable.get(), ctx);

    ASSERT_EQ(groups.size(), 3u);
    // The newest instance is drawn first, so the groups come in the reverse order of the effects
    // above.
    const Vertex &fixed = groups[0].vertices[0], &behind = groups[1].vertices[0], &plain = groups[2].vertices[0];
    EXPECT_NEAR(fixed.x, 200, 0.01);
    EXPECT_EQ(std::pair(fixed.z, fixed.colour), std::pair(0.25f, 1u));
    // The offset takes the square from depth 100 to -100, behind the eye, and a w of -1 marks such
    // a vertex.
    EXPECT_EQ(behind.w, -1);
    EXPECT_EQ(std::pair(plain.x, plain.colour), std::pair(-50.0f, 3u)) << "still in model space";
}

TEST_F(Drawables, VertexWalksGoByTheModelsNumbers) {
    make_drawable({{square(10), square(20)}}, rsd_options_init_sprite(BlendMode::None));
    auto lift = [](int number, const Vec3& position, Vertex& vertex) { vertex.z = position.z + float(number); };
    EXPECT_EQ(d3d_mesh_vertices_apply(lift, drawable.get()), 2);
    // The numbers run on from group to group. The first square has numbers 0 to 3, so vertex 2 of
    // the second is number 6, and 20 + 6 = 26.
    EXPECT_EQ(drawable->dp_groups[1].vertices[2].z, 26);

    // The second group has one vertex here against four in the drawable, so the walk over the pair
    // must pass it by and change only the first group.
    auto other_model = load({{square(30), {.vertices = {{}}}}});
    auto other =
        gfx_create_drawable(nullptr, nullptr, other_model.get(), rsd_options_init_sprite(BlendMode::None), ctx);
    auto morph = [](int i, Vertex& vertex, std::span<const Vec3> target, std::span<Vertex>) { vertex.z = target[i].z; };
    d3d_mesh_pair_vertices_apply(morph, drawable.get(), other.get());
    EXPECT_EQ(drawable->dp_groups[0].vertices[3].z, 30);
    EXPECT_EQ(drawable->dp_groups[1].vertices[2].z, 26) << "the groups differ in size";
}

}  // namespace
