#include "engine/file.h"

#include <gtest/gtest.h>

#include "engine/file_log.h"
#include "engine/folder.h"
#include "engine/lgp.h"
#include "sample/formats/lgp.h"
#include "sample/formats/lzss.h"
#include "tests/support/files.h"
#include "tests/support/log.h"

namespace {

using sample::bytes_of;

// "one.txt" is there both loose and in an archive, where another file follows it.
struct Files : testing::Test {
    TempFolder folder;
    FolderScope scope{{}, folder / ""};
    LogCapture log;

    void SetUp() override {
        write_file(folder / "one.txt", "abcdef");
        write_file(folder / "a.lgp", sample::encode_lgp({{"one.txt", bytes_of("abcdef")}, {"two.txt", Bytes(99, 1)}}));
        ASSERT_TRUE(lgp_open("a.lgp", 3));
    }
};

TEST_F(Files, LooseAndArchivedReadAlikeAndStopAtTheirEnd) {
    for (FileOpenOptions options : {FileOpenOptions{}, file_in_archive(3), {FileMode::ReadText, true, 3}}) {
        File file = file_open(options, "one.txt");
        File other = file_open(options, "ONE.TXT");
        ASSERT_TRUE(file && other);
        EXPECT_EQ(file_length(*file), 6);
        Bytes part(4);
        EXPECT_TRUE(file_read(part, *file));
        EXPECT_TRUE(file_read(part, *other));
        EXPECT_EQ(part, bytes_of("abcd"));
        EXPECT_TRUE(file_read_at(1, part, *file));
        EXPECT_EQ(part, bytes_of("bcde"));
        EXPECT_FALSE(file_read(part, *file));
        EXPECT_EQ(part, (Bytes{'e', 'f', 0, 0}));
        EXPECT_EQ(log.take(), "ERROR: COULD NOT READ FROM FILE one.txt\n");
        EXPECT_EQ(file_read_some(part, *other), options.in_archive ? -1 : 2);
        EXPECT_FALSE(file_read_at(uint64_t{1} << 32, part, *file));
        log.take();
    }
}

TEST_F(Files, FailedOpensNameTheFile) {
    FileOpenOptions hooked = file_in_archive(3);
    hooked.name_hook = [](std::string_view path) { return file_name_with_ext("txt", path); };
    EXPECT_EQ(file_load(hooked, "one.rsd"), bytes_of("abcdef"));
    const std::pair<FileOpenOptions, std::string> cases[] = {
        {{}, ""}, {file_in_archive(3), "OFFSET ERROR: x.p \n"}, {hooked, "OFFSET ERROR: x.p x.txt \n"}};
    for (const auto& [options, first_line] : cases) {
        EXPECT_FALSE(file_load(options, "x.p"));
        EXPECT_EQ(log.take(), first_line + "ERROR: COULD NOT OPEN FILE x.p\n");
    }
}

TEST_F(Files, WritesByMode) {
    File file = file_open({FileMode::Write}, "one.txt");
    file_seek(*file, 2);
    EXPECT_TRUE(file_write(bytes_of("\r\n"), *file));
    EXPECT_EQ(file_tell(*file), 4);
    EXPECT_EQ(file_load_whole("one.txt"), bytes_of("ab\r\nef"));
    EXPECT_EQ(file_load({FileMode::ReadText}, "one.txt"), bytes_of("ab\nef"));
    EXPECT_TRUE(file_save("ONE.TXT", bytes_of("z")));
    EXPECT_EQ(read_text(folder / "one.txt"), "z");
    EXPECT_FALSE(file_save("/dev/full", bytes_of("z")));

    File archived = file_open({FileMode::Create, true, 3}, "one.txt");
    ASSERT_TRUE(archived);
    EXPECT_FALSE(file_write(bytes_of("z"), *archived));
    EXPECT_TRUE(log.has("FILE SYSTEM IS READ ONLY"));
}

TEST_F(Files, RangesAndUnpackedSizesAreChecked) {
    EXPECT_EQ(file_cd_read("one.txt", 4, 2), bytes_of("ef"));
    EXPECT_FALSE(file_cd_read("one.txt", 5, 2));
    EXPECT_FALSE(file_cd_read("one.txt", 2, UINT64_MAX));
    write_file(folder / "packed", sample::encode_lzss(Bytes(100, 7)));
    EXPECT_EQ(file_cd_read_lzss("packed", 100), Bytes(100, 7));
    EXPECT_FALSE(file_cd_read_lzss("packed", 99));
}

TEST_F(Files, FolderScopeLeadsBackAndKeysKnowTheirFolder) {
    write_file(folder / "Sub/one.txt", "inner");
    FileKey outer = file_key_new(0, "one.txt");
    {
        FolderScope inner({}, "sub");
        FolderScope failed({}, "nowhere");
        EXPECT_EQ(file_load_whole("one.txt"), bytes_of("inner"));
        EXPECT_FALSE(file_key_equal(outer, file_key_new(0, "one.txt")));
    }
    EXPECT_EQ(log.take(), "ERROR: COULD NOT CHANGE TO DIRECTORY nowhere \n");
    EXPECT_TRUE(file_key_equal(outer, file_key_new(0, "ONE.txt")));

    std::vector<std::string> names = dir_list(EntryKind::Both, "*");
    dir_list_sort(names);
    EXPECT_EQ(names, (std::vector<std::string>{"a.lgp", "one.txt", "Sub"}));
}

TEST_F(Files, OpenLogNotesEachOpen) {
    ASSERT_TRUE(file_open_log_start("opens.log"));
    file_open({FileMode::ReadText}, "one.txt");
    file_open_log_stop();
    file_open({}, "one.txt");
    EXPECT_EQ(read_text(folder / "opens.log"), "READ TEXT \n" + path_folder() + " \none.txt \n");
}

TEST(FileNames, OnlyTheFilePartHasAnExtension) {
    EXPECT_EQ(file_strip_ext("./data/x"), "./data/x");
    EXPECT_EQ(file_strip_ext("v1.0\\x"), "v1.0\\x");
    EXPECT_EQ(file_name_with_ext("p", "a.b.c"), "a.b.p");
    EXPECT_EQ(file_numbered_name('t', 5, "hero.d"), "hero.t05");
}

}  // namespace
