#include "effects/kit/debris.h"

#include "effects/kit/kit.h"

namespace {

constexpr Xyz GRAVITY = {0, 20, 0}, SPIN = {0, 0, 512};
constexpr int FOUNTAIN_FRAMES = 60, MOST_DROPS = 300, DROP_DIMMING = 16;

struct Drop {
    SpriteLook look;
    Xyz at, velocity;
    int scale = 0;
    int falling_for = 0;

    bool run(int) {
        eff_draw_sprite({.look = look, .tint = dimming(0, DROP_DIMMING)(falling_for)}, eff_point_matrix(at, scale));
        move_on();
        return falling_for < DROP_DIMMING;
    }

    void move_on() {
        eff_fly(at, velocity, GRAVITY);
        falling_for += velocity.y >= 0;
    }
};

// It is first seen a frame later, and a step further.
void spout(const Swarm<Drop>& drops, const SpriteLook& look, Xyz centre, int frame) {
    for (int n = 0; n <= (FOUNTAIN_FRAMES - frame) / 5; n++) {
        Drop drop = {look, centre + rand_on_ring(rand_below(200)),
                     rand_on_ring(rand_below(100), eff_sin(1024 * frame, 20) + 2 * frame - 350),
                     2048 + 512 * rand_below(4)};
        drop.move_on();
        drops.add(drop);
    }
}

}  // namespace

bool Debris::run(int frame) {
    const bool goes_on = puff.run(frame);
    if (puff.at.y > 0) {
        puff.at.y = 0;
        puff.velocity.y = -puff.velocity.y;
    }
    puff.velocity += GRAVITY;
    return goes_on;
}

Debris eff_debris_sprite_task(const DebrisKind& kind, SpriteLook look, int frame, Xyz at, Xyz velocity, int angle) {
    return {{.look = look,
             .at = at,
             .velocity = velocity,
             .life = kind.life,
             .playing = still(frame),
             .scale = frame < 4 ? kind.small_scale : 8192,
             .brightness = dimming(kind.dims_from, kind.life - kind.dims_from),
             .angles = {0, 0, angle},
             .spin = SPIN}};
}

Puff eff_tumble_sprite_task(SpriteLook look, Xyz at, Xyz velocity) {
    return {.look = look,
            .at = at,
            .velocity = velocity,
            .life = 20,
            .playing = still(0),
            .scale = 5120,
            .brightness = dimming(12, 8),
            .spin = {0, 0, 256}};
}

Puff eff_falling_sprite_task(SpriteLook usual, SpriteLook rare, int piece, Xyz at, Xyz velocity, int angle) {
    return {.look = piece < 6 ? usual : rare,
            .at = at,
            .velocity = velocity,
            .gravity = GRAVITY,
            .life = 20,
            .playing = still(piece % 3),
            .scale = 8192,
            .brightness = dimming(12, 8),
            .angles = {0, 0, angle},
            .spin = SPIN};
}

void eff_sprite_chain_task(EffectFiles& files, int first_entry, Xyz at, Xyz velocity) {
    eff_show(15, [=, &files](Frame frame) {
        constexpr int SIXTHS[] = {6, 5, 5, 5, 4, 3, 2, 1, 0, -1, -2, -3, -4}, PULSING = 1;
        const Xyz end = at + velocity * frame;
        for (int link = 0; link < std::ssize(SIXTHS); link++) {
            const int scale = link == PULSING ? 8192 + psx_sin(1024 * frame) / 2 : PSX_ONE;
            eff_draw_sprite({files.sprite(first_entry + link)}, eff_point_matrix(end.scaled(SIXTHS[link], 6), scale));
        }
    });
}

void eff_fountain_task(SpriteLook look, Xyz centre) {
    eff_timeline(FOUNTAIN_FRAMES + 1, [=, drops = Swarm<Drop>(MOST_DROPS)](Frame frame) {
        if (frame > 0) spout(drops, look, centre, frame - 1);
    });
}

void eff_orbit_sprite_task(SpriteLook look, Xyz at, Xyz velocity, int divisor, const OrbitSparks& sparks) {
    eff_show(60, [=](Frame frame) {
        constexpr Ramp SIZE = {{0, 256}, {30, 6016}, {41, 6016}, {60, 1152}};
        const int flown = std::clamp(frame - 30, 0, 10), radius = eff_sin(204 * flown, 400);
        const Xyz centre = at + velocity * flown,
                  aside = {eff_sin(512 * flown, radius), eff_cos(512 * flown, radius), 0};
        eff_draw_sprite({look, frame % look.frames()},
                        eff_point_matrix(centre + aside, SIZE(frame) * 5 / std::max(divisor, 1)));
        if (frame.during(30, 39) && sparks.while_flying) sparks.while_flying(centre + velocity + rand_in_box(400));
        if (frame > 40 && sparks.while_shrinking) sparks.while_shrinking(centre + rand_in_box(300));
    });
}
