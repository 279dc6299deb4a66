// The sound's place in the application: its start and end, and what MAIN asks of it.
#include "sound/sound.h"

#include "app/main_module.h"
#include "platform/audio/output.h"
#include "platform/settings.h"
#include "state/played_game.h"
#include "state/save_vars.h"
#include "tests/road/road.h"

namespace {

TEST(Sound, TheSwirlIsHeardAndNothingStaysLoaded) {
    static int loudest = 0;
    Road road;
    road.log("sound initialized\n").log("MIDI INITIALIZED\n").to_title().frames(2).then([] {
        snd_command(SOUND_MUSIC_STOP);
        audio_output_listen([](std::span<const PcmFrame> frames) {
            for (PcmFrame frame : frames) loudest = std::max<int>(loudest, frame.left);
        });
        save_var_set(VAR_SWIRL_FLAGS, 0x10);
        app_swirl_sound(SWIRL_EFFECT);
    });
    road.frames(10).check([] { return loudest < 3000; }).then([] {
        save_var_set(VAR_SWIRL_FLAGS, 0);
        app_swirl_sound(SWIRL_EFFECT);
    });
    road.frames(10).check([] { return loudest > 3000; });
    EXPECT_FALSE(contains(road.play().log, "SOUND NOT UNLOADED"));
}

TEST(Sound, ABattleFromTheFieldStartsItsMusicUnlessAScriptKeepsTheOld) {
    Road road;
    road.to_title().frames(2).then([] {
        std::vector<SoundRequest> requests;
        snd_command_listen([&](const SoundRequest& request) { requests.push_back(request); });
        for (auto [music, keep] : {std::pair{7, false}, {8, true}, {0, false}}) {
            played_game.battle_music = music;
            played_game.keep_music = keep;
            app_current_mode = MAIN_MODE_FIELD;
            app_next_mode = MAIN_MODE_SWIRL;
            app_main_frame(*eng_context_get());
        }
        snd_command_listen(nullptr);
        EXPECT_EQ(requests, (std::vector<SoundRequest>{{SOUND_MUSIC_PLAY_ALT, {7}}}));
        eng_request_quit(*eng_context_get());
    });
    road.ends().play();
}

TEST(Sound, MissingEffectFilesEndTheProgramUnlessTheSoundIsOff) {
    Road road;
    road.remove("data/sound/audio.dat");
    EXPECT_TRUE(contains(road.ends().play(1).errors, "audio.dat"));

    settings_set_text(KEY_PRODUCT, "Sound", "OFF");
    road.to_title().play();
}

}  // namespace
