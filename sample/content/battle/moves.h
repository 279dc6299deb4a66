// The animations that everybody on the battlefield has, by the numbers under which the scripts play them.
#pragma once

namespace sample {

// The game's own scripts fix 0, 3, 4 and 12 to 14. An enemy has the first sixteen.
// All but the cycles end where MOVE_STAND begins, or where the move that follows them does.
enum Move {
    MOVE_STAND,
    MOVE_WEAK,
    MOVE_LIE,
    MOVE_STEP_FORWARD,  // these two carry the root a step's length
    MOVE_STEP_BACK,
    MOVE_FLINCH,
    MOVE_DODGE,
    MOVE_RUN,
    MOVE_WIND_UP,
    MOVE_STRIKE,  // lands in its second frame; with bow, sling or bell it shoots
    MOVE_RETURN,
    MOVE_SWEEP,  // a blow at all around, in place of MOVE_STRIKE; with a hand, a beast shakes its victim
    MOVE_CAST_BEGIN,
    MOVE_CAST_HOLD,
    MOVE_CAST_RELEASE,
    MOVE_LEAP,  // in place of running and winding up
    MOVE_STAGGER,
    MOVE_GUARD,
    MOVE_DRAW_ITEM,
    MOVE_THROW,
    MOVE_OFFER,
    MOVE_CHEER,
    MOVE_CHEER_HOLD,
    MOVE_FLEE,
    MOVE_FALL,  // leads to MOVE_LIE
    MOVE_COUNT,
};

// Lengths in frames, for the scripts that move a figure while these play.
constexpr int RUN_FRAMES = 6, RETURN_FRAMES = 5, LEAP_FRAMES = 9, STEP_FRAMES = 5, SHAKE_FRAMES = 20;

}  // namespace sample
