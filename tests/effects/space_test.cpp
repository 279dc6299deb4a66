#include "arena/camera/view.h"
#include "effects/kit/aim.h"
#include "effects/kit/kit.h"
#include "effects/kit/over_floor.h"
#include "effects/kit/shapes.h"
#include "model/projection.h"
#include "tests/effects/printing.h"

namespace {

struct Spaces : testing::Test {
    Spaces() {
        psx_set_column_vector_mode(true);
        btl_camera_matrix = bcam_look_at_matrix({4000, -3000, 2000}, {100, 0, 200});
    }
};

TEST_F(Spaces, APlacementIsWhatTheGeometryUnitMakesOfItsNumbers) {
    const std::pair<Order, decltype(&psx_rot_matrix_xyz)> orders[] = {
        {Order::Yxz, psx_rot_matrix_yxz}, {Order::Xyz, psx_rot_matrix_xyz}, {Order::Zyx, psx_rot_matrix_zyx}};
    const Xyz angles = {300, -1100, 700}, at = {500, -200, 900}, point = {100, 200, 300};
    for (const auto& [order, rotation] : orders) {
        PsxMatrix own;
        psx_trans_matrix(psx_scale_matrix(rotation(angles, own), {8192, 4096, 2048}), at);
        psx_geom_matrix() = psx_comp_matrix(btl_camera_matrix, own);
        const MATRIX view = eff_view_matrix({.at = at, .angles = angles, .scale = {8192, 4096, 2048}, .order = order});
        EXPECT_TRUE(near(eff_xyz(mat_transform_row(view, point.floats())), psx_rot_trans(point)));
    }
}

TEST_F(Spaces, PlacementsNest) {
    const Space show = in_frame(eff_matrix({0, 2048, 0}, {0, 0, 1000}));
    EXPECT_TRUE(
        near(eff_world_point(inside({.at = {10, 0, 0}, .scale = 8192, .mirror = MIRROR_Z, .in = show}), {100, 0, 50}),
             {-210, 0, 1100}));
    EXPECT_TRUE(near(eff_world_point(inside({.facing = Facing::Floor}), {100, 200, 0}), {100, 0, 200}));

    const Xyz point = {300, -400, 0}, pushed = eff_world_point(inside(eff_point_matrix(point, 4096, -1000)));
    EXPECT_TRUE(near(pushed, point + Aim{point, {4000, -3000, 2000}}.velocity(1000), 10));
}

TEST_F(Spaces, ALargeLightComesNearerUntilItClearsTheFloor) {
    const Placement high = eff_point_matrix({300, -2000, 0}, 8192), low = eff_point_matrix({300, -200, 0}, 8192);
    EXPECT_TRUE(near(eff_world_point(inside(eff_over_floor(high, 500))), high.at));

    const Space lifted = inside(eff_over_floor(low, 500));
    EXPECT_NEAR(eff_world_point(lifted, {0, 500, 0}).y, 0, 10);
    const auto sight = [](const Space& space) {
        return eff_with_length(eff_point_to_camera(eff_world_point(space, {400, -300, 0})));
    };
    EXPECT_TRUE(near(sight(lifted), sight(inside(low)), 6));
}

TEST_F(Spaces, AnAimTurnsAnyAxisOntoItsTarget) {
    for (Xyz way : {Xyz(700, -300, 400), Xyz(0, -900, 0), Xyz(0, 900, 0), Xyz(0, 0, 900), Xyz(-500, 0, -100)}) {
        const Aim aim = {{100, -200, 300}, Xyz(100, -200, 300) + way};
        EXPECT_TRUE(near(eff_turned({0, 0, -aim.length()}, aim.angles()), way));
        for (Xyz axis : {Xyz(0, 0, -1), Xyz(0, -1, 0), Xyz(1, 0, 0)})
            EXPECT_TRUE(near(eff_world_point(aim.space(axis), axis * aim.length()), aim.to));

        Xyz at = aim.from, velocity = aim.thrown(10, 30);
        for (int frame = 0; frame < 10; frame++) eff_fly(at, velocity, {0, 30, 0});
        EXPECT_TRUE(near(at, aim.to));
    }
}

TEST_F(Spaces, MatricesFromDirectionsAndBackAgain) {
    const PsxMatrix along = eff_matrix_from_direction({300, -400, 0});
    EXPECT_TRUE(near(eff_rotate(along, {0, 0, 500}), {300, -400, 0}));
    EXPECT_TRUE(near(eff_rotate(along, {500, 0, 0}), {0, 0, -500}));

    PsxMatrix bent = eff_matrix({500, 0, 300});
    const Xyz up = eff_rotate(bent, {0, 1000, 0});
    eff_matrix_orthonormalise(bent);
    EXPECT_TRUE(near(eff_rotate(bent, {0, 1000, 0}), up));
    EXPECT_EQ(eff_rotate(bent, {1000, 0, 0}).z, 0);

    const PsxMatrix bone = eff_matrix({100, 200, 300}, {40, -500, 60}), seen = psx_comp_matrix(btl_camera_matrix, bone);
    EXPECT_TRUE(near(eff_transform(eff_matrix_relative(btl_camera_matrix, seen), {0, 0, -800}),
                     eff_transform(bone, {0, 0, -800}), 8));

    EXPECT_EQ(eff_plane_distance({100, 0, 0}, {0, -300, 0}, {-2896, -2896, 0}), 400);
    EXPECT_EQ(eff_plane_distance({100, 0, 0}, {0, -300, 0}, {4096, 0, 0}), 0);
}

TEST_F(Spaces, ThePanFollowsTheViewAndStopsAtItsSides) {
    btl_camera_matrix = psx_matrix_identity();
    for (auto [x, pan] : {std::pair{-175, 0}, {0, 64}, {80, 96}, {240, 127}})
        EXPECT_EQ(eff_sound_pan_at({x, 0, 512}), pan);
}

TEST(Shapes, FacesLookOutwards) {
    for (const EffectMesh& mesh : {mesh_ball({500, 300, 400}, 8, 4), triangulated(mesh_dome(500, 500, 8, 3)),
                                   mesh_rough_rock({500, 500, 500}, 3)})
        for (const MeshFace& face : mesh.faces)
            EXPECT_GT(eff_dot(mesh.normal_of(face).floats(), mesh.centre_of(face).floats()), 0);
    for (const EffectMesh& mesh : {mesh_grid(900, 600, 3, 2), mesh_disc(500, 8, 2)})
        for (const MeshFace& face : mesh.faces) EXPECT_TRUE(near(mesh.normal_of(face), {0, -4096, 0}));
}

}  // namespace
