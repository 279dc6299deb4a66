// What a mission looks like. The pictures are saved as pictures/submarine_<moment>_<driver>_<mode>.png.
#include "graphics/draw.h"
#include "minigames/submarine/view/hud.h"
#include "minigames/submarine/view/view.h"
#include "minigames/visit.h"
#include "tests/minigames/submarine/dive.h"
#include "tests/support/drivers.h"
#include "tests/support/pixels.h"
#include "tests/support/screen.h"

namespace {

// Steps missions to chosen moments, draws them in each driver and mode, and counts pixels of a
// kind in given areas. SubScreen owns the screen and the batches, SubPictures adds saving and
// counting, and the two plain fixtures use the software driver alone. SubDrawing checks that
// drawing leaves the game's course unchanged, and SubSprite looks at the vertices rather than at
// pixels. Rgb splits a 16-bit pixel into the channels that the colour tests compare.
struct Rgb {
    int red, green, blue;
    explicit Rgb(uint16_t pixel) : red(pixel_red(pixel)), green(pixel_green(pixel)), blue(pixel_blue(pixel)) {}
};

bool is_black(Rgb c) { return c.red + c.green + c.blue == 0; }
// No red at all is allowed, so a red tint over the picture leaves no sea to count.
bool is_sea(Rgb c) { return c.red == 0 && c.blue > c.green; }
bool is_yellow(Rgb c) { return c.red > 150 && c.green > 100 && c.blue < 90; }
bool is_red(Rgb c) { return c.red > 240 && c.green < 16 && c.blue < 16; }
bool is_reddish(Rgb c) { return c.red > 50; }
bool is_bright(Rgb c) { return c.red + c.green + c.blue > 480; }
bool is_green(Rgb c) { return c.green > 240 && c.red < 190; }

// Areas are in pixels of 640 x 480, from the display's centre.
constexpr PictureArea MIDDLE = {-190, -170, 380, 240}, CRAFT = {-60, -70, 120, 120}, MESSAGE = {-180, -152, 370, 96};

class SubScreen {
protected:
    // Declared before the batches, which are made with its context, so it is built first and
    // destroyed last.
    TestScreen screen;
    // Stays empty when the archive can't be opened; value() in draw then throws and the test
    // fails.
    std::optional<SubBatches> batches;
    VideoPicture picture;

    explicit SubScreen(const Setting& setting)
        : screen({.mode = std::get<1>(setting), .driver = std::get<0>(setting)}) {
        app_paths.data_path = app_paths.disc_data_path = build_path("sample-game/data/");
        submarine_view_setup(screen.ctx);
        // The batches are made while the archive is open, which is why it is closed only
        // afterwards.
        if (minigame_open_archive("sub.lgp", LGP_SUBMARINE)) batches = submarine_batches_create(screen.ctx);
        lgp_close(LGP_SUBMARINE);
    }

    void draw(const SubState& state) {
        screen.frame([&] { submarine_draw(state, batches.value(), screen.ctx); }, {});
    }
};

class SubPictures : public testing::TestWithParam<Setting>, protected SubScreen {
protected:
    // GetParam may be used this early because gtest sets the parameter before it builds the
    // fixture.
    SubPictures() : SubScreen(GetParam()) {}

    // Keeps the picture for count, which looks at the last one shown.
    void show(const Dive& dive, const std::string& moment) {
        draw(dive.state);
        picture = screen.save("submarine_" + moment + "_" + name_of(GetParam()));
    }

