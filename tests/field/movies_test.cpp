#include "field/script/movies.h"

#include "engine/config.h"
#include "field/picture/camera.h"
#include "field/request.h"
#include "sample/content/opening/movies.h"
#include "sample/formats/cam.h"
#include "sound/media_names.h"
#include "state/modes.h"
#include "state/played_game.h"
#include "state/save_vars.h"
#include "tests/field/archive_fixture.h"
#include "tests/support/fake_movie.h"
#include "tests/support/log.h"
#include "tests/support/screen.h"

namespace {

constexpr int MAP_CAMERA_X = -1;

struct FieldMovies : testing::Test {
    TestScreen screen{{.mode = GRAPHICS_MODE_LOW}};

    FieldMovies() {
        app_paths.movie_path = screen.folder / "";
        save_var_set(VAR_DISC, 1);
        fld_file.camera.translation.x = MAP_CAMERA_X;
    }
    ~FieldMovies() { movie_close(); }

    // Frame n's camera stands at x = 100 + n.
    void put_camera_file(int movie, int disc, int frames, int bytes_lost = 0) {
        std::vector<sample::MovieCamera> cameras;
        for (int frame = 0; frame < frames; frame++) cameras.push_back({.translation = {100 + frame}});
        sample::Bytes file = sample::encode_cam(cameras);
        file.resize(file.size() - bytes_lost);
        open_archive(screen.folder, LGP_MOVIE_CAMERAS, sample::encode_lgp({{*movie_camera_name(movie, disc), file}}));
    }

    // Runs frames until the request is served, and answers the camera's x in each.
    std::vector<int> serve(ModeRequest request, int movie = 0, size_t most_frames = 100) {
        fld_request_raise(request, movie);
        std::vector<int> cameras;
        while (fld_request_state != REQUEST_SERVED && cameras.size() < most_frames) {
            movie_field_step();
            fld_movie_camera_sync();
            cameras.push_back(fld_camera_record.translation.x);
            screen.frame([] { AMBlt(); }, {});
        }
        return cameras;
    }
};

TEST_F(FieldMovies, TheCameraFollowsAClipFrameByFrameAndReturns) {
    write_file(screen.folder / *movie_file_name(5, 1), sample::encode_avi(sample::make_star_clip(224, false)));
    put_camera_file(5, 1, sample::CLIP_FRAMES);
    EXPECT_EQ(serve(REQ_MOVIE_OPEN, 5), std::vector{MAP_CAMERA_X});

    std::vector<int> expected;
    for (int frame = 0; frame < sample::CLIP_FRAMES; frame++) expected.push_back(100 + frame);
    expected.insert(expected.end(), {0, MAP_CAMERA_X});  // the player finds the end one frame after the last
    EXPECT_EQ(serve(REQ_MOVIE_PLAY), expected);
    EXPECT_FALSE(fld.movie_active || movie_is_open());
    EXPECT_EQ(app_current_mode, MAIN_MODE_FIELD_MENU_OP);
}

TEST_F(FieldMovies, TheScriptGoesOnWhenThereIsNoSuchMovie) {
    for (auto [disc, movie] : {std::pair{1, 5}, {1, 54}, {3, 30}, {0, 20}, {4, 20}, {1, -1}}) {
        save_var_set(VAR_DISC, disc);
        EXPECT_EQ(serve(REQ_MOVIE_OPEN, movie), std::vector{MAP_CAMERA_X});
        EXPECT_EQ(serve(REQ_MOVIE_PLAY), std::vector{MAP_CAMERA_X});
    }
}

TEST_F(FieldMovies, WhatACameraFileLacksIsZero) {
    FakeMovies movies;
    struct {
        int movie_with_file, frames, bytes_lost;
        bool held;
        std::vector<int> cameras;
    } cases[] = {
        {5, 2, 1, false, {100, 0, 0, 0, MAP_CAMERA_X}},
        {5, 1, 38, false, {0, 0, 0, 0, MAP_CAMERA_X}},
        {6, 3, 0, false, {0, 0, 0, 0, MAP_CAMERA_X}},
        {5, 3, 0, true, std::vector(5, MAP_CAMERA_X)},
    };
    for (const auto& test : cases) {
        put_camera_file(test.movie_with_file, 1, test.frames, test.bytes_lost);
        played_game.movie_camera = test.held;
        LogCapture log;
        serve(REQ_MOVIE_OPEN, 5);
        EXPECT_EQ(log.has("is cut short"), test.bytes_lost != 0);
        EXPECT_EQ(serve(REQ_MOVIE_PLAY), test.cameras);
    }
}

TEST_F(FieldMovies, ALoopingMoviePlaysWithoutCameraUntilItIsClosed) {
    FakeMovies movies;
    save_var_set(VAR_DISC, 3);
    put_camera_file(21, 3, 3);
    serve(REQ_MOVIE_OPEN, 21);
    EXPECT_EQ(movies.opened, std::vector{screen.folder / *movie_file_name(21, 3)});
    EXPECT_EQ(serve(REQ_MOVIE_PLAY, 0, 10), std::vector(10, 0));
    EXPECT_TRUE(fld_movie_loops && fld.movie_active);

    EXPECT_EQ(serve(REQ_MOVIE_CLOSE), std::vector{MAP_CAMERA_X});
    EXPECT_FALSE(movie_is_open());
    serve(REQ_MOVIE_OPEN, 22);
    EXPECT_FALSE(fld_movie_loops);
}

TEST_F(FieldMovies, AMovieThatEndsDoesNotAnswerAnotherRequest) {
    FakeMovies movies;
    serve(REQ_MOVIE_OPEN, 5);
    serve(REQ_MOVIE_PLAY, 0, 1);
    EXPECT_EQ(serve(REQ_BATTLE, 0, 10).size(), 10u);
    EXPECT_FALSE(movie_is_open());
}

}  // namespace
