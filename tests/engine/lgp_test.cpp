#include "engine/lgp.h"

#include <gtest/gtest.h>

#include "engine/file.h"
#include "sample/formats/lgp.h"
#include "tests/support/files.h"
#include "tests/support/log.h"

namespace {

struct Lgp : testing::Test {
    TempFolder folder;
    LogCapture log;

    // Each file holds its own path.
    static Bytes archive_of(const std::vector<std::string>& paths) {
        std::vector<sample::ArchiveMember> members;
        for (const std::string& path : paths) members.push_back({path, sample::bytes_of(path)});
        return sample::encode_lgp(members);
    }
    bool open(ByteView archive) {
        write_file(folder / "a.lgp", archive);
        return lgp_open(folder / "a.lgp", 0);
    }
    static std::string found(std::string_view path) {
        std::optional<Bytes> bytes = lgp_load(path, 0);
        return bytes ? std::string(bytes->begin(), bytes->end()) : "nothing";
    }
};

TEST_F(Lgp, FindsByNameAndFolder) {
    ASSERT_TRUE(open(archive_of({"a.p", "0.p", "z", "fifteen_cha.tex", "sixteen_char.tex", "deep/only.p", "one/twin.p",
                                 "two/sub/twin.p", "top.p", "one/top.p"})));
    const std::pair<const char*, const char*> cases[] = {
        {"A.P", "a.p"},
        {"0.p", "0.p"},
        {"z", "z"},
        {"fifteen_cha.tex", "fifteen_cha.tex"},
        {"sixteen_char.tex", "nothing"},
        {"sixteen_char.te", "nothing"},
        {"only.p", "deep/only.p"},
        {"any\\where\\only.p", "deep/only.p"},
        {"ONE\\twin.p", "one/twin.p"},
        {"c:/two/sub/twin.p", "two/sub/twin.p"},
        {"twin.p", "nothing"},
        {"top.p", "top.p"},
        {"other/top.p", "top.p"},
        {"one/top.p", "one/top.p"},
        {"", "nothing"},
        {"\xE9!.p", "nothing"},
    };
    for (auto [path, expected] : cases) EXPECT_EQ(found(path), expected) << path;
    {
        FolderScope scope(file_in_archive(0), "two");
        EXPECT_EQ(found("sub/twin.p"), "two/sub/twin.p");
    }
    EXPECT_EQ(found("one/twin.p"), "one/twin.p");
    EXPECT_EQ(log.text(), "");
}

TEST_F(Lgp, SlotsAreCheckedAndReopened) {
    ASSERT_TRUE(open(archive_of({"a.p"})));
    uint32_t record = lgp_find("a.p", 0);
    Bytes byte(1);
    for (int slot : {-1, 1, 18}) EXPECT_FALSE(lgp_read_at(record, slot, byte));
    EXPECT_FALSE(lgp_open(folder / "a.lgp", 18));
    ASSERT_TRUE(open(archive_of({})));
    EXPECT_EQ(found("a.p"), "nothing");
}

TEST_F(Lgp, WhatNobodyUsesMayPointAnywhere) {
    const Bytes sound = archive_of({"a.p", "x/b.p", "y/b.p", "z.p"});
    constexpr size_t LAST_ENTRY = 16 + 3 * 27, CELLS = LAST_ENTRY + 27, GROUPS = CELLS + 3600;
    constexpr size_t CELL_OF_Z = CELLS + 25 * 30 * 4;
    const std::pair<const char*, size_t> numbers[] = {{"record offset", LAST_ENTRY + 20},
                                                      {"path group", LAST_ENTRY + 25},
                                                      {"cell start", CELL_OF_Z},
                                                      {"cell count", CELL_OF_Z + 2},
                                                      {"group's entry", GROUPS + 4 + 128}};
    for (bool has_name : {true, false}) {
        for (auto [what, offset] : numbers) {
            for (size_t value : {size_t{0}, sound.size() - 14, sound.size(), size_t{0xFFFF}}) {
                SCOPED_TRACE(what + std::to_string(value));
                Bytes odd = sound;
                if (!has_name) std::fill_n(odd.begin() + LAST_ENTRY, 27, 0);
                sample::put_u16(odd, offset, value);
                ASSERT_TRUE(open(odd));
                EXPECT_EQ(found("a.p") + found("y/b.p"), "a.py/b.p");
                found("z.p");
                found("x/b.p");
            }
        }
    }
}

TEST_F(Lgp, DamagedTablesAreRefused) {
    const Bytes sound = archive_of({"x/a.p", "y/a.p"});
    constexpr size_t CELLS = 16 + 2 * 27, GROUPS = CELLS + 3600, RECORDS = GROUPS + 4 + 2 * 130;
    const std::pair<const char*, size_t> numbers[] = {
        {"file count", 14}, {"group count", GROUPS}, {"group size", GROUPS + 2}, {"last size", RECORDS + 29 + 20}};
    for (auto [what, offset] : numbers) {
        ASSERT_TRUE(open(sound));
        Bytes damaged = sound;
        sample::put_u16(damaged, offset, 0xFFFF);
        EXPECT_FALSE(open(damaged)) << what;
        EXPECT_NE(log.take().find("DAMAGED ARCHIVE"), std::string::npos) << what;
        EXPECT_EQ(found("x/a.p"), "nothing") << what;
    }
    for (size_t size = 0; size < RECORDS; size += 13) EXPECT_FALSE(open(ByteView(sound).first(size))) << size;
    EXPECT_FALSE(open(ByteView(sound).first(sound.size() - 14 - 1))) << "in the last record";

    Bytes first_too_long = sound;
    sample::put_u32(first_too_long, RECORDS + 20, 0xFFFFFFFF);
    ASSERT_TRUE(open(first_too_long));
    EXPECT_EQ(found("x/a.p"), "nothing");
    EXPECT_TRUE(log.has("DAMAGED RECORD"));
}

}  // namespace
