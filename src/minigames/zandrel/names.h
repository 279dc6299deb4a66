// The race's own texts.
#pragma once

#include "state/text.h"

constexpr int ZAN_NAME_COUNT = 45;
GameText zan_name(int number);
GameText zan_mirror_name();

GameText zan_prize_label(int prize);  // 0-23; the lower, the rarer
