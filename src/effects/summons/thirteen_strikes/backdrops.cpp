// What fills the void behind the strikes. It all lies in camera space, at the furthest depths.
#include "arena/screen.h"
#include "effects/kit/eased.h"
#include "effects/kit/pen.h"
#include "effects/kit/spawning.h"
#include "effects/summons/thirteen_strikes/scenes.h"

namespace thirteen_strikes {
namespace {

constexpr float FURTHEST = 0.999f, FAR = 0.997f, NEARER = 0.995f;
constexpr int ON_THE_SCREEN = 512;  // at this z a unit is one of the screen
constexpr int ABOVE_FOCUS = -74;

struct Appearance {
    int start, fade_in, hold, fade_out;

    bool lasts(int frame) const { return frame >= start && frame < start + fade_in + hold + fade_out; }
    int fade(int frame) const {
        return Ramp{{0, 4096}, {fade_in, 0}, {fade_in + hold, 0}, {fade_in + hold + fade_out, 4096}}(frame - start);
    }
};

// Lengths of a tube slide past the eye.
struct Tunnel {
    Appearance when;
    Rgb colour;
    Xyz angles;
    int spin, length_scale;
    int speed, base, lengths = 2, slid = 0;
};
constexpr Tunnel TUNNELS[] = {
    {{85, 84, 32, 27}, {128, 64, 64}, {1024, 0, 0}, 4, 1024, 60, -2462},
    {{85, 84, 32, 27}, {255, 0, 0}, {1024, 0, 0}, 16, 1024, 20, -2462, 2, 1231},
    {{201, 27, 78, 30}, {0, 0, 255}, {0, 1024, 0}, 4, 1024, 20, -2462},
    {{201, 27, 78, 30}, {128, 0, 128}, {0, 1024, 0}, 8, 1024, 60, -2462, 2, 1231},
    {{306, 30, 56, 37}, {0, 64, 128}, {0, 0, 0}, 4, 2048, 25, -1231},
    {{429, 37, 34, 36}, {0, 128, 0}, {0, 2048, 0}, 4, 2048, 60, -3693},
    {{500, 36, 192, 51}, {240, 128, 0}, {0, 2048, 0}, -24, 2048, 0, -3693, 3},
};

// Camera space, blown up about the eye. That looks the same, but puts things behind the strikes also under OpenGL,
// which knows no fixed depth.
Space far_off(float times = 40) { return {.base = Space::Base::Camera, .frame = mat_uniform_scale(times)}; }

// The same as through a wide lens that is aimed above the focus, whatever the projection is.
Space wide_view(float times) {
    const float distance = float(btl_projection_distance), zoom = 256 / distance;
    const MATRIX lens = {{{zoom, 0, 0, 0}, {0, zoom, 0, 0}, {0, ABOVE_FOCUS / distance, 1, 0}, {0, 0, 0, 1}}};
    Space space = far_off(times);
    space.frame = mat_mul_affine(lens, *space.frame);
    return space;
}

// Every other length is turned, so that their pictures meet.
void draw_tunnel(const Tunnel& tunnel, int frame) {
    constexpr int LENGTH = 2462, END_OF_THE_VIEW = 62000;
    const float times = float(END_OF_THE_VIEW * PSX_ONE) / float(2 * LENGTH * tunnel.length_scale);
    const int age = frame - tunnel.when.start, slid = tunnel.slid + tunnel.speed * age;
    EffectModelDraw draw = {.model = files.model(TUNNEL),
                            .light = Fade{4096},
                            .far_colour = eff_mix(tunnel.colour, Rgb(), tunnel.when.fade(frame)),
                            .fixed_depth = FURTHEST};
    const Space tube = inside({.angles = tunnel.angles + Xyz(0, 0, tunnel.spin * age),
                               .scale = {2048, 2048, tunnel.length_scale},
                               .in = wide_view(times)});
    for (int copy = 0; copy < tunnel.lengths; copy++) {
        draw.mirror_v = (slid / LENGTH + copy) % 2 ? std::optional(TURNED_PICTURE) : std::nullopt;
        eff_draw_model(draw, {.at = {0, 0, tunnel.base + slid % LENGTH + LENGTH * copy}, .in = tube});
    }
}

void draw_haze(int frame) {
    constexpr Appearance WHEN = {392, 37, 115, 108};
    constexpr int WIDTH = 256, HEIGHT = 128, TEXELS = 255;
    if (!WHEN.lasts(frame)) return;
    const Pen pen = Pen::on_screen({.texture = files.texture(HAZE)}, {.depth = FURTHEST});
    for (int y = 0; y < BTL_VIEW_HEIGHT; y += HEIGHT)
        for (int x = 4 * (frame - WHEN.start) % WIDTH - WIDTH; x < BTL_VIEW_WIDTH; x += WIDTH)
            pen.rectangle(x, y, WIDTH, HEIGHT, eff_mix(FULL_TINT, 0, WHEN.fade(frame)), {0, 0, TEXELS, TEXELS});
}

// A star that throbs ever more strongly.
void draw_halo(int frame) {
    constexpr Appearance WHEN = {500, 36, 329, 30};
    if (!WHEN.lasts(frame)) return;
    const int age = frame - WHEN.start, progress = Ramp{{36, 0}, {395, 4096}}(age);
    const int throb = eff_sin(std::max(age - 36, 0) % 15 * PSX_TURN / 15, 3072) + 1024;
    const int scale = eff_mix(64, 80, progress) * (PSX_ONE + eff_mix(0, throb, progress)) / PSX_ONE;
    const Fade fade = {WHEN.fade(frame)};
    Placement star = {.at = {0, 0, ON_THE_SCREEN}, .scale = scale, .in = far_off()};
    eff_draw_model({.model = files.model(GLOW), .light = fade, .fixed_depth = NEARER}, star);
    star.angles = Xyz(128, 64, 32) * age;
    eff_draw_model({.model = files.model(RAYS), .light = fade, .fixed_depth = FAR}, star);
}

// They tumble round the eye.
struct Sphere {
    Appearance when;
    int entry;
    Xyz spin;
};
constexpr Sphere SPHERES[] = {{{500, 36, 254, 75}, FIRST_SPHERE, {32, 16, 5}},
                              {{544, 108, 198, 15}, SECOND_SPHERE, {136, 68, 17}}};

void draw_sphere(const Sphere& sphere, int frame) {
    eff_draw_model(
        {.model = files.model(sphere.entry), .light = Fade{sphere.when.fade(frame)}, .fixed_depth = FURTHEST},
        {.at = {0, ABOVE_FOCUS, ON_THE_SCREEN},
         .angles = sphere.spin * (frame - sphere.when.start),
         .scale = 768,
         .in = far_off()});
}

// It is as much shorter as it is nearer to the middle of the screen.
struct Streak {
    bool inwards;
    int reach = rand_from(300, 200), angle = rand_angle();

