// The question whether the party falls back.
#pragma once

#include "ui/list_cursor.h"

// Of both prompts. The first column is yes.
constexpr ListCursor TWO_ANSWERS = {.visible_columns = 2, .total_columns = 2, .horizontal_mode = LIST_WRAP_COLUMNS};
inline ListCursor btlmenu_answer_cursor;

void bmw_yes_no_open();
void bmw_yes_no_update();
