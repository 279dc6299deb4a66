// Both forms from begin to end, with movies that play, are missing, or stop half-way.
#include <gtest/gtest.h>

#include "credits/ending.h"
#include "credits/opening.h"
#include "engine/input.h"
#include "engine/lgp.h"
#include "platform/devices.h"
#include "sample/formats/lgp.h"
#include "sound/sound.h"
#include "state/modes.h"
#include "tests/support/fake_movie.h"
#include "tests/support/screen.h"

namespace {

enum class Movies { Play, Missing, Stopped };
using enum OpeningScene;

struct Sequence : testing::TestWithParam<Movies> {
    TestScreen screen{{.mode = GRAPHICS_MODE_LOW}};
    FakeMovies movies;
    std::vector<SoundRequest> sounds;
    bool key_down = false;

    Sequence() {
        app_paths.movie_path = "";
        movies.frames = 10;
        if (GetParam() == Movies::Missing) movie_set_opener([](const std::string&) { return nullptr; });
        snd_command_listen([this](const SoundRequest& request) { sounds.push_back(request); });
        input_start(screen.ctx);
    }

    ~Sequence() override {
        keyboard_feed(key(), false);
        input_stop();
        snd_command_listen(nullptr);
    }

    void begin(bool ending, const std::string& archive = build_path("sample-game/data/cd/cr_us.lgp")) {
        ASSERT_TRUE(lgp_open(archive, LGP_CREDITS));
        screen.ctx.module_switch_pending = false;
        credits_set_ending(ending);
        credits_set_first_scene(PublisherLogo);
        credits_begin(screen.ctx);
    }

    static uint8_t key() { return uint8_t(input_button_map()[0][0]); }

    void frame() {
        keyboard_feed(key(), key_down);
        if (GetParam() == Movies::Stopped && movie_current_frame() == 4) movie_stop();
        screen.module_frame(credits_frame);
    }

    // The long stretches are cut short: all groups but the last, and the tagline's wait.
    void run_to(OpeningScene scene) {
        for (int frames = 0; credits_opening.scene != scene; frames++) {
            ASSERT_LT(frames, 2000);
            if (credits_opening.scene == Names) credits_opening.flight.group = CREDITS_GROUP_COUNT;
            if (credits_opening.scene == Tagline) clock_sleep_ms(1000);
            frame();
        }
    }

    // How much of the picture's middle the black of this frame lets through.
    double transparency() const {
        double through = 1;
        const SfxChunk* chunk = credits_stage.fade_batch->chunks;
        for (size_t i = 0; chunk && i < chunk->vertices.size(); i += 4)
            if (chunk->vertices[i].y == 0) through *= 1 - colour_alpha(chunk->vertices[i].colour) / 255.0;
        return through;
    }

    bool left() const { return screen.ctx.module_switch_pending; }
};
INSTANTIATE_TEST_SUITE_P(Credits, Sequence, testing::Values(Movies::Play, Movies::Missing, Movies::Stopped));

TEST_P(Sequence, APressInAnySceneFadesToTheTitle) {
    for (OpeningScene scene : {PublisherLogo, MakerLogo, Overture, Names, Explosion, Logo, Tagline, FadeOut}) {
        SCOPED_TRACE(int(scene));
        begin(false);
        run_to(scene);
        if (scene == Overture) clock_sleep_ms(2900);  // it would end during the fade
        key_down = true;
        frame();
        const OpeningScene pressed_in = credits_opening.scene;
        sounds.clear();

        int frames = 0;
        for (double before = 1; !left() && frames < 100; frames++) {
            key_down = frames % 8 == 7;  // further presses change nothing
            frame();
            const bool scene_is_black = scene == FadeOut && !credits_stage.fade.active;
            EXPECT_TRUE(scene_is_black || transparency() <= before) << frames;
            before = transparency();
        }
        key_down = false;
        EXPECT_EQ(frames, 64);
        EXPECT_EQ(std::ranges::count(screen.picture().pixels, 0), 320 * 240);
        EXPECT_EQ(credits_opening.scene, pressed_in);
        EXPECT_EQ(sounds, std::vector<SoundRequest>{{SOUND_MUSIC_STOP}});
        frame();
        credits_end(screen.ctx);
        EXPECT_EQ(std::tuple(app_current_mode, app_next_mode), std::tuple(MAIN_MODE_OPENING_CREDITS, MAIN_MODE_TITLE));
        EXPECT_FALSE(movie_is_open());
    }
}

TEST_P(Sequence, TheOpeningKeepsItsTimesAndGoesRound) {
    begin(false);
    const auto seconds_of = [&](OpeningScene scene, OpeningScene next) {
        run_to(scene);
        const Ticks start = clock_ticks();
        run_to(next);
        return double(clock_ticks() - start) / TICKS_PER_SECOND;
    };
    EXPECT_NEAR(seconds_of(Overture, Names), 3, 0.05);
    const double explosion = seconds_of(Explosion, Logo);
    EXPECT_NEAR(explosion, GetParam() == Movies::Missing ? 2 : GetParam() == Movies::Play ? 0.65 : 0.3, 0.1);
    EXPECT_NEAR(seconds_of(Logo, Tagline), 3, 0.05);
    EXPECT_NEAR(seconds_of(Tagline, FadeOut), 16.5, 0.55);
    run_to(Names);
    EXPECT_EQ(credits_opening.flight.group, 0);
    for (int i = 0; i < 30; i++) frame();
    EXPECT_NE(screen.picture().at(135, 128), 0);

    const SoundRequest loud = {SOUND_MUSIC_VOLUME, {127}}, play = {SOUND_MUSIC_PLAY, {95}};
    EXPECT_EQ(sounds, (std::vector<SoundRequest>{
                          loud, play, {SOUND_MUSIC_VOLUME_TRANS, {60, 0}}, {SOUND_MUSIC_STOP}, loud, play}));
    if (GetParam() != Movies::Missing) {
        EXPECT_EQ(movies.opened,
                  (std::vector<std::string>{"tessarylogo.avi", "orxlogo.avi", "explode.avi", "orxlogo.avi"}));
    }
    credits_end(screen.ctx);
}

TEST_P(Sequence, WithoutItsListTheEndingGoesStraightToTheClosingPicture) {
    write_file(screen.folder / "bare.lgp", sample::encode_lgp({}));
    begin(true, screen.folder / "bare.lgp");
    EXPECT_EQ(std::tuple(credits_ending.state, screen.ctx.viewport_height), std::tuple(EndingState::Reveal, 240));
    int frames = 0;
    for (; !left() && frames < 200; frames++) {
        key_down = frames % 2;
        frame();
    }
    // 85 frames of strips, 26 of the fade, and the movie
    EXPECT_GT(frames, 85 + 26);
    EXPECT_LT(frames, 130);
    credits_end(screen.ctx);
    EXPECT_EQ(std::tuple(app_current_mode, app_next_mode), std::tuple(MAIN_MODE_ENDING_CREDITS, MAIN_MODE_QUIT));
}

}  // namespace
