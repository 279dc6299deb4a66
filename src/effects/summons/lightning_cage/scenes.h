// The scenes of the storm smith's show. Each starts its own tasks.
#pragma once

#include "effects/summons/shared/show.h"

extern EffectFiles lightning_cage_files;

namespace lightning_cage {

constexpr int FIREBALL_FRAMES = 16;
enum Entry {
    BLAST_DOME,
    FIRE_RING,
    SMALL_RING,
    FLASH,
    LINE,
    SHOCK,
    BLAST_RING,
    FIREBALL,  // the first of its frames
    SPARK = FIREBALL + FIREBALL_FRAMES,
    SOLID_ICE,
    GLOWING_ICE,
    BOLT_TEXTURE,
};
inline EffectFiles& files = lightning_cage_files;

constexpr Xyz CREATURE_PLACE = {0, 0, -5000};

// A piece of a bolt as it was last drawn.
struct BoltPiece {
    Xyz at;
    int variant;  // of its texture
};

// bolts.cpp
void strike_bolts(const Show& show);
void flash_on_the_screen();

// shell.cpp
void close_cage(const Show& show, const std::vector<BoltPiece>& pieces);
void freeze_and_burst(const Show& show);
void draw_shards_in(const Show& show);
void shoot_lines(const Show& show);
void glow_in_the_shell(const Show& show);

// fire.cpp
void light_fire_ring(const Show& show);
void send_comets(const Show& show);
void blast(const Show& show);

// wave.cpp
void heave_the_floor(const Show& show);

}  // namespace lightning_cage
