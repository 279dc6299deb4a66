// One way through the game with every driver, whose pictures must be like those of the default one.
// The pictures are saved as pictures/tour_<place>_<setting>.png in the build folder, to be laid side by side.
#include "tests/support/drivers.h"

#include <numeric>

#include "sample/content/rooms/rooms.h"
#include "state/save_record.h"
#include "state/save_vars.h"
#include "tests/road/fight_steps.h"
#include "tests/road/rooms.h"
#include "tests/support/pixels.h"

namespace {

// The mean red, green and blue, 0 to 255, of each patch of a picture. Filters and dithers make no difference to it.
constexpr int PATCHES_ACROSS = 16, PATCHES_DOWN = 12;
using Sketch = std::array<float, 3 * PATCHES_ACROSS * PATCHES_DOWN>;

Sketch sketch_of(const Picture& picture) {
    Sketch sketch = {};
    const int side = picture.width / PATCHES_ACROSS, step = side / 10;
    for (int y = 0; y < picture.height; y += step) {
        for (int x = 0; x < picture.width; x += step) {
            const int pixel = picture.at(x, y), patch = y / side * PATCHES_ACROSS + x / side;
            const int channels[] = {pixel_red(pixel), pixel_green(pixel), pixel_blue(pixel)};
            for (int channel = 0; channel < 3; channel++) sketch[3 * patch + channel] += channels[channel] / 100.0f;
        }
    }
    return sketch;
}

// As a share of the brightness of `expected`: 1 for a black screen.
float unlikeness(const Sketch& seen, const Sketch& expected) {
    auto apart = [](float a, float b) { return std::abs(a - b); };
    return std::inner_product(seen.begin(), seen.end(), expected.begin(), 0.0f, std::plus(), apart) /
           std::accumulate(expected.begin(), expected.end(), 0.0f);
}

struct Driver {
    DriverType type;
    const char* name;
};
constexpr Driver DIRECT3D = {DriverType::Direct3D, "direct3d"}, SOFTWARE = {DriverType::Software, "software"};
constexpr Driver OPENGL = {DriverType::OpenGL, "opengl"};

using Sketches = std::array<Sketch, 6>;

// The default driver makes the sketches; the others are held against them.
struct Tour {
    GraphicsMode mode;
    Driver driver;
    Sketches& sketches;
    Road road{mode, driver.type};
    size_t visits = 0;

    std::string picture_of(const std::string& place) const {
        return "tour_" + place + "_" + driver.name + "_" + MODE_NAMES[mode];
    }

    void visit(const std::string& place, float leeway = 0.1f) {
        road.picture(picture_of(place)).look([=, this, &expected = sketches.at(visits++)](const Picture& picture) {
            if (driver.type == DriverType::Direct3D) expected = sketch_of(picture);
            EXPECT_LT(unlikeness(sketch_of(picture), expected), leeway) << picture_of(place);
        });
    }
};

void compare_with_the_default(void (*play)(Tour&), GraphicsMode mode, std::vector<Driver> drivers) {
    Shared<Sketches> sketches;
    drivers.insert(drivers.begin(), DIRECT3D);
    for (Driver driver : drivers) {
        Tour tour = {mode, driver, *sketches};
        play(tour);
    }
}

void see_every_place(Tour& tour) {
    Road& road = tour.road;
    road.to_title().frames(60);
    tour.visit("title", tour.driver.type == DriverType::Software ? 0.4f : 0.1f);  // which leaves the picture undimmed
    road.then([] { app_leave_module(MAIN_MODE_TITLE, MAIN_MODE_NEW_GAME, *eng_context_get()); });
    arrive(road, sample::MAP_SQUARE).hold(Up | Cancel, 10).frames(30);
    tour.visit("square");
    road.press(Menu).log("START OF MENU SYSTEM").frames(60);
    tour.visit("menu");
    road.press(Cancel).log("END OF MENU SYSTEM").frames(60);
    read_page(talk(road, BELL)).until([] { return fld.shake_x.offset != 0; });
    tour.visit("bell");
    read_page(read_page(talk(read_page(road), TO_THE_WOOD)));
    arrive(road, sample::MAP_WOOD).hold(Up | Right, 12);
    read_page(talk(road, STAR)).until([] { return save_record.countdown_time == 2; });
    tour.visit("wood");
    if (tour.driver.type != DriverType::OpenGL) {  // which shows no movies
        road.until([] { return fld.movie_frame == 15; });
        tour.visit("movie");
    }
    read_page(road);
    EXPECT_EQ(road.play().log.find("OVERFLOW"), std::string::npos);
}

class Drivers : public testing::TestWithParam<GraphicsMode> {};
INSTANTIATE_TEST_SUITE_P(, Drivers, testing::Values(GRAPHICS_MODE_LOW, GRAPHICS_MODE_CENTRED, GRAPHICS_MODE_HIGH),
                         [](auto& row) { return MODE_NAMES[row.param]; });

TEST_P(Drivers, EveryPlaceLooksAlike) { compare_with_the_default(see_every_place, GetParam(), {SOFTWARE, OPENGL}); }

void fight_save_and_continue(Tour& tour) {
    Road& road = tour.road;
    constexpr int MANY_PIXELS = 320 * 240 / 4;
    Picture earlier;
    auto remember = [&](const Picture& picture) { earlier = picture; };

    read_page(talk(walk_up_to_berrit(road), FIGHT)).log("Swirl sound_effect1").frames(10).look(remember).frames(15);
    road.look([&](const Picture& picture) { EXPECT_GT(pixels_apart(picture, earlier), MANY_PIXELS) << "it stands"; });
    tour.visit("swirl");
    talk_is_over(read_page(win_by_blows(road)));
    tour.visit("after_fight");
    save_from_the_menu(road, sample::MAP_SQUARE, tour.picture_of("saving")).play();

    stands_at(continue_from_the_title(road, sample::MAP_SQUARE), 0, 128);
    tour.visit("continued");
    road.check([] { return save_var(VAR_BATTLES_ENTERED) == 1; }).play();
}

// One small mode for each driver, which costs little.
TEST(Evening, WithTheSoftwareDriver) {
    compare_with_the_default(fight_save_and_continue, GRAPHICS_MODE_CENTRED, {SOFTWARE});
}
TEST(Evening, WithOpenGl) { compare_with_the_default(fight_save_and_continue, GRAPHICS_MODE_LOW, {OPENGL}); }

}  // namespace
