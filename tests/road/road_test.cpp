// A run that goes wrong must fail its test, or all the others here mean nothing.
#include "tests/road/road.h"

#include <gtest/gtest-spi.h>

TEST(Road, EveryWayOfGoingWrongFailsTheTest) {
    Road road;
    EXPECT_NONFATAL_FAILURE(road.check([] { return false; }).play(), "it doesn't hold");
    EXPECT_NONFATAL_FAILURE(road.then([] { std::abort(); }).play(), "Aborted");
    EXPECT_NONFATAL_FAILURE(road.then([] { window_post({WM_CLOSE}); }).frames(50).play(), "the game ended first");
    EXPECT_NONFATAL_FAILURE(road.play(1), "exit status 0");
    EXPECT_NONFATAL_FAILURE(road.patience(20).log("never said").play(), "not done after 20 frames");
}

TEST(Road, APressIsSeenByExactlyOnePoll) {
    Road road;
    Shared<int> polls_held, presses;
    road.to_title().frames(2).then([&] {
        static Shared<int>&held = polls_held, &pressed = presses;
        eng_context_get()->module.frame = [](EngineContext& ctx) {
            input_map_frame(ctx);
            *held += input_held(BUTTON_CONFIRM) != 0;
            *pressed += input_pressed(BUTTON_CONFIRM) != 0;
        };
    });
    road.frames(1).press(Confirm, 3).hold(Confirm, 10).frames(5).play();
    EXPECT_EQ(*presses, 4);
    EXPECT_EQ(*polls_held, 13);
}
