// Statuses, the summon's sequence, borrowed actors and the dispatch, on a peopled field.
#include "arena/action.h"
#include "arena/placement.h"
#include "arena/scene.h"
#include "arena/screen.h"
#include "effects/creature.h"
#include "effects/dispatch.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "effects/status_looks.h"
#include "effects/summon.h"
#include "tests/effects/gallery/studio.h"
#include "tests/effects/printing.h"

extern EffectFiles flames_files, ice_block_files;

namespace {

struct Field : testing::Test {
    Studio studio;

    void frames(int count) {
        for (int n = 0; n < count; n++) studio.frame(Drawing::Posed, false);
    }

    BattleActor& with_statuses(int row, Statuses statuses) {
        btl_actor(row).look.statuses = statuses;
        btl_actor(row).requests.update_look = true;
        frames(1);
        return btl_actor(row);
    }

    static RowMask hidden() {
        RowMask rows = 0;
        for (int row : RowsOf{MEMBER_ROWS | ENEMY_SIDE}) rows |= btl_actor(row).flags.hidden << row;
        return rows;
    }
};

TEST_F(Field, TintAndPaceByStatus) {
    using enum IdleSpeed;
    const struct {
        Statuses statuses;
        PsxColor tint;
        int level;  // after one frame
        IdleSpeed speed;
    } cases[] = {
        {STATUS_VENOM, {0, 255, 0}, 2176, Normal},
        {STATUS_VENOM | STATUS_HARDENING | STATUS_QUICK, {143, 143, 143}, 2176, Double},
        {STATUS_STONE | STATUS_VENOM | STATUS_QUICK, {143, 143, 143}, 2048, Frozen},
        {STATUS_FRENZY | STATUS_MENDING | STATUS_QUICK | STATUS_SLUGGISH, {255, 0, 0}, 2176, Half},
        {STATUS_UNTOUCHED | STATUS_DAZZLED, {255, 255, 0}, 2176, Normal},
        {STATUS_DAZZLED | STATUS_MENDING | STATUS_NUMB, {0, 0, 0}, 2176, Frozen},
        {STATUS_MENDING | STATUS_COAXED, {240, 96, 20}, 2176, Normal},
        {STATUS_QUICK | STATUS_HALTED, {}, 0, Frozen},
        {0, {}, 0, Normal},
    };
    for (const auto& [statuses, tint, level, speed] : cases) {
        const BattleActor& actor = with_statuses(0, statuses);
        EXPECT_TRUE(actor.tint == tint && actor.look.speed == speed) << statuses;
        EXPECT_EQ(actor.fade_level, level) << statuses;
    }
}

TEST_F(Field, TheTintPulsesAndTheMuddledSpinButNotInAPause) {
    const BattleActor& actor = with_statuses(0, STATUS_VENOM | STATUS_MUDDLED);
    frames(16);
    EXPECT_EQ(actor.fade_level, 128);
    frames(15);
    EXPECT_EQ(actor.fade_level, 2048);
    EXPECT_EQ(actor.rotation.y, 32 * 256);

    btl_effects_run = false;
    eff_actor_status_look_update(0);
    EXPECT_TRUE(actor.fade_level == 2048 && actor.rotation.y == 32 * 256);
    EXPECT_EQ(with_statuses(LONE_FOE, STATUS_COAXED).rotation.y, 0);
}

TEST_F(Field, SmallAndFrogComeAndGoOnce) {
    for (int row : {1, LONE_FOE}) {
        const B3dModel* own = btl_actor(row).model;
        with_statuses(row, STATUS_SMALL | STATUS_FROG);
        const BattleActor& actor = with_statuses(row, STATUS_SMALL | STATUS_FROG);
        frames(20);
        EXPECT_EQ(actor.scale, 2048);
        EXPECT_EQ(actor.model, eff_battle_scene->models[FROG_SLOT].get());
        with_statuses(row, 0);
        frames(20);
        EXPECT_EQ(actor.scale, 4096);
        EXPECT_EQ(actor.model, own);
    }
}

void brief_show(const Cast&) {
    eff_timeline(20, [](Frame frame) {
        if (frame.at(0)) eff_creature_show({100, 0, 200}, 1024);
        if (frame.at(10)) eff_creature_hide();
    });
}

TEST_F(Field, ASummonSendsThePartyAndTheFarEnemiesAwayAndCallsThemBack) {
    const EffectProgram program = {"brief", {}, brief_show, nullptr, {"TURNER"}};
    btl_layout = LAYOUT_SURROUNDED;
    btl_actor(6).home = btl_actor(5).home;
    btl_actor(9).flags.hidden = true;
    eff_summon_sequencer_start(program, {row_bit(5), 0, COMMAND_SUMMON, 3});
    frames(15);
    EXPECT_FALSE(btl_effect_sequence);
    frames(2);
    EXPECT_TRUE(btl_effect_sequence && btl_actor(0).flags.suspended);
    EXPECT_EQ(hidden(), 0b11'1001'0111);
    const BattleActor& creature = btl_actor(SPECIAL_ROW);
    EXPECT_TRUE(creature.pose.part_count > 1 && creature.rotation.y == 1024 &&
                Xyz(creature.position) == Xyz(100, 0, 200));

    frames(18);  // the party waits for the program's last task
    EXPECT_TRUE(btl_actor(0).flags.suspended);
    frames(15);
    EXPECT_TRUE(btl_effect_sequence && !creature.script.finished);
    frames(2);
    EXPECT_TRUE(!btl_effect_sequence && creature.script.finished);
    EXPECT_EQ(hidden(), row_bit(9));
}

TEST_F(Field, ACreatureIsSeenWithoutABreakUntilItHasFadedAway) {
    const VideoPicture bare = studio.view();
    eff_start_model_action({"brief", {}, brief_show, nullptr, {"TURNER"}}, {row_bit(5), 0, COMMAND_MAGIC, 7});
    std::string seen;
    for (int n = 0; n < 40; n++) {
        const char mark = difference(studio.view(), bare) > 0.002 ? '#' : '.';
        if (!seen.ends_with(mark)) seen += mark;
    }
    EXPECT_EQ(seen, ".#.");
}

TEST_F(Field, AFigureThatAProgramPosesLendsRow3ItsBones) {
    const std::shared_ptr<B3dModel> figure = eff_model_create("LIMIT/STRIDER");
    EXPECT_FALSE(eff_model_create("LIMIT/NOBODY"));
    const VideoPicture bare = studio.view();
    studio.on_queued = [&] { eff_model_draw_at(figure, 0, {.at = {900, 0, 100}}); };
    EXPECT_GT(difference(studio.view(), bare), 0.002);
    const Xyz hips = eff_part_point(SPECIAL_ROW, 1);
    EXPECT_TRUE(near(hips, {900, -620, 100}, 12));
    EXPECT_TRUE(near(eff_world_point(on_bone(SPECIAL_ROW, 1)), hips, 12));
}

TEST_F(Field, WhatIsHeldComesBackAlsoAtAResetAndNothingElse) {
    btl_stage_flags = STAGE_HIDE_RAIN;
    {
        const Held held;
        eff_timeline(100, [=](Frame) {
            held.hide_stage(STAGE_HIDE_GROUND | STAGE_HIDE_RAIN);
            held.hide(row_bit(4));
            for (int row : {4, 5}) held.actor(row, HOLD_PLACE).position.y -= 100;
            held.keep(row_bit(5));
        });
    }
    frames(3);
    btl_actor(4).scale = 2048;
    btl_actor(4).flags.on_field = false;
    eff_tasks_reset();
    EXPECT_EQ(btl_stage_flags, STAGE_HIDE_RAIN);
    const BattleActor& actor = btl_actor(4);
    EXPECT_TRUE(actor.position.y == 0 && !actor.flags.hidden && actor.scale == 2048 && !actor.flags.on_field);
    EXPECT_EQ(btl_actor(5).position.y, -300);
}

TEST_F(Field, OnlyAPreloadFreesTheLastProgramsFiles) {
    BattleActor& caster = btl_actor(0);
    const auto act = [&](int kind, int id, void (*step)(int)) {
        caster.command_kind = kind;
        caster.action_id = id;
        step(0);
    };
    act(COMMAND_MAGIC, 27, eff_preload_action);
    EXPECT_TRUE(flames_files.list && !eff_loader_busy && !eff_preload_is_summon);
    act(COMMAND_MAGIC, 47, eff_start_action);
    EXPECT_TRUE(flames_files.list && ice_block_files.list && eff_sounds_preloaded());
    act(COMMAND_MAGIC, 22, eff_preload_action);
    EXPECT_FALSE(flames_files.list || ice_block_files.list);
    frames(60);  // the ice runs on without its files

    eff_tasks_reset();
    for (auto [kind, id] : {std::pair{COMMAND_MAGIC, 54},
                            {COMMAND_LIMIT, 22},
                            {COMMAND_LIMIT, 48},
                            {COMMAND_ITEM, 0},
                            {COMMAND_ATTACK, 0}})
        act(kind, id, eff_start_action);
    act(COMMAND_HURL, 127, eff_start_item_action);
    act(COMMAND_MAGIC, 27, eff_start_item_action);
    EXPECT_EQ(eff_main_pool.live, 0);

    act(COMMAND_SUMMON, 0, eff_preload_action);
    EXPECT_TRUE(eff_preload_is_summon);
    b3d_limit_anims_free(*caster.model);
    act(COMMAND_LIMIT, 60, eff_start_action);
    EXPECT_TRUE(caster.model->limit_animations.empty());
    act(COMMAND_LIMIT, 7, eff_start_action);
    EXPECT_TRUE(b3d_animation(true, 0, caster.model));
}

// The flames lie in the batches, which a pause keeps. One of the thirteen has to be drawn again.
TEST_F(Field, APauseKeepsThePictureAndShiftsNothing) {
    constexpr std::tuple<int, int, int> MOMENTS[] = {{COMMAND_MAGIC, 27, 7}, {COMMAND_SUMMON, 15, 597}};
    for (const auto& [kind, id, frame] : MOMENTS) {
        Shot shot = {.cast = {THREE_FOES, 1, kind, id}, .pictures = {-1, frame - 1, frame}};
        const Outcome plain = studio.cast(shot);
        shot.pause_at = frame;
        const Outcome paused = studio.cast(shot);
        EXPECT_EQ(paused.runs, plain.runs);
        EXPECT_GT(difference(*paused.paused_picture, plain.pictures.at(-1)), 0.01);
        EXPECT_EQ(difference(*paused.paused_picture, plain.pictures.at(frame - 1)), 0);
        EXPECT_EQ(difference(paused.pictures.at(frame), plain.pictures.at(frame)), 0);
    }
}

}  // namespace
