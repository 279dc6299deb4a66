/*
 * Checks the matrix functions against numbers worked out by hand, first alone and then as the
 * scene's view, projection and viewport. Points are rows multiplied from the left unless a name
 * ends in col, so translations stand in the last row. The later tests send points through the
 * context's matrices to screen coordinates, with depth 0 at the near plane and 1 at the far one.
 */
#include "tests/graphics/recording_driver.h"

namespace {

constexpr MATRIX SKEW = {{{2, 1, 0, 3}, {0, 3, 1, 5}, {1, 0, 2, 7}, {4, 5, 6, 1}}};

void expect_near(const Vec3& a, const Vec3& b) {
    EXPECT_NEAR(a.x, b.x, 1e-3);
    EXPECT_NEAR(a.y, b.y, 1e-3);
    EXPECT_NEAR(a.z, b.z, 1e-3);
}

TEST(Matrix, RotationsTurnTheSameWayInBothForms) {
    const struct {
        MATRIX row, column;
        Vec3 turned;
    } cases[] = {{mat_rotation_x(90), mat_rotation_x_col(90), {1, -3, 2}},
                 {mat_rotation_y(90), mat_rotation_y_col(90), {3, 2, -1}},
                 {mat_rotation_z(90), mat_rotation_z_col(90), {-2, 1, 3}}};
    for (const auto& [row, column, turned] : cases) {
        expect_near(mat_rotate_row(row, {1, 2, 3}), turned);
        expect_near(mat_rotate_col(column, {1, 2, 3}), turned);
    }
    EXPECT_EQ(mat_transform_row4(SKEW, {1, 2, 3}), (Vec4{9, 12, 14, 35}));
    EXPECT_EQ(mat_transform_point_col(SKEW, {1, 2, 3}), (Vec4{7, 14, 14, 33}));
}

TEST(Matrix, ProductsApplyTheLeftFirstAndRoundOnce) {
    // The given matrix acts first and the turn after it: the origin moves to (10, 0, 0) and then
    // swings round to (0, 10, 0).
    MATRIX moved = mat_rotate_axis(Axis::Z, 90, mat_translation({10, 0, 0}));
    expect_near(mat_transform_row(moved, {}), {0, 10, 0});

    // Summed in floats, the 1 would be lost.
    MATRIX large = {{{1e8f, 1, -1e8f, 0}}}, ones = {{{1}, {1}, {1}}};
    EXPECT_EQ(mat_mul(large, ones)[0][0], 1);
}

TEST(Matrix, PartialProductsLeaveTheRestAndMayOverwriteAnInput) {
    MATRIX m = SKEW;
    // The output is also the left factor, so its old values must be read before they are
    // overwritten. The last row becomes (4, 5, 6) * 2 + 1, and the fourth column keeps 3, 5, 7 and
    // 1.
    mat_mul_affine(m, mat_mul(mat_uniform_scale(2), mat_translation({1, 1, 1})), m);
    EXPECT_EQ(m, (MATRIX{{{4, 2, 0, 3}, {0, 6, 2, 5}, {2, 0, 4, 7}, {9, 11, 13, 1}}}));
    m = SKEW;
    mat_mul3_transposed(mat_identity(), m, m);
    EXPECT_EQ(m, (MATRIX{{{2, 0, 1, 3}, {1, 3, 0, 5}, {0, 1, 2, 7}, {4, 5, 6, 1}}}));
}

TEST(Matrix, InverseUndoesOrIsRefused) {
    MATRIX product = mat_mul(SKEW, mat_inverse(SKEW).value());
    for (int i = 0; i < 16; i++) EXPECT_NEAR(product[i / 4][i % 4], i / 4 == i % 4, 1e-5);
    // A scale of 0 flattens one axis, so no inverse exists and the result is empty.
    EXPECT_FALSE(mat_inverse(mat_scale({1, 0, 1})));
}

using SceneMatrices = RecordingDriver;

Vec3 on_screen(const Vec3& point) {
    Vec4 clip, cached, fresh;
    EXPECT_TRUE(mat_project_point(mat_identity(), point, clip, cached));
    // Projects the point a second time by the fresh route, so every use of this helper also checks
    // that the cached matrices follow each change of view, viewport or projection.
    EXPECT_TRUE(mat_project_point_fresh(mat_identity(), point, clip, fresh));
    expect_near({cached.x, cached.y, cached.z}, {fresh.x, fresh.y, fresh.z});
    return {cached.x, cached.y, cached.z};
}

TEST_F(SceneMatrices, TheFieldOfViewSpansTheViewportFromNearToFar) {
    expect_near(on_screen({5, 5, 5}), {560, 480, 0});
    expect_near(on_screen({0, -2000, 2000}), {320, 0, 1});

    gfx_set_viewport(10, 20, 300, 200, ctx);
    EXPECT_EQ(std::pair(ctx.viewport_right, ctx.viewport_bottom), std::pair(309, 219));
    mat_view_set(mat_translation({0, 0, 5}), ctx);
    // The viewport's centre is (160, 120) and half its height is 100. The view moves the point to
    // depth 5, so it lands 100 pixels right of and below the centre.
    expect_near(on_screen({5, 5, 0}), {260, 220, 0});
    mat_projection_set(90, 5, 2000, 7, 9, 300, 200, ctx);
    // The two offsets of the projection shift the centre: 160 + 7 and 120 + 9.
    expect_near(on_screen({}), {167, 129, 0});
}

TEST_F(SceneMatrices, AnAspectHeightKeepsTheScaleInAShortViewport) {
    ctx.aspect_height = 480;
    gfx_set_viewport(0, 0, 640, 332, ctx);
    mat_projection_set(90, 5, 2000, 0, 10, 640, 332, ctx);
    expect_near(on_screen({5, 5, 5}), {560, 166 + 240 + 10, 0});
}

TEST_F(SceneMatrices, NothingIsProjectedFromBehindTheEyeOrBetweenWrongPlanes) {
    Vec4 clip, projected = {1, 2, 3, 4};
    EXPECT_FALSE(mat_project_origin(mat_translation({0, 0, -1}), clip, projected));
    // A refused point leaves the output as it was.
    EXPECT_EQ(projected, (Vec4{1, 2, 3, 4}));
    EXPECT_FALSE(mat_build_projection(0.75, 90, 5, 5, 0, 0, 640, 480, ctx));
    EXPECT_FALSE(mat_build_projection(0.75, 90, 0, 5, 0, 0, 640, 480, ctx));
}

}  // namespace
