#include "engine/lgp.h"
#include "tests/arcsmith/fixture.h"

namespace fs = std::filesystem;

namespace {

const std::string ENCODING = "Encoding a.lgp...\r\n";
const std::string ENCODED = ENCODING + "Success\r\n";

TEST(Encode, PacksAFolderAndAgainToTheSameBytes) {
    const Files cases[] = {
        {},
        {{"a", "1"}, {"z9", "2"}, {"-_x", "3"}, {"1b", "4"}, {"bb", "5"}, {"twenty-characters.ab", "6"}},
        {{"sub/b.tex", "lone"}},
        {{"m.tex", "same"}, {"a/m.tex", "same"}, {"x/y/m.tex", "other"}, {std::string(128, 'f') + "/m.tex", "far"}},
    };
    for (const Files& files : cases) {
        TempFolder folder;
        write_files(folder / "in", files);
        for (int run = 0; run < 2; run++) {
            expect_run(folder, "mkdir -p in; arcsmith e a.lgp in", ENCODED);
            EXPECT_EQ(read_file(folder / "a.lgp"), archive_of(files)) << "run " << run;
        }
    }
}

TEST(Encode, AddsNamedFilesAndKeepsWhatIsThere) {
    TempFolder folder;
    write_file(folder / "a.lgp", archive_of({{"old.txt", "old"}, {"b.tex", "top"}}));
    write_files(folder / "in", {{"OLD.txt", "changed"}, {"Sub/B.tex", "sub"}, {"new", "new"}, {"unnamed", "no"}});
    expect_run(folder, R"(arcsmith e a.lgp in OLD.txt 'Sub\B.tex' 'no\file' new new)",
               ENCODING + "Error reading no\\file\r\nSuccess\r\n");
    EXPECT_EQ(read_file(folder / "a.lgp"),
              archive_of({{"old.txt", "old"}, {"b.tex", "top"}, {"sub/b.tex", "sub"}, {"new", "new"}}));
}

TEST(Encode, OtherBytesUnderAStoredNameAreAnotherFile) {
    TempFolder folder;
    write_file(folder / "a.lgp", archive_of({{"a.tex", "same"}, {"b.tex", "1234"}}));
    write_files(folder / "in", {{"sub/a.tex", "same"}, {"sub/b.tex", "1235"}});
    expect_run(folder, "arcsmith e a.lgp in", ENCODED);
    EXPECT_EQ(read_file(folder / "a.lgp"), archive_of({{"a.tex", "same"}, {"b.tex", "1234"}, {"sub/b.tex", "1235"}}));
}

TEST(Encode, SkipsAndNamesWhatItCannotTake) {
    struct Case {
        std::string setup, notice;
        Files gained;
    };
    const Case cases[] = {
        {": > empty", "Error reading empty\r\n"},
        {"truncate -s 4G huge", "Error reading huge\r\n"},
        {"printf x > secret; chmod 0 secret", "Error reading secret\r\n"},
        {"mkfifo pipe", "Error reading pipe\r\n"},
        {"ln -s . circle", "Error reading circle\r\n"},
        {"printf x > ab\xE9", "Error reading ab\xE9\r\n"},
        {"mkdir ab\xFF; printf x > ab\xFF/x", "Error reading ab\xFF/\r\n"},
        {"printf x > keep", "'keep' is not a valid lgp filename.\r\n"},
        {"printf x > abĀc", "'abĀc' is not a valid lgp filename.\r\n"},
        {"printf 1 > aba; printf 2 > abŁ", "'abŁ' is not a valid lgp filename.\r\n", {{"aba", "1"}}},
        {"printf 1 > abé; printf 2 > abő", "", {{"ab\xE9", "1"}, {"abq", "2"}}},
        {"ln -s KEEP link", "", {{"link", "kept"}}},
    };
    obey_file_permissions();
    for (Case each : cases) {
        TempFolder folder;
        write_file(folder / "in/KEEP", "kept");
        expect_run(folder, "(cd in; " + each.setup + "); arcsmith e a.lgp in", ENCODING + each.notice + "Success\r\n");
        each.gained["keep"] = "kept";
        EXPECT_EQ(read_file(folder / "a.lgp"), archive_of(each.gained)) << each.setup;
    }
}

TEST(Encode, DoesNotPackTheArchiveIntoItself) {
    TempFolder folder;
    write_file(folder / "x", "X");
    expect_run(folder, "arcsmith e a.lgp . > /dev/null; arcsmith e a.lgp .", ENCODED);
    EXPECT_EQ(read_file(folder / "a.lgp"), archive_of({{"x", "X"}}));
}

TEST(Encode, AFailedRunLeavesTheOldArchiveAndNothingElse) {
    std::string long_folder = "in/" + std::string(129, 'f');
    const std::pair<std::string, std::string> cases[] = {
        {"printf x > in/twenty-one-letters.ab", "'twenty-one-letters.ab' is not a valid lgp filename."},
        {"mkdir " + long_folder + "; printf x > " + long_folder + "/x", "'x' is not a valid lgp filename."},
        {"printf x > in/.hidden", "Unhandled exception."},
        {"printf x > in/a+", "Unhandled exception."},
        {"mkdir in/ő", "No such file or directory"},
        {"mkdir -m 0 in/closed", "Permission denied"},
        {"truncate -s 2G in/one in/two", "Invalid size."},
        {"trap '' XFSZ; ulimit -f 16", "File too large"},
        {"chmod 555 .", "Permission denied"},
    };
    obey_file_permissions();
    sample::Bytes old = archive_of({{"old", "old"}});
    for (const auto& [setup, error] : cases) {
        TempFolder folder;
        write_file(folder / "a.lgp", old);
        write_file(folder / "in/big", std::string(50'000, 'b'));
        expect_run(folder, setup + "; arcsmith e a.lgp in", ENCODING + error + "\r\n", FAILED);
        EXPECT_EQ(read_file(folder / "a.lgp"), old) << setup;
        EXPECT_EQ(run_shell(folder.path(), "chmod -R u+rwx .; ls -A").output, "a.lgp\nin\n") << setup;
    }
}

TEST(Encode, AKilledRunLeavesTheOldArchive) {
    TempFolder folder;
    sample::Bytes old = archive_of({{"old", "old"}});
    write_file(folder / "a.lgp", old);
    write_file(folder / "in/big", std::string(50'000, 'b'));
    // The signal for the size limit kills it in the middle of the data.
    expect_run(folder, "ulimit -c 0; ulimit -f 16; exec arcsmith e a.lgp in", ENCODING, 128 + SIGXFSZ);
    EXPECT_EQ(read_file(folder / "a.lgp"), old);
}

TEST(Encode, KeepsModeAndLink) {
    TempFolder folder;
    write_file(folder / "in/x", "X");
    std::string target = folder / "store/real.lgp";
    expect_run(folder, "mkdir store; ln -s store/real.lgp a.lgp; umask 027; arcsmith e a.lgp in", ENCODED);
    EXPECT_EQ(fs::status(target).permissions(), fs::perms{0640});
    write_file(folder / "in/y", "Y");
    expect_run(folder, "chmod 604 store/real.lgp; arcsmith e a.lgp in", ENCODED);
    EXPECT_EQ(fs::status(target).permissions(), fs::perms{0604});
    EXPECT_TRUE(fs::is_symlink(folder / "a.lgp"));
    EXPECT_EQ(read_file(target), archive_of({{"x", "X"}, {"y", "Y"}}));
}

TEST(Encode, TheGameFindsEveryFile) {
    // Each step adds to the folder and packs it into the same archive.
    const Files steps[] = {
        {{"a", "1"}, {"A.tex", "2"}, {"0a", "3"}, {"aa", "4"}, {"_-", "5"}, {"kl", "6"}, {"fifteen-letters", "7"}},
        {{"sub/b.tex", "lone"}, {"X/c.tex", "x"}, {"y/deep/c.tex", "y"}},
        {{"other/b.tex", "no longer lone"}},
    };
    TempFolder folder;
    for (const Files& step : steps) {
        write_files(folder / "in", step);
        expect_run(folder, "arcsmith e a.lgp in", ENCODED);
        ASSERT_TRUE(lgp_open(folder / "a.lgp", LGP_MENU));
        for (const auto& [path, text] : files_in(folder / "in")) {
            EXPECT_EQ(lgp_load(path, LGP_MENU), sample::bytes_of(text)) << path;
        }
    }
    lgp_close(LGP_MENU);
}

}  // namespace
