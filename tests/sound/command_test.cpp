#include <set>

#include "engine/config.h"
#include "sample/formats/lgp.h"
#include "sound/channels.h"
#include "sound/midi.h"
#include "tests/sound/sound_fixture.h"

namespace {

// What differs from a fresh channel, as "2:effect=10 2:pan=30", or "2:pan>30@-34" for a transition and its rate.
std::string channel_changes() {
    std::string text;
    for (int number = 1; number <= SOUND_CHANNELS; number++) {
        const SoundChannel& channel = *snd_channel(number);
        auto describe = [&](const char* name, const Transition& value, int fresh) {
            if (value.current != fresh) text += eng_format("%d:%s=%d ", number, name, value.current);
            if (value.target != value.current)
                text += eng_format("%d:%s>%d@%d ", number, name, value.target, value.rate);
        };
        describe("effect", {channel.effect}, 0);
        describe("volume", channel.volume, 127);
        describe("pan", channel.pan, 64);
        describe("pitch", channel.pitch, 0);
    }
    return text;
}

std::string on_channels(int first, int last, const std::string& change) {
    std::string text;
    for (int number = first; number <= last; number++) text += eng_format("%d:%s ", number, change.c_str());
    return text;
}

struct Row {
    SoundRequest request;
    bool result;
    std::string changes;
    std::vector<std::string> logged = {};  // in this order
};

std::vector<Row> all_commands() {
    std::vector<Row> rows = {
        {{0x15}, false, "", {"!!!!SADNESS!!!!  ACCESS::SOUND_SIDE_SWITCH"}},
        {{0x30, {12}}, true, "5:effect=12 "},
        {{0x98}, true, "", {"resume_sound ()\n", "MIDI resume\n"}},
        {{0x99}, true, "", {"pause_sound\n", "MIDI pause\n"}},
        {{0x9A}, true, "", {"MIDI resume\n"}},
        {{0x9B}, true, "", {"MIDI pause\n"}},
        {{0x9C}, true, "", {"resume_sound ()\n"}},
        {{0x9D}, true, "", {"pause_sound\n"}},
        {{0xA0, {200}}, true, "", {"SET VOLUME 1: 127\n"}},
        {{0xA4, {0, 9}}, true, "1:volume=9 "},
        {{0xA8, {128}}, true, ""},
        {{0xB8, {50}}, true, on_channels(1, 5, "volume=50")},
        {{0xB9, {300, 27}}, true, on_channels(1, 5, "volume>27@-20")},
        {{0xBA, {3}}, true, on_channels(1, 5, "pan=3")},
        {{0xBB, {1020, 65}}, true, on_channels(1, 5, "pan>65@1")},
        {{0xBC, {0x80}}, true, on_channels(1, 5, "pitch=-128")},
        {{0xBD, {30, 10}}, true, on_channels(1, 5, "pitch>10@20")},
        {{0xC0, {0x140}}, true, "", {"set music volume: 64\n", "MIDI set volume: 320\n"}},
        {{0xC1, {300, 5}}, true, "", {"music volume trans: 127->5, step=300\n", "volume trans: 127->5; step=300\n"}},
        {{0xC2, {300, 0x105, 9}},
         false,
         "",
         {"fade music volume: 5->9, step=300\n", "MIDI fade volume: 5->9, step=300\n"}},
        {{0xD0, {5}}, false, "", {"MIDI set tempo - "}},
        {{0xD1, {5, 6}}, false, "", {"MIDI set tempo trans"}},
        {{0xD2, {5, 6, 7}}, false, "", {"MIDI fade tempo"}},
        {{0xF0}, true, "", {"MIDI stop"}},
        {{0xF1}, true, "", {"stop_sound\n"}},
    };
    for (uint16_t play : {0x10, 0x14}) {
        rows.push_back({{play, {7}}, true, "", {"MIDI play: 7\n"}});
        rows.push_back({{play, {15}}, true, "", {"MIDI stop", "song15.wav"}});
        rows.push_back({{play, {0}}, false, "", {"MIDI stop"}});
        rows.push_back({{play, {99}}, false, ""});
    }
    for (uint16_t fade : {0x18, 0x19}) {
        rows.push_back({{fade, {7, 90}}, true, "", {"cross play music: 0\n", "MIDI cross fade: 7, time: 90\n"}});
        rows.push_back({{fade, {65, 90}}, true, "", {"MIDI cross fade: 0, time: 90\n", "cross play music: 65\n"}});
        rows.push_back({{fade, {0, 90}}, false, "", {"MIDI stop"}});
        rows.push_back({{fade, {-1, 90}}, false, ""});
    }
    std::string played;
    for (int n = 1; n <= 4; n++) {
        auto op = [n](int first) { return static_cast<uint16_t>(first + n - 1); };
        played += eng_format("%d:effect=%d %d:pan=9 ", n, 9 + n, n);
        rows.push_back({{op(0x20), {9, 10, 11, 12, 13}}, true, played});
        rows.push_back({{op(0x24), {0x109, 10, 11, 12, 13}}, true, played});
        rows.push_back({{op(0x28), {64, 11}}, true, on_channels(n, n, "effect=11")});
        rows.push_back({{op(0xA0), {0x132}}, true, on_channels(n, n, "volume=50")});
        rows.push_back({{op(0xA4), {60, 64}}, true, on_channels(n, n, "volume>64@-63"), {": 64, step=60\n"}});
        rows.push_back({{op(0xA8), {127}}, true, on_channels(n, n, "pan=127")});
        rows.push_back({{op(0xAC), {120, 0}}, true, on_channels(n, n, "pan>0@-32")});
        rows.push_back({{op(0xB0), {0xFF}}, true, on_channels(n, n, "pitch=-1")});
        rows.push_back({{op(0xB4), {60, 0xF0}}, true, on_channels(n, n, "pitch>-16@-16")});
    }
    return rows;
}

class Commands : public SoundTest {
protected:
    Commands() { write_file(folder / "midi.lgp", sample::encode_lgp({{"none.mid", {0}}})); }
    ~Commands() override { midi_shutdown(); }

