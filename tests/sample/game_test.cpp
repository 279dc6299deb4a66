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

TEST(SampleGame, RefusesAnArchiveMemberThatTheGameCouldNotFind) {
    TempFolder folder;
    sample::Game game;
    game.archives["a.lgp"] = {{"any/folder/fifteen_chr.tex"}};
    sample::write_game(game, folder / "good");

    game.archives["b.lgp"] = {{"sixteen_chrs.tex"}};
    EXPECT_THROW(sample::write_game(game, folder / "bad"), std::invalid_argument);
    EXPECT_FALSE(std::filesystem::exists(folder / "bad"));
}

}  // namespace
