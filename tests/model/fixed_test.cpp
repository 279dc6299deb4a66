// The geometry unit's numbers, against results worked out by hand or by another program.
#include <gtest/gtest.h>

#include "graphics/draw.h"
#include "model/geometry_state.h"
#include "model/minigame_maths.h"
#include "model/minigame_memory.h"
#include "model/projection.h"
#include "tests/support/screen.h"

namespace {

using Elements = std::vector<int>;

Elements elements(const PsxMatrix& m) { return {std::begin(m.m), std::end(m.m)}; }

// The matrix comes in by value, so the caller's own is left alone.
PsxMatrix placed(int x, int y, int z, PsxMatrix m = psx_matrix_identity()) { return psx_trans_matrix(m, {x, y, z}); }

// 4096 stands for 1. Applied to a column vector, this takes x to y and y to -x.
constexpr PsxMatrix QUARTER_TURN_Z = {{0, -4096, 0, 4096, 0, 0, 0, 0, 4096}};

struct Geometry : testing::Test {
    // Both are globals that outlive a test. Clearing them brings back row mode and an empty matrix
    // stack, whatever the test before left behind.
    Geometry() {
        psx_geom = {};
        psx_gte = {};
    }
};

TEST_F(Geometry, NumbersAreCutTowardZero) {
    // A full turn is 4096 units. sin(-3) is -18.8 and atan2(-1, 3) is -209.7, and they give -18
    // and -209, where rounding down would give -19 and -210. The root of a negative number is 0.
    const std::pair<int, int> cases[] = {
        {psx_cos(0), 4096},       {psx_cos(512), 2896},     {psx_cos(1024), 0},        {psx_cos(2048), -4096},
        {psx_cos(4096), 4096},    {psx_sin(1024), 4096},    {psx_sin(2048), 0},        {psx_sin(-3), -18},
        {psx_atan2(0, -1), 2048}, {psx_atan2(1, 1), 512},   {psx_atan2(-1, 0), -1024}, {psx_atan2(-1, 3), -209},
        {psx_sqrt(99), 9},        {psx_sqrt12(8192), 5792}, {psx_sqrt(-4), 0},         {psx_sqrt(INT32_MAX), 46340},
    };
    for (const auto& one : cases) EXPECT_EQ(one.first, one.second) << "case " << &one - cases;
}

TEST_F(Geometry, Vectors) {
    PsxVector v = {3, -4, 0};
    // The result is the squared length, 9 + 16, not the length. Input and output are one variable
    // here, so the input must be read before it is overwritten: 3/5 of 4096 is 2457.6, cut to
    // 2457.
    EXPECT_EQ(psx_vector_normal(v, v), 25);
    EXPECT_EQ(v, (PsxVector{2457, -3276, 0}));
    EXPECT_EQ(psx_vector_normal({}, v), 0);
    EXPECT_EQ(v, PsxVector{});
    psx_vector_normal({0, INT32_MIN, 0}, v);  // the square fits no integer
    EXPECT_EQ(v, (PsxVector{0, -4096, 0}));

    // The fourth member is no coordinate and must come through unchanged.
    PsxSVector s = {0, 3, 4, 77};
    EXPECT_EQ(psx_vector_normal_ss(s, s), 25);
    EXPECT_EQ(s, (PsxSVector{0, 2457, 3276, 77}));

    EXPECT_EQ(psx_outer_product0({1, 2, 3}, {4, 5, 6}), (PsxVector{-3, 6, -3}));
    // 2048 * 4095 / 4096 is 2047.5, and the negative one is cut to -2047 rather than shifted down
    // to -2048.
    EXPECT_EQ(psx_outer_product12({2048, 0, 0}, {0, 4095, 4095}), (PsxVector{0, -2047, 2047}));
}

TEST_F(Geometry, RotationOrdersInBothModes) {
    struct Case {
        bool columns;
        PsxMatrix& (*make)(const PsxSVector&, PsxMatrix&);
        Elements expected;
    };
    // Column xyz is the transpose of row zyx, and column zyx that of row xyz. The yxz pair has no
    // such twin in the table, so both of its results stand on their own.
    const Case cases[] = {
        {false, psx_rot_matrix_xyz, {-1302, 1455, 3600, -1667, -3639, 867, 3507, -1190, 1749}},
        {false, psx_rot_matrix_yxz, {-111, 2521, 3225, -2734, -2447, 1819, 3047, -2104, 1749}},
        {false, psx_rot_matrix_zyx, {-1302, 3800, -796, -1455, -1256, -3616, -3600, -867, 1749}},
        {true, psx_rot_matrix_xyz, {-1302, -1455, -3600, 3800, -1256, -867, -796, -3616, 1749}},
        {true, psx_rot_matrix_yxz, {-2494, -388, -3225, 2734, -2447, -1819, -1755, -3261, 1749}},
        {true, psx_rot_matrix_zyx, {-1302, -1667, 3507, 1455, -3639, -1190, 3600, 867, 1749}},
    };
    for (const Case& one : cases) {
        psx_set_column_vector_mode(one.columns);
        // Starting from a turned and moved matrix shows that the nine elements are replaced, not
        // multiplied, and that the translation is kept.
        PsxMatrix m = placed(7, -8, 9, QUARTER_TURN_Z);
        EXPECT_EQ(elements(one.make({300, -700, 1500}, m)), one.expected) << "case " << &one - cases;
        EXPECT_EQ(m.translation(), (PsxVector{7, -8, 9}));
    }
}

TEST_F(Geometry, AnAddedTurnActsLastInEitherMode) {
    for (bool columns : {false, true}) {
        psx_set_column_vector_mode(columns);
        PsxMatrix m = psx_matrix_identity();
        psx_rotate_matrix_z(1024, m);
        EXPECT_EQ(psx_apply_matrix(m, {100, 0, 0}), (PsxVector{0, 100, 0}));
        // The z turn has taken x to y, and this one takes y to z. Had it acted first, it would
        // have left the x axis alone and the answer would still be (0, 100, 0).
        psx_rotate_matrix_x(1024, m);
        EXPECT_EQ(psx_apply_matrix(m, {100, 0, 0}), (PsxVector{0, 0, 100}));
        psx_rotate_matrix_y(1024, m);
        EXPECT_EQ(psx_apply_matrix(m, {100, 0, 0}), (PsxVector{100, 0, 0}));
    }
}

TEST_F(Geometry, ProductsAndTheirTranslations) {
    const PsxMatrix a = placed(1, 2, 3, QUARTER_TURN_Z), b = placed(10, 0, 0, {{8192, 0, 0, 0, 4096, 0, 0, 0, 4096}});
    const Elements a_times_b = {0, -4096, 0, 8192, 0, 0, 0, 0, 4096};
    // In row mode a's translation goes through b: 1 * 2 + 10 is 12. In column mode b's goes
    // through a: (10, 0, 0) turns to (0, 10, 0), and adding (1, 2, 3) gives (1, 12, 3).
    EXPECT_EQ(psx_comp_matrix(a, b).translation(), (PsxVector{12, 2, 3}));
    psx_set_column_vector_mode(true);
    EXPECT_EQ(psx_comp_matrix(a, b).translation(), (PsxVector{1, 12, 3}));
    EXPECT_EQ(elements(psx_comp_matrix(a, b)), a_times_b);

    // The product lands in a different argument each time: the first for psx_mul_matrix, the
    // second for psx_mul_matrix2. psx_mul_rot_matrix takes its left side from the matrix set just
    // before. Only the nine elements change, so first keeps a's translation and second keeps b's.
    PsxMatrix first = a, second = b, third = b;
    psx_set_rot_matrix(a);
    for (const PsxMatrix& m : {psx_mul_matrix(first, b), psx_mul_matrix2(a, second), psx_mul_rot_matrix(third)})
        EXPECT_EQ(elements(m), a_times_b);
    EXPECT_EQ(std::tuple(first.translation().x, second.translation().x), std::tuple(1, 10));

    first = second = a;
    // psx_scale_matrix scales columns, so 8192 turns up in the second row; the _l form scales rows
    // and doubles the first row instead.
    EXPECT_EQ(elements(psx_scale_matrix(first, {8192, 4096, 4096})), a_times_b);
    EXPECT_EQ(elements(psx_scale_matrix_l(second, {8192, 4096, 4096})),
              (Elements{0, -8192, 0, 4096, 0, 0, 0, 0, 4096}));
    // Source and target are the same matrix, so no element may be overwritten before it has been
    // read.
    EXPECT_EQ(elements(psx_transpose_matrix(first, first)), (Elements{0, 8192, 0, -4096, 0, 0, 0, 0, 4096}));
    EXPECT_EQ(psx_matrix_from_float_transposed(psx_matrix_to_float_transposed(a)), a);
}

TEST_F(Geometry, WhatDoesNotFitKeepsItsLowBits) {
    // A float can't hold 16'777'217, so the scaled translation comes back one lower. The element 9
    // * 4096 is 36864, which 16 bits turn into -28672.
    PsxMatrix m = placed(16'777'217, 0, 0);
    psx_scale_matrix(m, {9 * 4096, 4096, 4096});
    EXPECT_EQ(m.m[0], 9 * 4096 - 65536);
    EXPECT_EQ(m.translation().x, 16'777'216);

    psx_geom_matrix() = placed(INT32_MAX, 40000, 0);
    // The 32-bit sum wraps round to the lowest integer, while the short form keeps 16 bits and
    // makes 40000 into -25536.
    EXPECT_EQ(psx_rot_trans({1, 0, 0}).x, INT32_MIN);
    EXPECT_EQ(psx_rot_trans_sv({1, 0, 0}).y, 40000 - 65536);
}

TEST_F(Geometry, AFullStackLosesItsTopAndAnEmptyOneChangesNothing) {
    TestScreen screen;
    // The stack holds twenty, so the last push takes the place of matrix 20.
    for (int i = 1; i <= 21; i++) {
        psx_geom_matrix() = placed(i, 0, 0);
        psx_push_matrix();
    }
    std::vector<int> popped;
    for (int i = 0; i < 21; i++) {
        // The -1 shows when a pop changes nothing, as on the last round, when the stack is empty.
        psx_geom_matrix() = placed(-1, 0, 0);
        psx_pop_matrix();
        popped.push_back(psx_geom_matrix().translation().x);
    }
    EXPECT_EQ((Elements{popped[0], popped[1], popped[19], popped[20]}), (Elements{21, 19, 1, -1}));
}

TEST_F(Geometry, ProjectionByDistanceAndBack) {
    TestScreen screen;
    // 240 is half the screen's height, so the angle is 90 degrees. The distance 0 is stored as 1,
    // but the angle stays as it was.
    psx_set_geom_screen(240);
    psx_set_geom_screen(0);
    EXPECT_EQ(psx_read_geom_screen(), 1);
    EXPECT_NEAR(screen.ctx.field_of_view, 90, 1e-4);

    psx_set_geom_screen(500);
    psx_set_geom_offset(160, 120);
    psx_geom_matrix() = placed(0, 0, 1000, QUARTER_TURN_Z);  // as R v + t, though the mode is rows
    PsxPoint at;
    // The turn makes (100, 40) into (-40, 100). At depth 1000 and distance 500 that is halved and
    // added to the offset: 160 - 20 and 120 + 50. The result is a quarter of the depth.
    EXPECT_EQ(psx_rot_trans_pers_geom({100, 40, 0}, at), 250);
    EXPECT_EQ(at, (PsxPoint{140, 170}));
    // Depth 0 can't be divided by, so the point keeps its old value. A negative depth is still
    // projected, mirrored through the centre.
    EXPECT_EQ(psx_rot_trans_pers_geom({5, 5, -1000}, at), 0);
    EXPECT_EQ(at, (PsxPoint{140, 170}));
    EXPECT_EQ(psx_rot_trans_pers_geom({100, 40, -2000}, at), -250);
    EXPECT_EQ(at, (PsxPoint{180, 70}));

    Vec3 exact;
    PsxSVector back;
    psx_screen_to_world(140, 170, 250, psx_geom_matrix(), exact, back);
    EXPECT_EQ(back, (PsxSVector{100, 40, 0}));
}

TEST_F(Geometry, ProjectionThroughTheDeviceAndTheSlots) {
    TestScreen screen;
    mat_view_set({}, screen.ctx);
    psx_set_geom_screen(500);
    psx_apply_projection_offset(10, -20);
    psx_geom_matrix() = placed(0, 0, 1000, QUARTER_TURN_Z);
    const PsxSVector seen = {101, 41, 0}, behind = {0, 0, -1005};
    // The middle of the screen plus the offset is (330, 220). The halved point is (-20.5, 50.5),
    // and the sums 309.5 and 270.5 are cut to 309 and 270.
    const PsxPoint expected = {320 + 10 - 21, 240 - 20 + 50};

    PsxPoint a, b, c = {1, 1};
    psx_rot_trans_pers(seen, a);
    EXPECT_EQ(psx_rot_trans_pers(behind, a), 0);
    EXPECT_EQ(a, expected);
    // The refused point leaves the last depth alone, so this is still the device depth at 1000,
    // with the near plane at 125 and the far one at 50000.
    EXPECT_NEAR(psx_last_depth(), 50000.0 / (50000 - 125) * (1000 - 125) / 1000, 1e-5);

    psx_gte_set_transform();
    psx_geom_matrix() = {};  // the slots keep the matrix they were given
    psx_rot_trans_pers3(seen, seen, behind, a, b, c);
    // The third slot has never had a place on the screen, so its point becomes zero and loses the
    // 1, 1 it came with.
    EXPECT_EQ(std::tuple(b, c), std::tuple(expected, PsxPoint{}));
    psx_rot_trans_pers3(seen, behind, seen, a, b, c);
    EXPECT_EQ(b, expected);  // the slot's last place

    PsxSVector near = {0, 0, 0}, middle = {0, 0, -800}, far = {0, 0, -700};
    psx_gte_load_v012(&near, &middle, &far);
    // Loading copied the vertices, so the change comes too late for the next call. The depths are
    // 1000, 200 and 300, and the nearest is returned; a late read would have made it 100.
    near.z = -900;
    EXPECT_EQ(psx_gte_rtpt(), 200);
    EXPECT_EQ(psx_gte_rtps_slot3(seen), 1000);
    EXPECT_EQ(psx_gte_store_otz(), 50);
    EXPECT_EQ(psx_rot_average4_slots(near, middle, far, seen), 100);
    EXPECT_EQ(psx_rot_trans_pers_slot0(behind), -2);
    // A number past the last slot gives the same as slot 0, whereas the projected vertices answer
    // with null.
    EXPECT_EQ(psx_get_vertex_slot(7), psx_get_vertex_slot(0));
    EXPECT_EQ(psx_projected_vertex(4), nullptr);
}

TEST_F(Geometry, DepthCueing) {
    psx_set_far_color(200, 0, 51);
    // 3072 is three quarters of the way to the far colour: 50 + 0.75 is rounded to 51, not cut.
    // Amounts above 4096 stop at the far colour. The code stays the target's 9, not the 1 that was
    // loaded.
    const std::pair<int, PsxColor> cases[] = {{0, {0, 100, 50, 9}}, {3072, {150, 25, 51, 9}}, {9000, {200, 0, 51, 9}}};
    for (auto [p, expected] : cases) {
        PsxColor out = {.code = 9};
        psx_gte_load_rgb({0, 100, 50, 1});
        psx_gte_load_depth_cue(p);
        psx_gte_depth_cue();
        psx_gte_store_rgb(out);
        EXPECT_EQ(out, expected) << p;
    }
}

TEST(MiniGameKit, IntegerMatrices) {
    PsxMatrix m = placed(5, 5, 5);
    // The translation is the second matrix's alone, in 16 bits: 70000 - 65536 is 4464, and the
    // first one's fives don't count.
    EXPECT_EQ(mg_mat_compose(m, placed(70000, 0, 0)), placed(4464, 0, 0));
    mg_rot_matrix_x(1024, m);
    // These tables fall one short of 4096 at a quarter turn, so their results differ by a unit or
    // two from the psx_ functions above.
    EXPECT_EQ(m, placed(5, 5, 5, {{4096, 0, 0, 0, 0, -4095, 0, 4095, 0}}));
    mg_rot_matrix({300, -700, 1500}, m);
    EXPECT_EQ(elements(m), (Elements{-1301, -1453, -3600, 3798, -1256, -866, -795, -3614, 1748}));
    mg_rot_matrix_yxz({300, -700, 1500}, m);
    EXPECT_EQ(elements(m), (Elements{-111, 2519, -3224, -2732, -2447, -1819, -3046, 2103, 1748}));

    mg_mat3_set(m, {8192, 0, 0, -8192, 0, 0, 0, -4097, 0});
    // 20000 doubled is 40000. The short form stops at 32767 and -32768 instead of wrapping, and
    // the long form must get through a product of over eight thousand million. -4097 / 4096 is cut
    // to -1, not lowered to -2.
    EXPECT_EQ(mg_apply_matrix(m, {20000, 1, 0}), (PsxVector{40000, -40000, -1}));
    EXPECT_EQ(mg_apply_matrix_sv(m, {20000, 1, 0}), (PsxSVector{32767, -32768, -1}));
    EXPECT_EQ(mg_apply_matrix_lv(m, {1'000'000, 1, 0}), (PsxVector{2'000'000, -2'000'000, -1}));
}

TEST(MiniGameKit, FloatRotationsAreTheProductsOfTheirNames) {
    const Vec3 radians = {0.3f, -1.1f, 2.0f};
    // The mat_ functions take degrees, the mg_ ones radians. The first letter of the name is the
    // leftmost factor.
    const MATRIX x = mat_rotation_x_col(float(mat_rad_to_deg(radians.x)));
    const MATRIX y = mat_rotation_y_col(float(mat_rad_to_deg(radians.y)));
    const MATRIX z = mat_rotation_z_col(float(mat_rad_to_deg(radians.z)));
    MATRIX xyz, yxz;
    mg_euler_to_matrix_xyz(radians, xyz);
    mg_euler_to_matrix_yxz(radians, yxz);
    for (int i = 0; i < 16; i++) {
        EXPECT_NEAR(xyz[i / 4][i % 4], mat_mul(mat_mul(x, y), z)[i / 4][i % 4], 1e-5);
        EXPECT_NEAR(yxz[i / 4][i % 4], mat_mul(mat_mul(y, x), z)[i / 4][i % 4], 1e-5);
    }
}

TEST(MiniGameKit, TextStopsAtTheEndOfItsBuffer) {
    // Three columns by two rows leave room for six characters, so the second lap is cut after "la"
    // and the third adds nothing.
    mg_print_open(0, 0, 3, 2, 0, 0);
    for (int lap = 1; lap <= 3; lap++) mg_print("lap%d", lap);
    EXPECT_EQ(mg_print_text(), "lap1la");
    mg_print_close();
}

}  // namespace
