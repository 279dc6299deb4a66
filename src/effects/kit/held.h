// Borrows actors or the stage, and gives back what it found when its last copy goes: when the tasks that have captured
// it end, or the pools are reset.
//
//     const Held held;
//     eff_timeline(40, [=](Frame frame) {
//         if (frame.at(0)) held.hide_stage(STAGE_HIDE_GROUND);
//         held.actor(row, HOLD_PLACE).position.y -= 20;
//     });
#pragma once

#include <memory>

#include "arena/actor.h"
#include "arena/stage_motion.h"
#include "effects/point.h"

constexpr int STAGE_HIDE_SCENERY = STAGE_HIDE_ALL_BUT_GROUND | STAGE_HIDE_GROUND | STAGE_HIDE_BACKDROP;

// What of an actor is given back.
enum Hold : int {
    HOLD_PLACE = 0x01,
    HOLD_ANGLES = 0x02,
    HOLD_SCALE = 0x04,  // also that by axis
    HOLD_FLAGS = 0x08,  // but for on_field and tint_pulses, which the fight may change meanwhile
    HOLD_TINT = 0x10,   // and the fade level
    HOLD_PACE = 0x20,   // its idle speed, and whether its look and its animation are frozen
    HOLD_ALL = 0x3F,
};

class Held {
public:
    Held();

    // The actor, to be changed. What is held for the first time is noted now.
    BattleActor& actor(int row, int what = HOLD_ALL) const;
    void actors(RowMask rows, int what = HOLD_ALL) const;
    void hide(RowMask rows) const;     // they are still posed and animated
    void suspend(RowMask rows) const;  // neither drawn nor animated
    void freeze(RowMask rows) const;   // they keep their pose
    // Towards black, whatever its statuses say. From the first tint that the battle gives it, such as the red of a
    // death, it belongs to the battle again.
    void darken(int row, int level) const;
    Xyz place(int row) const;  // as it was when it was noted

    void hide_stage(int parts) const;  // STAGE_HIDE_*
    void show_stage(int parts) const;
    void take_screen() const;  // sets btl_effect_sequence

    // Before the end.
    void give_back(RowMask rows, int what = HOLD_ALL) const;
    void give_back() const;                              // everything
    void keep(RowMask rows, int what = HOLD_ALL) const;  // these stay as they are

private:
    struct State;
    std::shared_ptr<State> state_;
};

// The rows of the mask, and the enemies that have their homes on the same spot as one of them.
RowMask eff_with_those_on_their_spots(RowMask rows);
