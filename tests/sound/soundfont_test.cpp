#include "sound/soundfont.h"

#include "platform/audio/soundfont_manager.h"
#include "sample/content/sound/songs.h"
#include "tests/sound/midi_fixture.h"

namespace {

constexpr uint32_t MEGABYTE = 1 << 20;

using Banks = std::map<uint16_t, std::string>;

struct Card {
    uint32_t memory = 0;
    uint32_t flags = 0;
    bool opens = true;
    Banks banks;
    uint16_t mode = 3;
    bool is_open = false;
};

struct SoundFont : MidiFixture {
    std::vector<Card> cards;
    std::string refused_file = "none";

    SoundFontManager manager = {
        .device_count = [&](uint16_t& count) { return count = cards.size(), 0; },
        .device_caps =
            [&](uint16_t card, SfmanCaps& caps) {
                return caps = {cards[card].flags, midi_devices()[1].name}, 0;
            },
        .open = [&](uint16_t card) { return (cards[card].is_open = cards[card].opens) ? 0 : 202; },
        .close = [&](uint16_t card) { return cards[card].is_open = false, 0; },
        .bank_in_use = [&](uint16_t card, uint16_t& bank) { return cards[card].banks.contains(bank) ? 0 : -1; },
        .memory = [&](uint16_t card, uint32_t& total, uint32_t&) { return total = cards[card].memory, 0; },
        .get_mode = [&](uint16_t card, uint16_t& mode) { return mode = cards[card].mode, 0; },
        .set_mode = [&](uint16_t card, uint16_t mode) { return cards[card].mode = mode, 0; },
        .load_bank =
            [&](uint16_t card, uint16_t bank, const std::string& path) {
                if (path.ends_with(refused_file)) return 107;
                cards[card].banks[bank] = path;
                cards[card].mode = 9;
                return 0;
            },
        .bank_file = [&](uint16_t card, uint16_t bank, std::string& path) { return path = cards[card].banks[bank], 0; },
        .clear_bank = [&](uint16_t card, uint16_t bank) { return cards[card].banks.erase(bank), 0; },
    };

    SoundFont() {
        soundfont_manager = &manager;
        settings_set_number(KEY_MIDI, "MIDI_DeviceID", 1);
        settings_set_text(KEY_MIDI, "MIDI_data", "SOUNDFONT_MIDI");
        sample::Game game;
        sample::add_songs(game);
        write_file(folder / "awe.lgp", sample::encode_lgp(game.archives["data/midi/awe.lgp"]));
    }
    ~SoundFont() override { midi_shutdown(); }

