#include "tests/arcsmith/fixture.h"

namespace {

const std::string DUMPING = "Dumping a.lgp...\r\n";

TEST(Dump, WritesEveryEntryWithProgress) {
    TempFolder folder;
    write_file(folder / "a.lgp",
               archive_of({{"a.tex", "top"}, {"X\\y/A.tex", "deep"}, {"sub/caf\xE9", "lone"}, {"empty", ""}}));
    write_file(folder / "out/a.tex", "older and longer");
    expect_run(folder, "arcsmith d a.lgp out", DUMPING + "\r1 / 4\r2 / 4\r3 / 4\r4 / 4\nSuccess\r\n");
    EXPECT_EQ(files_in(folder / "out"),
              (Files{{"a.tex", "top"}, {"x/y/a.tex", "deep"}, {"café", "lone"}, {"empty", ""}}));
}

TEST(Dump, WritesNamedEntriesAndNamesTheMissing) {
    TempFolder folder;
    write_file(folder / "a.lgp", archive_of({{"a.tex", "top"}, {"x/a.tex", "x"}, {"b.tex", "B"}, {"caf\xE9", "C"}}));
    expect_run(folder, R"(arcsmith d a.lgp out B.TEX /a.tex 'y\a.tex' 'x\a.tex' café)",
               DUMPING + "File B.TEX not found\r\nFile y\\a.tex not found\r\nSuccess\r\n");
    EXPECT_EQ(files_in(folder / "out"), (Files{{"a.tex", "top"}, {"x/a.tex", "x"}, {"café", "C"}}));
}

TEST(Dump, NeverLeavesTheFolder) {
    for (std::string path : {"../a", "x/../../a", "x\\..\\../a", "/../a", "c:/a"}) {
        TempFolder folder;
        write_file(folder / "a.lgp", archive_of({{path, "bad"}, {"z..z/a", "good"}}));
        std::string refusal = "'" + path + "' is not a valid lgp filename.\r\n";
        expect_run(folder, "arcsmith d a.lgp out", DUMPING + "\r1 / 2" + refusal + "\r2 / 2\nSuccess\r\n");
        if (path.find('\\') == path.npos) {
            expect_run(folder, "arcsmith d a.lgp out " + path, DUMPING + refusal + "Success\r\n");
        }
        std::filesystem::remove(folder / "a.lgp");
        EXPECT_EQ(files_in(folder.path()), (Files{{"out/z..z/a", "good"}})) << path;
    }
}

TEST(Dump, NeverWritesOverTheArchive) {
    TempFolder folder;
    sample::Bytes archive = archive_of({{"a.lgp", "inner"}, {"link", "inner"}});
    write_file(folder / "a.lgp", archive);
    expect_run(folder, "arcsmith d a.lgp .", DUMPING + "\r1 / 2Error writing a.lgp\r\n", FAILED);
    expect_run(folder, "ln a.lgp link; arcsmith d a.lgp . link", DUMPING + "Error writing link\r\n", FAILED);
    EXPECT_EQ(read_file(folder / "a.lgp"), archive);
}

TEST(Dump, GoesOnAfterANameThatIsBothFileAndFolder) {
    TempFolder folder;
    write_file(folder / "a.lgp", archive_of({{"a", "file"}, {"a/b/c", "below"}, {"x/c", "other"}, {"y", "blocked"}}));
    write_file(folder / "out/y/z", "old");
    expect_run(folder, "arcsmith d a.lgp out",
               DUMPING + "\r1 / 4\r2 / 4Error writing a/b/c\r\n\r3 / 4\r4 / 4Error writing y\r\n\n", FAILED);
    EXPECT_EQ(files_in(folder / "out"), (Files{{"a", "file"}, {"x/c", "other"}, {"y/z", "old"}}));
}

TEST(Dump, RemovesAHalfWrittenFile) {
    TempFolder folder;
    write_file(folder / "a.lgp", archive_of({{"a", "small"}, {"b", std::string(50'000, 'b')}, {"c", "never"}}));
    expect_run(folder, "trap '' XFSZ; ulimit -f 16; arcsmith d a.lgp out", DUMPING + "\r1 / 3\r2 / 3File too large\r\n",
               FAILED);
    EXPECT_EQ(files_in(folder / "out"), (Files{{"a", "small"}}));
}

}  // namespace
