// A sprite and a model that move, grow and fade by their numbers alone. Both are tasks, and also fit into a Swarm.
//
//     eff_task_add(Puff{.look = files.sprite(SMOKE), .at = point, .velocity = {0, -40, 0}});
//     eff_task_add(Prop{.look = files.model(RING), .at = point, .life = 16, .fade = fading_out(8, 8)});
//
// Each frame is drawn first. Then: at += velocity; the velocity loses `drag` 4096ths of itself and gains `gravity`; the
// angles turn by `spin`. Fields must be named in the order in which they stand here.
#pragma once

#include "effects/draw.h"
#include "effects/kit/ramp.h"

// Which of a look's frames a Puff shows at each age.
struct Playing {
    int first = 0;
    int hold = 1;  // it shows each so long; 0: it stays on the first
    int loop = 0;  // it starts over after so many; 0: never
};
constexpr Playing still(int frame) { return {frame, 0}; }
constexpr Playing looping(int frames, int first = 0) { return {first, 1, frames}; }

// What the floor does to something that comes through it.
struct Bounce {
    int rebound = 0;     // the 4096ths of its fall with which it goes up again; 0: there is no floor
    int grip = PSX_ONE;  // ... that are left of its level speed and its spin
};

struct Puff {
    SpriteLook look = {};
    Xyz at = {}, velocity = {}, gravity = {};
    int drag = 0;
    Bounce bounce = {};
    int life = 0;  // 0: until its frames have been shown
    Playing playing = {};
    Ramp scale = PSX_ONE;
    std::optional<Ramp> scale_y = {};  // if it differs
    Ramp brightness = FULL_TINT;
    Rgb tint = FULL_TINT;  // at full brightness
    Xyz angles = {}, spin = {};
    Facing facing = Facing::Eye;
    int push = 0;
    int mirror = 0;
    Space in = {};

    bool run(int frame);
};

struct Prop {
    ModelLook look = {};
    ModelLook fading = {};  // a blended copy, which is drawn in its place whenever it is not at full light
    Xyz at = {}, velocity = {}, gravity = {};
    int drag = 0;
    Bounce bounce = {};
    int life = 1;
    Ramp scale = PSX_ONE;
    std::optional<Ramp> scale_y = {}, scale_z = {};  // if they differ
    Ramp brightness = FULL_TINT;                     // give either of these two
    Ramp fade = 0;
    Xyz angles = {}, spin = {};
    Order order = Order::Yxz;
    Facing facing = Facing::Free;
    int push = 0;
    int mirror = 0;
    Space in = {};

    bool run(int frame);
};

// One step of that motion, for particles of one's own. True when it has bounced.
bool eff_fly(Xyz& at, Xyz& velocity, Xyz gravity, int drag = 0, Bounce bounce = {});
