// The camera's shots. The numbers in the comments are the timeline's frames.
#include "effects/enemy/swelling_sun/scenes.h"

namespace swelling_sun {

using namespace camera_tracks;

// clang-format off
const CameraPath CAMERA = {
    // 0: the sky breaks up, and the view wanders among the stars
    focus.set({0, -3000, -5000}), eye.set({0, -3000, 15000}), focus.wait(80), eye.wait(80),
    eye.move(155, {-600, 4800, -29600}),
    focus.ease(25, -496, {3500, -3000, -5000}), focus.ease(26, 496, {7000, -3000, -5000}),
    focus.ease(25, -704, {8500, 1000, -6500}), focus.ease(26, 704, {10000, 5000, -8000}),
    focus.ease(26, -448, {5000, 0, -9000}), focus.ease(27, 448, {0, -5000, -10000}),
    // 235: the comet, and after it into the galaxy
    focus.move(75, {-125, -2958, -14083}), eye.move(30, {-55, -4101, -11796}),
    eye.move_relative(15, {425, -3775, -12450}), eye.move(30, {2925, -3775, -12450}),
    focus.move(30, {0, 0, -20000}), eye.move(30, {-125, -2091, -15716}),
    focus.wait(75), eye.move(75, {-160, -1692, -16492}),
    focus.move(45, {-300, -100, -19800}), eye.ease(45, -704, {-300, -100, -19800}),
    focus.wait(20), eye.wait(20),
    // 480: the icy planet
    focus.set({-200, 100, 0}), eye.set({0, 100, 2500}), focus.wait(30), eye.wait(30),
    focus.wait(55), eye.move(55, {-4000, 500, 12000}),
    // 565: the ringed one, and the ice in its rings
    focus.set({500, 500, 0}), eye.set({0, -15000, 30000}),
    focus.move(50, {0, 200, 0}), eye.ease(50, 704, {0, 400, 5000}),
    focus.set({1500, 600, 0}), eye.set({1500, 600, 8000}),
    focus.wait(30), eye.ease(30, 640, {1500, 600, 7000}),
    focus.ease(65, -640, {3500, 1600, 0}), eye.wait(65),
    // 710: the giant
    focus.set({0, 200, 500}), eye.set({-200, -150, 30000}),
    focus.wait(70), eye.ease(70, 384, {-200, -150, 5000}), focus.wait(30), eye.wait(30),
    focus.move(15, {0, 300, 0}), eye.ease(15, 704, {-5000, -5000, 15000}), focus.wait(45), eye.wait(45),
    // 870: the inner planets
    focus.set({0, 1000, 0}), eye.set({900, 500, 20000}), focus.wait(90), eye.ease(90, 384, {-2000, 2000, 10000}),
    focus.set({0, 1000, 0}), eye.set({0, 1000, 20000}), focus.wait(30), eye.wait(30),
    // 990: the sun
    focus.set({0, -450, 700}), eye.set({700, -450, 2000}), focus.wait(22), eye.wait(22),
    focus.set({0, 100, 0}), eye.set({0, 0, 3000}), focus.wait(45), eye.wait(24), eye.move(21, {0, 0, 2000}),
    focus.set({0, 100, 200}), eye.set({-2000, 100, 200}), focus.wait(20), eye.wait(20),
    // 1077: the two that it swallows, and the one that it doesn't
    focus.set({0, 25, 1020}), eye.set({-300, 25, 1020}), focus.move(90, {0, 0, 900}), eye.move(90, {-4000, 0, 1400}),
    focus.set({50, -5, 1650}), eye.set({0, 20, 1950}), focus.move(90, {0, 100, 1650}), eye.move(90, {0, 100, 3650}),
    focus.set({0, 240, 4500}), eye.set({4000, 240, 6500}), focus.move(120, {0, 0, 3200}), eye.move(120, {300, 0, 3800}),
    focus.wait(20), eye.wait(20),
    // 1397: the field again
    focus.set({0, -3000, -5000}), eye.set({0, -3000, 15000}), focus.wait(60), eye.wait(60),
    focus.set({0, -4000, -5000}), eye.set({0, -4000, 2000}), focus.wait(80), eye.wait(80),
    focus.set({0, -500, 0}), eye.set({8000, -1000, 1500}), focus.wait(40), eye.wait(40),
    focus.move(60, {0, -500, 1500}), eye.move(60, {5000, 0, 3000}), focus.wait(10), eye.wait(10),
    // 1647: the nova
    focus.set({0, -2500, 0}), eye.set({0, -2500, 25000}), focus.wait(70), eye.wait(70)};
// clang-format on

}  // namespace swelling_sun
