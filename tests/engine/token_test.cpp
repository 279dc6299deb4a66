#include "engine/token.h"

#include <gtest/gtest.h>

#include "engine/numbers.h"
#include "tests/support/files.h"
#include "tests/support/log.h"

namespace {

using namespace std::string_view_literals;

struct Tokens : testing::Test {
    TempFolder folder;
    std::string file(std::string_view text) {
        write_file(folder / "text", text);
        return folder / "text";
    }
};

TEST_F(Tokens, SplitAtWhiteSpaceAndWhereThePrepassSays) {
    std::string path = file(" a=1,b\r\n\tc\0\xE9"sv);
    EXPECT_EQ(token_load_file(nullptr, path), (TokenList{"a=1,b", "c", "\xE9"}));
    EXPECT_EQ(token_load_file(token_commas_equals_prepass, path), (TokenList{"a", "1", "b", "c", "\xE9"}));
    EXPECT_EQ(token_load_file(nullptr, file(" \n")), TokenList{});
    EXPECT_FALSE(token_load_file(nullptr, file("")));
}

TEST_F(Tokens, NumbersAreReadAsFarAsTheyGo) {
    const TokenList list = {"-12x", "+1.5e2;", "info", "0x10", "4294967297"};
    const std::tuple<int, int, float> cases[] = {{-1, 0, 0}, {0, -12, -12},  {1, 1, 150}, {2, 0, 0},
                                                 {3, 0, 0},  {4, 1, 0x1p32}, {5, 0, 0}};
    for (auto [index, integer, real] : cases) {
        EXPECT_EQ(token_int(index, list), integer) << index;
        EXPECT_EQ(token_float(index, list), real) << index;
    }
    EXPECT_EQ(token_parse_hex(true, "0x1F"), 31);
    EXPECT_EQ(token_parse_hex(false, "1ffffffff"), -1);
    EXPECT_EQ(token_parse_hex(true, "0"), 0);
    for (auto [value, power] : {std::pair{0, 1}, {1, 2}, {256, 512}, {300, 512}}) {
        EXPECT_EQ(mat_next_power_of_two(value), power);
    }
}

TEST_F(Tokens, ByteListNeedsBothBraces) {
    const std::pair<const char*, std::optional<Bytes>> cases[] = {
        {"bytes = { 0x10,0x120 } 0x30", Bytes{0x10, 0x20}},
        {"{0x10 0x20 }", Bytes{0x20}},
        {"{ 0x10 0x20", std::nullopt},
        {"} 0x10", std::nullopt},
    };
    for (const auto& [text, expected] : cases) {
        LogCapture log;
        EXPECT_EQ(token_read_byte_list(token_commas_prepass, file(text)), expected) << text;
        EXPECT_EQ(log.has("ERROR"), !expected) << text;
    }
}

}  // namespace
