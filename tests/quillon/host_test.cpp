#include <fcntl.h>
#include <gtest/gtest.h>

#include "tests/support/files.h"
#include "tests/support/shell.h"

namespace fs = std::filesystem;

namespace {

const std::string UNTOUCHED = "variable rw-\nconstant r--\n";
const std::string NO_FILES = "No batch files detected. Check \"Quillon_in\" folder.\r\n";
const std::string LIBRARY = "./libQuillon.so";  // a preload list can't hold a path with a space

// The sanitizers' run-time would refuse to come after a preloaded library.
std::string preloading(const std::string& list = LIBRARY) {
    return "env ASAN_OPTIONS=verify_asan_link_order=0 LD_PRELOAD=" + list + " ";
}

// A copy of a program as game/host, since the library works beside the executable.
struct Installed {
    TempFolder folder;

    explicit Installed(const std::string& program = "tests/bin/quillon_host_pie") {
        fs::create_directory(folder / "game");
        fs::copy_file(build_path(program), folder / "game/host");
        fs::copy_file(build_path("bin/libQuillon.so"), folder / "libQuillon.so");
    }

    void batch(const std::string& name, const std::string& text) const {
        write_file(folder / ("game/Quillon_in/" + name), text);
    }

    std::string output_of(const std::string& script) const {
        ShellResult result = run_shell(folder.path(), script);
        EXPECT_EQ(result.status, 0) << script;
        return result.output;
    }

    std::string run() const { return output_of(preloading() + "game/host"); }
    std::string log() const { return read_text(folder / "game/Quillon.log"); }