    bool run(int age) const {
        const int out = inwards ? PSX_ONE - eff_eased(age, 10, 1248) : eff_eased(age, 10, -1248);
        const int radius = eff_mix(0, reach, out);
        eff_draw_model({.model = files.model(STREAK), .fixed_depth = FAR},
                       {.at = {-eff_sin(angle, radius), eff_cos(angle, radius), ON_THE_SCREEN},
                        .angles = {0, 0, angle},
                        .scale = {32, eff_mix(0, 256, out), 0},
                        .in = far_off()});
        return age < 9;
    }
};

}  // namespace

void draw_backdrops(Frame frame) {
    for (const Tunnel& tunnel : TUNNELS)
        if (tunnel.when.lasts(frame)) draw_tunnel(tunnel, frame);
    for (const Sphere& sphere : SPHERES)
        if (sphere.when.lasts(frame)) draw_sphere(sphere, frame);
    draw_haze(frame);
    draw_halo(frame);
}

void add_streaks(bool inwards) {
    constexpr Ramp RATE_INWARDS = {{0, 0}, {30, 1024}, {86, 1024}, {123, 0}};
    constexpr Ramp RATE_OUTWARDS = {{0, 0}, {57, 768}, {189, 768}, {204, 0}};
    eff_show(inwards ? 123 : 204, [=, streaks = Swarm<Streak>(), drip = Drip()](Frame frame) mutable {
        for (int n = drip.due((inwards ? RATE_INWARDS : RATE_OUTWARDS)(frame)); n > 0; n--) streaks.add({inwards});
    });
}

}  // namespace thirteen_strikes