    // In pixels of 640 x 480.
    int count(PictureArea area, bool (*test)(Rgb)) const {
        // Low and centred modes have half the resolution, so the area is halved there.
        const int mode = std::get<1>(GetParam()), shift = mode != GRAPHICS_MODE_HIGH;
        const auto [left, top] = submarine_screen_centre(mode);
        int pixels = 0;
        for (int y = area.y >> shift; y < (area.y + area.height) >> shift; y++)
            for (int x = area.x >> shift; x < (area.x + area.width) >> shift; x++)
                pixels += test(Rgb(picture.at(left + x, top + y)));
        // A pixel at half resolution stands for four, so one set of thresholds serves all modes:
        // an area of 40 x 10 becomes 20 x 5, and 100 matching pixels count as 400.
        return pixels << 2 * shift;
    }
};
INSTANTIATE_TEST_SUITE_P(, SubPictures, every_setting(), [](auto& row) { return name_of(row.param); });

TEST_P(SubPictures, TheOpeningALockAndThePause) {
    Dive dive(1);
    dive.step(105);
    show(dive, "opening");
    EXPECT_GT(count(CRAFT, is_yellow), 300);
    EXPECT_GT(count({-270, -96, 32, 10}, is_bright), 100) << "the depth's digits";
    EXPECT_GT(count({216, 150, 80, 16}, is_yellow), 150) << "the clock's";
    EXPECT_GT(count({100, 152, 20, 16}, is_green), 200) << "the hull bar's end";

    const SubState& state = dive.state;
    // An assertion, since the mission may finish before the moment comes and the pictures after it
    // would then mean nothing. It waits for a lock with the fourth torpedo under way.
    ASSERT_TRUE(dive.play_until(pilot_buttons, [&] {
        return state.enemies[0].sonar == SubSonar::Locked && state.torpedoes[3].runs() &&
               state.torpedoes[3].countdown < 36;
    }));
    show(dive, "lock");
    EXPECT_GT(count(MIDDLE, is_red), 20) << "the box and the pole";
    EXPECT_GT(count({-62, -210, 124, 26}, is_reddish), 500) << "the enemy's lamp";

    // Counted before the pause, because the scene behind the message has bright pixels of its own.
    const int bright = count(MESSAGE, is_bright);
    dive.press(BUTTON_PAUSE);
    show(dive, "pause");
    EXPECT_GT(count(MESSAGE, is_bright), bright + 2000);
    dive.press(BUTTON_ASSIST);
    show(dive, "prompt");
    // Two areas of equal size on either side of the middle: the prompt opens with the right-hand
    // answer lit.
    EXPECT_GT(count({10, -88, 38, 40}, is_bright), count({-52, -88, 38, 40}, is_bright) + 150);
}

TEST_P(SubPictures, MinesAndTheViews) {
    Dive dive(4);
    dive.state.player.place = PsxVector{-300, 600, -300} * SUB_UNIT;
    dive.step(130 + 26);
    show(dive, "mines");
    const int with_mines = count(MIDDLE, is_reddish);
    // Drawn again without a step, so the ping is all that differs. The reddish pixels that vanish
    // are the mines it showed.
    dive.state.ping.radius = 0;
    show(dive, "view1");
    EXPECT_GT(with_mines, count(MIDDLE, is_reddish) + 1000);

    // The mission opens in view 1, and each press moves on one view, from 3 back to 0.
    for (int view : {2, 3, 0}) {
        dive.press(BUTTON_TARGET);
        dive.step(16);
        // The steps for the camera let the ping spread again, so it is cleared before each
        // picture.
        dive.state.ping.radius = 0;
        show(dive, "view" + std::to_string(view));
        EXPECT_EQ(count(CRAFT, is_yellow) > 60, view != 3) << view;
        EXPECT_EQ(count({-190, 100, 380, 100}, is_black), 0) << "holes in view " << view;
    }
    dive.press(BUTTON_PAGE_DOWN);
    dive.step(100);
    show(dive, "free_look");
    // Most of the 14400 pixels in the area are water, so the craft no longer fills the middle.
    EXPECT_GT(count(CRAFT, is_sea), 10000);
    dive.state.debug.grid = true;
    show(dive, "grid");

    // The shrunk picture is checked in high mode only.
    if (std::get<1>(GetParam()) != GRAPHICS_MODE_HIGH) return;
    dive.state.debug.grid = false;
    dive.press(BUTTON_PAGE_DOWN);
    dive.step(20);
    dive.state.camera.shrink = 30;
    show(dive, "shrunk");
    // The wide strip holds no more sea than the narrower one inside it, so none shows around the
    // plates.
    EXPECT_EQ(count({-320, 122, 640, 88}, is_sea), count({-254, 146, 560, 32}, is_sea)) << "only on the plates";
    EXPECT_GT(count({216, 150, 80, 16}, is_yellow), 150);
}

TEST_P(SubPictures, TheThreeEndings) {
    // Each entry only sets up the condition; the steps that follow have to find the outcome by
    // themselves.
    const std::pair<const char*, void (*)(SubState&)> ENDINGS[] = {
        {"won", [](SubState& state) { state.targets_destroyed = state.target_count; }},
        {"lost", [](SubState& state) { state.player.hull = 0; }},
        {"time_up", [](SubState& state) { state.clock.elapsed = SUB_TIME_LIMIT + 1; }}};
    for (auto [name, end] : ENDINGS) {
        Dive dive(3);
        dive.step(200, BUTTON_MENU);
        end(dive.state);
        dive.step(5);
        show(dive, name);
        const bool won = dive.state.outcome == SubOutcome::Won;
        // A lost mission is tinted red, which leaves no pixel without red, while a won one keeps
        // its blue.
        EXPECT_EQ(count(MIDDLE, is_sea) > 0, won) << name << " is tinted";
        EXPECT_GT(count(MESSAGE, [](Rgb c) { return c.red > 180 && c.green > 100; }), 2000) << name;
        if (!won) continue;
        dive.step(14 * SUB_STEPS_PER_SECOND);
        show(dive, "score");
        // Every pixel of the area has to be black. The scaled count still fits at half resolution:
        // 150 * 30 * 4 = 18000.
        EXPECT_EQ(count({-150, -100, 300, 60}, is_black), 300 * 60) << "the dark has closed in";
        EXPECT_GT(count({40, -32, 150, 40}, is_bright), 1000);
    }
}

struct SubDrawing : testing::Test, SubScreen {
    SubDrawing() : SubScreen({DriverType::Software, GRAPHICS_MODE_LOW}) {}

