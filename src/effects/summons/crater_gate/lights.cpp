// Shapes of light: the ribbons that mark the ring, the streaks and the tube in which the creature arrives, and the
// colours on the targets.
#include "effects/kit/shapes.h"
#include "effects/kit/trail.h"
#include "effects/summons/crater_gate/scenes.h"

namespace crater_gate {
namespace {

// It widens for half of its life, and narrows again.
struct Streak {
    Placement placement;
    int radius, height, widening, life;

    bool run(int age) const {
        const int half = widening * (1 + std::min(age, life / 2 * 2 - age)) / 2;
        const Rgb foot = 104, tip = {2, 2, 48};
        Pen(placement).quad({{-half, -height, -radius}, tip}, {{half, -height, -radius}, tip},
                            {{-half, 0, -radius}, foot}, {{half, 0, -radius}, foot});
        return age + 1 < life;
    }
};

// A crown of tongues. Its greys are strengths, of which 128 is the colour as it is.
const EffectMesh& burst_mesh() {
    static const EffectMesh mesh = [] {
        constexpr int SIDES = 20;
        EffectMesh crown =
            mesh_lathe({{560, -420, 0}, {500, -160, 150}, {470, 0, 255}, {420, 90, 110}, {300, 160, 0}}, SIDES);
        for (int side = 0; side < SIDES; side += 2) crown.vertices[side].y = -190;
        return crown;
    }();
    return mesh;
}

// It runs through four colours, and fades from the one that it has reached.
void add_colour_burst(Xyz at) {
    eff_show(29, [=, turn = rand_angle(), spin = rand_from(40, 100)](Frame frame) {
        constexpr Rgb COLOURS[] = {{64, 16, 16}, {48, 16, 32}, {32, 16, 48}, {16, 16, 64}};
        constexpr int PERIOD = 5, FADES_AT = 22;
        const int age = std::min<int>(frame, FADES_AT);
        const Rgb from = COLOURS[age / PERIOD % 4], to = COLOURS[(age / PERIOD + 1) % 4];
        const int share = age % PERIOD * PSX_ONE / PERIOD;

        EffectMesh mesh = burst_mesh();
        for (MeshFace& face : mesh.faces) {
            for (MeshCorner& corner : face.used()) {
                const int strength = corner.colour.r;
                if (frame >= FADES_AT)
                    corner.colour = eff_mix(from, to, share).scaled(strength, FULL_TINT);
                else if (strength > 0)
                    corner.colour = eff_mix(from.scaled(strength, FULL_TINT), to, share);
            }
        }
        eff_draw_mesh(mesh, {.fade = fading_out(FADES_AT, 6)(frame)},
                      {.at = at, .angles = {0, turn + spin * frame, 0}, .scale = 3604 + 180 * frame});
    });
}

}  // namespace

void circle_ribbons(const Show& show) {
    for (int start : {1024, 3072}) {
        eff_show(61, [=, ribbon = Trail(43)](Frame frame) mutable {
            const Xyz foot = eff_on_ring(start + 80 * frame, -1000);
            ribbon.add(foot, foot.with_y(-1000));
            ribbon.draw(Pen({.in = show.in}), {104, 104, 168}, 0, 0);
            for (int n = 0; frame >= 40 && n < 2; n++) ribbon.shorten();
        });
    }
}

void raise_streaks(const Show& show, int frame) {
    eff_show(17, [=, streaks = Swarm<Streak>(31)](Frame age) {
        const Xyz top = crater_top(show, frame + age).at;
        for (int n = 0; n < std::min(1 + (age + 1) / 3, 5); n++)
            streaks.add(
                {.placement = {.at = top, .angles = {0, rand_from(300 * streaks.size(), 2048), 0}, .in = show.in},
                 .radius = rand_from(1550, 1250),
                 .height = 12 * rand_from(250, 250),
                 .widening = rand_from(132 + age, 370) / 2,
                 .life = rand_from(4, 4)});
    });
}

// It shoots up blue, turns white all over, and fades.
void raise_tube(const Show& show, int frame) {
    eff_show(30, [=](Frame age) {
        constexpr int RADIUS = 3000, SECTION = 3400;
        const Rgb tip = eff_mix({0, 0, 64}, Rgb(255), Ramp{{5, 0}, {13, 4096}}(age));
        const int sections = std::min(age - 1, 3);  // of which the first has no height
        std::vector<OutlinePoint> outline;
        for (int section = sections; section >= 1; section--)
            outline.push_back({RADIUS, -SECTION * (section - 1), eff_mix(Rgb(255), tip, section * PSX_ONE / sections)});
        if (outline.size() < 2) return;
        eff_draw_mesh(mesh_lathe(outline, 32), {.fade = fading_out(20, 10)(age)},
                      {.at = crater_top(show, frame + age).at, .in = show.in});
    });
}

void burst_colours(int row) {
    eff_show(45, [at = eff_hit_point(row), spread = eff_capped_size(row, 256, 1900)](Frame frame) {
        if (frame % 11 == 0) add_colour_burst(at + Xyz(0, rand_about(spread / 2), 0));
    });
}

}  // namespace crater_gate
