// One way through the game with every driver.
// The pictures are saved as pictures/tour_<place>_<setting>.png in the build folder, to be laid side by side.
#include <numeric>
#include <set>

#include "sample/content/rooms/rooms.h"
#include "state/save_record.h"
#include "state/save_vars.h"
#include "tests/road/rooms.h"

namespace {

struct Setting {
    const char* name;
    DriverType driver;
    GraphicsMode mode;
};

// The other tests play with Direct3D in every mode; its row is here for the pictures.
constexpr Setting SETTINGS[] = {
    {"direct3d_high", DriverType::Direct3D, GRAPHICS_MODE_HIGH},
    {"software_high", DriverType::Software, GRAPHICS_MODE_HIGH},
    {"software_centred", DriverType::Software, GRAPHICS_MODE_CENTRED},
    {"software_low", DriverType::Software, GRAPHICS_MODE_LOW},
    {"opengl_high", DriverType::OpenGL, GRAPHICS_MODE_HIGH},
    {"opengl_centred", DriverType::OpenGL, GRAPHICS_MODE_CENTRED},
    {"opengl_low", DriverType::OpenGL, GRAPHICS_MODE_LOW},
};

class Tour : public testing::TestWithParam<Setting> {
protected:
    Road road{GetParam().mode, GetParam().driver};

    std::string picture_of(const std::string& place) const { return "tour_" + place + "_" + GetParam().name; }

    void visit(const std::string& place) {
        road.picture(picture_of(place)).look([place](const Picture& picture) {
            EXPECT_GT(std::set(picture.pixels.begin(), picture.pixels.end()).size(), 4u) << place;
        });
    }
};
INSTANTIATE_TEST_SUITE_P(, Tour, testing::ValuesIn(SETTINGS), [](auto& row) { return row.param.name; });

TEST_P(Tour, EveryPlaceShowsAPicture) {
    road.to_title().frames(60);
    visit("title");
    road.then([] { app_leave_module(MAIN_MODE_TITLE, MAIN_MODE_NEW_GAME, *eng_context_get()); });
    arrive(road, sample::MAP_SQUARE).hold(Up | Cancel, 10).frames(30);
    visit("square");
    road.press(Menu).log("START OF MENU SYSTEM").frames(60);
    visit("menu");
    road.press(Cancel).log("END OF MENU SYSTEM").frames(60);
    read_page(talk(road, BELL)).until([] { return fld.shake_x.offset != 0; });
    visit("bell");
    read_page(read_page(talk(read_page(road), TO_THE_WOOD)));
    arrive(road, sample::MAP_WOOD).hold(Up | Right, 12);
    read_page(talk(road, STAR)).until([] { return save_record.countdown_time == 2; });
    visit("wood");
    if (GetParam().driver != DriverType::OpenGL) {  // which shows no movies
        road.until([] { return fld.movie_frame == 15; });
        visit("movie");
    }
    read_page(road);
    EXPECT_EQ(road.play().log.find("OVERFLOW"), std::string::npos);
}

// One small mode for each driver, which costs little. The rooms' own tests go this way with Direct3D.
constexpr Setting EVENING_SETTINGS[] = {
    {"software_centred", DriverType::Software, GRAPHICS_MODE_CENTRED},
    {"opengl_low", DriverType::OpenGL, GRAPHICS_MODE_LOW},
};

class Evening : public Tour {};
INSTANTIATE_TEST_SUITE_P(, Evening, testing::ValuesIn(EVENING_SETTINGS), [](auto& row) { return row.param.name; });

int pixels_apart(const Picture& a, const Picture& b) {
    return std::inner_product(a.pixels.begin(), a.pixels.end(), b.pixels.begin(), 0, std::plus(), std::not_equal_to());
}

TEST_P(Evening, AFightIsFoughtSavedAndContinued) {
    constexpr int MANY_PIXELS = 320 * 240 / 4;
    Picture earlier;
    auto remember = [&](const Picture& picture) { earlier = picture; };

    read_page(talk(walk_up_to_berrit(road), FIGHT)).log("Swirl sound_effect1").frames(10).look(remember).frames(15);
    road.look([&](const Picture& picture) { EXPECT_GT(pixels_apart(picture, earlier), MANY_PIXELS) << "it stands"; });
    visit("swirl");
    talk_is_over(read_page(road.log("Field Start")));
    visit("after_fight");
    save_from_the_menu(road, sample::MAP_SQUARE, picture_of("saving")).play();

    stands_at(continue_from_the_title(road, sample::MAP_SQUARE), 0, 128);
    visit("continued");
    road.check([] { return save_var(VAR_BATTLES_ENTERED) == 1; }).play();
}

}  // namespace