    Banks game_bank(const std::string& file) {
        return file.empty() ? Banks{} : Banks{{1, folder.path().string() + "\\sf2\\" + file}};
    }
};

TEST_F(SoundFont, TheBankSuitsMemoryAndSong) {
    const struct {
        uint32_t memory;
        const char *bank, *bank_of_81, *song_81;
    } cases[] = {
        {8 * MEGABYTE, "vmr.sf2", "choir.sf2", "CHOIR_AWE.mid"},
        {2 * MEGABYTE, "vmrm.sf2", "choir.sf2", "CHOIR_AWE.mid"},
        {MEGABYTE, "vmrs.sf2", "vmrs.sf2", "CHOIR.mid"},
        {MEGABYTE / 4, "", "", "CHOIR.mid"},
    };
    for (const auto& test : cases) {
        cards = {{.memory = test.memory}};
        ASSERT_TRUE(midi_init(folder.path()));
        EXPECT_EQ(cards[0].banks, game_bank(test.bank));
        log.take();
        midi_play(81);
        EXPECT_EQ(cards[0].banks, game_bank(test.bank_of_81));
        EXPECT_TRUE(log.has(eng_format("reading midi file: %s\n", test.song_81)));
        EXPECT_TRUE(midi_is_playing());
        midi_play(5);
        EXPECT_EQ(cards[0].banks, game_bank(test.bank));
        midi_shutdown();
    }
}

TEST_F(SoundFont, WithoutItsBankTheSongPlaysFromItsOrdinaryFile) {
    cards = {{.memory = 8 * MEGABYTE}};
    refused_file = "choir.sf2";
    ASSERT_TRUE(midi_init(folder.path()));
    EXPECT_TRUE(log.has("total sound memory: 8 MB (8388608 bytes)\n"));
    midi_play(81);
    EXPECT_TRUE(log.has("File not found"));
    EXPECT_TRUE(log.has("reading midi file: CHOIR.mid\n"));
}

TEST_F(SoundFont, TheBankHasTheNameThatMusicIdxGivesTheSong) {
    write_file(folder / "music.idx", std::string(80, '\n') + "Odd");
    write_file(folder / "awe.lgp", sample::encode_lgp({{"odd_awe.mid", endless_song(60)}}));
    cards = {{.memory = 8 * MEGABYTE}};
    ASSERT_TRUE(midi_init(folder.path()));
    midi_play(81);
    EXPECT_EQ(cards[0].banks, game_bank("odd.sf2"));
    EXPECT_TRUE(midi_is_playing());
}

TEST_F(SoundFont, TheCardIsLeftAsItWasFound) {
    const Banks users = {{1, "mine.sf2"}, {127, "drums.sf2"}};
    for (uint32_t memory : {4 * MEGABYTE, 0u}) {
        cards = {{.memory = memory, .banks = users}};
        ASSERT_TRUE(midi_init(folder.path()));
        EXPECT_EQ(cards[0].banks, memory ? game_bank("vmr.sf2") : users);
        midi_shutdown();
        EXPECT_EQ(cards[0].banks, users);
        EXPECT_FALSE(cards[0].is_open);
    }

    cards = {{.memory = 4 * MEGABYTE}};
    ASSERT_TRUE(midi_init(folder.path()));
    midi_shutdown();
    EXPECT_EQ(cards[0].mode, 3);
}

TEST_F(SoundFont, ChoosesTheBestDevice) {
    const struct {
        int midi_device;
        std::vector<Card> cards;
        uint32_t memory;
    } cases[] = {
        {MIDI_MAPPER, {{4 * MEGABYTE}, {8 * MEGABYTE}}, 8 * MEGABYTE},
        {MIDI_MAPPER, {{31 * MEGABYTE}, {MEGABYTE, SFMAN_USES_MAIN_MEMORY}}, MEGABYTE},
        {MIDI_MAPPER, {{8 * MEGABYTE, SFMAN_TAKES_NO_BANKS}, {MEGABYTE}}, MEGABYTE},
        {MIDI_MAPPER, {{8 * MEGABYTE, SFMAN_USES_MAIN_MEMORY, false}, {MEGABYTE}}, MEGABYTE},
        {MIDI_MAPPER, {}, 0},
        {1, {{8 * MEGABYTE}, {MEGABYTE}}, MEGABYTE},
        {0, {{8 * MEGABYTE}}, 0},
    };
    for (const auto& test : cases) {
        cards = test.cards;
        EXPECT_EQ(sfont_open(test.midi_device), test.memory) << &test - cases;
        sfont_close();
        EXPECT_TRUE(std::ranges::none_of(cards, &Card::is_open));
    }
    soundfont_manager = nullptr;
    EXPECT_EQ(sfont_open(1), 0u);
    EXPECT_FALSE(sfont_load_bank("any.sf2"));
}

TEST(SoundFontErrors, HaveTexts) {
    const std::pair<int, const char*> cases[] = {
        {5, "Success"},
        {-99, "Success"},
        {116, "Synthesizer does not support static memory"},
        {117, "Unknown Invalid Error (117)"},
        {300, "Unknown Misc Error (300)"},
        {405, "Unknown (405)"},
        {-100, "Unknown Misc Error (4294967196)"},
    };
    for (auto [code, text] : cases) EXPECT_EQ(sfman_error_text(code), text);
}

}  // namespace
