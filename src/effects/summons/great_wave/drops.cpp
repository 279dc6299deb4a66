// The drops that gather, the two spheres that they fill, and the droplets into which those burst.
#include "effects/kit/shapes.h"
#include "effects/summons/great_wave/scenes.h"

namespace great_wave {
namespace {

constexpr Xyz GATHERING_POINT = {0, -2000, 0};
constexpr int GATHERING_FRAMES = 45, FLIGHT = 15, SWELLING_FRAMES = 45, BURSTING_FRAMES = 20, DROPLETS = 300;

// The n-th of a row of points that cover a ball evenly.
Xyz spread_over_a_ball(int n, int radius) { return eff_turned({radius, 0, 0}, Xyz(1110, 1383, 1656) * n); }

void draw_drop(const Space& in, Xyz at, int size, int wobble, int grey = FULL_TINT) {
    eff_draw_sprite_quad(
        {files.texture(DROP), {.x = -24, .y = -24, .u = 128, .width = 48, .height = 48}, grey},
        {.at = at, .scale = {size + psx_sin(wobble) / 16, size, size}, .facing = Facing::Eye, .in = in});
}

// It bows aside on its way in.
void add_drop(const Show& show, Xyz offset) {
    const Xyz velocity = -offset / FLIGHT, aside = eff_with_length({velocity.y, -velocity.x, 0}, 1024);
    eff_show(FLIGHT - 1, [=, in = show.in](Frame frame) {
        const int age = frame + 1;
        draw_drop(in, GATHERING_POINT + offset + velocity * age + aside.scaled(psx_sin(136 * age)), 2048, 500 * age,
                  std::min(18 * age, FULL_TINT));
    });
}

struct Droplet {
    Space in;
    Xyz at, velocity;

    bool run(int) {
        at += velocity;
        velocity = (velocity - velocity / 8).with_y(velocity.y + 12);
        draw_drop(in, at, 1536, 0);
        return at.y < 0;
    }
};

}  // namespace

void gather_drops(const Show& show) {
    eff_show(GATHERING_FRAMES, [=](Frame frame) {
        constexpr Ramp DISTANCE = {{0, 3375}, {GATHERING_FRAMES, 4875}};
        for (int n : {1, 2}) add_drop(show, spread_over_a_ball(2 * frame + n, DISTANCE(frame)));
    });
}

// One lies within the other, and they turn against each other.
void swell_spheres(const Show& show) {
    const EffectMesh skin = textured(mesh_ball({900, 900, 900}, 12, 8), {0, 0, 127, 127});
    eff_show(SWELLING_FRAMES + BURSTING_FRAMES, [=](Frame age) {
        const auto draw = [&](int direction, const Ramp& scale) {
            const Placement placement = {.at = GATHERING_POINT,
                                         .angles = Xyz(16, 32, 64) * (direction * age),
                                         .scale = scale(age),
                                         .in = show.in};
            const int burst_for = age - SWELLING_FRAMES;
            if (burst_for < 0)
                return eff_draw_model({files.model(SPHERE), Brightness{age * 240 / SWELLING_FRAMES}}, placement);
            const Rgb tint = 255 - burst_for * 255 / (BURSTING_FRAMES - 1);
            eff_draw_mesh_per_poly(skin, {.texture = files.texture(SPHERE_TEXTURE), .tint = tint}, placement,
                                   [&](int face, MeshPiece& piece) {
                                       piece.offset = skin.centre_of(skin.faces[face]) / 2 * (burst_for + 1);
                                       return true;
                                   });
        };
        draw(1, {{0, 1536}, {SWELLING_FRAMES, 6144}});
        draw(-1, {{0, 2048}, {SWELLING_FRAMES, 8192}});
    });
}

void scatter_droplets(const Show& show) {
    const Swarm<Droplet> droplets;
    for (int n = 1; n <= DROPLETS; n++) {
        const Xyz offset = spread_over_a_ball(2 * GATHERING_FRAMES + n, 1500);
        droplets.add({show.in, GATHERING_POINT + offset, offset / 4});
    }
}

}  // namespace great_wave
