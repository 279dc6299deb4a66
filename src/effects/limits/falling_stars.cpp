// The stage goes black and stars twinkle. A shower of flakes and stars falls on the targets, rings spread among them
// and a shooting star crosses the view, while up to ten hits land one by one.
#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"
#include "effects/limits/shared/strike_run.h"

// The numbers follow the order of the list below: an entry is looked up by its place there, so a
// new file must go into both at the same place.
enum { TILES, STAR, SMALL_STAR, FLAKE, SHOOTING_STAR, RING, BURST };
EffectFiles falling_stars_files("limit3/lb38",
                                {packet_picture("STER1.TIM"), sprites("HOSI.TIM", "HOSI.SPT"),
                                 sprites("HOSI1.TIM", "HOSI1.SPT"), sprites("SNOW.TIM", "SNOW.SPT"),
                                 glow_model("KOU1.rsd"), glow_model("WA.rsd", 50), sheet_sprites(3, "jo_c04.spt")});

namespace {

EffectFiles& files = falling_stars_files;

// The places are picked once and copied into the drawing step, so a tile stays where it is for the
// 65 frames while the whole sky brightens and dims together.
void twinkle() {
    constexpr int SIDE = 16, TEXELS = 32;
    struct Tile {
        int x, y, u;
    };
    std::array<Tile, 24> tiles;
    // One tile in 256 shows the second picture.
    for (Tile& tile : tiles) tile = {rand_below(300), rand_below(150), rand_below(256) == 0 ? TEXELS : 0};
    eff_show(65, [=](Frame frame) {
        // Each pair is a frame and a level: up to 128 by frame 8, held until frame 57, and dark
        // again at 65.
        constexpr Ramp LEVEL = {{0, 0}, {8, 128}, {57, 128}, {65, 0}};
        const Pen pen = Pen::on_screen({.texture = files.texture(TILES), .palette = 0x78C8}, {.depth = 0.2f});
        for (const Tile& tile : tiles)
            pen.rectangle(tile.x, tile.y, SIDE, SIDE, LEVEL(frame), {tile.u, 0, TEXELS - 1, TEXELS - 1});
    });
}

// It is slowed more and more as it falls, and may come to hang in the air.
struct Falling {
    int entry;
    Xyz at, velocity;
    int scale;
    Ramp level = dimming(0, 32);
    int rays = 0, angle = 0, spin = 0;
    // This gives 4 to 7: rand_from takes the lowest value and the number of values.
    int braking = rand_from(4, 4);

    // The ends are drawn afresh on each frame, so the rays flicker. A ray is two opposite lines,
    // bright at the centre and dark at the tips. Kinds that leave rays at 0 draw none.
    void draw_rays(int grey) const {
        const auto reach = [] { return rand_from(70, 100) * rand_sign(); };
        const Pen pen({.at = at});
        for (int n = 0; n < rays; n++) {
            const Xyz end = {reach(), reach(), reach()};
            for (Xyz way : {end, -end}) pen.line({{}, grey}, {way, 0});
        }
    }

