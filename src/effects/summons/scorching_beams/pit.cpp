// The floor that heaves and falls in, and the earth that the hall sheds.
#include "effects/kit/morph.h"
#include "effects/kit/shapes.h"
#include "effects/summons/scorching_beams/scenes.h"

namespace scorching_beams {
namespace {

constexpr Xyz CENTRE = {0, 0, -500};
constexpr int RADIUS = 6800, MOUTH = 3400, RINGS = 20, SIDES = 32, FRAMES_TO_A_KEY = 4;

struct PitKey {
    int heave;   // the height of the mound
    int opened;  // the radius within which the floor has fallen
    int depth;
};
constexpr PitKey KEYS[] = {{0, 0, 0},           {200, 0, 0},         {120, 0, 0},        {550, 0, 0},
                           {420, 0, 0},         {950, 0, 0},         {1150, 700, 2500},  {1200, 1400, 6000},
                           {1100, 2400, 12000}, {950, MOUTH, 18000}, {800, MOUTH, 24000}};

// What has fallen hangs down as a shaft that widens, with the middle for its bottom.
Xyz posed(Xyz own, int vertex, const PitKey& key) {
    const int radius = eff_length(own), inwards = std::max(PSX_ONE - radius * PSX_ONE / (RADIUS * 9 / 10), 0);
    if (radius >= key.opened - 50) {
        const int mound = eff_mix(0, key.heave, eff_curve(Curve::Smooth, inwards));
        return own.with_y(-mound + mound * (vertex * vertex % 7) / 14);
    }
    const int fallen = PSX_ONE - radius * PSX_ONE / key.opened, down = fallen * fallen / PSX_ONE;
    const int width = eff_mix(key.opened, 2 * key.opened, down) + vertex * vertex % 7 * key.opened / 60;
    return eff_with_length(own, width).with_y(eff_mix(0, key.depth, down));
}

// A face darkens with the depth of its highest corner. Under the turf it is plain earth, which also the software driver
// can darken.
EffectMesh darkened(EffectMesh pit) {
    constexpr int TURF_DEPTH = 10;
    constexpr Rgb EARTH = {52, 36, 22};
    for (MeshFace& face : pit.faces) {
        int top = INT_MAX;
        for (const MeshCorner& corner : face.used()) top = std::min(top, pit.vertices[corner.vertex].y);
        face.textured = pit.centre_of(face).y < TURF_DEPTH;
        for (MeshCorner& corner : face.used())
            corner.colour = eff_mix(face.textured ? corner.colour : EARTH, Rgb(), std::clamp(top / 4, 0, PSX_ONE));
    }
    return pit;
}

// It is gone when it reaches the ground.
struct Debris {
    Clod clod;

    bool run(int age) { return clod.run(age) && clod.at.y <= 0; }
};

Debris any_debris(const Show& show, const SharedSoil& soil) {
    const int angle = rand_from(-768, 3584), speed = rand_from(80, 70);
    return {
        {.soil = soil,
         .at = {eff_cos(angle, 3000), rand_from(-7000, 4000) + show.creature().position.y, eff_sin(angle, 1500) - 500},
         .velocity = {eff_cos(angle, speed), 0, eff_sin(angle, speed)},
         .gravity = {0, 50, 0},
         .drag = 256,
         .life = 15,
         .scale = rand_from(80, 256),
         .fade = fading_out(10, 5),
         .spin = {128, 256, 512},
         .order = Order::Xyz,
         .in = show.in}};
}

}  // namespace

SharedSoil capture_floor(const Show& show) {
    return std::make_shared<const Soil>(show.world(CENTRE), RADIUS, eff_three_stones());
}

void open_pit(const Show& show, const SharedSoil& soil) {
    const Placement placement = {.at = CENTRE, .in = show.in};
    EffectMesh pit = soil->solid.mapped(mesh_disc(RADIUS, SIDES, RINGS), placement);
    std::vector<MeshPose> poses;
    for (const PitKey& key : KEYS)
        poses.push_back(reshaped(pit, [&, vertex = 0](Xyz own) mutable { return posed(own, vertex++, key); }).vertices);

    // The stage's own ground must not cover the pit.
    eff_show(101, [=, stage = Held()](Frame age) mutable {
        if (age.at(0)) return stage.hide_stage(STAGE_HIDE_GROUND_DEPTH);
        if (age < FRAMES_TO_A_KEY * std::ssize(KEYS)) {
            eff_morph(pit, poses, age * PSX_ONE / FRAMES_TO_A_KEY);
            pit = darkened(slope_shaded(std::move(pit)));
        }
        eff_draw_mesh(pit, {.blend = Blend::Opaque, .texture = soil->solid.texture()}, placement);
    });
}

void shed_debris(const Show& show, const SharedSoil& soil) {
    eff_show(50, [=, debris = Swarm<Debris>()](Frame) {
        for (int n = 0; n < 3; n++) debris.add(any_debris(show, soil));
    });
}

}  // namespace scorching_beams
