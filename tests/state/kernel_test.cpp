#include "state/kernel.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/config.h"
#include "sample/content/content.h"
#include "sample/content/kernel/kernel.h"
#include "sample/formats/lzss.h"
#include "sample/formats/text.h"
#include "sample/game.h"
#include "state/battle_words.h"
#include "state/modes.h"
#include "state/text.h"
#include "tests/support/files.h"
#include "tests/support/log.h"

namespace {

using sample::encode_kernel_sections;

struct Kernel : testing::Test {
    TempFolder folder;
    LogCapture log;
    sample::Game game;

    void SetUp() override {
        sample::add_kernel(game);
        clock_use_virtual();  // no message boxes
        app_paths.data_path = folder / "";
        for (std::string name : {"window.bin", "kernel.bin", "kernel2.bin"}) put(name, sound(name));
    }
    const Bytes& sound(const std::string& name) { return game.files.at("data/kernel/" + name); }
    void put(const std::string& name, ByteView bytes) { write_file(folder / ("kernel/" + name), bytes); }
};

TEST_F(Kernel, LoadsTheSampleGameIntoItsFields) {
    btl_flags = 1;
    save_record.play_time = 77;
    ASSERT_TRUE(kernel_load());
    EXPECT_EQ(log.text(), "");
    EXPECT_EQ(btl_flags, 0);
    EXPECT_EQ(save_record.play_time, 77u);

    const sample::Kernel made = sample::make_kernel();
    const CharacterRecord& wick = save_record.characters[sample::WICK];
    EXPECT_TRUE(std::ranges::equal(wick.name, sample::encode_text("Wick", 12)));
    EXPECT_EQ(wick.hp, made.new_game.characters[sample::WICK].hp);
    EXPECT_EQ(wick.exp_to_next, made.new_game.characters[sample::WICK].exp_to_next);
    EXPECT_EQ(save_record.items[0], inventory_slot(sample::ITEM_SALVE, 5));
    EXPECT_EQ(save_record.money, made.new_game.money);
    EXPECT_EQ(kernel_command(4).menu_type, 3);
    EXPECT_EQ(kernel_attack(sample::SPELL_RIME).mp_cost, 4);
    EXPECT_EQ(kernel_item(sample::ITEM_DEWDROP).effect.special_flags, 0xFFFE);
    EXPECT_EQ(kernel_weapon(wick.weapon).character_mask, 1 << sample::WICK);
    EXPECT_EQ(kernel_armour(sample::ARMOUR_SCALE).slot_kinds[1], 7);
    EXPECT_EQ(kernel_accessory(sample::ACCESSORY_KNOT).stat_amounts[0], 10);
    EXPECT_EQ(kernel_orb(sample::ORB_WINTER).data[0], sample::SPELL_RIME);
    EXPECT_EQ(kernel_curve(kernel_growth(sample::WICK).exp_curve)[7].gradient, 68);
    EXPECT_EQ(std::set(kernel_data.battle.random.begin(), kernel_data.battle.random.end()).size(), 256u);
    EXPECT_EQ(kernel_data.battle.magic_layout[53], 3 << 5 | 8);
    EXPECT_EQ(kernel_armour(32).defence, 0);
    EXPECT_EQ(menu_glyph_widths['i' - ' '], 3);
    EXPECT_EQ(text_block16_entry(126), (Bytes{0x10, 0x21, 0xFF}));
    EXPECT_EQ(text_name(TEXT_ITEM, sample::FIRST_WEAPON + wick.weapon, TEXT_SET_NAMES),
              sample::encode_text("Lamp Pole"));
}

TEST_F(Kernel, DamagedFilesEndTheStartWithTheirName) {
    Bytes wrong_length = sound("kernel.bin");
    wrong_length[2]++;
    std::vector<std::pair<std::string, Bytes>> cases = {
        {"kernel.bin", wrong_length},
        {"kernel2.bin", sample::encode_lzss(Bytes(27'649))},
        {"kernel2.bin", sample::encode_lzss(Bytes(17 * 4))},
        {"kernel2.bin", sample::encode_lzss(Bytes(100, 0xFF))},
    };
    for (std::string name : {"window.bin", "kernel.bin", "kernel2.bin"}) {
        const Bytes& whole = sound(name);
        for (size_t size : {size_t{0}, size_t{3}, whole.size() / 2, whole.size() - 3}) {
            cases.emplace_back(name, Bytes(whole.begin(), whole.begin() + size));
        }
    }
    for (const auto& [name, bytes] : cases) {
        SCOPED_TRACE(name + " of " + std::to_string(bytes.size()));
        app_next_mode = MAIN_MODE_NONE;
        put(name, bytes);
        EXPECT_FALSE(kernel_load());
        EXPECT_TRUE(log.take().ends_with("Failed to load: " + folder / "kernel/" + name + "\n"));
        EXPECT_EQ(app_next_mode, MAIN_MODE_QUIT);
        put(name, sound(name));
    }
}

TEST_F(Kernel, PassesOverUnknownSectionsAndEmptiesWhatAShortNewGameLacks) {
    save_record = {};
    put("kernel.bin", encode_kernel_sections({{12, Bytes(5)}, {9, Bytes(5)}, {3, Bytes(9 * 132, 1)}}));
    ASSERT_TRUE(kernel_load());
    EXPECT_EQ(log.text(), "ERROR: UNKNOWN KERNEL SECTION 12 \n");
    EXPECT_EQ(save_record.items.back(), INVENTORY_SLOT_EMPTY);
    EXPECT_EQ(save_record.orbs.front(), ORB_SLOT_EMPTY);
    EXPECT_EQ(text_name(TEXT_COMMAND, 1, TEXT_SET_NAMES), sample::encode_text("Attack"));

    save_record = {};
    ASSERT_TRUE(kernel_reload_characters());
    EXPECT_EQ(save_record.characters[8].level, 1);
}

TEST_F(Kernel, TakesLongerTablesAndAChainWithoutItsEnd) {
    Bytes tables = encode_kernel_sections({{9, Bytes(30'000)}, {0, Bytes(300, 5)}, {3, Bytes(5000, 1)}});
    tables.resize(tables.size() - 2);
    put("window.bin", encode_kernel_sections({{1, Bytes(1400, 7)}}));
    put("kernel.bin", tables);
    ASSERT_TRUE(kernel_load());
    EXPECT_EQ(log.text(), "");
    EXPECT_EQ(menu_glyph_widths.back(), 7);
    EXPECT_EQ(kernel_command(31).menu_type, 5);
    EXPECT_EQ(save_record.characters[8].level, 1);
}

TEST_F(Kernel, ANameBelongsToTheFirstRecordOfItsCharacter) {
    Bytes characters;
    for (auto [id, letter] : {std::pair(5, 'a'), {9, 'b'}, {5, 'c'}, {1, 'd'}}) {
        characters.resize(characters.size() + 16);
        characters[characters.size() - 16] = id;
        characters.resize(characters.size() + 132 - 16, letter);
    }
    save_record = {};
    put("kernel.bin", encode_kernel_sections({{3, characters}}));
    ASSERT_TRUE(kernel_load());
    const std::string letters = {'\0', 'd', '\0', '\0', '\0', 'a', '\0', '\0', '\0'};
    for (int id = 0; id < CHARACTER_COUNT; id++) EXPECT_EQ(kernel_character_names[id].back(), letters[id]) << id;
}

TEST_F(Kernel, RecordByteGoesByKind) {
    ASSERT_TRUE(kernel_load());
    kernel_data.attacks[73].effect.condition = 4;
    kernel_data.items[127].effect.condition = 0;
    const std::array<int, 3> cases[] = {{0, 73, 4},  {1, 17, 4},   {2, 1, 4},  {2, 2, -1},  {2, 184, -1},
                                        {4, 127, 0}, {4, 128, -1}, {3, 0, -1}, {-1, 0, -1}, {0, -1, -1}};
    for (auto [kind, index, expected] : cases) EXPECT_EQ(kernel_record_byte(kind, index), expected) << kind << index;
}

}  // namespace
