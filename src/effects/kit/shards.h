// A mesh that breaks into flying faces. A rule says for each when it starts and how it moves.
//
//     eff_task_add(Shards(SHELL, {.life = 18, .fade = fading_out(10, 8)}, {.at = point}, [](Shard& shard) {
//         shard.delay = -shard.centre.y / 100;
//         shard.velocity = shard.normal.scaled(200);
//         shard.spin = rand_in_box(84);
//     }));
//
// It is a task that ends with its last shard. A timeline may also keep one, change its placement, and call run itself.
#pragma once

#include "effects/kit/particles.h"
#include "effects/mesh.h"

// All in the mesh's own space.
struct Shard {
    int number = 0;  // these three are given to the rule
    Xyz centre = {}, normal = {};

    int delay = 0;  // frames before it starts to move and to age
    Xyz velocity = {}, gravity = {};
    int drag = 0;
    Bounce bounce = {};  // off y = 0
    Xyz spin = {};

    Xyz at = {}, angles = {};  // it starts at its centre, unturned
    int age = 0;
    int scale = PSX_ONE;  // its own, on top of the look's
};

struct ShardLook {
    int life = 1;               // from the end of its delay
    bool seen_in_delay = true;  // in its place
    Ramp fade = 0;              // these two by its age
    Ramp scale = PSX_ONE;
    Order order = Order::Xyz;
    EffectMeshDraw draw = {};
    EffectTexture fading = {};  // a blended copy of its texture, for the shards that have begun to fade
};

struct Shards {
    Shards(EffectMesh mesh, const ShardLook& look, const Placement& placement, const std::function<void(Shard&)>& rule);
    bool run(int frame);

    EffectMesh mesh;
    ShardLook look;
    Placement placement;
    std::vector<Shard> shards;  // one for each face
};
