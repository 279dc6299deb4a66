#include "effects/kit/camera_path.h"

#include <gtest/gtest.h>

#include "arena/actor.h"
#include "arena/camera/view.h"
#include "arena/screen.h"
#include "effects/kit/shake.h"
#include "tests/effects/printing.h"

namespace {

using namespace camera_tracks;
using Points = std::vector<Xyz>;

constexpr Xyz UNTOUCHED = {-1, -1, -1};

// Where the eye is after each frame but the last, in which the path only ends.
Points eye_of(const CameraPath& path, const CameraPathOptions& options = {}) {
    Points points;
    eff_camscript_start(path, options);
    while (true) {
        bcam_eye = UNTOUCHED;
        eff_tasks_run();
        if (eff_main_pool.live == 0) return points;
        points.push_back(bcam_eye);
    }
}

TEST(CameraPath, Commands) {
    const struct {
        const char* name;
        CameraPath commands;
        Points eye;
    } cases[] = {
        {"a move ends short", {eye.move(3, {10, 0, -10})}, {{3, 0, -3}, {6, 0, -6}, {9, 0, -9}}},
        {"a move of no frames takes one", {eye.move(0, {10, 0, 0})}, {{10, 0, 0}}},
        {"a wait of none reads on", {eye.wait(0), eye.set({1, 2, 3}), eye.wait(1)}, {{1, 2, 3}}},
        {"an ease ends short", {eye.ease(3, 0, {4096, 0, 0})}, {{1365, 0, 0}, {2730, 0, 0}, {4095, 0, 0}}},
        {"from rest", {eye.accel(3, {90, 0, 0})}, {{20, 0, 0}, {60, 0, 0}, {120, 0, 0}}},
        {"from speed", {eye.move(1, {30, 0, 0}), eye.accel(2, {30, 0, 0})}, {{30, 0, 0}, {30, 0, 0}, {0, 0, 0}}},
        {"a swing keeps its distance",
         {eye.set({1000, 0, 0}), eye.move_relative(2, {0, 0, 1000})},
         {{707, 0, 707}, {0, 0, 1000}}},
        {"an arc bows aside", {eye.arc(2, 0, 1024, {1000, 0, 0})}, {{500, 0, 250}, {1000, 0, 0}}},
        {"hidden", {eye.wait_hidden(2), eye.wait(1)}, {UNTOUCHED, UNTOUCHED, {0, 0, 0}}},
        {"a variable", {eye.wait(variable(3))}, {{0, 0, 0}, {0, 0, 0}}},
        {"no attachment without a frame", {eye.attach(4), eye.wait(1)}, {{0, 0, 0}}},
    };
    btl_actor(4).position = {500, 0, 500};
    for (auto [name, commands, points] : cases) {
        commands.insert(commands.begin(), focus.wait(100));
        EXPECT_EQ(eye_of(commands, {.variables = {0, 0, 0, 2}}), points) << name;
    }
}

TEST(CameraPath, ACommandForABusyTrackReplacesItsMove) {
    EXPECT_EQ(
        eye_of({eye.move(3, {30, 0, 0}), focus.wait(1), eye.set({7, 0, 0}), focus.projection(256), focus.wait(5)}),
        (Points{{10, 0, 0}, {7, 0, 0}, {7, 0, 0}}));
    EXPECT_EQ(std::exchange(btl_projection_distance, BTL_PROJECTION_DISTANCE), 256);
}

TEST(CameraPath, AttachingJumpsUnlessItIsAnchored) {
    btl_actor(2).position = {500, 0, 0};
    const CameraPath path = {focus.wait(9), eye.set({0, 0, 100}), eye.wait(1), eye.attach(),
                             eye.wait(1),   eye.detach(),         eye.wait(1)};
    CameraPathOptions options = {.frame = eff_matrix({0, 2048, 0}, {0, 0, 1000}), .actor = 2};
    const Xyz free = eye_of(path, options)[0];
    EXPECT_TRUE(near(free, {0, 0, 900}));
    EXPECT_TRUE(near(eye_of(path, options)[1], {500, 0, -100}));
    options.anchored = true;
    for (Xyz point : eye_of(path, options)) EXPECT_TRUE(near(point, free));
}

TEST(CameraPath, EaseCurves) {
    const struct {
        int (*curve)(int, int);
        int ease, at_half;
    } cases[] = {{eff_camscript_ease_a, 0, 2048},       {eff_camscript_ease_a, 511, 2896},
                 {eff_camscript_ease_a, -511, 1200},    {eff_camscript_ease_a, 383, 2472},
                 {eff_camscript_ease_a, 767, 3669},     {eff_camscript_ease_c, 384, 2472},
                 {eff_camscript_ease_c, -128, 1624},    {eff_camscript_ease_counted, -3, 2048},
                 {eff_camscript_ease_counted, 1, 2896}, {eff_camscript_ease_fixed, 0, 3669}};
    for (const auto& [curve, ease, at_half] : cases) EXPECT_NEAR(curve(2048, ease), at_half, 1) << ease;
}

TEST(CameraPath, AShakeComesOnTopWhicheverRunsFirstAndLeavesNothing) {
    for (bool shake_first : {false, true}) {
        const auto shake = [] { eff_shake({.runs = 2, .amplitude = 50, .what = Shaken::Eye}); };
        if (shake_first) shake();
        eff_camscript_start({eye.set({0, 1000, 0}), eye.wait(3), focus.wait(3)});
        if (!shake_first) shake();
        for (int height : {950, 1050, 1000, 1000}) {
            eff_tasks_run();
            EXPECT_EQ(bcam_eye.y, height) << shake_first;
        }
    }
}

}  // namespace
