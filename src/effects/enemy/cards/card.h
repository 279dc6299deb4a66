// The ten card attacks begin alike (kit/cards.h), and differ in what the card does to the first target.
#pragma once

#include "effects/program.h"

// Entry 0 of every folder is the card. Where that is solid, entry 1 is its copy for fading.
enum { CARD, FADING_CARD };
enum class CardFades { ByItself, AsItsCopy };

constexpr int CARD_IMPACT_FRAME = 90;

// Without a target there is no impact.
using CardImpact = void(const Cast& cast, int row);
void eff_card_begin(const Cast& cast, EffectFiles& files, CardFades fades, CardImpact* impact);
