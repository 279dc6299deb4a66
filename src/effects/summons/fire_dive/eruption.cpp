// The ground that opens, the flames in which the salamander rises, and its smoke.
#include "effects/kit/morph.h"
#include "effects/kit/scales.h"
#include "effects/kit/shapes.h"
#include "effects/summons/fire_dive/scenes.h"

namespace fire_dive {
namespace {

// The radius serves both the disc and crust_pose, which measures from it how far in a vertex lies.
constexpr int CRUST_RADIUS = 2800, CRUST_SIDES = 20, CRUST_RINGS = 10;

// A blister swells, bursts into a ragged crater, and settles.
struct CrustKey {
    int swelling;  // the height of its middle
    int mouth;     // the radius to which the middle has been pushed aside
};
// The first three keys have no mouth, so the middle is their peak. From the fourth on the crust is
// open, and it sinks while the mouth goes on widening.
constexpr CrustKey CRUST_KEYS[] = {{0, 0},       {200, 0},     {600, 0},    {1100, 350}, {1500, 800},
                                   {1600, 1100}, {1350, 1250}, {900, 1350}, {450, 1400}, {60, 1400}};

// Gives one place for each vertex, in the order of the mesh, as the morph pairs them by number.
// The middle is vertex 0 and is set apart, because it has no direction in which to be pushed. It
// drops to the ground once there is a mouth.
MeshPose crust_pose(const EffectMesh& flat, const CrustKey& key) {
    MeshPose pose = {{0, key.mouth ? 0 : -key.swelling, 0}};
    for (size_t vertex = 1; vertex < flat.vertices.size(); vertex++) {
        const Xyz own = flat.vertices[vertex];
        // 4096 in the middle and 0 at the rim. The lower limit catches a length that comes out
        // slightly over the radius.
        const int inwards = std::max(PSX_ONE - eff_length(own) * PSX_ONE / CRUST_RADIUS, 0);
        // It goes by the vertex number and not by chance, so a vertex keeps its share in all open
        // keys and the edge does not jitter. Vertices 1 to 5 get 700, 1400, 350, 1050 and 0, of
        // 4096.
        const int raggedness = key.mouth ? int(vertex * 7 % 5) * 350 : 0;
        // The square makes the slope steep near the middle: halfway out, inwards is 2048 and the
        // height a quarter, so 150 for a swelling of 600.
        const int height = eff_mix(0, key.swelling, inwards * inwards / PSX_ONE);
        pose.push_back(
            (own + eff_with_length(own, eff_mix(0, key.mouth, inwards))).with_y(eff_mix(-height, 0, raggedness)));
    }
    return pose;
}

}  // namespace

void open_ground(const Show& show) {
    EffectMesh crust = textured(mesh_disc(CRUST_RADIUS, CRUST_SIDES, CRUST_RINGS), {0, 0, 255, 127});
    std::vector<MeshPose> poses;
    for (const CrustKey& key : CRUST_KEYS) poses.push_back(crust_pose(crust, key));
    // The morph rewrites the lambda's own copy of the crust, hence mutable, and has to come before
    // the drawing.
    eff_show(40, [=](Frame age) mutable {
        constexpr int FRAMES_TO_A_KEY = 4;
        const Placement placement = {.at = {0, -10, 0}, .scale = Ramp{{0, 0}, {10, 4096}}(age), .in = show.in};
        // At age 6 this is 6144, halfway from the second key to the third, with the middle at 400.
        eff_morph(crust, poses, age * PSX_ONE / FRAMES_TO_A_KEY);
        eff_draw_mesh(crust, {.texture = files.texture(GROUND_TEXTURE)}, placement);
        eff_draw_model({files.model(CIRCLE)}, placement);
    });
}

void erupt(const Show& show) {
    eff_task_add(Prop{.look = files.model(FLAME_BURST),
                      .life = 15,
                      .scale = {{0, 8192}, {10, 10240}},
                      .scale_y = Ramp{{0, 0}, {10, 12288}},
                      .fade = fading_out(10, 5),
                      .in = show.in});

    // Two balls of flame rise with the creature. Then one is drawn out upwards and the other sideways.
    eff_show(80, [=](Frame age) {
        // The size holds until age 30 and reaches its multiple at 80, so 6656 with 6 ends at 39936
        // before the cap.
        const auto grown = [&](int size, int times) {
            return eff_capped_scale(Ramp{{30, size}, {80, size * times}}(age));
        };
        const Xyz at = {0, Ramp{{0, -1200}, {30, -3200}}(age), 0};
        // The turn lies inside the stretched space, so the flames spin while the direction of the
        // stretch stands still.
        for (const Scale& scale : {Scale(grown(6656, 2), grown(6656, 6), grown(6656, 2)),
                                   Scale(grown(7168, 6), grown(7168, 2), grown(7168, 2))})
            eff_draw_model({.model = files.model(TWIN_FLAME), .light = Fade{fading_out(30, 50)(age)}},
                           {.angles = {0, 64 * age, 0}, .in = inside({.at = at, .scale = scale, .in = show.in})});
    });
}

// The height stays at its first size while the width grows fourfold, so the blast flattens as it
// spreads.
void explode(const Show& show) {
    const int size = rand_from(384, 128);
    eff_task_add(Prop{.look = files.model(EXPLOSION),
                      .at = {0, rand_from(-3500, 1000), 0},
                      .life = 20,
                      .scale = {{0, size}, {20, 4 * size, Curve::Slowing}},
                      .scale_y = size,
                      .fade = {{0, 4096}, {10, 0}, {20, 4096}},
                      .angles = {0, rand_angle(), 0},
                      .spin = {0, 128, 0},
                      .in = show.in});
}

// It blows ahead and to both sides, and then drifts back.
void breathe_smoke(const Show& show) {
    constexpr int HEAD_BONE = 5;
    // The bone gives a point of battle space, and the puffs are placed in the show's space, so it
    // has to be converted.
    const Xyz mouth = show.local(eff_world_point(on_bone(SPECIAL_ROW, HEAD_BONE), {0, 150, 0}));
    for (Xyz way : {Xyz(10, 0, 10), Xyz(-20, 0, 30)})
        eff_task_add(Puff{.look = files.sprite(SMOKE),
                          .at = mouth,
                          .velocity = way + rand_in_box(5),
                          .gravity = {0, 0, -5},
                          .drag = 256,
                          .life = 16,
                          .scale = rand_from(512, 512),
                          .in = show.in});
}

}  // namespace fire_dive
