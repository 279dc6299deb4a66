// The crag's mesh, and those who stand on it. In its own space the floor is y = 0, and it looks along -z.
#pragma once

#include "arena/actor.h"
#include "effects/kit/morph.h"

namespace rising_relief {

constexpr int CRAG_REACH = 3700;
constexpr Xyz HOLLOW = {870, -1370, -970};  // and another at -x

EffectMesh crag_mesh();
EffectMesh shaded(EffectMesh crag);  // by the sun, and dark in its depths
MeshPose with_cleft_open(MeshPose vertices);

// Notes how high everybody is, and puts back those whom it has moved when it goes.
class Riders {
public:
    Riders();
    Riders(const Riders&) = delete;
    ~Riders();

    // Each one over the mesh gets `share` of the way from its own height to the surface.
    void lift(const EffectMesh& mesh, const PsxMatrix& base, int share);

private:
    void set_height(int row, int above_own);

    struct Found {
        int y;
        bool no_shadow;
    };
    std::array<Found, BATTLE_ROWS> found_;
    RowMask moved_ = 0;
};

}  // namespace rising_relief
