#include "sample/content/sound/sound_effects.h"
#include "sample/game.h"
#include "sound/effect_bank.h"
#include "tests/sound/sound_fixture.h"

namespace {

using Bank = SoundTest;

constexpr size_t EMPTY_RECORD = 42;

TEST_F(Bank, StartsOnceAndOnlyWithBothFiles) {
    write_file(folder / "audio.fmt", sample::encode_effect_bank({}).index);
    EXPECT_FALSE(snd_init(folder.path(), ""));
    EXPECT_TRUE(listen(20).empty());

    start({{43, steady(1)}, {10, steady(1)}});
    EXPECT_TRUE(snd_effect_buffer(43));
    EXPECT_TRUE(snd_effect_load(10));
    log.take();
    EXPECT_TRUE(snd_init("", ""));
    snd_shutdown();
    EXPECT_EQ(log.text(), "initializing sound...\n...Again!!!\nSOUND NOT UNLOADED: 10\n");
    EXPECT_FALSE(snd_effect_load(10));
}

TEST_F(Bank, IdsWithoutARecordPlayNothing) {
    start({{750, steady(1)}});
    for (int effect : {-1, 749, 751, 752, 65535}) {
        snd_play_effects(64, effect);
        snd_channel_play(64, effect, 2);
        snd_play_effect(effect);
        EXPECT_FALSE(snd_effect_play_direct(effect, 64, 127, 0));
        snd_effect_unload(effect);
    }
    EXPECT_TRUE(is_silence(listen(20)));
    EXPECT_TRUE(snd_effect_load(750));
}

TEST_F(Bank, ARecordOfAnotherFormatHasNoExtraBytesAndDoesNotLoad) {
    sample::EffectBank bank = sample::encode_effect_bank({{11, steady(7)}});
    sample::put_u32(bank.index, 9 * EMPTY_RECORD, 100);
    sample::put_u16(bank.index, 9 * EMPTY_RECORD + 24, 1);
    sample::put_u16(bank.index, 9 * EMPTY_RECORD + 40, 32);
    start(bank);
    EXPECT_FALSE(snd_effect_load(10));
    snd_play_effect(11);
    EXPECT_EQ(level_after(20), 7);
}

TEST_F(Bank, ADamagedRecordIsLoggedAndPlaysWhatIsThere) {
    auto padded = [](size_t frames, sample::SoundLoop loop) {
        sample::Sound sound = ramp(frames, loop);
        sound.samples.resize(loop.end);
        return sound;
    };
    const sample::Sound nothing;
    struct Case {
        size_t offset;
        uint32_t value;
        const char* logged;
        sample::Sound heard;
    };
    const Case cases[] = {
        {0, 0xFFFFFFFF, "data beyond the end", ramp(1000, {{400, 1000}})},
        {4, 0xFFFFFFF0, "data beyond the end", nothing},
        {16, 5000, "loop start beyond", ramp(1000, {{0, 1000}})},
        {20, 3000, "loop end beyond", padded(1000, {400, 1500})},
        {20, 0xFFFFFFFF, "loop end beyond", ramp(1000, {{400, 1000}})},
        {20, 0, "loop start beyond", nothing},
        {24, 2, "unusable format", nothing},  // no channels
        {28, 0, "unusable format", nothing},  // no rate
        {36, 0, "unusable format", nothing},  // no block size
        {40, 0xFFFF, "ends at effect 10", nothing},
    };
    for (const Case& c : cases) {
        sample::EffectBank bank = sample::encode_effect_bank({{10, ramp(1000, {{400, 1000}})}});
        sample::put_u32(bank.index, 9 * EMPTY_RECORD + c.offset, c.value);
        log.take();
        start(bank);
        snd_channel_play(64, 10, 1);
        EXPECT_TRUE(is_sound(listen(100), c.heard)) << c.offset << " " << c.value;
        EXPECT_TRUE(log.has(c.logged)) << c.offset << " " << c.value;
    }
}

TEST_F(Bank, TheSamplesSoundsAreAllThereAndNeitherFaintNorClipped) {
    sample::Game game;
    sample::add_sounds(game, {});
    for (const auto& [path, bytes] : game.files) write_file(folder / path, bytes);
    for (const auto& [path, target] : game.links) write_file(folder / path, game.files.at(target));
    ASSERT_TRUE(snd_init(folder / "data/sound", folder / "data/music"));

    auto check = [this](int id) {
        int peak = std::ranges::max(listen(2500));
        EXPECT_TRUE(peak > 3000 && peak < 24000) << id << ": " << peak;
    };
    for (int effect : {1, 2, 3, 4, 41, 43, 44, 45, 54, 208, 263, 264, 384, 447, 451, 467, 481, 483}) {
        snd_channel_play(64, effect, 1);
        check(effect);
    }
    for (int music : {15, 65, 88, 97}) {
        snd_command(SOUND_MUSIC_PLAY, music);
        check(music);
    }
    EXPECT_FALSE(log.has("audio.fmt:") || log.has("loop points") || log.has("ERROR")) << log.text();
}

// ---- Preloading

class Preload : public SoundTest {
protected:
    Preload() { start({{10, steady(1)}, {11, steady(20)}, {12, steady(300)}, {13, steady(4000)}}); }

    static std::vector<int> loaded() {
        std::vector<int> effects;
        for (int effect = 10; effect <= 13; effect++) {
            if (snd_effect_buffer(effect)) effects.push_back(effect);
        }
        return effects;
    }
    static void request(const std::vector<PreloadList>& lists) { snd_preload_lists(lists); }
};

TEST_F(Preload, APlayWaitsForItsListAndAListStartingWithZeroEndsTheRun) {
    request({{10}, {11}, {12, 0, 0, 11}, {0, 13}, {13}});
    snd_preload_wait(15);
    EXPECT_EQ(loaded(), std::vector{10});
    snd_play_preloaded(64, 2);
    EXPECT_EQ(level_after(100), 320);
    EXPECT_EQ(loaded(), (std::vector{10, 11, 12}));

    snd_effects_pause();
    EXPECT_EQ(level_after(20), 0);
    snd_effects_resume();
    EXPECT_EQ(level_after(5), 320);
    EXPECT_EQ(level_after(100), 0) << "after a pause they only play out";
}

TEST_F(Preload, UpdatesFinishARunThatNobodyWaitsForAndThenTheNextRequest) {
    request({{10}, {11}});
    request({{12}});
    EXPECT_EQ(loaded(), std::vector{10});
    listen(60);
    EXPECT_EQ(loaded(), (std::vector{10, 11, 12}));
}

TEST_F(Preload, APlayAfterAKeptRequestPlaysTheNewLists) {
    request({{10}, {11}});
    request({{12}, {13}});
    snd_play_preloaded(64, 1);
    EXPECT_EQ(level_after(20), 4000);
    EXPECT_EQ(loaded(), (std::vector{10, 11, 12, 13}));
    snd_effect_unload(13);
    EXPECT_EQ(level_after(20), 0);
}

}  // namespace
