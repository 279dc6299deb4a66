// What the gallery doesn't see of the enemies' attacks.
#include <gtest/gtest.h>

#include "arena/action.h"
#include "arena/scene.h"
#include "arena/stage_motion.h"
#include "effects/draw.h"
#include "effects/programs.h"
#include "sample/content/battle/sky_stage.h"
#include "sample/formats/battle_container.h"
#include "sample/formats/lmd.h"
#include "tests/effects/gallery/studio.h"
#include "tests/support/log.h"

namespace {

constexpr int SWELLING_SUN = 143, SAND_PIT = 149, BURROW = 151;

Shot attack(int id, RowMask targets, std::optional<int> stop_at = {}) {
    return {.cast = {targets, LONE_FOE, COMMAND_ENEMY_ATTACK, id}, .drawing = Drawing::Queued, .stop_at = stop_at};
}

// Where and how brightly each instance of a model is drawn in a frame.
using Instances = std::set<std::vector<float>>;
Instances drawn(const char* model, int frame, const Shot& shot, Studio& studio) {
    EffectFiles& files = *eff_program_find(COMMAND_ENEMY_ATTACK, shot.cast.id)->files;
    const auto entry =
        std::ranges::find_if(files.entries, [&](const FolderEntry& it) { return it.name == std::string(model); });
    Instances found;
    studio.on_queued = [&] {
        if (studio.now != frame) return;
        const Drawable& drawable = *eff_model_of(files.model(int(entry - files.entries.begin())))->drawable;
        for (const InstanceBlock* it = gfx_instance_list_current(drawable.instances); it; it = it->next)
            found.insert(
                {it->matrix[1][0], it->matrix[1][2], it->matrix[3][0], it->matrix[3][2], float(it->effect.amount())});
    };
    studio.cast(shot);
    studio.on_queued = nullptr;
    studio.reset();
    return found;
}

TEST(EnemyAttacks, TheFirstOfThreeTargetsKeepsItsAimAndItsFading) {
    const struct {
        int id;
        const char* model;
        int frame;
    } cases[] = {{42, "TAMA1.RSD", 9}, {42, "HADO.RSD", 9}, {43, "TAMA1.RSD", 34}, {87, "SARCHI1.RSD", 28}};
    Studio studio;
    for (const auto& [id, model, frame] : cases) {
        const Instances alone = drawn(model, frame, attack(id, row_bit(0)), studio);
        EXPECT_FALSE(alone.empty()) << id;
        EXPECT_TRUE(std::ranges::includes(drawn(model, frame, attack(id, MEMBER_ROWS), studio), alone))
            << id << ", " << model;
    }
}

TEST(EnemyAttacks, TheSandPitKeepsWhomItHasHitAndPutsBackWhomItHasMissed) {
    constexpr int HIT = 0, MISSED = 1, BYSTANDER = 2;
    Studio studio;
    const std::array<BattleActor, BATTLE_ROWS> before = btl_actors;
    std::array<int, 3> deepest = {};
    studio.on_queued = [&] {
        if (studio.now == 0) btl_connected_mask = row_bit(HIT);
        if (studio.now == 20) btl_actor(HIT).script.finished = false;
        for (int row : RowsOf{MEMBER_ROWS}) deepest[row] = std::max<int>(deepest[row], btl_actor(row).position.y);
    };
    btl_actor(BYSTANDER).position.z = -1000;
    studio.cast(attack(SAND_PIT, row_bit(HIT) | row_bit(MISSED)));

    for (int depth : deepest) EXPECT_GT(depth, 900);
    const BattleActor &hit = btl_actor(HIT), &missed = btl_actor(MISSED);
    EXPECT_TRUE(hit.flags.hidden && hit.flags.suspended && hit.script.finished);
    EXPECT_TRUE(missed.flags == before[MISSED].flags && missed.position == before[MISSED].position);
    EXPECT_TRUE(missed.rotation == before[MISSED].rotation && missed.fade_level == 0 && !missed.look.frozen);
    EXPECT_EQ(btl_actor(BYSTANDER).position.y, 0);
}

TEST(EnemyAttacks, TheHoleKeepsWhomItHasSwallowed) {
    constexpr int HOLE_CARD = 52, SWALLOWED = 0, MISSED = 1;
    Studio studio;
    studio.on_queued = [&] {
        if (studio.now == 0) btl_connected_mask = row_bit(SWALLOWED);
    };
    studio.cast(attack(HOLE_CARD, row_bit(SWALLOWED) | row_bit(MISSED)));
    EXPECT_TRUE(btl_actor(SWALLOWED).flags.hidden);
    EXPECT_FALSE(btl_actor(MISSED).flags.hidden);
}

TEST(EnemyAttacks, TheBurrowersStayUnderTheFloor) {
    Studio studio;
    studio.cast(attack(BURROW, row_bit(0)));
    for (int row : RowsOf{THREE_FOES}) {
        EXPECT_EQ(btl_actor(row).flags.hidden, row != 4) << row;
        EXPECT_EQ(btl_actor(row).position.y, row != 4 ? 4814 : 0) << row;
    }
}

BattlefieldSetup on_stage(int stage) {
    BattlefieldSetup setup = studio_setup();
    setup.stage = stage;
    return setup;
}

// Its first sound comes two frames after the wait. The wheels turn by 8, 6 and 4 in each frame.
TEST(SwellingSun, WaitsOnlyWhileTheWheelsOfItsOwnStageAreAligned) {
    const struct {
        int stage, first_wheel, others, waits;
    } cases[] = {{1, 0, 0, 0},
                 {sample::STAGE_SKY, 0, 0, 65},
                 {sample::STAGE_SKY, 100, 4000, 16},
                 {sample::STAGE_SKY, 300, 0, 0}};
    for (const auto& [stage, first_wheel, others, waits] : cases) {
        Studio studio(on_stage(stage));
        studio.field.after_actors = [&, step = studio.field.after_actors, started = false]() mutable {
            step();
            if (!btl_effect_sequence || std::exchange(started, true)) return;
            btl_stage_objects[1].angles.z = int16_t(first_wheel);
            btl_stage_objects[2].angles.z = btl_stage_objects[3].angles.x = int16_t(others);
        };
        EXPECT_EQ(studio.cast(attack(SWELLING_SUN, MEMBER_ROWS, 80)).sounds.at(0).frame, waits + 2) << first_wheel;
    }
}

TEST(SwellingSun, BringsBackOnlyThoseWhoWereSeenAndTheSharedSheets) {
    constexpr int GONE = 0, FALLEN_FOE = 4;
    Studio studio;
    btl_actor(GONE).flags.hidden = btl_actor(FALLEN_FOE).flags.hidden = true;
    btl_actor(FALLEN_FOE).flags.on_field = false;
    studio.on_queued = [&] {
        if (studio.now != 1000) return;
        EXPECT_TRUE(btl_actor(1).flags.suspended);
        EXPECT_EQ(btl_seffect_texture(1), nullptr);
    };
    Shot shot = attack(SWELLING_SUN, row_bit(1));
    shot.drawing = Drawing::Off;
    studio.cast(shot);
    for (int row : RowsOf{MEMBER_ROWS | ENEMY_SIDE})
        EXPECT_EQ(btl_actor(row).flags.hidden, row == GONE || row == FALLEN_FOE) << row;
    EXPECT_NE(btl_seffect_texture(1), nullptr);
}

// The program goes by the triangles alone.
sample::Bytes stage_with(int triangles_of_part_6, int triangles_of_part_8) {
    const auto part = [](int triangles, int quads) {
        sample::LmdMesh mesh = {{{0, 0, 0}, {100, 0, 0}, {0, 100, 0}, {100, 100, 0}}};
        mesh.polygons.assign(triangles, {.corners = {0, 1, 2}, .texels = {{0, 0}, {9, 0}, {0, 9}}});
        mesh.polygons.resize(triangles + quads, {.corners = {0, 1, 2, 3}, .texels = {{0, 0}, {9, 0}, {0, 9}, {9, 9}}});
        return sample::encode_lmd(mesh);
    };
    std::vector<sample::Bytes> blobs(10, part(triangles_of_part_6, 1));
    blobs[8] = part(triangles_of_part_8, 2);
    return sample::encode_blobs(blobs);
}

TEST(EnemyAttacks, AContainerThatCannotBeUsedCostsALineInTheLog) {
    const struct {
        int id;
        const char* file;
        std::optional<sample::Bytes> bytes;
        bool usable = false;
    } cases[] = {{SWELLING_SUN, "STAGE57.DAT", stage_with(600, 600), true},
                 {SWELLING_SUN, "STAGE57.DAT", stage_with(0, 0), true},
                 {SWELLING_SUN, "STAGE57.DAT", stage_with(90, 80)},
                 {SWELLING_SUN, "STAGE57.DAT", stage_with(90, 0)},
                 {SWELLING_SUN, "STAGE57.DAT", sample::Bytes(40, 0xFF)},
                 {SWELLING_SUN, "STAGE57.DAT", {}},
                 {BURROW, "ENEMY012.DAT", sample::Bytes(40, 0xFF)},
                 {BURROW, "ENEMY012.DAT", {}}};
    for (int n = 0; const auto& [id, name, bytes, usable] : cases) {
        const TempFolder game;
        std::filesystem::create_directories(game.path() / "data/battle");
        for (const auto& file : std::filesystem::directory_iterator(build_path("sample-game/data/battle")))
            if (file.path().filename() != name)
                std::filesystem::create_symlink(file.path(), game.path() / "data/battle" / file.path().filename());
        if (bytes) write_file(game.path() / "data/battle" / name, *bytes);

        BattlefieldSetup setup = studio_setup();
        setup.game = game.path();
        Studio studio(setup);
        LogCapture log;
        studio.cast(attack(id, MEMBER_ROWS, 90));
        EXPECT_EQ(log.has(name), !usable) << "case " << n << ": " << log.text();
        n++;
    }
}

}  // namespace
