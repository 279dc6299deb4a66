/*
 * Checks the archive code both directly, through arc_bucket, arc_write and arc_read, and through
 * the program's r command, which rewrites an archive in place. The tests build archives in memory,
 * put them into a temporary folder and compare the bytes, the messages and the files that remain.
 * A failed run must leave the folder as it was.
 */
#include "tools/arcsmith/archive.h"

#include "tests/arcsmith/fixture.h"
#include "tools/arcsmith/message.h"

namespace {

const std::string REWRITING = "Rewriting a.lgp...\r\n";

// Entries at 0x10 and 0x2b, path table at 0xe56, its paths at 0xe5a, records at 0xf5e and 0xf7a, footer at 0xf96.
const Files TWO_NAMESAKES = {{"x/a.tex", "1234"}, {"y/a.tex", "5678"}};

TEST(Archive, BucketsComeFromTheFirstTwoCharacters) {
    // The first character counts 30 and the second one more than its own value: z9 gives 25 * 30 +
    // 9 + 1 = 760. Digits share values with letters, so 1b is 30 + 1 + 1 = 32. A name with one
    // character before its dot adds nothing for the second.
    const std::pair<const char*, size_t> cases[] = {{"a", 0},   {"a.txt", 0}, {"ab", 2},
                                                    {"1b", 32}, {"-_x", 341}, {"z9", 760}};
    for (auto [name, bucket] : cases) EXPECT_EQ(arc_bucket(name), bucket) << name;
    for (const char* name : {".a", "a b", "Ab", "aB", "\xE9"})
        EXPECT_THROW(arc_bucket(name), std::out_of_range) << name;
}

TEST(Archive, RewritingKeepsTheNormalFormAndMakesIt) {
    // Covers the limits of the layout: a name of exactly 20 characters, a folder of 128, an empty
    // file, and one name used at the top and in two folders.
    Files normal = {{"m.tex", "top"},
                    {"a/m.tex", "a"},
                    {"empty", ""},
                    {"twenty-characters.ab", "20"},
                    {std::string(128, 'f') + "/m.tex", "far"}};
    // Upper case is made lower, after which two entries have the same name; the first one wins.
    // The archive also loses its last 14 bytes, which the rewriting must restore.
    sample::Bytes untidy = archive_of({{"UP.TEX", "first"}, {"up.tex", "second"}, {"B", "b"}});
    untidy.resize(untidy.size() - 14);
    const std::pair<sample::Bytes, sample::Bytes> cases[] = {
        {archive_of({}), archive_of({})},
        {archive_of(normal), archive_of(normal)},
        {untidy, archive_of({{"up.tex", "first"}, {"b", "b"}})},
    };
    for (const auto& [before, after] : cases) {
        TempFolder folder;
        write_file(folder / "a.lgp", before);
        expect_run(folder, "arcsmith r a.lgp unused", REWRITING + "Success\r\n");
        EXPECT_EQ(read_file(folder / "a.lgp"), after);
        // Hidden files are listed too, so a temporary one left behind would fail the test.
        EXPECT_EQ(run_shell(folder.path(), "ls -A").output, "a.lgp\n");
    }
}

TEST(Archive, DamageIsNamedAndLeftAlone) {
    auto cut = [](size_t size) {
        sample::Bytes bytes = archive_of(TWO_NAMESAKES);
        bytes.resize(size);
        return bytes;
    };
    auto with = [](auto put, size_t at, int64_t value) {
        sample::Bytes bytes = archive_of(TWO_NAMESAKES);
        put(bytes, at, value);
        return bytes;
    };
    using sample::put_u16, sample::put_u32;
    // The places follow from the layout above. A count of 0xFFFF entries of 27 bytes puts the path
    // table at 0x10 + 0xFFFF * 27 + 0xe10 = 0x1b0e05, far past the end, and the place named is two
    // bytes on. Two path groups instead of one make the first record pass for a group: its count
    // is read at 0xf5e and its paths from 0xf60.
    const std::pair<sample::Bytes, std::string> cases[] = {
        {cut(0), "Invalid argument"},
        {cut(15), "Invalid size."},
        {cut(0xe59), "Invalid data @ 0xe58."},
        {cut(0xf5d), "Invalid data @ 0xe5a."},
        {cut(0xf95), "Invalid data @ 0xf7a."},
        {with(put_u16, 10, 'E'), "Invalid data @ 0."},
        {with(put_u32, 12, 0x10002), "Invalid data @ 0xc."},
        {with(put_u32, 12, 0xFFFF), "Invalid data @ 0x1b0e07."},
        {with(put_u16, 0xe56, 2), "Invalid data @ 0xf60."},
        {with(put_u16, 0xe58, 0xFFFF), "Invalid data @ 0xe5a."},
        {with(put_u16, 0x2b + 25, 2), "Invalid path index for toc entry @ 0x2b."},
        {with(put_u16, 0xe5a + 128, 7), "Path not found for toc entry @ 0x10."},
        {with(put_u32, 0x10 + 20, 0xFFFFFFF0), "Invalid data @ 0xfffffff0."},
        {with(put_u32, 0xf5e + 20, 0xFFFFFFFF), "Invalid data @ 0xf5e."},
    };
    for (const auto& [bytes, error] : cases) {
        TempFolder folder;
        write_file(folder / "a.lgp", bytes);
        expect_run(folder, "arcsmith r a.lgp .", REWRITING + error + "\r\n", FAILED);
        EXPECT_EQ(files_in(folder.path()), (Files{{"a.lgp", {bytes.begin(), bytes.end()}}})) << error;
    }
}

TEST(Archive, HoldsAtMost65535Entries) {
    TempFolder folder;
    write_files(folder.path(), {{"0", "even"}, {"1", "odd!"}});
    ArcTable table;
    // Neighbours differ in their source, so that a file left open for each would show.
    for (int i = 0; i < 65'535; i++) table["f" + std::to_string(i)] = {folder / std::to_string(i % 2), 0, 4};
    arc_write(table, folder / "a.lgp");

    table["one-more"] = table["f0"];
    // The table now has 65,536 entries. Reading the archive afterwards shows that the refused
    // write left the earlier one whole.
    EXPECT_THROW(arc_write(table, folder / "a.lgp"), lgp::Error);
    EXPECT_EQ(arc_read(folder / "a.lgp").size(), 65'535u);
}

TEST(Archive, ASourceThatShrankEndsTheWrite) {
    TempFolder folder;
    write_file(folder / "x", "short");
    // The source has 5 bytes where the table promises 6. Neither the archive nor a partial file
    // may remain.
    EXPECT_THROW(arc_write({{"x", {folder / "x", 0, 6}}}, folder / "a.lgp"), Message);
    EXPECT_EQ(files_in(folder.path()), (Files{{"x", "short"}}));
}

}  // namespace
