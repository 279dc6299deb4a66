// Who stands where and with which model, the fades, and what is said of the action.
#include "arena/placement.h"

#include "arena/action.h"
#include "arena/fades.h"
#include "arena/scene.h"
#include "arena/screen.h"
#include "arena/sounds.h"
#include "arena/tasks.h"
#include "tests/arena/fixture/battlefield.h"
#include "tests/arena/printing.h"

namespace {

constexpr int NOBODY = NO_MEMBER;

struct Stand {
    int x, z, home_facing, facing;
    bool operator==(const Stand&) const = default;
};

Stand stand_of(int row) {
    const BattleActor& actor = btl_actor(row);
    EXPECT_EQ(actor.position, actor.home);
    return {actor.home.x, actor.home.z, actor.home_facing, actor.rotation.y};
}

void place_everybody() {
    btl_formation_read();
    btl_enemy_actors_setup();
    btl_enemy_place();
    btl_party_actors_setup();
}

TEST(Placement, ThePartyStandsByLayoutAndNumber) {
    const struct {
        int layout;
        std::array<int, 3> party;
        int back_row, battle;
        std::vector<Stand> stands;
    } CASES[] = {
        {0, {0, 1, 2}, 1, 0, {{-1600, 1700, 0, 0}, {0, 2216, 0, 0}, {1600, 1700, 0, 0}}},
        {2, {0, 1, 2}, 0, 0, {{-1600, -2216, 2048, 0}, {0, -1700, 2048, 0}, {1600, -1700, 2048, 0}}},
        {3, {NOBODY, 1, 2}, 2, 0, {{0, 2500, 0, 0}, {0, -3016, 2048, 2048}}},
        {4, {0, 1, 2}, -1, 0, {{-1600, -200, 0, 0}, {0, 200, 2048, 2048}, {1600, -200, 0, 0}}},
        {4, {0, 1, 2}, -1, 982, {{-1600, -200, 0, 0}, {0, 200, 0, 0}, {1600, -200, 0, 0}}},
        {4, {0, NOBODY, 2}, -1, 0, {{-1000, -200, 0, 0}, {1000, 200, 2048, 2048}}},
        {5, {NOBODY, NOBODY, 2}, -1, 0, {{0, 3500, 0, 0}}},
        {6, {NOBODY, 1, NOBODY}, -1, 0, {{0, -4500, 2048, 2048}}},
        {7, {0, 1, 2}, -1, 0, {{-1000, -2500, 2048, 2048}, {0, 2500, 0, 0}, {1000, -2500, 2048, 2048}}},
        {7, {0, 1, NOBODY}, -1, 0, {{0, 2500, 0, 0}, {0, -2500, 2048, 2048}}},
        {200, {0, 1, NOBODY}, -1, 0, {{-1000, 1700, 0, 0}, {1000, 1700, 0, 0}}},
    };
    for (const auto& [layout, party, back_row, battle, stands] : CASES) {
        set_battle_records({.layout = BattleLayout(layout), .party = party});
        btl_formation.battle_id = battle;
        if (back_row >= 0) btl_displays[back_row].back_row = true;
        place_everybody();
        std::vector<Stand> found;
        for (int row : RowsOf{MEMBER_ROWS})
            if (btl_row_taken(row)) found.push_back(stand_of(row));
        EXPECT_EQ(found, stands) << "layout " << layout;
    }
}

TEST(Placement, EnemiesFaceByLayoutAndSide) {
    const struct {
        int layout;
        Stand near, far;
    } CASES[] = {
        {0, {5, -900, 2048, 2048}, {6, 900, 0, 0}}, {1, {5, -900, 2048, 0}, {6, 900, 2048, 0}},
        {3, {5, -900, 0, 0}, {6, 900, 2048, 2048}}, {4, {5, -900, 2048, 2048}, {6, 900, 0, 0}},
        {7, {5, -900, 0, 0}, {6, 900, 2048, 2048}},
    };
    for (const auto& [layout, near, far] : CASES) {
        set_battle_records({.layout = BattleLayout(layout), .foes = {{0, 5, -900}, {0, 6, 900}}});
        place_everybody();
        EXPECT_EQ(std::pair(stand_of(4), stand_of(5)), std::pair(near, far)) << "layout " << layout;
    }
}

TEST(Placement, TheKindsInUseTakeTheFirstSlotsAndAnEmptyRowHidesNobody) {
    set_battle_records({});
    btl_formation.enemy_ids = {10, 20, 30};
    btl_formation.entries[0] = {.enemy = 2, .flags = ACTOR_DRAWN};
    btl_formation.entries[1] = {.enemy = NO_ENEMY, .flags = ~0u};
    btl_formation.entries[2] = {.enemy = 7, .flags = ~0u};
    btl_formation.entries[5] = {.enemy = 1, .flags = ACTOR_VISIBLE};
    btl_actor(9).look.frog = true;  // from the last fight
    place_everybody();

    const auto state_of = [](int row) {
        const BattleActor& actor = btl_actor(row);
        return std::tuple(btl_enemy_placement(row).model_slot, actor.model_number, actor.flags.on_field,
                          actor.flags.hidden);
    };
    EXPECT_EQ(state_of(4), std::tuple(4, 30, true, true));
    EXPECT_EQ(state_of(9), std::tuple(3, 20, false, false));
    EXPECT_FALSE(btl_actor(9).look.frog);
    for (int row : {5, 6, 7}) EXPECT_FALSE(btl_row_taken(row) || btl_actor(row).flags.on_field) << row;
}

TEST(Placement, ThePartysModelsGoByCharacterWeaponAndStage) {
    using List = std::array<PartyModel, 3>;
    const std::pair<BattlefieldSetup, List> CASES[] = {
        {{.stage = 78, .party = {3, NOBODY, 0}}, {{{3, 0}, {16, 2}, {200, 1}}}},
        {{.party = {1, 7, 0}, .weapons = {0x32, 0x10, 0x10}}, {{{0, 2}, {13, 0}, {14, 1}}}},
        {{.party = {7, 1, 10}, .weapons = {0x30, 0x05, 0}}, {{{1, 1}, {7, 0}, {10, 2}}}},
    };
    for (const auto& [setup, list] : CASES) {
        set_battle_records(setup);
        EXPECT_EQ(eff_party_model_list_build(), list);
    }
}

TEST(Placement, AnActorTakesItsMeasuresFromTheModelThatItHasNow) {
    Battlefield field({.mode = GRAPHICS_MODE_LOW, .weapons = {1}, .foes = {{4}, {NO_ENEMY}, {4, 1500}}});
    const B3dModel& maren = *btl_actor(0).model;
    EXPECT_TRUE(b3d_weapon(1, &maren) && !b3d_weapon(0, &maren));
    EXPECT_EQ(std::tie(btl_actor(0).bone_count, btl_actor(0).size), std::tuple(32, 300));

    BattleActor& boss = btl_actor(6);
    const int size = boss.size;
    EXPECT_EQ(boss.model, btl_actor(4).model);
    EXPECT_EQ(btl_displays[6].death_type, 17);
    EXPECT_EQ(boss.marker_height, boss.icon_height - 900);

    boss.look.frog = true;
    btl_enemy_actor_setup(6);
    EXPECT_EQ(boss.model, eff_battle_scene->models[FROG_SLOT].get());
    EXPECT_EQ(boss.model_number, 4);
    EXPECT_LT(boss.size, size);

    // Nobody is left with a model that has been freed.
    EXPECT_FALSE(btl_model_slot_load(FROG_SLOT, "TROLL.DAT"));
    EXPECT_FALSE(boss.model);
    field.frame();
}

TEST(Fades, TakeTheirFramesEvenWithThePoolFull) {
    struct Spark {
        bool run(int) { return true; }
    };
    while (eff_task_add_small(Spark{})) continue;
    BattleActor& actor = btl_actor(1);
    actor.tint = {100, 0, 0};
    actor.requests.fade_out = true;
    btl_actor_fades_start(1);
    for (int i = 0; i < 14; i++) eff_tasks_run_small();
    EXPECT_EQ(std::tie(actor.fade_level, actor.tint.r), std::tuple(4088, 2));
    EXPECT_TRUE(actor.flags.blended && actor.look.frozen && !actor.flags.hidden);
    eff_tasks_run_small();
    EXPECT_TRUE(actor.flags.hidden && !actor.look.frozen && actor.fade_level == 0);

    btl_shared_wait = 0;
    actor.requests.fade_in = true;
    btl_actor_fades_start(1);
    EXPECT_TRUE(!actor.flags.hidden && actor.fade_level == 4096);
    eff_tasks_run_small();
    EXPECT_TRUE(actor.flags.blended && actor.fade_level == 0);
    eff_tasks_run_small();
    EXPECT_FALSE(actor.flags.blended);
    EXPECT_EQ(actor.requests, (ActorRequests{.update_look = true}));
}

TEST(Fades, DontShowAnEnemyThatItsFormationHides) {
    set_battle_records({.foes = {{0}, {0}}});
    btl_formation.entries[1].flags = ACTOR_DRAWN;
    place_everybody();
    for (int row : {4, 5}) {
        btl_actor(row).flags.hidden = btl_actor(row).requests.fade_in = true;
        btl_actor_fades_start(row);
        EXPECT_EQ(btl_actor(row).flags.hidden, row == 5);
    }
}

TEST(Action, MasksAndTheStandInFollowTheTargets) {
    btl_target_result_add({.row = 4, .flags = EFFECT_HIT | EFFECT_BLOW_GUARDED});
    btl_target_result_add({.row = 6, .flags = EFFECT_REFLECTED | EFFECT_SPELL_GUARDED});
    btl_target_result_add({.row = 4, .flags = EFFECT_FELLED});
    btl_target_masks_build();
    EXPECT_EQ(std::tie(btl_target_mask, btl_connected_mask, btl_reflect_mask, btl_ko_mask, btl_shield_mask_a,
                       btl_shield_mask_b),
              std::tuple(0x50, 0x10, 0x40, 0x10, 0x40, 0x10));
    EXPECT_EQ(
        std::tuple(btl_target_result_index(6), btl_target_result_index(5), btl_hit_list_row(1), btl_hit_list_row(3)),
        std::tuple(1, -1, 6, 4));
    for (int i = 0; i < 99; i++) btl_target_result_add({});
    EXPECT_EQ(btl_hit_results.size(), 78u);

    btl_actor(4).position = {-200, -500, -901};
    btl_actor(6).position = {301, 0, 0};
    btl_actor(SEVERAL_TARGETS).size = 99;
    const BattleActor& stand_in = btl_actor(SEVERAL_TARGETS);
    EXPECT_EQ(stand_in.position, (PsxSVector{50, 0, -450}));
    EXPECT_TRUE(stand_in.size == 0 && stand_in.scale == 4096 && stand_in.script.finished);
    EXPECT_EQ(eff_targets_centre(0), PsxSVector{});
}

TEST(Sounds, ThePanGoesByThePlaceInTheViewInEveryMode) {
    const struct {
        int left, scale, x, pan;
    } CASES[] = {{0, 1, 0, 0},      {0, 1, 160, 64},    {0, 1, 319, 126}, {0, 1, 320, 126}, {0, 1, -1, 0},
                 {160, 1, 320, 64}, {160, 1, 470, 124}, {0, 2, 320, 64},  {0, 2, 639, 126}};
    for (auto [left, scale, x, pan] : CASES) {
        btl_screen.x = left;
        btl_pixel_scale = scale;
        btl_actor(2).screen_position.x = int16_t(x);
        EXPECT_EQ(btl_actor_pan(2), pan) << left << ' ' << x;
    }
}

}  // namespace
