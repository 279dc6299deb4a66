// One way through the game with every driver.
// The pictures are saved as pictures/tour_<place>_<setting>.png in the build folder, to be laid side by side.
#include <set>

#include "sample/content/rooms.h"
#include "state/save_record.h"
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

class Tour : public testing::TestWithParam<Setting> {};
INSTANTIATE_TEST_SUITE_P(, Tour, testing::ValuesIn(SETTINGS), [](auto& row) { return row.param.name; });

TEST_P(Tour, EveryPlaceShowsAPicture) {
    constexpr int BELL = 1, TO_THE_WOOD = 4, STAR = 0;
    Road road(GetParam().mode, GetParam().driver);
    auto visit = [&](const std::string& place) {
        road.picture("tour_" + place + "_" + GetParam().name).look([place](const Picture& picture) {
            EXPECT_GT(std::set(picture.pixels.begin(), picture.pixels.end()).size(), 4u) << place;
        });
    };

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

}  // namespace
