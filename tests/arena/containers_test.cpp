// A container is converted; its split files then draw what it drew, and what the sample's own split files draw.
#include "arena/files/containers.h"

#include <random>

#include "arena/placement.h"
#include "arena/scene.h"
#include "arena/stage_motion.h"
#include "sample/content/battle/battlefield.h"
#include "sample/formats/battle_container.h"
#include "tests/arena/printing.h"
#include "tests/arena/small_game.h"
#include "tests/support/log.h"

namespace {

using Files = std::vector<sample::ArchiveMember>;
constexpr int NOBODY = NO_MEMBER;

sample::Picture two_tone(uint32_t left, uint32_t right) {
    sample::Picture picture(32, 160, sample::rgb(left));  // so high that each takes a page
    sample::fill_rect(picture, {16, 0, 16, 160}, sample::rgb(right));
    return picture;
}

sample::Mesh textured_box(int texture, sample::Point3 low, sample::Point3 high) {
    sample::MeshGroup group = {.texture = texture};
    sample::add_box(group, low, high, 0xFFFFFFFF);
    return {{group}};
}

// The sample's figures have no textures. This one gets a textured first bone, and weapons with another texture.
sample::BattleModel with_textures(sample::BattleModel model) {
    model.textures = {two_tone(0xF80000, 0xF8F800), two_tone(0x0000F8, 0x00F8F8)};
    model.bones[0].mesh = textured_box(0, {-250, -250, -250}, {250, 250, 250});
    for (sample::Mesh& weapon : model.weapons) weapon = textured_box(1, {-100, -100, -900}, {100, 100, 0});
    return model;
}

sample::BattleStage small_stage() {
    return {.kind = 3,
            .parts = {textured_box(0, {-1500, 0, -1500}, {1500, 100, 1500}),
                      textured_box(1, {-400, -900, -400}, {400, 0, 400})},
            .textures = {two_tone(0x00F800, 0x004000), two_tone(0xF800F8, 0x400040)}};
}

class Containers : public testing::Test {
protected:
    BattlefieldSetup setup_with(std::array<int, 3> party, std::vector<Foe> foes) const {
        return {.mode = GRAPHICS_MODE_LOW,
                .party = party,
                .foes = foes,
                .view = {{5000, -2000, 2000}, {0, 0, 900}},
                .game = game.folder.path()};
    }

    // What the conversion has left in a folder.
    Files split_files_in(const std::filesystem::path& folder) const {
        Files files;
        for (const auto& entry : std::filesystem::directory_iterator(folder)) {
            const std::string extension = entry.path().extension();
            if (entry.is_regular_file() && extension != ".DAT" && extension != ".TIM" && extension != ".lgp")
                files.push_back({entry.path().filename(), read_file(entry)});
        }
        return files;
    }

    // `convert` puts what it loads into the scene.
    void check(const BattlefieldSetup& setup, const std::string& stem, const Bytes& container, const Files& own_files,
               const std::function<void()>& convert) {
        game.write_archives({});
        game.write_loose({{stem + ".DAT", container}});
        Battlefield field(setup);
        const auto picture = [&](const std::string& name) {
            btl_enemy_actors_setup();
            btl_enemy_place();
            btl_party_actors_setup();
            btl_scene_parents_init(nullptr);
            for (int row = 0; row < BATTLE_ROWS; row++) field.play(row, 1);
            field.frames(3);
            return field.screen.save("arena_" + stem + name).pixels;
        };
        convert();
        const auto from_container = picture("_container");

        game.write_archives(split_files_in(game.battle_folder()));
        field.load(setup);
        EXPECT_EQ(picture("_converted"), from_container);

        game.write_archives(own_files);
        field.load(setup);
        const auto expected = picture("_expected");
        int lit = 0, different = 0;
        for (size_t i = 0; i < expected.size(); i++) {
            lit += expected[i] != 0;
            different += ((expected[i] ^ from_container[i]) & 0x8410) != 0;  // in a channel's highest bit
        }
        EXPECT_GT(lit, 1000);
        EXPECT_LT(different, lit / 8);
    }

