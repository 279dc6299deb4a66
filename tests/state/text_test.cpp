#include "state/text.h"

#include <gtest/gtest.h>

#include <random>

#include "sample/formats/kernel.h"
#include "sample/formats/text.h"
#include "state/battle_words.h"
#include "state/save_record.h"

namespace {

using sample::encode_text;
using Case = std::pair<std::string, std::string>;

// Unless it is one of the few below, text i of block b reads "b.i".
struct Text : testing::Test {
    void SetUp() override {
        text_reset();
        for (int block = 0; block < 18; block++) {
            sample::TextBlock texts;
            for (int index : {2, 16, 58, 74, 100, 127, 130}) {
                texts[index] = std::to_string(block) + "." + std::to_string(index);
            }
            texts[5] = "{EA 00 00} abcd{F9 03}";
            texts[113] = "!";
            texts[114] = "{EC FF FF}/{EC FF FF}";
            ASSERT_TRUE(text_block_add(sample::encode_text_block(texts)));
        }
        text_digit_base = '0' - ' ';
        text_letter_base = 'A' - ' ';
        save_record = {};
        std::ranges::copy(encode_text("Maren"), save_record.characters[0].name.begin());
        save_record.characters[6].id = 9;
        save_record.characters[6].name.fill('x' - ' ');
        static const Bytes enemy = encode_text("Rat"), attack(40, 'y' - ' ');
        btl_text_hooks = {
            .party_character = [](int row) { return row == 1 ? 0 : -1; },
            .enemy_name = [](int) { return ByteView(enemy); },
            .enemy_text_data =
                [](int slot) {
                    return slot ? EnemyTextData{1, true, true, {7, 255}} : EnemyTextData{};
                },
            .attack_name = [](int) { return ByteView(attack); },
        };
    }
};

TEST_F(Text, ExpandsRepeats) {
    const Case cases[] = {
        {"abcdef{F9 05}", "abcdefabcd"},
        {"abcdef{F9 45}!", "abcdefabcdef!"},
        {"abcd{F9 03}e{F9 03}", "abcdabcded{F9 03}e"},
        {"{EC FF F9}a", "{EC FF F9}a"},
        {"ab{F9 05}c", "ab"},
        {std::string(300, 'a'), std::string(255, 'a')},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(text_expand(encode_text(text)), encode_text(expected)) << text;
}

TEST_F(Text, FormatsEveryCode) {
    const Case cases[] = {
        {"{EA 00 09}", "xxxxxxxxxxxx"},
        {"{EA 00 07}", ""},
        {"{EB 00 82}", "11.2"},
        {"{EC 00 00} {EC 03 ED}", "0 1005"},
        {"{ED 00 00},{ED 00 01},{ED 00 03},{ED 00 09},{ED 00 0A}", ",Maren,,Rat,"},
        {"{EE 00 02} {F0 00 02} {F1 03 10}", "9.2 16.2 3.16"},
        {"{EF 00 19}{EF 00 1A}", "Z"},
        {"{F9 EC}ab", "{F9 EC}ab"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(text_format(encode_text(text)), encode_text(expected)) << text;
}

TEST_F(Text, NamesByKind) {
    const std::tuple<int, int, int, std::string> cases[] = {
        {0, 2, 0, "1.2"},
        {1, 2, 8, "9.58"},
        {2, 2, 8, "9.74"},
        {3, 2, 8, "9.130"},
        {3, 100, 8, "9.100"},
        {3, 127, 8, ""},
        {4, 127, 8, "10.127"},
        {4, 258, 8, "12.2"},
        {4, 290, 0, "5.2"},
        {4, 386, 8, "14.2"},
        {4, 0xFFFF, 8, ""},
        {5, 5, 0, "{EA 00 00} abcdabcd"},
        {5, 5, 8, "{EA 00 00} abcd{F9 03}"},
        {6, 2, 0, "17.2"},
        {6, 16, 0, "9.16"},
        {7, 0, 8, "Rat"},
        {7, 1, 8, "RatB!16.1277/255"},
        {7, 6, 8, ""},
        {8, 5, 8, "Maren abcdabcd"},
        {8, 256 + 64, 8, ""},
        {9, 0, 8, std::string(32, 'y')},
        {14, 2, 8, "15.2"},
        {14, 256, 8, ""},
        {15, 2, 8, ""},
    };
    for (const auto& [kind, index, set, expected] : cases) {
        EXPECT_EQ(text_name(kind, index, set), encode_text(expected)) << kind << ", " << index;
    }
}

TEST_F(Text, RingKeepsFilledMessagesUntilItComesRound) {
    const uint16_t values[] = {0x1FF, 3};
    int first = text_msg_store(encode_text("{EC FF FF} {EC 00 09} {EF FF FF}"), values);
    EXPECT_EQ(text_name(TEXT_BATTLE_MESSAGE, 256 + first, 8), encode_text("511 9 D"));
    int slot = 0;
    for (int count = 0; count < 64; count++) {
        Bytes message = encode_text(std::string(99, '0' + count));
        slot = text_msg_store(message, {});
        EXPECT_EQ(text_msg_get(slot), message);
    }
    EXPECT_EQ(slot, first);
}

TEST_F(Text, AnyBytesGiveClosedTexts) {
    std::mt19937 random;
    text_reset();
    for (int block = 0; block < 18; block++) {
        Bytes bytes(random() % 1500);
        for (uint8_t& byte : bytes) byte = random() % 2 ? random() % 4 : 0xE8 + random() % 24;
        ASSERT_TRUE(text_block_add(bytes));
    }
    for (int kind = 0; kind < 15; kind++) {
        for (int index = -1; index < 400; index++) {
            GameText text = text_format(text_name(kind, index, TEXT_SET_DESCRIPTIONS));
            ASSERT_LE(text.size(), TEXT_MAX_SIZE);
            ASSERT_EQ(text.back(), TEXT_END);
        }
    }
}

TEST_F(Text, TextsThatNobodyUsesMayPointAnywhere) {
    for (int anywhere : {0, 1, 3, 200, 0xFFFF}) {
        text_reset();
        Bytes block = sample::encode_text_block({{2, "a"}, {4, "b"}});
        for (int unused : {0, 1, 3}) sample::put_u16(block, 2 * unused, anywhere);
        ASSERT_TRUE(text_block_add(block));
        EXPECT_EQ(text_lookup(0, 2), encode_text("a")) << anywhere;
        EXPECT_EQ(text_lookup(0, 4), encode_text("b")) << anywhere;
        EXPECT_EQ(text_lookup(0, 0).back(), TEXT_END) << anywhere;
    }
}

}  // namespace
