#include "sample/game.h"

#include <gtest/gtest.h>

#include <fstream>

#include "sample/content/kernel/kernel.h"
#include "sample/content/menu/sheet.h"
#include "sample/content/rooms/room_kit.h"
#include "sample/content/sound/families.h"
#include "sample/content/sound/sound_effects.h"
#include "sample/formats/scene.h"
#include "sample/jobs.h"
#include "sample/mistakes.h"
#include "tests/support/files.h"
#include "tests/support/shell.h"

namespace {

TEST(SampleGame, WrittenAgainLeavesThePlayersFilesAlone) {
    TempFolder folder;
    sample::Game game;
    game.files["data/a"] = sample::bytes_of("data");
    game.links["data/other/b"] = "data/a";
    for (const char* name : {"save/c", "save/d"}) game.player_files[name] = sample::bytes_of("sample");
    std::filesystem::path settings = sample::write_game(game, folder.path());
    EXPECT_NE(read_text(settings).find("DataPath = \"" + folder / "data/\"\n"), std::string::npos);

    for (const char* name : {"data/a", "save/c", "settings.ini"}) write_file(folder / name, "changed");
    write_file(folder / "save/d", "");  // a machine has died
    std::ifstream held_by_a_game(folder / "data/a");
    sample::write_game(game, folder.path());
    EXPECT_EQ(std::string(std::istreambuf_iterator(held_by_a_game), {}), "changed");
    EXPECT_EQ(read_text(folder / "save/d"), "sample");
    EXPECT_EQ(read_text(folder / "data/other/b"), "data");
    EXPECT_EQ(read_text(folder / "save/c"), "changed");
    EXPECT_EQ(read_text(settings), "changed");
}

TEST(SampleGame, IsWrittenOnlyForAnotherMakerOrAMissingFile) {
    TempFolder folder;
    write_file(folder / "maker",
               "#!/bin/sh\nmkdir -p \"$1/data\"; touch \"$1/data/a\"; printf x >> runs; test ! -e broken\n");
    const std::pair<const char*, size_t> steps[] = {
        {"chmod +x maker", 1},
        {"true", 1},
        {"touch 'a game/save'", 1},
        {"rm 'a game/data/a'", 2},
        {"echo >> maker", 3},
        {"touch broken; rm 'a game/data/a'", 4},
        {"rm broken", 5},
        {"true", 5},
        {"export VELMORA_GAME=. && rm 'a game/.written'", 5}};  // somebody's own
    std::filesystem::copy(VELMORA_SCRIPTS "/write-sample", folder.path());
    for (auto [change, runs] : steps) {
        run_shell(folder.path(), change + std::string("; ./write-sample ./maker 'a game'"));
        EXPECT_EQ(read_text(folder / "runs").size(), runs) << change;
    }
}

TEST(SampleGame, MovedOrCopiedTakesItsPathsAlongAndLeavesWhatThePlayerHasChanged) {
    TempFolder folder;
    std::filesystem::copy(VELMORA_SCRIPTS "/write-sample", folder.path());
    write_file(folder / "maker", "#!/bin/sh\nmkdir -p \"$1/data\"; echo ours > \"$1/data/a\"\n");
    write_file(folder / "data/settings.ini", "DataPath = \"" + folder / "data/data/\"\nAppPath = \"/unplugged/\"\n");
    run_shell(folder.path(),
              "chmod +x maker; VELMORA_GAME=data ./write-sample ./maker data; echo mine > data/data/a;"
              "mv data moved; ./write-sample ./maker moved; cp -r moved copy; ./write-sample ./maker copy");
    for (std::string name : {"moved", "copy"}) {
        EXPECT_EQ(read_text(folder / name + "/settings.ini"),
                  "DataPath = \"" + folder / name + "/data/\"\nAppPath = \"/unplugged/\"\n");
        EXPECT_EQ(read_text(folder / name + "/data/a"), "mine\n") << name;
    }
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

TEST(SampleGame, PiecesAreJoinedInTheOrderOfTheirList) {
    sample::Game game;
    sample::add_pieces(game, 20, [](sample::Game& share, size_t outer) {
        sample::add_pieces(share, 5, [=](sample::Game& own, size_t inner) {
            sample::add_member(own, "a.lgp", std::to_string(5 * outer + inner), {});
        });
    });
    ASSERT_EQ(game.archives["a.lgp"].size(), 100u);
    for (size_t i = 0; i < 100; i++) EXPECT_EQ(game.archives["a.lgp"][i].path, std::to_string(i));
}

TEST(SampleGame, WhatIsGivenTwiceIsRefused) {
    using namespace sample;
    TempFolder folder;
    Game game;
    Kernel kernel = make_kernel();
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"file", [&] { add_pieces(game, 2, [](Game& own, size_t) { own.files["a"] = {}; }); }},
        {"member",
         [&] {
             write_game({.archives = {{"a.lgp", {{"x.tex"}, {"X.TEX"}}}}}, folder.path());
         }},
        {"sound",
         [] {
             play_effects({{7, sfx::blip(60, 0.1)}, {7, sfx::pop(60, 0.1)}});
         }},
        {"text, in a job", [&] { in_parallel(1, [&](size_t) { describe(kernel, ITEMS, ITEM_SALVE, "", ""); }); }},
        {"cell",
         [] {
             lay_out_cells({{{8, 8}, Picture(8, 8, WHITE)}, {{11, 11}, Picture(8, 8, WHITE)}}, 2);
         }},
    };
    for (const auto& [what, give] : cases) EXPECT_THROW(give(), std::invalid_argument) << what;
}