    // A digest of all that moves.
    std::vector<int> play(int drawn_every) {
        // A new Dive seeds the generator anew, so the runs start alike and can be compared number
        // by number.
        Dive dive(0);
        std::vector<int> trace;
        for (int step = 1; step <= 700; step++) {
            dive.step(1, pilot_buttons(dive.state));
            // With 1000 this is not reached in 700 steps, which gives the run without drawing.
            if (step % drawn_every == 0) draw(dive.state);
            const SubState& state = dive.state;
            trace.insert(trace.end(),
                         {state.player.place.z, state.player.hull, state.enemies[0].strength, state.ping.radius,
                          state.torpedoes[0].place.z, state.alarm_level, state.camera.matrix.t[2]});
        }
        // Makes sure that the pilot has fought, or the digests would agree about very little.
        EXPECT_LT(dive.state.enemies[0].strength, 6000);
        // The generator's next number shows whether drawing used up random numbers without
        // touching the values above.
        trace.push_back(eng_rand());
        return trace;
    }
};

TEST_F(SubDrawing, ChangesNothing) {
    const std::vector<int> undrawn = play(1000);
    EXPECT_TRUE(play(1) == undrawn);
    EXPECT_TRUE(play(2) == undrawn);
}

struct SubSprite : testing::Test, SubScreen {
    SubSprite() : SubScreen({DriverType::Software, GRAPHICS_MODE_HIGH}) {}
};

TEST_F(SubSprite, IsCutWhereItCrossesPages) {
    using Piece = std::array<int, 7>;  // page; x and y from the centre; width, height, u, v
    // Sizes and texture positions double in high mode, and the sheet is four pages of 256 x 256,
    // two by two. A width of 40 from u 100 runs from 200 to 280, so 56 pixels lie on page 0 and 24
    // on page 1, starting at x 4 + 56 = 60. A sprite without width gives no piece.
    const std::pair<SubHudSprite, std::vector<Piece>> CASES[] = {
        {{0, 0, 28, 10, 100, 20}, {{0, 0, 0, 56, 20, 200, 40}}},
        {{4, 6, 40, 10, 100, 20}, {{0, 4, 6, 56, 20, 200, 40}, {1, 60, 6, 24, 20, 0, 40}}},
        {{0, 0, 40, 9, 100, 241}, {{2, 0, 0, 56, 18, 200, 226}, {3, 56, 0, 24, 18, 0, 226}}},
        {{0, 0, 8, 60, 128, 96}, {{1, 0, 0, 16, 64, 0, 192}, {3, 0, 64, 16, 56, 0, 0}}},
        {{0, 0, 4, 4, 127, 125},
         {{0, 0, 0, 2, 6, 254, 250}, {1, 2, 0, 6, 6, 0, 250}, {2, 0, 6, 2, 2, 254, 0}, {3, 2, 6, 6, 2, 0, 0}}},
        {{0, 0, 0, 9, 0, 241}, {}},
    };
    const SubSheet& sheet = batches.value().hud_added;
    for (const auto& [sprite, expected] : CASES) {
        gfx_frame_pools_reset(screen.ctx);
        // The chunks come from the frame's pools, so after the reset the old pointers must go, or
        // a page that gets nothing would show the previous row's piece.
        for (const SubBatch& page : sheet.pages) page->chunks = nullptr;
        submarine_draw_sprite(sprite, sheet);
        std::vector<Piece> pieces;
        for (int page = 0; page < 4; page++) {
            if (!sheet.pages[page]->chunks) continue;
            // Vertices 0 and 3 are opposite corners, enough to give a piece's place and size.
            const Vertex &first = sheet.pages[page]->chunks->vertices[0],
                         &last = sheet.pages[page]->chunks->vertices[3];
            // One texel to a pixel across, so a cut neither stretches nor squeezes the picture.
            EXPECT_EQ((last.u - first.u) * 256, last.x - first.x);
            // The centre of the high mode's display lies at 320, 270, and the texture positions
            // are fractions of a 256 page.
            pieces.push_back({page, int(first.x) - 320, int(first.y) - 270, int(last.x - first.x),
                              int(last.y - first.y), int(first.u * 256), int(first.v * 256)});
        }
        EXPECT_EQ(pieces, expected) << sprite.u << ", " << sprite.v;
    }
}

}  // namespace