    SmallGame game;
};

TEST_F(Containers, OfAMember) {
    const sample::BattleModel model = with_textures(sample::fighter_model(0));
    check(setup_with({0, NOBODY, NOBODY}, {}), "PC00", sample::encode_container(model),
          sample::split_files("PC00", model), [] {
              eff_battle_scene->models[0] = b3d_player_model_load(true, 0, "PC00.DAT");
              EXPECT_TRUE(b3d_weapon(15, eff_battle_scene->models[0].get()));
          });
}

TEST_F(Containers, OfAPlainEnemyAndOfOneWithASecondModel) {
    for (sample::Monster monster : {sample::THORNBACK, sample::STRAWMAN}) {
        const sample::BattleModel model = with_textures(sample::monster_model(monster));
        const std::string stem = sample::enemy_stem(monster);
        check(setup_with({NOBODY, NOBODY, NOBODY}, {{monster, 0, 0}}), stem, sample::encode_container(model),
              sample::split_files(stem, model),
              [&] { eff_battle_scene->models[FIRST_ENEMY_SLOT] = b3d_enemy_model_load(true, monster); });
    }
}

TEST_F(Containers, OfAStage) {
    check(setup_with({NOBODY, NOBODY, NOBODY}, {}), "STAGE01", sample::encode_container(small_stage()),
          sample::split_files("STAGE01", small_stage()), [] {
              eff_battle_scene->stage = b3d_stage_load(1, btl_model_load_settings(true, B3D_KIND_STAGE), "STAGE01.DAT");
          });

    // From the first semi-transparent part on, all are.
    Battlefield field(setup_with({NOBODY, NOBODY, NOBODY}, {}));
    game.write_loose({{"STAGE02.DAT", sample::encode_container(small_stage(), 0)}});
    const auto stage = b3d_stage_load(2, btl_model_load_settings(false, B3D_KIND_STAGE), "STAGE02.DAT");
    EXPECT_EQ(stage->parts[1]->drawable->states[0].blend_mode, BlendMode::Add);
    EXPECT_FALSE(std::filesystem::exists(game.battle_folder() / "STAGE02.P00"));
}

TEST_F(Containers, OfALimitOfACreatureAndOfTheEnemyWithoutAWeapon) {
    const sample::BattleModel strawman = sample::monster_model(sample::STRAWMAN);
    const auto first_eight = [](const std::vector<sample::Keyframes>& clips) {
        return std::vector(clips.begin(), clips.begin() + 8);
    };
    game.write_archives({});
    game.write_loose({{"ENEMY319.DAT", sample::encode_container(strawman)},
                      {"IMP.DAT", sample::encode_effect_container(strawman)},
                      {"LIMIT/REAP.DAT", sample::encode_limit_container(first_eight(strawman.animations),
                                                                        first_eight(strawman.weapon_animations))},
                      {"LIMIT/FEW.DAT", sample::encode_blobs({{1}, {2}})}});
    const BattlefieldSetup setup = setup_with({NOBODY, NOBODY, NOBODY}, {});
    Battlefield field(setup);

    const auto model = b3d_enemy_model_load(true, 319);
    EXPECT_EQ(std::pair(model->animations.size(), model->weapons.size()), (std::pair<size_t, size_t>(33, 0)));
    EXPECT_TRUE(b3d_effect_model_load(true, B3D_KIND_EFFECT, BlendMode::Keep, "IMP.DAT"));
    b3d_limit_model_load(true, model.get(), "REAP.DAT");
    LogCapture log;
    b3d_limit_anims_load(btl_model_load_settings(true, B3D_KIND_LIMIT), *model, "FEW.DAT");
    EXPECT_EQ(log.take(), "ERROR: LIMIT/FEW.DAT TOTAL LIMIT DATA 2 < 16 \n");
    EXPECT_TRUE(b3d_animation(true, 15, model.get()));

    Files magic = split_files_in(game.battle_folder());
    magic.push_back(split_files_in(game.battle_folder() / "LIMIT").at(0));
    game.write_archives({}, magic);
    field.load(setup);
    log.take();
    const auto imp = b3d_effect_model_load(false, B3D_KIND_EFFECT, BlendMode::Keep, "IMP.DAT");
    b3d_limit_model_load(false, imp.get(), "REAP.DAT");
    EXPECT_EQ(log.take(), "");
    EXPECT_EQ(imp->skeleton->bones.size(), strawman.bones.size());
    EXPECT_EQ(imp->animations.at(0)->frames.back().bone_rotations, model->animations[0]->frames.back().bone_rotations);
    EXPECT_EQ(imp->limit_animations.at(5)->frames.back().bone_rotations,
              model->animations[5]->frames.back().bone_rotations);
    EXPECT_EQ(imp->limit_animations.at(8)->bone_count, 0);
}

TEST_F(Containers, ThatAreDamagedDoNoHarm) {
    game.write_archives({});
    Battlefield field(setup_with({NOBODY, NOBODY, NOBODY}, {}));
    const Bytes enemy = sample::encode_container(with_textures(sample::monster_model(sample::STRAWMAN)));
    const Bytes stage = sample::encode_container(small_stage());
    const auto load_as_each_kind = [&](const Bytes& bytes) {
        game.write_loose({{"X.DAT", bytes}});
        LogCapture log;
        b3d_char_load(btl_model_load_settings(false, B3D_KIND_PLAYER), "X.DAT");
        EXPECT_TRUE(log.has("X.DAT IS MISSING OR DAMAGED"));
        auto model = b3d_enemy_load(btl_model_load_settings(false, B3D_KIND_ENEMY), "X.DAT");
        b3d_anim_apply(false, 0, 0, model.get());
        return std::pair(model != nullptr,
                         b3d_stage_load(1, btl_model_load_settings(false, B3D_KIND_STAGE), "X.DAT") != nullptr);
    };
    EXPECT_EQ(load_as_each_kind({}), std::pair(false, false));
    EXPECT_FALSE(load_as_each_kind({enemy.begin(), enemy.begin() + enemy.size() / 2}).first);

    std::mt19937 random(1);
    for (int round = 0; round < 60; round++) {
        Bytes bytes = round % 2 ? enemy : stage;
        for (int i = 0; i < 4; i++) bytes[4 + random() % (i % 2 ? 600 : bytes.size() - 4)] = uint8_t(random());
        load_as_each_kind(bytes);
    }
}

}  // namespace
