// Whatever the files, the scripts, the saved block and the buttons are, the world map neither crashes nor hangs.
// VELMORA_SOAK multiplies the rounds.
#include <random>

#include "engine/lgp.h"
#include "sample/content/world/world.h"
#include "tests/world/stage.h"
#include "world/entities/boarding.h"
#include "world/entities/model_lists.h"
#include "world/files.h"
#include "world/saved_state.h"
#include "world/service.h"

namespace {

using namespace island;

struct Damage : testing::Test {
    Stage stage;
    std::mt19937 random{1};
    const int soak = std::getenv("VELMORA_SOAK") ? std::atoi(std::getenv("VELMORA_SOAK")) : 1;

    void scramble(std::span<uint8_t> bytes) {
        std::ranges::generate(bytes, [&] { return uint8_t(random()); });
    }

    // What leaves for the menu comes straight back; after any other leave the map is set up again.
    void mash(int presses) {
        for (int i = 0; i < presses; i++) stage.update(1 + random() % 12, random() & random() & 0xF9FF);
        stage.picture();
        wm_in_menu = false;
    }
};

TEST_F(Damage, EachFileMissingCutShortAndRandom) {
    sample::Game game;
    sample::add_world(game);
    app_paths.data_path = stage.screen.folder / "data/";
    const std::set<std::string> required = {"data/wm/wm0.map", "wm0.ev", "field.tbl", "atn.tbl"};
    std::set<std::string> names = {"mes",     "enc_w.bin", "wm.ta",      "w00.hrc",
                                   "w06_1.a", "w05_b.p",   "t0_003.tex", "dfx.tex"};
    names.insert(required.begin(), required.end());
    for (const std::string& name : names) {
        for (int harm = 0; harm < 3; harm++) {
            SCOPED_TRACE(name + " " + std::to_string(harm));
            std::vector<sample::ArchiveMember> members = game.archives.at(sample::WORLD_ARCHIVE);
            Bytes blocks = game.files.at("data/wm/wm0.map");
            auto member = std::ranges::find(members, name, &sample::ArchiveMember::path);
            Bytes& bytes = member != members.end() ? member->data : blocks;
            if (harm == 1) bytes.resize(bytes.size() * 3 / 4 - 1);
            if (harm == 2) scramble(bytes);
            write_file(app_paths.data_path + "wm/wm0.map", blocks);
            if (harm == 0)
                member != members.end() ? void(members.erase(member))
                                        : void(std::filesystem::remove(app_paths.data_path + "wm/wm0.map"));
            write_file(stage.screen.folder / "world.lgp", sample::encode_lgp(members));
            lgp_open(stage.screen.folder / "world.lgp", LGP_WORLD);

            stage.log.take();
            stage.enter();
            const bool fails = harm == 0 && required.contains(name);
            EXPECT_EQ(stage.log.has("could not be loaded"), fails);
            if (!fails) mash(3);
            if (harm == 0) {
                EXPECT_TRUE(stage.log.has("missing") || stage.log.has("ERROR"));
            }
            wm_end(stage.screen.ctx);
        }
    }
}

TEST_F(Damage, AModelMovesInAllWaysThatItsFilesHave) {
    sample::Game game;
    sample::add_world(game);
    std::vector<sample::ArchiveMember>& members = game.archives.at(sample::WORLD_ARCHIVE);
    members.push_back(*std::ranges::find(members, "w25_0.a", &sample::ArchiveMember::path));
    members.back().path = "w25_7.a";
    write_file(stage.screen.folder / "world.lgp", sample::encode_lgp(members));
    lgp_open(stage.screen.folder / "world.lgp", LGP_WORLD);
    stage.enter();
    EXPECT_EQ(wm_model_slot(MENHIR)->animations.size(), 8);
    EXPECT_TRUE(stage.log.has("w25_3.a is missing"));
    stage.play_as(MENHIR, place_of({9, 9}));
    for (auto [asked, shown] : {std::pair(3, 3), {7, 7}, {200, 7}}) {
        player().forced_anim = asked;
        stage.picture();
        EXPECT_EQ(wm_model_slot(MENHIR)->animation, shown);
    }
}

TEST_F(Damage, RandomScripts) {
    auto number = [&] { return random() % 4 ? Value(random() % 44) : Value(int(random()) >> random() % 32 | 1); };
    for (int round = 0; round < 40 * soak; round++) {
        Script script;
        script.system(START) = party_on_foot().then(put(VILLAGE_ARRIVAL, 0));
        for (int i = 0; i < 400; i++) {
            Code& code = random() % 8 ? script.model(random() % 8, random() % 6) : script.system(random() % 3);
            if (random() % 8 == 0) code.raw({uint16_t(random() % 0x300), uint16_t(random() % 3000)});
            const int word = random() % 6 ? 0x300 + random() % 0x56 : 0x300;
            // Few, so that most rounds last.
            if (word != 0x33D || round % 8 == 0) code.run(Op(word), {number(), number(), number()});
        }
        stage.enter(round % 5 ? ENTRY_VILLAGE : ENTRY_SNOWFIELD, round % 2 * CHAPTER_WINGS);
        stage.start(script);
        mash(10);
    }
}

TEST_F(Damage, ARandomSavedBlock) {
    for (int round = 0; round < 25 * soak; round++) {
        scramble(save_record.banks);
        save_record.banks[1021] %= 48;
        save_record.banks[1022] %= 5;
        wm_entry = {round % 2 ? WM_FROM_BATTLE : WM_FROM_LOADED_GAME};
        wm_begin(stage.screen.ctx);
        mash(10);
    }
}

TEST_F(Damage, RandomPressesInEveryVehicle) {
    for (int model : {WILD_BIRD, PLANE, BUGGY, TAME_BIRD, AIRSHIP, SUBMARINE}) {
        for (int round = 0; round < 2 * soak; round++) {
            std::ranges::fill(save_var_bytes(VAR_WORLD_MAP_STATE), 0);
            stage.enter(ENTRY_VILLAGE, model == PLANE || model == BUGGY ? CHAPTER_WHEELS : CHAPTER_WINGS);
            wm_entity_find(model), wm_board();
            mash(80);
            ASSERT_TRUE(wm_entities.player) << model;
        }
    }
    EXPECT_FALSE(stage.log.has("World map:")) << stage.log.text();
}

}  // namespace