TEST(SampleGame, AMistakeIsAnsweredWithItsPlace) {
    using namespace sample;
    ScriptBlock block;
    const auto answers = [](int count) { return std::vector(count, Answer{std::string(43, '.')}); };
    EXPECT_NO_THROW(choose(block, "Well?", answers(5)));  // each has 50 bytes with its new line and indent
    const std::string longest(32, 'a');
    EXPECT_NO_THROW(say(block, "{FE D8}Nessa{FE D9}\n" + longest));

    const std::pair<std::function<void()>, std::string> mistakes[] = {
        {[&] { choose(block, "Which?", answers(5)); }, "too long for one window: Which?"},
        {[&] { say(block, "Narrow\n" + longest + "a"); }, "too wide for its window by 3 of 272: " + longest + "a"},
        {[&] { say(block, "{EA}" + longest); }, "by 67 of 272"},
        {[] { place_on(MAP_WOOD, wood_floor(), -540, 999, 0); }, "a way to hushwood: there is no floor at -540, 999"},
        {[] { encode_scene({.enemies = std::vector<Enemy>(4)}); }, "4 kinds of enemy are too many"},
        {[] { encode_scene({.enemies = {{.strength = 300}}}); }, "300 doesn't fit into 8 bits"},
        {[] { encode_attack({.accuracy = -129}); }, "-129 doesn't fit into 8 bits"},
        {[] {
             Kernel kernel;
             kernel.weapons[9].impact_presentations[1] = 512;
             kernel_sections(kernel);
         },
         "512 doesn't fit into 9 bits"},
        {[] { refuse_taken("battle", 5, 64, [](int number) { return number < 66; }); }, "given twice; 66 is free"},
    };
    for (const auto& [make, answer] : mistakes) {
        try {
            make();
            ADD_FAILURE() << "not refused: " << answer;
        } catch (const std::exception& error) {
            EXPECT_NE(std::string(error.what()).find(answer), std::string::npos) << error.what();
        }
    }
}

TEST(SampleGame, SoundsAreHeardAndLoopsHaveNoSeam) {
    for (const auto& [id, sound] : sample::play_effects(sample::sound_effects())) {
        int peak = 0, steepest = 0, last = sound.samples.front();
        for (int level : sound.samples) {
            peak = std::max(peak, std::abs(level));
            steepest = std::max(steepest, std::abs(level - std::exchange(last, level)));
        }
        EXPECT_GT(peak, 1000) << id;
        EXPECT_LE(std::abs(sound.samples.front() - last), steepest) << id;
    }
}

}  // namespace
