// The bytes of the camera scripts. Operands follow their command: bytes are signed, words signed and low byte first.
// An "offset" is a special part and three words.
#pragma once

#include <cstdint>

// In both kinds of script.
enum CameraCommand : uint8_t {
    BCAM_MOVE_TO_LISTED = 0xD8,  // entry of the target list, offset, frames
    BCAM_FROM_VIEW = 0xD9,
    BCAM_CHOOSE_PLACEMENT = 0xDD,  // number
    BCAM_TARGET_CREATURE = 0xDE,   // whether
    BCAM_TARGET_ALL = 0xDF,
    BCAM_MOVE_TO_OWN_SHOT = 0xE0,  // which of the target's two, frames
    BCAM_SET_PLACEMENT = 0xE1,
    BCAM_MOVE_TO_PLACEMENT = 0xE2,  // frames
    BCAM_MOVE_TO_ACTOR = 0xE3,      // row, offset, frames
    BCAM_MOVE_TO_ATTACKER = 0xE4,   // offset, frames
    BCAM_MOVE_TO_TARGET = 0xE5,     // offset, frames
    BCAM_MOVE_TO_POINT = 0xE6,      // three words, frames
    BCAM_WAIT = 0xF4,
    BCAM_WAIT_SET = 0xF5,  // frames
    BCAM_LOOP = 0xFE,      // when BCAM_LOOP_MARK follows
    BCAM_LOOP_MARK = 0xC0,
    BCAM_STOP = 0xFF,
};

enum EyeCommand : uint8_t {
    EYE_SOUND = 0xD5,  // word
    EYE_LIGHTNING = 0xD6,
    EYE_HOLD = 0xD7,  // hold byte, value
    EYE_EASED = 0xDA,
    EYE_LINEAR = 0xDB,
    EYE_ROTATE = 0xDC,
    EYE_FOLLOW_ATTACKER = 0xE7,  // offset, frames
    EYE_FOLLOW_TARGET = 0xE9,    // offset, frames
    EYE_FOLLOW_ACTOR = 0xEB,     // row, offset, frames
    EYE_SET_ACTOR = 0xEF,        // row, offset
    EYE_SET_ATTACKER = 0xF0,     // offset
    EYE_NO_ROTATE = 0xF1,
    EYE_BESIDE_ATTACKER = 0xF2,  // doublings of the distance; words: angle, height
    EYE_BESIDE_TARGET = 0xF3,    // the same
    EYE_SET_TARGET = 0xF7,       // offset
    EYE_ORBIT = 0xF8,            // words: angle step, radius, angle, radius step, height step, frames
    EYE_SET_POINT = 0xF9,        // three words
};

enum FocusCommand : uint8_t {
    FOCUS_EASED = 0xDB,
    FOCUS_LINEAR = 0xDC,
    FOCUS_FOLLOW_ATTACKER = 0xE8,
    FOCUS_FOLLOW_TARGET = 0xEA,
    FOCUS_FOLLOW_ACTOR = 0xEC,
    FOCUS_SET_ACTOR = 0xF0,
    FOCUS_SET_TARGET = 0xF8,
    FOCUS_SET_ATTACKER = 0xF9,
    FOCUS_SET_POINT = 0xFA,
};
