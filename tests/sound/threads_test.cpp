// On the real clock, with the output's, the timers' and the preload thread. ./check runs it under the thread sanitizer.
#include "tests/sound/sound_fixture.h"

namespace {

TEST(SoundThreads, StartStopAndClose200Times) {
    TempFolder folder;
    settings_use_file(folder / "settings.ini");
    sample::Sound long_effect{.samples = Samples(270'000, 1)};
    sample::EffectBank bank = sample::encode_effect_bank({{10, ramp(400, {{100, 400}})},
                                                          {11, long_effect},
                                                          {12, ramp(2000)},
                                                          {13, steady(1)},
                                                          {14, steady(2)},
                                                          {15, ramp(4000)}});
    write_file(folder / "audio.fmt", bank.index);
    write_file(folder / "audio.dat", bank.data);
    write_file(folder / "music.idx", std::string(14, '\n') + "song\n");
    write_file(folder / "song.wav", sample::encode_wave(steady(3)));

    for (int round = 0; round < 200; round++) {
        setenv("SDL_AUDIODRIVER", round % 2 ? "dummy" : "missing", 1);
        ASSERT_TRUE(snd_init(folder.path(), folder.path()));
        snd_preload_lists(std::array{PreloadList{12, 13}, PreloadList{14}});
        snd_play_effect(12);
        snd_channel_play(64, 10, 2);
        snd_play_effects(64, 11);
        snd_command(SOUND_MUSIC_CROSSFADE, 15, 2);
        ASSERT_TRUE(snd_wave_music_is_playing());
        snd_all_volume_trans(round % 3 * 50, 1);

        // Most rounds end around the hand-over to the loop, some around the streams' refill.
        for (int ms = round % 6 + (round % 20 < 2 ? 78 : 0); ms > 0; ms--) {
            clock_sleep_ms(1);
            snd_update();
        }
        snd_command(SOUND_PAUSE_ALL);
        snd_command(SOUND_RESUME_ALL);
        snd_play_preloaded(64, 1);
        if (round % 4 == 0) snd_command(SOUND_EFFECTS_STOP);
        snd_preload_lists(std::vector<PreloadList>{{15}});  // still loading at the shut-down
        snd_shutdown();
        ASSERT_FALSE(snd_wave_music_is_playing());
    }
}

}  // namespace
