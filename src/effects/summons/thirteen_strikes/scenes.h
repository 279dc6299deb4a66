// The scenes of the thirteen champions' show.
#pragma once

#include "effects/summons/shared/show.h"

extern EffectFiles thirteen_strikes_files;

namespace thirteen_strikes {

// clang-format off
enum Entry {
    STREAK, GLOW, TUNNEL, FIREBALL, STAR, CRESCENT, GASH, ICE, ICE_FADING, ROCK, RING, RAYS, FIRST_SPHERE, SECOND_SPHERE,
    TUBE, BOMB, SPARK, HAZE,
};
// clang-format on
inline EffectFiles& files = thirteen_strikes_files;

constexpr float TURNED_PICTURE = 251.0f / 256;  // for EffectModelDraw::mirror_v

// opening.cpp
void sink_floor(const Show& show);
void raise_tube(const Show& show);
// In every frame from the floor's first: the rows fall with it, float through the strikes, and are put back.
class Fall {
public:
    void step(const Show& show, RowMask rows, Frame age);

private:
    struct Floating {
        int level = 0, phase = 0;
    };
    void begin(const Show& show, RowMask rows);

    std::array<Floating, BATTLE_ROWS> floating_;
    RowMask with_shadows_ = 0;
};

// backdrops.cpp
void draw_backdrops(Frame frame);  // in every frame
void add_streaks(bool inwards);

// ending.cpp
void break_shell(const Show& show);

}  // namespace thirteen_strikes
