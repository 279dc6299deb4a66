#include "sample/game.h"

#include <gtest/gtest.h>

#include "tests/support/files.h"

namespace {

TEST(SampleGame, WrittenAgainLeavesThePlayersFilesAlone) {
    TempFolder folder;
    sample::Game game;
    game.files["data/a"] = sample::bytes_of("data");
    game.links["data/other/b"] = "data/a";
    game.player_files["save/c"] = sample::bytes_of("sample");
    std::filesystem::path settings = sample::write_game(game, folder.path());
    EXPECT_NE(read_text(settings).find("DataPath = \"" + folder / "data/\"\n"), std::string::npos);

    for (const char* name : {"data/a", "save/c", "settings.ini"}) write_file(folder / name, "changed");
    sample::write_game(game, folder.path());
    EXPECT_EQ(read_text(folder / "data/other/b"), "data");
    EXPECT_EQ(read_text(folder / "save/c"), "changed");
    EXPECT_EQ(read_text(settings), "changed");
}

}  // namespace
