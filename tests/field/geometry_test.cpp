#include "field/walking/geometry.h"

#include <gtest/gtest.h>

namespace {

TEST(Geometry, SinesAreCutTowardsZero) {
    for (auto [direction, sine, cosine] : {std::array{0, 0, 4096},
                                           {1, 100, 4094},
                                           {64, 4096, 0},
                                           {96, 2896, -2896},
                                           {192, -4096, 0},
                                           {-1, -100, 4094}}) {
        EXPECT_EQ(std::pair(fld_dir_sin(direction), fld_dir_cos(direction)), std::pair(sine, cosine)) << direction;
    }
}

TEST(Geometry, DirectionsAndDistances) {
    const std::array<int, 4> cases[] = {
        {0, 0, 0, 0},    {1, 0, 64, 1},   {0, 1, 128, 1},   {-1, 0, 192, 1},  {0, -1, 0, 1},
        {1, 1, 96, 1},   {3, -4, 26, 5},  {4, -3, 38, 5},   {4, 3, 90, 5},    {3, 4, 102, 5},
        {-3, 4, 154, 5}, {-4, 3, 166, 5}, {-4, -3, 218, 5}, {-3, -4, 230, 5}, {60000, -60000, 32, 84852},
    };
    for (auto [x, y, direction, distance] : cases) {
        Bearing bearing = fent_direction_to({7, -9, 0}, {7 + x, -9 + y, 500});
        EXPECT_EQ(std::pair(+bearing.direction, bearing.distance), std::pair(direction, distance)) << x << " " << y;
    }
}

TEST(Geometry, Interpolations) {
    const struct {
        int start, end, steps, step, linear, smooth;
    } cases[] = {
        {10, 110, 4, 0, 10, 10},
        {10, 110, 4, 1, 35, 24},
        {10, 110, 4, 2, 60, 60},
        {10, 110, 4, 4, 110, 110},
        {0, -10, 3, 1, -3, -2},
        {10, 110, 0, 0, 110, 110},
        {0, 0x7FFFF, 3, 3, 0x7FFFF, 0x7FFFF},
        {0, 0x80000, 3, 3, 0x7FFFE, 0x80000},
    };
    for (auto [start, end, steps, step, linear, smooth] : cases) {
        EXPECT_EQ(fld_interp_linear(start, end, steps, step), linear) << end << " " << step;
        EXPECT_EQ(fld_interp_smooth(start, end, steps, step), smooth) << end << " " << step;
    }
}

TEST(Geometry, HeightsAreRightOnLargeSlopes) {
    const WalkTriangle slope = {{{{-15000, -15000, 0}, {-15000, 15000, 6000}, {15000, 15000, 21000}}}};
    EXPECT_EQ(fld_plane_z_at(slope, -15000, -15000), 0);
    EXPECT_EQ(fld_plane_z_at(slope, -5000, 10000), 10000);
    const WalkTriangle upright = {{{{0, 0, 0}, {0, 10, 0}, {0, 10, 10}}}};
    EXPECT_EQ(fld_plane_z_at(upright, 0, 5), 0);
}

TEST(Geometry, TheClosestPointOfASegment) {
    const struct {
        FieldSegment segment;
        Point32 point, closest;
        int64_t squared;
    } cases[] = {
        {{{0, 0, 0}, {256, 0, 0}}, {100, 3, 4}, {100, 0, 0}, 25},
        {{{256, 256, 0}, {0, 0, 0}}, {60, 68, 0}, {64, 64, 0}, 32},
        {{{0, 0, 0}, {256, 0, 0}}, {256, 3, 0}, {256, 0, 0}, 9},
        {{{0, 0, 0}, {256, 0, 0}}, {257, 0, 0}, {257, 0, 0}, -1},
        {{{0, 0, 0}, {0, 256, 0}}, {0, -1, 0}, {0, -1, 0}, -1},
        {{{-10000, 0, 0}, {10000, 0, 0}}, {5000, 7, 0}, {5000, 0, 0}, 49},
        {{{5, 5, 5}, {5, 5, 5}}, {5, 5, 5}, {}, -1},
    };
    for (const auto& row : cases) {
        ClosestPoint found = fld_segment_closest(row.segment, row.point);
        EXPECT_EQ(found.distance_squared, row.squared) << &row - cases;
        EXPECT_TRUE(row.squared < 0 || found.point == row.closest) << &row - cases;
    }
}

// A square of 100 units: triangle 0 where y > x is flat, triangle 1 rises to 100 at (100, 0).
TEST(Geometry, LocatingWalksAcrossEdgesUntilOneIsBlocked) {
    const struct {
        int from, x, y, motion_y;
        void (*prepare)();
        int triangle, side, z;
    } cases[] = {
        {0, 50, 50, 0, nullptr, 0, 0, 0},
        {1, 50, 50, 0, nullptr, 1, 0, 0},
        {0, 80, 20, 0, nullptr, 1, 0, 60},
        {0, 110, 20, 1, nullptr, 1, -8, 90},
        {0, 110, 20, 0, nullptr, 1, 8, 90},
        {0, 80, 20, 1, [] { fld.triangle_blocks[0] = 2; }, 0, -8, 0},
        {0, 80, 20, -1, [] { fld.triangle_blocks[0] = 2; }, 0, 8, 0},
        {0, 80, 20, -1, [] { fld_file.walkmesh[0].neighbours[2] = 2; }, 0, 8, 0},
        {0, 80, 20, -1, [] { fld_file.walkmesh[0].neighbours[2] = 0; }, 0, 8, 0},
        {2, 80, 20, 0, [] { fld_file.walkmesh[0].neighbours.fill(-1); }, 1, 0, 60},
        {2, 110, 20, 1, nullptr, 1, -8, 90},
        {0, 80, 20, 0,
         [] {
             fld.triangle_blocks.fill(255);
             fld_file.walkmesh.resize(513, fld_file.walkmesh[1]);
             fld_file.walkmesh[0].neighbours[2] = 512;
         },
         512, 0, 60},
    };
    for (const auto& row : cases) {
        fld.triangle_blocks = {};
        fld_file.walkmesh = {{{{{0, 0, 0}, {0, 100, 0}, {100, 100, 0}}}, {-1, -1, 1}},
                             {{{{0, 0, 0}, {100, 100, 0}, {100, 0, 100}}}, {0, -1, -1}}};
        if (row.prepare) row.prepare();
        uint16_t triangle = row.from;
        Point32 point = {row.x * 4096 + 4095, row.y * 4096};
        int side = fwalk_locate(triangle, point, {0, row.motion_y});
        EXPECT_EQ((std::array{+triangle, side, point.z}), (std::array{row.triangle, row.side, row.z})) << &row - cases;
    }
}

}  // namespace
