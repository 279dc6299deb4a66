/*
 * Runs the program through a shell with many command lines and compares its output, its result and
 * the files it leaves. The refusals share one folder, which must come out unchanged, while the
 * accepted commands get a fresh folder each. The last test asks Message directly for texts that no
 * command brings up.
 */
#include "tests/arcsmith/fixture.h"
#include "tools/arcsmith/message.h"

namespace {

const std::string USAGE = "Usage: arcsmith.exe d|e|r lgp folder [files...]\r\n";

TEST(CommandLine, RefusesWhatItCannotRunAndChangesNothing) {
    // An empty folder name counts as a missing one. The pattern without a match is reported before
    // the unknown option x is. The unknown option is shown by its first whole character, so é must
    // not be cut into bytes.
    const std::pair<std::string, std::string> cases[] = {
        {"", USAGE},
        {"d a.lgp", USAGE},
        {"d a.lgp ''", USAGE},
        {"D a.lgp out", "Option 'D' not recognized.\r\n" + USAGE},
        {"été a.lgp out", "Option 'é' not recognized.\r\n" + USAGE},
        {"x '*.none' out", "No such file or directory\r\n"},
        {"d b.lgp out", "Dumping b.lgp...\r\nNo such file or directory\r\n"},
        {"d a.lgp a.lgp", "Dumping a.lgp...\r\nNot a directory\r\n"},
        {"e a.lgp nowhere x.txt", "Encoding a.lgp...\r\nNo such file or directory\r\n"},
        {"e nowhere/a.lgp in", "Encoding nowhere/a.lgp...\r\nNo such file or directory\r\n"},
        {"e in/x.txt in", "Encoding in/x.txt...\r\nInvalid size.\r\n"},
        {"r in .", "Rewriting in...\r\nIs a directory\r\n"},
        {"r pipe .", "Rewriting pipe...\r\nInvalid argument\r\n"},
    };
    TempFolder folder;
    write_file(folder / "a.lgp", archive_of({{"a.txt", "A"}}));
    write_file(folder / "in/x.txt", "X");
    // Opening a pipe that has no writer can block, so the program must refuse it without waiting
    // for data.
    run_shell(folder.path(), "mkfifo pipe");
    Files before = files_in(folder.path());
    for (const auto& [arguments, output] : cases) expect_run(folder, "arcsmith " + arguments, output, FAILED);
    EXPECT_EQ(files_in(folder.path()), before);
}

TEST(CommandLine, UnderstandsOptionWordsBackslashesAndPatterns) {
    struct Case {
        std::string arguments, shown, output_folder, contents;
    };
    // A backslash separates folders but is shown as it was typed. Brackets stand for themselves:
    // c[1]* must find c[1].lgp and not c1.lgp, whose contents would differ. A pattern without a
    // folder doesn't reach into set.
    const Case cases[] = {
        {"dump set/b.lgp out", "set/b.lgp", "out", "b"},
        {"d set/b.lgp out/", "set/b.lgp", "out", "b"},
        {R"(d 'set\b.lgp' 'deep\er\')", R"(set\b.lgp)", "deep/er", "b"},
        {R"(d 'set\*.lgp' out)", R"(set\b.lgp)", "out", "b"},
        {"d 'set/c[1]*' out", "set/c[1].lgp", "out", "c[1]"},
        {"d '*.lgp' out", "top.lgp", "out", "top"},
    };
    for (const Case& each : cases) {
        TempFolder folder;
        for (std::string name : {"c1", "b", "c[1]"}) {
            write_file(folder / ("set/" + name + ".lgp"), archive_of({{"x", name}}));
        }
        // Makes a.lgp a folder that matches the pattern and sorts before b.lgp, so the pattern has
        // to pass over it.
        write_file(folder / "set/a.lgp/not-an-archive", "");
        write_file(folder / "top.lgp", archive_of({{"x", "top"}}));
        expect_run(folder, "arcsmith " + each.arguments, "Dumping " + each.shown + "...\r\n\r1 / 1\nSuccess\r\n");
        EXPECT_EQ(files_in(folder / each.output_folder), (Files{{"x", each.contents}})) << each.arguments;
    }
}

TEST(Message, FormatsWhatNoCommandShows) {
    // A code without a text gives a fixed phrase with no line ending. An argument that the text
    // has no place for is dropped, and percent signs inside an argument are kept as they are.
    EXPECT_EQ(Message(0xEFFF0003).text(), "FormatMessage failure");
    EXPECT_EQ(Message(ENOENT, "ignored").text(), "No such file or directory\r\n");
    EXPECT_EQ(Message(0xEFFF000C, "%1 %s").text(), "Decompression failed: %1 %s\r\n");
    EXPECT_EQ(Message(0xEFFF0018, 26u).text(), "Closing brace not found @ line 26.\r\n");
}

}  // namespace
