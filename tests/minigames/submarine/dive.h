// A mission without a screen.
#pragma once

#include "engine/random.h"
#include "minigames/submarine/step.h"
#include "tests/minigames/submarine/pilot.h"

struct Dive {
    SubState state;
    uint32_t held = 0;
    int steps = 0;

    explicit Dive(int mission, uint32_t seed = 1) {
        eng_srand(seed);
        state = submarine_load_mission(mission, 0);
    }

    void step(int count = 1, uint32_t buttons = 0) {
        while (count-- > 0) {
            submarine_step(state, {buttons, buttons & ~held, uint32_t(++steps * 1000 / SUB_STEPS_PER_SECOND)});
            held = buttons;
        }
    }
    void press(uint32_t buttons) {
        step(1, buttons);
        step();
    }
    // False when the mission is finished first.
    bool play_until(uint32_t (*buttons)(const SubState&), auto condition) {
        while (!condition() && !state.finished) step(1, buttons(state));
        return condition();
    }
    void play_out(uint32_t (*buttons)(const SubState&)) {
        play_until(buttons, [&] { return state.is_over(); });
    }

    // Flat ground at the greatest depth without mines, the player in the middle with full tubes, and one craft at rest
    // far away, so that the mission goes on.
    static Dive in_open_water(int mission = 1) {
        Dive dive(mission);
        dive.state.cells.fill({.depth = SUB_DEEPEST});
        dive.state.enemies = {};
        dive.state.player.place = PsxVector{0, 512, 0} * SUB_UNIT;
        dive.state.player.tubes.fill({SubTubeState::Ready});
        dive.put_craft(SUB_ENEMIES - 1, {1800, 0, 1800});
        return dive;
    }
    // At rest, so many units from the player.
    SubEnemy& put_craft(int slot, const PsxVector& offset, int strength = 2000) {
        return state.enemies[slot] = {
                   .course = SubCourse::Moving, .place = state.player.place + offset * SUB_UNIT, .strength = strength};
    }
};
