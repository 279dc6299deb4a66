// Battles without a screen: on an open field with plain units, and in the sample's pass.
#pragma once

#include <gtest/gtest.h>

#include "engine/lgp.h"
#include "minigames/condor/round.h"
#include "minigames/condor/units.h"
#include "tests/support/files.h"

inline void PrintTo(CondorPoint point, std::ostream* out) { *out << point.x << "," << point.y; }

inline CondorData sample_pass() {
    EXPECT_TRUE(lgp_open(build_path("sample-game/data/minigame/condor.lgp"), LGP_CONDOR));
    return condor_data_load().value();
}

// The field is the square from (100, 500) to (400, 800). Everybody has 100 hit points, strikes for 10, and acts in
// every step. Route 0 leads straight up its middle; route 1 has no waypoints.
inline CondorData open_field() {
    using enum CondorKind;
    CondorData data = {
        .routes = {{0, {{256, 704}, {256, 512}}}, {1, {}}}, .damage_percents = Bytes(400, 100), .heal_amount = 30};
    const CondorPoint a = {100, 500}, b = {400, 500}, c = {400, 800}, d = {100, 800};
    data.regions = {{{-1, 1, -1}, {a, b, d}, a, c}, {{-1, 0, -1}, {c, d, b}, a, c}};

    const CondorScript loop = {{{0, 3}, {1, 3}}, true}, once = {{{2, 1}, {3, 1}}};
    for (auto [type, kind] : {std::pair{1, Fighter},
                              {2, Fighter},
                              {3, Fighter},
                              {4, Archer},
                              {5, StraightShooter},
                              {6, StraightShooter},
                              {7, Lobber},
                              {8, Lobber},
                              {12, Healer},
                              {13, Bomber},
                              {16, Marcher},
                              {17, Marcher},
                              {18, Marcher},
                              {19, Marcher}})
        data.types[type] = {
            500, 100, 10, kind, type < 16 ? 6 : 0, 4, 2, 20, 18, 100, 0, {loop, loop, once, once, {}, once, once}};
    data.types[CONDOR_PROJECTILE] = data.types[CONDOR_BOMB] = {.width = 4, .depth = 4};
    return data;
}

struct Battle {
    CondorData data;
    CondorState state;

    // From the start of the preparation.
    Battle(CondorData given, int stage, uint32_t money) : data(std::move(given)) {
        save_var_set(VAR_CONDOR_STAGE, uint8_t(stage));
        save_var_set(VAR_CONDOR_ROSTER, 3);
        save_record.money = money;
        state = condor_game_start(data);
    }

    // In the midst of a battle on the open field, which an enemy in the corner, in the last slot, keeps from ending.
    Battle() : Battle(open_field(), 0, 1000) {
        state.visit.preparing = false;
        state.screen = CondorScreen::Map;
        state.view = {96, 500};
        state.cursor = {256, 604};
        condor_unit_spawn(state, {39, 40}, {17, {390, 790}, 1});
    }
    Battle(const Battle&) = delete;

    // An enemy stands still unless it is given route 0.
    CondorUnit& add(int type, CondorPoint place, int route = 1) {
        CondorUnit* unit = condor_unit_spawn(state, type < CONDOR_LEADER ? CONDOR_PLAYER_SLOTS : CondorSlots{20, 39},
                                             {type, place, route});
        if (!unit) throw std::logic_error("no room for the unit");
        unit->countdown = 0;
        return *unit;
    }

    void step(int count = 1, uint32_t buttons = 0) {
        while (count-- > 0) condor_step(state, {buttons});
    }
    void press(uint32_t buttons) { step(1, buttons), step(); }

    // Answers the steps that it took.
    int until(const std::function<bool()>& condition, uint32_t buttons = 0, int most = 3000) {
        int steps = 0;
        for (; !condition() && steps < most; steps++) step(1, buttons);
        EXPECT_TRUE(condition());
        return steps;
    }
    int until(CondorScreen screen) {
        return until([&] { return state.screen == screen; });
    }

    // Alerts are waved away.
    void fight(int steps) {
        while (steps-- > 0) step(1, state.alert && !state.pad.held ? BUTTON_CANCEL : 0u);
    }

    void select(const CondorUnit& unit) {
        state.cursor = unit.place;
        state.view = unit.place - CondorPoint{160, 104};
        state.reselect_pending = true;
        step();
    }
};
