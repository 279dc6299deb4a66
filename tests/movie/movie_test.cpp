#include "movie/movie.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "graphics/draw.h"
#include "sample/content/opening/movies.h"
#include "tests/support/fake_movie.h"
#include "tests/support/log.h"
#include "tests/support/screen.h"

namespace {

bool draw(TestScreen& screen) {
    bool drawn = false;
    screen.frame([&] { drawn = AMBlt(); }, {});
    return drawn;
}

std::string write_clip(const TestScreen& screen, const sample::Clip& clip) {
    write_file(screen.folder / "clip.avi", sample::encode_avi(clip));
    return screen.folder / "clip.avi";
}

TEST(Movie, PlaysAtItsOwnPaceAndEnds) {
    TestScreen screen;
    ASSERT_TRUE(movie_create(write_clip(screen, sample::make_star_clip(224, true)), false));
    EXPECT_TRUE(movie_is_open());
    EXPECT_TRUE(movie_is_stopped());
    EXPECT_FALSE(draw(screen));

    uint32_t start = clock_ms();
    for (int frame = 0; frame < sample::CLIP_FRAMES; frame++) {
        EXPECT_TRUE(AMStart());
        EXPECT_EQ(movie_current_frame(), frame);
        EXPECT_TRUE(draw(screen));
        EXPECT_FALSE(movie_has_ended());
        if (frame == 14) {
            EXPECT_GT(screen.save("movie_star").at(320, 164), 0xFF00);
        }
    }
    EXPECT_NEAR(clock_ms() - start, 2000, 20);
    draw(screen);
    EXPECT_TRUE(movie_has_ended());
    EXPECT_FALSE(movie_is_stopped());

    movie_stop();
    EXPECT_FALSE(movie_has_ended());
    EXPECT_EQ(movie_current_frame(), 0);
    movie_close();
    movie_close();
    EXPECT_FALSE(movie_is_open());
}

TEST(Movie, FillsTheAreaOfEachGraphicsMode) {
    const struct {
        GraphicsMode mode;
        int width, height;
        int left, top, right, bottom;
        DriverType driver = DriverType::Direct3D;
    } cases[] = {
        {GRAPHICS_MODE_HIGH, 320, 224, 0, 0, 640, 448},
        {GRAPHICS_MODE_HIGH, 320, 240, 0, 0, 640, 480},
        {GRAPHICS_MODE_CENTRED, 320, 224, 160, 120, 480, 344},
        {GRAPHICS_MODE_LOW, 320, 224, 0, 0, 320, 224},
        {GRAPHICS_MODE_LOW, 40, 30, 0, 0, 320, 224},
        {GRAPHICS_MODE_CENTRED, 640, 480, 160, 120, 480, 344},
        {GRAPHICS_MODE_HIGH, 320, 240, 0, 0, 640, 480, DriverType::Software},
        {GRAPHICS_MODE_CENTRED, 320, 224, 160, 120, 480, 344, DriverType::Software},
        {GRAPHICS_MODE_LOW, 40, 30, 0, 0, 320, 224, DriverType::Software},
    };
    for (const auto& test : cases) {
        // Red, but for a green last fifth and a blue top half of that.
        sample::Clip clip{.width = test.width, .height = test.height, .palette = {0xFF0000, 0x00FF00, 0x0000FF}};
        sample::Bytes& pixels = clip.frames.emplace_back();
        for (int y = 0; y < test.height; y++)
            for (int x = 0; x < test.width; x++)
                pixels.push_back(x < test.width * 4 / 5 ? 0 : y < test.height / 2 ? 2 : 1);

        TestScreen screen({.mode = test.mode, .driver = test.driver});
        ASSERT_TRUE(movie_create(write_clip(screen, clip), false));  // the one before has outlived its graphics
        AMStart();
        draw(screen);

        VideoPicture picture = screen.picture();
        int seam = test.left + (test.right - test.left) * 4 / 5;
        SCOPED_TRACE(&test - cases);
        EXPECT_EQ(picture.at(test.left, test.top), 0xF800);
        EXPECT_EQ(picture.at(seam - 1, test.bottom - 1), 0xF800);
        EXPECT_EQ(picture.at(seam, test.top), 0x001F);
        int middle = (test.top + test.bottom) / 2;
        EXPECT_EQ(picture.at(seam, middle - 1), 0x001F);
        EXPECT_EQ(picture.at(seam, middle), 0x07E0);
        EXPECT_EQ(picture.at(test.right - 1, test.bottom - 1), 0x07E0);
        EXPECT_EQ(std::ranges::count_if(picture.pixels, [](uint16_t pixel) { return pixel != 0; }),
                  (test.right - test.left) * (test.bottom - test.top));
    }
    movie_close();
}

TEST(Movie, ALoopingOneStartsOver) {
    TestScreen screen;
    FakeMovies movies;
    movie_create("loop.avi", true);
    AMStart();
    std::string frames;
    for (int i = 0; i < 8; i++) {
        frames += std::to_string(movie_current_frame());
        draw(screen);
        EXPECT_FALSE(movie_has_ended());
    }
    EXPECT_EQ(frames, "01220122");
}

TEST(Movie, OneThatCannotBeShownHasEndedOnceStarted) {
    TestScreen screen;
    LogCapture log;
    write_file(screen.folder / "damaged.avi", "RIFF....AVI LIST");
    const struct {
        DriverType driver;
        const char* file;
        bool created;
    } cases[] = {{DriverType::Direct3D, "missing.avi", false},
                 {DriverType::Direct3D, "damaged.avi", false},
                 {DriverType::OpenGL, "missing.avi", true}};
    for (const auto& test : cases) {
        screen.ctx.driver_type = test.driver;
        log.take();
        EXPECT_EQ(movie_create(screen.folder / test.file, false), test.created);
        EXPECT_EQ(log.has("Failed to open movie file"), !test.created);
        EXPECT_FALSE(movie_is_open());
        EXPECT_FALSE(movie_has_ended());
        EXPECT_TRUE(AMStart());
        EXPECT_FALSE(AMBlt());
        EXPECT_TRUE(movie_has_ended());
        EXPECT_TRUE(movie_is_stopped());
    }
    screen.ctx.driver_type = DriverType::Direct3D;
}

TEST(Movie, APauseKeepsThePictureAndThePlace) {
    TestScreen screen;
    FakeMovies movies;
    movie_create("clip.avi", false);
    AMStart();
    movie_pause();
    for (int i = 0; i < 10; i++) draw(screen);
    EXPECT_EQ(movie_current_frame(), 0);
    EXPECT_FALSE(movie_is_stopped());
    EXPECT_EQ(screen.picture().at(5, 5), movies.colour);

    EXPECT_TRUE(movie_restore_surface());
    movie_resume();
    for (int i = 0; i < 3; i++) draw(screen);
    EXPECT_TRUE(movie_has_ended());
}

TEST(Movie, ASlowMachineStopsWaitingForListedMovies) {
    TestScreen screen({.mode = GRAPHICS_MODE_LOW});
    app_paths.movie_path = "movies/";
    const struct {
        const char* path;
        double frames_per_second;
        int unwaited;
    } cases[] = {{"movies/prologue.avi", 14.9, 4},
                 {"movies/prologue.avi", 15, 0},
                 {"movies/meadow.avi", 5, 0},
                 {"other/prologue.avi", 5, 0}};
    for (const auto& test : cases) {
        FakeMovies movies;
        movies.frames = 99;
        movie_create(test.path, false);
        AMStart();
        for (int frame = 0; frame < 30; frame++) {
            screen.ctx.frames_per_second = test.frames_per_second;
            draw(screen);
        }
        EXPECT_EQ(movies.unwaited_requests, test.unwaited) << test.path;
    }
}

}  // namespace
