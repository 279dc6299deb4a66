// Encoder of a room's tutorials: lessons in which the menu is steered by itself, and says what it does.
#pragma once

#include <string>
#include <vector>

#include "sample/formats/bytes.h"

namespace sample {

enum LessonButton {
    PRESS_UP = 2,
    PRESS_DOWN,
    PRESS_LEFT,
    PRESS_RIGHT,
    PRESS_MENU,
    PRESS_CANCEL,
    PRESS_SWITCH,
    PRESS_CONFIRM,
};

struct LessonStep {
    std::string words;  // one line, which the player reads first
    std::vector<LessonButton> buttons = {};
};
Bytes encode_lesson(const std::vector<LessonStep>& steps);

// The file: a table of offsets, then the lessons.
Bytes encode_tutorials(const std::vector<Bytes>& lessons);

}  // namespace sample
