#include "sound/wave_music.h"

#include "tests/sound/sound_fixture.h"

namespace {

constexpr size_t DATA_CHUNK = 82;  // where it begins in the sample's wave files
constexpr int LEVEL = 10000;
constexpr int LEVEL_AT_15 = 17;  // -55.23 dB

class WaveMusic : public SoundTest {
protected:
    // Song 1 is a steady level, song 5 the same below zero.
    WaveMusic() {
        start();
        put_song(1, steady(LEVEL));
        put_song(5, steady(-LEVEL));
        put_song(15, steady(99));
    }
};

TEST_F(WaveMusic, ASongHasNoGapOrJumpAtItsLoopOrAPause) {
    const sample::Sound songs[] = {ramp(60'000, {{12'345, 50'001}}, 2), ramp(300, {{7, 300}}), ramp(40'000), ramp(100)};
    for (const sample::Sound& song : songs) {
        put_song(15, song);
        snd_command(SOUND_MUSIC_PLAY, 15);
        Samples heard = listen(500);
        snd_command(SOUND_MUSIC_PAUSE);
        EXPECT_TRUE(is_silence(listen(1000)));
        snd_command(SOUND_MUSIC_RESUME);
        EXPECT_TRUE(is_sound(heard + listen(2500), song));
        EXPECT_EQ(snd_wave_music_is_playing(), song.loop.has_value());
        snd_command(SOUND_MUSIC_STOP);
    }
}

TEST_F(WaveMusic, ASongsTailSurvivesACursorThatHardlyMoves) {
    sample::Sound slow = steady(LEVEL, false);
    slow.samples.resize(200);
    slow.rate = 100;
    put_song(15, slow);
    snd_wave_music_play(15);
    // Paused but for a moment around each refill, so that the cursor often stands where it stood.
    for (int refill = 0; refill < 20; refill++) {
        snd_wave_music_pause();
        clock_sleep_ms(refill == 0 ? 78 : 76);
        snd_wave_music_resume();
        clock_sleep_ms(4);
    }
    EXPECT_EQ(level_after(1500), LEVEL);
}

TEST_F(WaveMusic, SongsOneAndTwoAreOnePiece) {
    snd_wave_music_play(1);
    snd_wave_music_play(2);
    EXPECT_EQ(level_after(20), LEVEL);
    EXPECT_FALSE(log.has("already playing"));
    snd_wave_music_play(1);
    EXPECT_TRUE(log.has("song is already playing...\n"));

    snd_music_volume(30);
    snd_wave_music_crossfade(2, 30);
    EXPECT_EQ(level_after(700), LEVEL);
    snd_wave_music_crossfade(0, 30);
    snd_wave_music_crossfade(1, 30);
    EXPECT_EQ(level_after(700), LEVEL) << "the fade-out is called off";
    clock_sleep_ms(2000);  // a room is loaded
    snd_wave_music_crossfade(0, 30);
    EXPECT_EQ(level_after(20), LEVEL) << "the next fade begins from rest";
}

TEST_F(WaveMusic, ACrossFadeRisesFromSilenceOrDipsBetweenSongs) {
    snd_wave_music_crossfade(1, 30);
    Samples rise = listen(600);
    EXPECT_EQ(rise.front(), 0);
    EXPECT_EQ(rise.back(), LEVEL);

    snd_wave_music_crossfade(5, 60);
    Samples heard = listen(1300);
    auto change = std::ranges::find_if(heard, [](int level) { return level < 0; });
    ASSERT_NE(change, heard.end());
    EXPECT_NEAR((change - heard.begin()) * 1000 / MIXER_RATE, 530, 40);
    EXPECT_EQ(*change, -LEVEL_AT_15);
    EXPECT_TRUE(std::ranges::is_sorted(heard, std::greater()));
    EXPECT_EQ(heard.back(), -LEVEL);
}

TEST_F(WaveMusic, ACrossFadeEndsAlsoWhenThereIsNothingToFade) {
    struct Case {
        int volume, music, steps, level;
    };
    for (Case c : {Case{127, 5, 0, -LEVEL},
                   {127, 5, 1, -LEVEL},
                   {15, 5, 30, -LEVEL},
                   {0, 0, 30, 0},
                   {127, 0, 0, 0},
                   {127, 0, 30, 0},
                   {1, 0, 600, 0}}) {
        snd_wave_music_play(1);
        snd_music_volume(c.volume);
        snd_wave_music_crossfade(c.music, c.steps);
        EXPECT_EQ(level_after(1100), c.level) << c.volume << " " << c.steps;
        EXPECT_EQ(snd_wave_music_is_playing(), c.music != 0);
        snd_wave_music_play(1);
        EXPECT_EQ(level_after(20), LEVEL) << "the next song starts at full volume";
    }
}

TEST_F(WaveMusic, ACrossFadeThatIsCutShortLeavesTheNextSongItsVolume) {
    for (int music : {0, 5}) {
        for (bool stopped : {true, false}) {
            for (auto [next, level, after_ms] : {std::tuple{1, LEVEL, 300}, {15, 99, 300}, {15, 99, 0}}) {
                snd_wave_music_play(1);
                snd_wave_music_crossfade(music, 60);
                listen(after_ms);
                if (stopped) snd_wave_music_stop();
                snd_wave_music_play(next);
                EXPECT_EQ(level_after(1100), level) << music << stopped << next;
            }
        }
    }
}

TEST_F(WaveMusic, TheMasterScalesTheVolumeAndEndsATransition) {
    snd_wave_music_play(1);
    snd_music_volume_trans(0, 60);
    snd_set_music_master(50);
    snd_music_volume(128);
    EXPECT_EQ(level_after(500), 3589);
    snd_set_music_master(1000);
    EXPECT_EQ(level_after(20), LEVEL);
}

TEST_F(WaveMusic, ChunksBeforeTheSoundArePassedOver) {
    const sample::Sound song = ramp(998, {{100, 900}});  // an odd number of bytes, and the loop's chunk after them
    sample::Bytes wave = sample::encode_wave(song);
    const sample::Bytes list = sample::Writer().text("LIST").u32(5).text("INFO").u8(1).u8(0).bytes;
    wave.insert(wave.begin() + DATA_CHUNK, list.begin(), list.end());
    put_song(15, wave);
    snd_wave_music_play(15);
    EXPECT_TRUE(is_sound(listen(100), song));

    wave.erase(wave.end() - 69);  // nothing fills up the data's odd length
    put_song(15, wave);
    snd_command(SOUND_MUSIC_STOP);
    snd_wave_music_play(15);
    EXPECT_TRUE(is_sound(listen(100), song));
}

TEST_F(WaveMusic, ALoopMayEndAfterItsData) {
    for (auto [end, heard_end] : {std::pair{1300u, 1300u}, {0x80000200, 1000}}) {
        put_song(15, ramp(1000, {{100, end}}));
        snd_wave_music_play(15);
        EXPECT_TRUE(is_sound(listen(200), ramp(1000, {{100, heard_end}}))) << end;
        snd_wave_music_stop();
    }
}

TEST_F(WaveMusic, ADamagedFileIsLoggedAndPlaysOnceOrNotAtAll) {
    const Bytes good = sample::encode_wave(ramp(1000, {{100, 900}}));
    const size_t loop_chunk = good.size() - 68;
    const sample::Sound once = ramp(1000), nothing;
    struct Case {
        size_t offset;
        uint32_t value;
        const char* logged;
        const sample::Sound& heard;
    };
    const Case cases[] = {
        {0, 0, "known form", nothing},
        {20, 0x10001, "plain PCM", nothing},
        {20, 2, "damaged", nothing},          // no channels
        {32, 0, "damaged", nothing},          // no block size
        {36, 0xFFFF, "can't play", nothing},  // extra bytes
        {DATA_CHUNK - 8, 0xFFFFFFFF, "can't play", nothing},
        {DATA_CHUNK, 0, "can't play", nothing},
        {loop_chunk + 4, 48, "without a loop", once},
        {loop_chunk + 52, 900, "loop points outside", once},
    };
    for (const Case& c : cases) {
        Bytes wave = good;
        sample::put_u32(wave, c.offset, c.value);
        put_song(15, wave);
        log.take();
        snd_wave_music_play(15);
        EXPECT_TRUE(is_sound(listen(100), c.heard)) << c.offset;
        EXPECT_TRUE(log.has(c.logged)) << c.offset;
        EXPECT_FALSE(snd_wave_music_is_playing());
    }

    snd_wave_music_play(16);
    EXPECT_TRUE(log.has("no such file"));

    put_song(15, Bytes(good.begin(), good.begin() + DATA_CHUNK + 8 + 100 * 7 + 3));
    snd_wave_music_play(15);
    EXPECT_TRUE(is_sound(listen(100), ramp(200)));
    EXPECT_TRUE(log.has("cut short"));
}

}  // namespace
