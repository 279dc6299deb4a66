// A character's two bars. The pen stands at the corner of the bar's frame.
#pragma once

#include "menu/screens/pen.h"
#include "state/save_record.h"

void limit_gauge_draw(const MenuPen& pen, const CharacterRecord& character, int frame);
void exp_bar_draw(const MenuPen& pen, const CharacterRecord& character);

// A number of ten places with the sign of experience points behind it.
void exp_number_draw(const MenuPen& pen, Spot spot, uint32_t points);

// Of the battle's texts.
constexpr int BATTLE_TEXT_EXP = 9, BATTLE_TEXT_NEXT_LEVEL = 44;