    void restart() {
        start({{10, steady(1)}, {11, steady(1)}, {12, steady(1)}, {13, steady(1)}});
        ASSERT_TRUE(midi_init(folder.path()));
        midi_stop();
        log.take();
    }
};

bool send(const SoundRequest& request) {
    auto [a1, a2, a3, a4, a5] = request.args;
    return snd_command(request.op, a1, a2, a3, a4, a5);
}

TEST_F(Commands, EachDoesItsWork) {
    for (const Row& row : all_commands()) {
        SCOPED_TRACE(eng_format("command 0x%X with %d", row.request.op, row.request.args[0]));
        restart();
        EXPECT_EQ(send(row.request), row.result);
        EXPECT_EQ(channel_changes(), row.changes);
        std::string text = log.take();
        size_t at = 0;
        for (const std::string& line : row.logged) EXPECT_NE(at = text.find(line, at), text.npos) << line << text;
        EXPECT_TRUE(text.empty() || row.result || !row.logged.empty()) << text;
    }
}

TEST_F(Commands, AllOtherNumbersAreIgnored) {
    std::set<int> known;
    for (const Row& row : all_commands()) known.insert(row.request.op);
    restart();
    for (int op = 0; op <= UINT16_MAX; op++) ASSERT_TRUE(known.contains(op) || !snd_command(op, 10, 10, 10)) << op;
    EXPECT_EQ(channel_changes() + log.text(), "");
}

TEST_F(Commands, WithoutAStartTheyReachOnlyTheListeners) {
    std::vector<SoundRequest> requests;
    std::vector<int> effects;
    snd_command_listen([&](const SoundRequest& request) { requests.push_back(request); });
    snd_effect_listen([&](int effect) { effects.push_back(effect); });

    snd_command(SOUND_EFFECT_PLAY_2, 64, 10, 11);
    snd_play_effect(3);
    EXPECT_FALSE(snd_effect_play_direct(43, 64, 127, 0));
    snd_preload_lists(std::vector<PreloadList>{{20, 21}});
    snd_play_preloaded(64, 0);
    EXPECT_EQ(requests, (std::vector<SoundRequest>{{0x21, {64, 10, 11}}}));
    EXPECT_EQ(effects, (std::vector{10, 11, 3, 43, 20, 21}));

    for (const Row& row : all_commands()) send(row.request);
    EXPECT_TRUE(listen(100).empty());
    snd_command_listen(nullptr);
    snd_effect_listen(nullptr);
}

TEST_F(Commands, TheSettingTurnsFourMoreSongsIntoWaves) {
    auto waves = [this](const char* option) {
        settings_set_text(KEY_PRODUCT, "wave_music", option);
        start();
        std::vector<int> found;
        for (int music = 0; music <= 99; music++) {
            if (!snd_music_is_midi(music)) found.push_back(music);
        }
        return found;
    };
    EXPECT_EQ(waves("ENABLED"), (std::vector{1, 2, 7, 15, 65, 81, 88, 97}));
    EXPECT_EQ(waves("enabled"), (std::vector{15, 65, 88, 97}));
}

}  // namespace
