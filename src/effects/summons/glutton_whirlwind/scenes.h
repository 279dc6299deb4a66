// The scenes of the gale glutton's show. Each starts its own tasks.
#pragma once

#include "effects/kit/clods.h"
#include "effects/summons/shared/show.h"

extern EffectFiles glutton_whirlwind_files;

namespace glutton_whirlwind {

constexpr int PUFF_FRAMES = 16;
enum Entry { EYE, SKY, GUST, SWIRL, FIRST_PUFF, BURST = FIRST_PUFF + PUFF_FRAMES, UPPER_FUNNEL, LOWER_FUNNEL };
inline EffectFiles& files = glutton_whirlwind_files;

constexpr Xyz TARGETS = {0, 0, 7000};
constexpr int CEILING = -20000;  // what falls skywards lands there

// winds.cpp
void stir_the_air(const Show& show);
void open_eyes(const Show& show);
void blow_puffs(const Show& show);

// funnel.cpp
void raise_funnel(const Show& show);
void tear_out_rocks(const Show& show, const SharedSoil& soil);

// skyfall.cpp
struct Faller {
    std::function<bool(int age)> run;
};
using Fallers = Swarm<Faller>;  // rocks, and the bursts that they and the targets raise
void turn_the_view(const Show& show);
void spread_ceiling(const Show& show);
void whiten_backdrop(const Show& show);
void drop_rocks(const Show& show, const SharedSoil& soil, const Fallers& fallers);
void drop_target(const Show& show, int row, const Fallers& fallers);

}  // namespace glutton_whirlwind
