#include "engine/config.h"
#include "tests/sound/sound_fixture.h"

namespace {

using Channels = SoundTest;

const sample::Sound INTRO_AND_LOOP = ramp(7000, sample::SoundLoop{4500, 6000}, 2);
const sample::Sound LONG_EFFECT = ramp(50'000);  // 175,000 bytes

TEST_F(Channels, AnEffectStartsAtOnceAndRestartsUnlessItLoops) {
    sample::Sound once = ramp(3000), whole_loop = ramp(3000, sample::SoundLoop{0, 2000});
    start({{10, once}, {11, whole_loop}});
    snd_channel_play(64, 10, 2);
    EXPECT_TRUE(is_sound(listen(20), once));
    snd_channel_play(64, 10, 2);
    EXPECT_TRUE(is_sound(listen(100), once));

    snd_channel_play(64, 11, 2);
    Samples heard = listen(60);
    snd_channel_play(64, 11, 2);
    EXPECT_TRUE(is_sound(heard + listen(100), whole_loop));
    snd_channel_play(64, 0, 2);
    EXPECT_TRUE(is_silence(listen(20)));
}

TEST_F(Channels, AnIntroRunsIntoItsLoopWithoutASeamWhereverItIsPaused) {
    start({{10, INTRO_AND_LOOP}});
    for (int pause_at : {0, 40, 100, 200}) {
        snd_channel_play(64, 10, 1);
        Samples heard = listen(pause_at);
        snd_effects_pause();
        EXPECT_TRUE(is_silence(listen(300)));
        snd_effects_resume();
        EXPECT_TRUE(is_sound(heard + listen(400), INTRO_AND_LOOP)) << pause_at;
        snd_effects_stop();
        EXPECT_TRUE(is_silence(listen(200)));
    }
}

TEST_F(Channels, AnIntroIsNotCutByAnEarlierTimerAndFollowsThePitch) {
    start({{10, INTRO_AND_LOOP}, {11, INTRO_AND_LOOP}});
    snd_channel_play(64, 10, 1);
    listen(80);
    snd_channel_play(64, 11, 1);
    EXPECT_TRUE(is_sound(listen(300), INTRO_AND_LOOP));

    sample::Sound doubled = ramp(3000, sample::SoundLoop{2250, 3000});
    for (int16_t& level : doubled.samples) level = level * 2 - 1;
    snd_channel_pitch(127, 1);
    snd_channel_play(64, 10, 1);
    EXPECT_TRUE(is_sound(listen(300), doubled));
}

TEST_F(Channels, ALoopHasThePanAndPitchOfItsIntroAndFollowsThem) {
    start({{10, INTRO_AND_LOOP}});
    snd_channel_play(127, 10, 1);
    snd_channel_pitch(-128, 1);
    EXPECT_TRUE(is_silence(listen(240)));  // on the left
    EXPECT_GT(last_frame.right, 4500) << "the loop has begun";

    snd_channel_pan(0, 1);
    Samples heard = listen(20);
    EXPECT_EQ(heard.back() - heard[heard.size() - 101], 50);
    EXPECT_EQ(last_frame.right, 0);
}

TEST_F(Channels, FromTheTableAnEffectLoopsWithItsIntro) {
    start({{10, INTRO_AND_LOOP}});
    snd_play_effect(10);
    EXPECT_TRUE(is_sound(listen(400), ramp(6000, sample::SoundLoop{0, 6000})));
}

TEST_F(Channels, FadingInKeepsTheLoopAndFadingOutEndsIt) {
    start({{10, INTRO_AND_LOOP}});
    snd_channel_volume(0, 1);
    snd_channel_play(64, 10, 1);
    snd_channel_volume_trans(127, 1, 12);
    EXPECT_GT(level_after(500), 4500);

    for (int heard_ms : {0, 200}) {  // in the intro, and in the loop
        snd_effects_stop();
        snd_channel_play(64, 10, 1);
        listen(heard_ms);
        snd_channel_volume_trans(0, 1, 2);
        listen(60);
        snd_channel_volume(127, 1);
        EXPECT_TRUE(is_silence(listen(300))) << heard_ms;
        snd_effects_pause();
        snd_effects_resume();
        EXPECT_TRUE(is_silence(listen(300))) << heard_ms;
    }
}

TEST_F(Channels, AFadeFollowsTheCurveByMeasuredTime) {
    start({{10, steady(10000)}});
    snd_channel_play(64, 10, 3);
    snd_channel_volume_trans(27, 3, 60);  // two units in each frame of 20 ms
    EXPECT_EQ(level_after(20), 10000) << "the first update only starts it";
    EXPECT_EQ(level_after(20), 9874);   // 125: -0.11 dB
    EXPECT_EQ(level_after(480), 5458);  // 77: -5.26 dB
    EXPECT_EQ(level_after(1000), 194);  // 27: -34.25 dB

    snd_channel_volume_trans(29, 3, 600);
    EXPECT_EQ(level_after(2100), 266) << "even the slowest moves a unit a second";
    snd_channel_volume_trans(30, 3, 600);
    listen(900);
    snd_channel_volume_trans(127, 3, 60);
    EXPECT_LT(level_after(40), 400) << "a slow one hands no time on to the next";

    snd_set_effects_master(50);
    snd_channel_volume(127, 3);
    EXPECT_EQ(level_after(20), 3589);  // 63: -8.90 dB
    snd_set_effects_master(250);
    EXPECT_EQ(snd_get_effects_master(), 100);
}

TEST_F(Channels, PanGlidesAndTheSettingSwapsTheSides) {
    start({{10, steady(10000)}});
    snd_channel_play(32, 10, 1);
    listen(20);
    EXPECT_EQ(last_frame, (PcmFrame{10000, 3548}));
    snd_channel_pan_trans(127, 1, 6);
    listen(200);
    EXPECT_EQ(last_frame, (PcmFrame{0, 10000}));

    settings_set_number(KEY_SOUND, "Options", 1);
    start({{10, steady(10000)}});
    snd_channel_play(32, 10, 1);
    listen(20);
    EXPECT_EQ(last_frame, (PcmFrame{3548, 10000}));
}

TEST_F(Channels, PitchGlidesDownToHalfTheRate) {
    start({{10, ramp(30000)}});
    snd_channel_play(64, 10, 1);
    snd_channel_pitch_trans(-128, 1, 6);
    Samples heard = listen(200);
    EXPECT_EQ(heard.back() - heard[heard.size() - 101], 50);
}

TEST_F(Channels, ALongEffectIsStreamedToItsLastSampleAndKeepsOthersFromLoading) {
    start({{10, LONG_EFFECT}, {11, steady(5)}});
    snd_play_effects(64, 10);
    Samples heard = listen(300);
    snd_channel_play(64, 11, 2);
    snd_effects_pause();
    EXPECT_TRUE(is_silence(listen(700)));
    snd_effects_resume();
    EXPECT_TRUE(is_sound(heard + listen(1000), LONG_EFFECT));

    snd_channel_play(64, 11, 2);
    EXPECT_EQ(level_after(20), 5);
}

TEST_F(Channels, ALongEffectSoundsOnceFromTheTableAndTogetherWithOthers) {
    start({{10, LONG_EFFECT}, {11, steady(5)}});
    snd_effect_load(10);
    snd_channel_play(64, 10, 3);
    EXPECT_TRUE(is_sound(listen(100), LONG_EFFECT));
    snd_effect_unload(10);
    snd_channel_play(64, 10, 3);
    EXPECT_TRUE(is_sound(listen(100), LONG_EFFECT)) << "streamed, and no longer from the channel's buffer";

    snd_play_effects(64, 10, 11);
    EXPECT_EQ(listen(20).front(), LONG_EFFECT.samples.front() + 5);
}

TEST_F(Channels, TheStreamFollowsChannelOneAndEndsWithAnyChannel) {
    start({{10, LONG_EFFECT}, {750, LONG_EFFECT}});
    snd_channel_play(64, 10, 3);
    snd_channel_pan(0, 3);
    listen(20);
    EXPECT_NE(last_frame.right, 0);
    snd_channel_pan(0, 1);
    EXPECT_NE(level_after(20), 0);
    EXPECT_EQ(last_frame.right, 0);
    snd_channel_play(64, 0, 4);
    snd_play_effects(64, 750);
    EXPECT_TRUE(is_silence(listen(100)));
}

TEST_F(Channels, LoopsAreKeptAcrossABattleUnlessTheyWereFadingOut) {
    start({{10, steady(10000)}, {11, steady(20)}, {12, steady(300, false)}});
    snd_play_effects(64, 10, 11, 12);
    ASSERT_EQ(level_after(10), 10320);
    snd_channel_volume(63, 1);
    snd_channel_pan(0, 1);
    snd_channel_volume_trans(0, 2, 600);
    snd_channel_play(64, 11, 4);  // not heard yet
    snd_channels_save_loops();
    snd_effects_stop();
    snd_channels_restore_loops();
    listen(10);
    EXPECT_EQ(last_frame, (PcmFrame{3609, 20}));

    snd_channels_forget_loops();
    snd_channels_restore_loops();
    EXPECT_EQ(level_after(10), 0);
}

TEST_F(Channels, ADirectEffectHasItsOwnSettingsAndAnUnsignedPitch) {
    sample::Sound half_rate = ramp(30000);
    half_rate.rate = MIXER_RATE / 2;
    start({{10, half_rate}, {11, steady(10000)}});
    EXPECT_TRUE(snd_effect_play_direct(10, 64, 127, 254));
    EXPECT_EQ(listen(20)[100], 151) << "three times its rate";
    snd_effect_stop(10);
    snd_effect_resume(10);

    snd_effect_play_direct(11, 0, 63, 0);
    listen(20);
    EXPECT_EQ(last_frame, (PcmFrame{3589, 0}));
    snd_effect_pause(11);
    EXPECT_TRUE(is_silence(listen(20)));
    snd_effect_volume(11, 200);
    snd_effect_resume(11);
    snd_effects_stop();
    EXPECT_EQ(level_after(100), 10000) << "only a preloaded list stops with the channels";
}

}  // namespace
