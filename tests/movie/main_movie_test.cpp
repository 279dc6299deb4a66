// The movie player as MAIN and the window's callbacks use it.
#include <gtest/gtest.h>

#include "app/main_module.h"
#include "app/window_callbacks.h"
#include "state/modes.h"
#include "tests/support/fake_movie.h"
#include "tests/support/screen.h"

namespace {

struct MainMovie : testing::Test {
    TestScreen screen;

    MainMovie() {
        app_paths.movie_path = screen.folder / "";
        app_next_mode = MAIN_MODE_ENDING_MOVIE;
        app_ending_movie_started = false;
    }

    // Answers how many of them the movie took.
    int run_frames(int most) {
        int frames = 0;
        for (; frames < most && app_next_mode == MAIN_MODE_ENDING_MOVIE; frames++) screen.module_frame(app_main_frame);
        return frames;
    }
};

TEST_F(MainMovie, TheEndingWaitsForTheWindowAndLeadsToTheCredits) {
    FakeMovies movies;
    run_frames(2);
    EXPECT_EQ(movies.opened, std::vector{screen.folder / "ending2.avi"});
    EXPECT_EQ(screen.picture().at(600, 400), movies.colour);

    app_on_activate(false, screen.ctx);
    EXPECT_EQ(run_frames(20), 20);
    app_on_activate(true, screen.ctx);
    EXPECT_LT(run_frames(20), 5);
    EXPECT_EQ(app_next_mode, MAIN_MODE_ENDING_CREDITS);
    EXPECT_FALSE(movie_is_open());
}

TEST_F(MainMovie, TheGameGoesOnWithoutTheFile) {
    EXPECT_EQ(run_frames(20), 2);
    EXPECT_EQ(app_next_mode, MAIN_MODE_ENDING_CREDITS);
}

TEST_F(MainMovie, TheFieldMayBeQuitOnlyWhileNoMoviePlays) {
    FakeMovies movies;
    app_next_mode = MAIN_MODE_FIELD;
    movie_create("clip.avi", false);
    EXPECT_TRUE(app_may_quit(screen.ctx));
    AMStart();
    EXPECT_FALSE(app_may_quit(screen.ctx));
}

}  // namespace
