// What each phase puts on the screen layer.
#pragma once

#include "minigames/zandrel/state.h"
#include "minigames/zandrel/view/screen_layer.h"

void zan_draw_betting(const ZanState& race, const ZanScreen& screen);
void zan_draw_hud(const ZanState& race, const ZanScreen& screen);
void zan_draw_results(const ZanState& race, const ZanScreen& screen);