    // As a modder finds it.
    std::string address_of(const std::string& symbol) const {
        return output_of("nm game/host | grep ' " + symbol + "$'").substr(8, 8);
    }
};

TEST(Host, IsPatchedAtTheAddressesOfItsSymbols) {
    for (std::string linked : {"fixed", "pie"}) {
        SCOPED_TRACE(linked);
        Installed host("tests/bin/quillon_host_" + linked);
        std::string variable = host.address_of("host_variable");
        host.batch("B.txt", variable + "=42\n[" + variable + ":" + variable + "]");
        host.batch("a.txt", variable + "=41:3\r\n+" + host.address_of("host_constant") + "\r\n1=4F 4E");
        write_file(host.folder / "game/Quillon.log", "of the run before");

        std::string patched = "BAAiable rwx\ncONstant r--\n";
        EXPECT_EQ(host.run(), patched);
        EXPECT_FALSE(fs::exists(host.folder / "game/Quillon.log"));
        EXPECT_EQ(host.output_of("game/host " + LIBRARY), patched);
    }
}

TEST(Host, TakesTheBatchFilesInOrderAndCountsTheirLines) {
    Installed host;
    for (const char* name : {"b.txt", "B.txt", "a.tx", "c/sub.t", "d.", ".hidden.txt", "e.txt/in.txt"}) {
        host.batch(name, "?");
    }
    for (const char* ignored : {"a.TXT", "a.text", "txt", ".git/a.txt"}) host.batch(ignored, "?");
    host.batch("z.txt", "{one}\r\n\n\r\r\n70000000=00\n");
    std::string expected;
    for (std::string name : {".hidden.txt", "a.tx", "B.txt", "b.txt", "sub.t", "d.", "in.txt"}) {
        expected += "Line 1 (" + name + "): Incorrect format.\r\n";
    }
    EXPECT_EQ(host.run(), UNTOUCHED);
    EXPECT_EQ(host.log(), expected + "Line 5 (z.txt): Could not write to memory.\r\n");
}

TEST(Host, StartsWhateverTheFolderHolds) {
    std::string next_file = "; echo ? > Quillon_in/b.txt";
    std::string next_line = "Line 1 (b.txt): Incorrect format.\r\n";
    std::string skipped = "Could not read batch file \"a.txt\".\r\n" + next_line;
    const std::pair<std::string, std::string> cases[] = {
        {"rmdir Quillon_in; touch Quillon_in", NO_FILES},
        {"chmod 0 Quillon_in", NO_FILES},
        {"touch Quillon_in/a.txt" + next_file, next_line},
        {"ln -s . Quillon_in/circle" + next_file, next_line},
        {"head -c 100000 /dev/zero > Quillon_in/b.txt", next_line},
        {"mkfifo Quillon_in/a.txt" + next_file, skipped},
        {"ln -s nowhere Quillon_in/a.txt" + next_file, skipped},
        {"touch Quillon_in/a.txt; chmod 0 Quillon_in/a.txt" + next_file, skipped},
        {"chmod 555 ." + next_file, ""},
    };
    obey_file_permissions();
    for (const auto& [setup, log] : cases) {
        SCOPED_TRACE(setup);
        Installed host;
        host.output_of("cd game; mkdir Quillon_in; " + setup);
        EXPECT_EQ(host.run(), UNTOUCHED);
        EXPECT_EQ(host.log(), log);
        host.output_of("chmod -R u+rwx game");
    }
}

TEST(Host, GetsABatchFolder) {
    Installed host;
    EXPECT_EQ(host.run(), UNTOUCHED);
    EXPECT_TRUE(fs::is_directory(host.folder / "game/Quillon_in"));
    EXPECT_EQ(host.log(), NO_FILES);
}

TEST(Host, DoesNotPassTheLibraryOnToItsChildren) {
    const std::pair<std::string, std::string> cases[] = {
        {LIBRARY, "unset\n"},
        {"'libm.so.6 ./libQuillon.so:libz.so.1'", "libm.so.6:libz.so.1\n"},
        {"libQuillon.so LD_LIBRARY_PATH=game/..", "unset\n"},
    };
    Installed host;
    for (const auto& [list, left] : cases) EXPECT_EQ(host.output_of(preloading(list) + "game/host environment"), left);
}

TEST(Host, BeepsOnceOnATerminalAtTheFirstThread) {
    Installed host;
    int terminal = posix_openpt(O_RDWR | O_NOCTTY);
    ASSERT_TRUE(terminal != -1 && grantpt(terminal) == 0 && unlockpt(terminal) == 0);
    auto shown_by = [&](const std::string& argument) {
        host.output_of("exec 2> " + std::string(ptsname(terminal)) + "; " + preloading() + "game/host " + argument);
        std::string shown;
        for (char character; read(terminal, &character, 1) == 1;) shown += character;
        return shown;
    };
    EXPECT_EQ(shown_by(""), "");
    EXPECT_EQ(shown_by("threads"), "\a");
    EXPECT_EQ(host.output_of(preloading() + "game/host threads 2>&1"), UNTOUCHED);
    close(terminal);
}

TEST(Game, StartsWithAndWithoutBatchFiles) {
    Installed game("bin/velmora");
    write_file(game.folder / "settings.ini", read_text(build_path("sample-game/settings.ini")));
    // Unseen, and with its log on.
    game.output_of(R"(sed -i 's/^DebugWord\(.*\)/&\nKVT_DEBUG\1/; s/^Display.*/Display = "none"/' settings.ini)");
    // SIGTERM closes the window, so the status is that of an orderly end.
    std::string play = "rm -f APP.LOG; timeout --foreground --preserve-status -k 10 60 " + preloading() +
                       R"(VELMORA_SETTINGS=settings.ini SDL_AUDIODRIVER=dummy game/host &
        until grep -qs 'Entering MAIN' APP.LOG; do kill -0 $! || exit 1; sleep 0.05; done
        kill $!; wait $!)";

    game.output_of(play);
    EXPECT_EQ(game.log(), NO_FILES);

    std::string code = game.address_of("main");
    std::string unused_word = game.address_of("data_start");
    game.batch("fix.txt", "[" + code + ":" + code + "]\n" + unused_word + "=41:4\n?");
    game.output_of(play);
    EXPECT_EQ(game.log(), "Line 3 (fix.txt): Incorrect format.\r\n");
}

}  // namespace