    bool run(int age) {
        eff_draw_sprite({.look = files.sprite(entry), .tint = level(age)},
                        eff_point_matrix(at, scale, -(scale >> 3), {0, 0, angle + spin * age}));
        draw_rays(level(age));
        at += velocity;
        // The brake itself grows by one a frame. With a descent of 220 and a first brake of 4, the
        // speed goes 220, 216, 211 and is 0 after 18 steps, about 2532 units down. The floor of 0
        // keeps it from rising again.
        velocity.y = std::max(velocity.y - braking++, 0);
        // Down is positive, so it ends once it has sunk through the floor, or with age 31, the
        // last frame on which its level is above 0.
        return at.y <= 0 && age <= 30;
    }
};

// Place and velocity share one angle, so a piece drifts straight outwards from the middle. Flakes
// start level with the source, stars lower by as much as they are off to the side.
Falling falling(int entry, Xyz source, int speed, int descent, int scale) {
    const int angle = rand_angle(), distance = rand_from(80, 180);
    return {entry, source + eff_on_ring(angle, distance, entry == FLAKE ? 0 : distance),
            eff_on_ring(angle, speed, descent), scale};
}

// Later flakes are smaller: the last wave, 24, takes 480 off a size of 2560 to 6655 before the
// final scaling.
Falling flake(Xyz source, int frame) {
    Falling one = falling(FLAKE, source, rand_from(50, 80), rand_from(220, 110),
                          (rand_from(2560, 4096) - 20 * frame) * 3891 / PSX_ONE);
    one.rays = rand_from(3, 5);
    return one;
}

Falling spinning_star(Xyz source, int frame) {
    Falling one = falling(STAR, source, rand_from(50, 85), rand_from(200, 130),
                          (rand_from(2048, 5120) - 4 * frame) * 4320 / PSX_ONE);
    // Full for 16 frames, then dimmed over 16, which ends at the same age as the default level.
    one.level = dimming(16, 16);
    one.angle = rand_below(256);
    // An odd starting angle turns backwards, an even one forwards.
    one.spin = rand_from(150, 220) * (one.angle % 2 ? -1 : 1);
    return one;
}

Falling small_star(Xyz source) {
    return falling(SMALL_STAR, source, rand_from(50, 90), rand_from(200, 130), rand_from(2048, 4096) * 5120 / PSX_ONE);
}

// Waves 0 to 24 come on frames 1 to 25. Flakes go from 8 a wave down to 4, and each star kind from
// 6 down to 3, which makes 120 flakes and 87 of each star.
void shower(Xyz source) {
    const Swarm<Falling> sky;
    eff_show(55, [=](Frame frame) {
        const int wave = frame - 1;
        // A piece added on frame 25 could still be falling now, so the last frame clears whatever
        // is left.
        if (frame.at(54)) sky.clear();
        if (!frame.during(1, 25)) return;
        for (int n = std::max(8 - wave / 2, 4); n > 0; n--) sky.add(flake(source, wave));
        for (int n = std::max(6 - wave / 2, 3); n > 0; n--) {
            sky.add(spinning_star(source, wave));
            sky.add(small_star(source));
        }
    });
}

void shoot_star() {
    constexpr Xyz ANGLES = {0, 0, -1234};
    eff_show(21, [=, at = Xyz(170, -80, 512), speed = 16](Frame) mutable {
        eff_draw_model({files.model(SHOOTING_STAR)}, {.at = at, .angles = ANGLES, .scale = 655, .in = in_camera()});
        // The star moves along its own length, because the step is turned by the same angles as
        // the model.
        at += eff_turned({0, -speed, 0}, ANGLES);
        // Integer steps: 16, 17, 18 and so on up to 32, then 34, 36, 38, 40. A starting speed
        // under 16 would never grow, as the shift would give 0.
        speed += speed >> 4;
    });
}

// The rings lie 10 units above the floor, since up is negative. The size grows by a fixed step,
// 372 to 837 a frame.
Prop ring(Xyz centre) {
    return {.look = files.model(RING),
            .at = (centre + rand_in_box(2304)).with_y(-10),
            .life = 13,
            .scale = growing(0, rand_from(2048, 2560) * 4468 / PSX_ONE / 6),
            .fade = fading_out(4, 8)};
}

// Point and size are read once, when the blow lands, so the 20 puffs stay there even if the victim
// moves.
void burst(const Blow& blow) {
    eff_show(5, [at = eff_hit_point(blow.victim), size = eff_size(blow.victim)](Frame) {
        for (int n = 0; n < 4; n++) {
            const int scale = rand_from(2048, 4096) * 3200 / PSX_ONE;
            eff_task_add(Puff{.look = files.sprite(BURST),
                              .at = at + rand_in_box(size),
                              .life = 4,
                              .scale = scale,
                              .push = -(scale >> 4)});
        }
    });
}

}  // namespace

void eff_limit38_start(const Cast& cast) {
    const Xyz source = Xyz(eff_targets_centre(cast.targets)).with_y(-4320);
    eff_sound_play_on(1, 296, eff_sound_pan_at(source));
    eff_stage_tint({.level = {{0, 0}, {8, 4096}, {72, 4096}, {80, 0}}});
    // The first hit is due on frame 40 and the tenth on 40 + 4 * 9 = 76, within the 81 frames of
    // the timeline.
    eff_listed_hits(frames_apart(40, 4, 10), burst);
    eff_timeline(81, [=, held = Held()](Frame frame) {
        if (frame.at(8)) {
            // The scenery goes away just as the tint reaches full black, and comes back on frame
            // 72 as the black begins to lift. Moving one without the other would let the switch be
            // seen.
            held.hide_stage(STAGE_HIDE_SCENERY);
            twinkle();
        }
        if (frame.at(31)) {
            shower(source);
            eff_sound_play_on(2, 613, eff_sound_pan_at(source));
        }
        // Every second frame from 41 to 59, both included: ten rings.
        if (frame.during(41, 59, 2)) eff_task_add(ring(source));
        if (frame.at(54)) shoot_star();
        if (frame.at(72)) held.give_back();
        if (frame.at(80)) eff_sound_play_on(1, 0);
    });
}
