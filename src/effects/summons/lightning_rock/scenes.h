// The scenes of the old thunderer's show. Each starts its own tasks.
#pragma once

#include "effects/summons/shared/show.h"

extern EffectFiles lightning_rock_files;

namespace lightning_rock {

enum Entry { STARS, STONE, STONE_FADING, DUST, FIRST_BEAMS, LATER_BEAMS, HIT_SPARK, SCREEN_SPARK, ROCK_TEXTURE };
inline EffectFiles& files = lightning_rock_files;

constexpr Xyz BURIED_TIP = {-10, -139, 0};
constexpr int SUMMIT = -4612;

// Where all light comes from: the tip of the rock, and later that of the creature's staff.
struct Source {
    Xyz tip = BURIED_TIP;
    std::optional<Xyz> staff = {};

    Xyz point() const { return staff.value_or(tip); }
};
using SharedSource = std::shared_ptr<Source>;

// rock.cpp
void raise_rock(const Show& show, const SharedSource& source);

// lights.cpp
void add_star(const Show& show, const SharedSource& source, int runs, Xyz angles = {});
void add_glitter(const Show& show, const SharedSource& source);
void flare_up(Xyz in_battle_space);
void spread_beams(const Show& show, const SharedSource& source);
void shower_the_screen();

}  // namespace lightning_rock
