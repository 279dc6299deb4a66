// The winds in which the glutton comes, its eyes, and the puffs that it blows.
#include "effects/kit/spawning.h"
#include "effects/summons/glutton_whirlwind/scenes.h"

namespace glutton_whirlwind {
namespace {

constexpr int STIRRING_FRAMES = 85, SCATTERS_AT = 90, SCATTERING_FRAMES = 10;

// Whatever is left of the winds when the glutton has come is blown apart.
struct Wind {
    Entry model;
    Space in;
    int born;
    int life;  // it takes a third of that to come, and a third to go
    Xyz at, angles;
    int fall = 0, spin;
    int size;
    int shrinks_to = size;
    std::optional<int> height = {};  // its scale along y, if that is not its size

    bool run(int age) {
        const int scattered = (born + age - SCATTERS_AT) * PSX_ONE / SCATTERING_FRAMES;
        if (scattered >= PSX_ONE || (scattered < 0 && age >= life)) return false;
        int fade = scattered, tall = size, wide = size + eff_mix(0, size, eff_camscript_ease_counted(scattered, 3));
        if (scattered < 0) {
            fade = Ramp{{0, 4096}, {life / 3, 0}, {2 * life / 3, 0}, {life, 4096}}(age);
            tall = wide = Ramp{{0, size}, {life, shrinks_to}}(age);
        }
        eff_draw_model({files.model(model), Fade{fade}},
                       {.at = at, .angles = angles, .scale = {wide, height.value_or(tall), wide}, .in = in});
        at.y += fall;
        angles.y += spin;
        return true;
    }
};

// `strength` runs up to 4096. With it the winds grow, and start higher up.
Wind wind_of(Entry model, const Show& show, int born, int strength) {
    const auto place = [&](int reach) {
        return rand_on_ring(rand_below(reach), eff_mix(0, rand_from(-8000, 4000), strength));
    };
    const auto grown = [&](int size) { return eff_mix(size / 4, size, strength); };
    if (model == SWIRL)
        return {.model = SWIRL,
                .in = show.in,
                .born = born,
                .life = 30,
                .at = place(200),
                .angles = {0, rand_angle(), 0},
                .spin = 64,
                .size = grown(rand_from(1536, 592)),
                .height = 1024};
    const int size = grown(rand_from(1792, 512));
    return {.model = GUST,
            .in = show.in,
            .born = born,
            .life = 15,
            .at = place(300),
            .angles = {16 * rand_about(2), rand_angle(), 16 * rand_about(2)},
            .fall = eff_mix(0, rand_from(30, 20), strength),
            .spin = 256,
            .size = size,
            .shrinks_to = size / 2};
}

// It flies in a bow from the mouth to the floor, and has an entry for each frame.
struct Breath {
    static constexpr Xyz MOUTH = {0, -3300, 2000};

    Space in;
    Xyz way = TARGETS + rand_on_ring(rand_below(2000)) - MOUTH;
    int scale = rand_from(8192, 4096);

    bool run(int age) const {
        const Xyz bow = Xyz(0, way.z, -way.y).scaled(psx_sin(128 * age)).scaled(5, 32);
        eff_draw_sprite(
            {files.sprite(FIRST_PUFF + age)},
            {.at = MOUTH + way.scaled(age, PUFF_FRAMES) + bow, .scale = scale, .facing = Facing::Eye, .in = in});
        return age + 1 < PUFF_FRAMES;
    }
};

}  // namespace

void stir_the_air(const Show& show) {
    eff_show(STIRRING_FRAMES, [=](Frame age) {
        const int strength = Ramp{{0, 0}, {60, PSX_ONE}}(age);
        if (eff_due_at_rate(eff_mix(128, 256, strength), age)) eff_task_add(wind_of(GUST, show, age, strength));
        if (eff_due_at_rate(eff_mix(16, 64, strength), age)) eff_task_add(wind_of(SWIRL, show, age, strength));
    });
}

void open_eyes(const Show& show) {
    for (int x : {-400, 400})
        eff_task_add(Prop{.look = files.model(EYE),
                          .at = {x, -4400, 400},
                          .life = 15,
                          .scale = {{0, 0}, {3, 2048}, {15, 0}},
                          .fade = fading_out(3, 12),
                          .facing = Facing::Eye,
                          .in = show.in});
}

void blow_puffs(const Show& show) {
    eff_show(40, [=](Frame) {
        for (int n = 0; n < 2; n++) eff_task_add(Breath{show.in});
    });
}

}  // namespace glutton_whirlwind
