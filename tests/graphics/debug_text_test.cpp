/*
 * Checks through the Direct3D and the software driver that debug text fills solid cells of 6 by 16
 * pixels, yellow on blue, and is cut off at the edges of the screen.
 */
#include "graphics/debug_text.h"

#include <climits>

#include "tests/graphics/stage.h"

namespace {

TEST(DebugText, IsYellowOnBlueAndStopsAtTheScreensEdges) {
    for (DriverType driver : {DriverType::Direct3D, DriverType::Software}) {
        Stage stage({.driver = driver});
        stage.frame({}, [&] {
            EXPECT_TRUE(app_debug_text_out(10, 20, " L", stage.ctx));
            app_debug_text_out(-3, -8, "\xE9", stage.ctx);
            app_debug_text_out(638, 470, "cut", stage.ctx);
            app_debug_text_out(INT_MAX, INT_MAX, "far", stage.ctx);
        });
        VideoPicture picture = stage.picture();
        // Two whole cells give 12 * 16 pixels, the cell at (-3, -8) keeps 3 columns and 8 rows,
        // "cut" keeps 2 columns and 10 rows, and the text at INT_MAX adds none.
        EXPECT_EQ(std::ssize(picture.pixels) - std::ranges::count(picture.pixels, GROUND), 12 * 16 + 3 * 8 + 2 * 10);
        EXPECT_EQ(picture.at(10, 21), BLUE);
        EXPECT_EQ(picture.at(16, 21), YELLOW);
        EXPECT_EQ(picture.at(20, 21), BLUE);
        EXPECT_EQ(picture.at(20, 34), YELLOW);
        EXPECT_EQ(picture.at(20, 35), BLUE);
    }
}

}  // namespace
