// The boss's body as loose polygons, which are drawn out and blown away one by one, from its back to its front.
#pragma once

#include "effects/mesh.h"

class Peeling {
public:
    // In the pose in which the row was last drawn. `parts` has a mesh for each of its bones.
    Peeling(int row, const std::vector<EffectMesh>& parts, EffectTexture texture);
    bool run(int frame);

    static constexpr int FRAMES = 510;
    static constexpr Xyz drift(int frame) { return {0, 0, -30 * frame}; }  // of the whole body

private:
    struct Flake {
        MeshFace face;
        std::array<Xyz, 4> corners;  // from its centre
        Xyz centre;
        int delay, speed;

        void step(int age);
    };

    std::vector<Flake> flakes_;
    EffectTexture texture_;
};
