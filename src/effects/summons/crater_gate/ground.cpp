// The crater spreads and rises out of the floor, and four vents push up round it, each in a ring of dust.
#include "effects/kit/shake.h"
#include "effects/kit/shapes.h"
#include "effects/summons/crater_gate/scenes.h"

namespace crater_gate {
namespace {

constexpr int TEXELS = 127;  // across both pictures
constexpr int CRATER_RADIUS = 1500, CRATER_HEIGHT = 350, CRATER_SIDES = 36;
constexpr int RISE_BEGINS = 22, RISE_FRAMES = 32;
constexpr int VENT_RADIUS = 320, VENT_HEIGHT = 2805;
constexpr int LOSING_AN_EIGHTH = 3584;

struct DustRing {
    int frames, most;  // it throws one puff more in each frame, from `first` up to `most`
    int first;
    int radius_spread, height_spread;
    int speed, speed_spread;  // and as much again, less 8 for each frame
    int size, size_spread, growth;
    int tint;
};
constexpr DustRing CRATER_DUST = {54, 25, 5, 240, 40, 190, 95, 2400, 5200, 16, 128};
constexpr DustRing VENT_DUST = {20, 6, 3, 90, 30, 110, 55, 2200, 4600, -8, 104};

// Each puff is first seen in the frame after it is thrown.
void throw_dust(const Show& show, const DustRing& ring, Xyz centre, const Ramp& radius) {
    eff_show(ring.frames + 1, [=, dust = Swarm<Puff>(300)](Frame frame) {
        const int age = frame - 1;
        for (int n = 0; age >= 0 && n < std::min(ring.first + age, ring.most); n++) {
            const int angle = rand_angle();
            const int speed = std::max(ring.speed - 8 * age, 0) + rand_from(ring.speed, ring.speed_spread);
            dust.add({.look = files.sprite(SMOKE).with_palette(64),
                      .at = centre + eff_on_ring(angle, rand_from(radius(age), ring.radius_spread),
                                                 -rand_below(ring.height_spread)),
                      .velocity = eff_on_ring(angle, speed),
                      .drag = PSX_ONE - LOSING_AN_EIGHTH,
                      .life = 16,
                      .scale = growing(rand_from(ring.size, ring.size_spread), ring.growth),
                      .tint = ring.tint,
                      .facing = Facing::Free,
                      .in = show.in});
        }
    });
}

// The picture is a disc, whose rim also clothes the wall.
void draw_crater(const Placement& placement, int shown_radius) {
    const auto corner = [](int side, int radius, int y, int texel_radius, int tint) {
        const int angle = PSX_TURN * side / CRATER_SIDES;
        const Xyz texel = eff_on_ring(angle, texel_radius * TEXELS / 2 / CRATER_RADIUS);
        return Corner{eff_on_ring(angle, radius, y), tint, TEXELS / 2 + texel.x, TEXELS / 2 + texel.z};
    };
    const Pen pen(placement, {.texture = files.texture(CRATER)});
    const int top = std::min(shown_radius, CRATER_RADIUS);
    const auto on_top = [&](int side, int radius) { return corner(side, radius, -CRATER_HEIGHT, radius, FULL_TINT); };
    const auto at_foot = [&](int side) { return corner(side, CRATER_RADIUS, 0, CRATER_RADIUS * 3 / 4, 50); };
    for (int side = 0; side < CRATER_SIDES; side++) {
        pen.triangle(on_top(side, top), on_top(side + 1, top), on_top(side, 0));
        pen.quad(on_top(side, CRATER_RADIUS), on_top(side + 1, CRATER_RADIUS), at_foot(side), at_foot(side + 1));
    }
}

// A crooked chimney.
const EffectMesh& vent_mesh() {
    static const EffectMesh mesh = [] {
        const EffectMesh straight = mesh_lathe({{0, -VENT_HEIGHT + 120},
                                                {190, -VENT_HEIGHT},
                                                {130, -2480},
                                                {170, -2000},
                                                {165, -1500},
                                                {235, -1000},
                                                {240, -480},
                                                {VENT_RADIUS, 0}},
                                               8);
        const EffectMesh bent = reshaped(straight, [](Xyz at) { return at + Xyz(eff_sin(at.y * 3 / 2, 60), 0, 0); });
        return textured(sunlit(bent, 70, 255), {0, 0, TEXELS, TEXELS});
    }();
    return mesh;
}

// Only what is above `level`. A face's upper corners come first.
void draw_vent(const Placement& placement, int level) {
    const Pen pen(placement, {.texture = files.texture(STONE)});
    for (const MeshFace& face : vent_mesh().faces) {
        std::array<Corner, 4> corners;
        for (int n = 0; const MeshCorner& own : face.used())
            corners[n++] = {vent_mesh().vertices[own.vertex], own.colour, own.u, own.v};
        if (corners[0].at.y >= level) continue;
        if (face.count == 3) {
            pen.triangle(corners[0], corners[1], corners[2]);
            continue;
        }
        for (int side : {0, 1}) {
            const Corner& upper = corners[side];
            Corner& lower = corners[side + 2];
            if (lower.at.y < level) continue;
            const int share = (level - upper.at.y) * PSX_ONE / (lower.at.y - upper.at.y);
            lower.at = eff_mix(upper.at, lower.at, share);
            lower.v = eff_mix(upper.v, lower.v, share);
        }
        pen.quad(corners[0], corners[1], corners[2], corners[3]);
    }
}

struct Vent {
    int frame;
    int x, z, height, turn;
};
constexpr Vent VENTS[] = {{117, 2800, 2800, 4000, 2600},
                          {125, -2800, -2800, 3700, 512},
                          {131, 2800, -2800, 3700, 3600},
                          {135, -2800, 2800, 3800, 1600}};

void raise_vent(const Show& show, const Vent& vent) {
    eff_show(runs_from(vent.frame), [=](Frame frame) {
        constexpr int WIDTH = 520 * PSX_ONE / VENT_RADIUS;
        const int age = std::min<int>(frame, 16);
        const int depth = std::max(damped(vent.height, -vent.height / 7, LOSING_AN_EIGHTH)(age), 0);
        draw_vent({.at = {vent.x, depth, vent.z},
                   .angles = {0, vent.turn, 0},
                   .scale = {WIDTH, vent.height * PSX_ONE / VENT_HEIGHT, WIDTH},
                   .in = show.in},
                  std::min(damped(-VENT_HEIGHT, 400, LOSING_AN_EIGHTH)(age), 0));
    });
    throw_dust(show, VENT_DUST, {vent.x, -70, vent.z}, 180);
}

}  // namespace

Placement crater_top(const Show& show, int frame) {
    const int risen = std::clamp(frame - CRATER_OPENS - RISE_BEGINS, 0, RISE_FRAMES);
    return {.at = {0, -12 * std::max(risen - 1, 0), 0},
            .angles = {0, damped(100, 76, LOSING_AN_EIGHTH)(risen), 0},
            .in = show.in};
}

void open_crater(const Show& show) {
    eff_timeline(runs_from(CRATER_OPENS), [=](Frame frame) {
        constexpr Ramp SHOWN_RADIUS = {{2, 0}, {14, 1440}, {15, 1550}};
        constexpr Ramp HEIGHT = {{RISE_BEGINS, 0}, {RISE_BEGINS + RISE_FRAMES, 157 * RISE_FRAMES}};
        constexpr Xyz CLEAR_OF_THE_FLOOR = {0, -10, 0};
        draw_crater({.at = CLEAR_OF_THE_FLOOR,
                     .angles = crater_top(show, CRATER_OPENS + frame).angles,
                     .scale = {8192, HEIGHT(frame), 8192},
                     .in = show.in},
                    SHOWN_RADIUS(frame));
        if (frame.at(14)) eff_shake({.runs = 74, .amplitude = {{7, 35}, {8, 70}}, .one_sided = true});
    });
    throw_dust(show, CRATER_DUST, {0, -110, 0}, {{0, 66}, {13, 2232}});
}

void raise_vents(const Show& show, int frame) {
    for (const Vent& vent : VENTS)
        if (vent.frame == frame) raise_vent(show, vent);
}

}  // namespace crater_gate
