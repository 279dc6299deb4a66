// A serpent of light swims in from far behind the attacker, coils round the target and rises, shedding dust. A glow
// swells there in a ring of glints, and at last glitter falls on the attacker twice.
#include "effects/kit/aim.h"
#include "effects/kit/kit.h"

// The numbers are positions in the file list: 0 to 13 are the segments from the head back, 14 to
// 16 the fins and the jaw, 17 to 19 the tongues, 20 the glow, and 21 to 25 the sprites. SEGMENTS
// is both a count and the number of the first part after them.
enum { HEAD, SEGMENTS = 14, LEFT_FIN = SEGMENTS, RIGHT_FIN, JAW, FIRST_TONGUE, GLOW = FIRST_TONGUE + 3, FIRST_GLINT };
enum { FIRST_SPRAY = FIRST_GLINT + 2, SECOND_SPRAY, DUST };
EffectFiles serpent_files("LIMIT3/LB29", {glow_model("HEAD.RSD"),           glow_model("CHEST_1.RSD"),
                                          glow_model("CHEST_2.RSD"),        glow_model("CHEST_3.RSD"),
                                          glow_model("CHEST_4.RSD"),        glow_model("HIP_1.RSD"),
                                          glow_model("HIP_2.RSD"),          glow_model("HIP_3.RSD"),
                                          glow_model("TAIL_1.RSD"),         glow_model("TAIL_2.RSD"),
                                          glow_model("TAIL_3.RSD"),         glow_model("TAIL_4.RSD"),
                                          glow_model("TAIL_5.RSD"),         glow_model("TOP.RSD"),
                                          glow_model("L_FIN.RSD"),          glow_model("R_FIN.RSD"),
                                          glow_model("UPPER.RSD"),          glow_model("TONGUE1.RSD"),
                                          glow_model("TONGUE2.RSD"),        glow_model("TONGUE3.RSD"),
                                          glow_model("HIKARI.RSD"),         sprites("MOD.TIM", "BIMU11.SPT"),
                                          sprites("MOD.TIM", "BIMU22.SPT"), sheet_sprites(1, "JO_1.SPT"),
                                          sheet_sprites(1, "JO_2.SPT"),     sheet_sprites(1, "JO_A.SPT")},
                          {{105, 577, 31, 8}});

namespace {

EffectFiles& files = serpent_files;

constexpr int SPEED = 200, LAUNCH_FRAME = 10;

struct Serpent {
    Xyz axis;  // which it follows, and later coils round
    Xyz velocity;
    int travel_frames = 0;
    int coil_radius = 0;
    // One more than there are segments, since each is drawn between two joints.
    std::array<Xyz, SEGMENTS + 1> joints = {};  // where the head has been, the latest first
    Swarm<Puff> dust = Swarm<Puff>();

    // A segment reaches from its joint along +z to the next.
    void draw(int frame) const {
        // It fades in from frame 24, when the axis has covered the 4800 that it starts behind the
        // attacker (24 steps of 200), and is nearly gone when run ends at travel_frames + 66.
        const Ramp fade = {{24, 4096}, {40, 0}, {travel_frames + 51, 0}, {travel_frames + 67, 4096}};
        for (int segment = 0; segment < SEGMENTS; segment++) {
            const Space along = eff_line_of_fire(joints[segment], joints[segment + 1] - joints[segment]);
            const Placement place = {.scale = segment < 2 ? 10240 : 12288, .in = along};
            const auto draw_part = [&](int entry) { eff_draw_model({files.model(entry), Fade{fade(frame)}}, place); };
            draw_part(segment);
            if (segment != HEAD) continue;
            // The plus signs turn the enumerators into ints, as the list needs a single type. The
            // tongue flickers through its three models.
            for (int part : {+LEFT_FIN, +RIGHT_FIN, +JAW, FIRST_TONGUE + frame % 3}) draw_part(part);
        }
    }

    // While it travels the radius is still 0, so the head stays on the axis. Then the coil opens
    // to 800 in 10 frames and goes round once in 16, while the axis climbs by 50 to 150 a frame,
    // up being -y.
    void move(int frame) {
        if (frame < travel_frames) {
            axis += velocity.with_y(eff_sin(400 * frame, 120));
        } else {
            coil_radius = std::min(coil_radius + 80, 800);
            axis.y += eff_sin(512 * frame, 50) - 100;
        }
        // The old places move back before the new one is written, or the latest of them would be
        // lost.
        std::shift_right(joints.begin(), joints.end(), 1);
        joints[0] = axis + eff_on_ring(256 * frame, coil_radius);
    }

    bool run(int frame) {
        // By now 15 moves have replaced all 15 joints. Earlier, some would still lie together at
        // the start, and a segment between two of those would have no direction.
        if (frame >= 15) draw(frame);
        if (frame > travel_frames + 5)
            dust.add({.look = files.sprite(DUST),
                      .at = joints[rand_below(SEGMENTS)] + rand_in_box(500),
                      .velocity = {0, -100, 0},
                      .scale = 12288});
        move(frame);
        return frame < travel_frames + 66;
    }
};

Serpent serpent_between(Xyz attacker, Xyz target) {
    const int heading = psx_atan2(target.x - attacker.x, target.z - attacker.z);
    const Xyz start = (attacker - eff_on_ring(heading, 4800)).with_y(-1200);
    // Measured over the floor, since the start is raised, and rounded down: 7900 gives 39 frames,
    // and the axis stops 100 short.
    Serpent serpent = {start, eff_on_ring(heading, SPEED), eff_length((target - start).on_floor()) / SPEED};
    serpent.joints.fill(start);
    return serpent;
}

void glow_in_a_ring(Xyz at) {
    struct Glint {
        int entry, first_frame;
    };
    std::array<Glint, 32> glints;
    // Chosen once, before the show, so that each glint keeps its look. The random first frames
    // keep them from all twinkling in step.
    for (Glint& glint : glints) glint = {rand_from(FIRST_GLINT, 2), rand_below(4)};
    eff_show(60, [=](Frame frame) {
        constexpr Ramp GROWTH = {{0, 0}, {16, 128}, {45, 128}, {61, 0}};
        // One value moves the ring and the glow together: at 128 the ring's radius is 1024 and the
        // glow's scale 10240. The 32 glints, 128 apart, fill the circle of 4096.
        const int growth = GROWTH(frame);
        eff_draw_model({files.model(GLOW)}, {.at = at, .scale = 80 * growth});
        for (int n = 0; n < std::ssize(glints); n++)
            eff_draw_sprite({files.sprite(glints[n].entry), (glints[n].first_frame + frame) % 4, growth},
                            eff_point_matrix(at.on_floor() + eff_on_ring(128 * n, 8 * growth), 12288));
    });
}

void spray(int entry, Xyz at) {
    eff_show(30, [=, glitter = Swarm<Puff>()](Frame frame) {
        // The puffs are given no velocity here: it is the band of heights in which they appear
        // that sinks, by 30 a frame.
        for (int n = 0; n < 2; n++)
            glitter.add({.look = files.sprite(entry),
                         .at = at + rand_on_ring(400, 30 * frame + rand_from(-800, 600)),
                         .scale = 12288});
    });
}

void hunt(int attacker, int row) {
    const Xyz from = eff_hit_point(attacker), at = eff_position(row);
    const Serpent serpent = serpent_between(from, at);
    const int contact = LAUNCH_FRAME + serpent.travel_frames;
    eff_timeline(contact + 91, [=](Frame frame) {
        if (frame.at(LAUNCH_FRAME)) eff_task_add(serpent);
        // Launched on frame 10, the serpent passes the attacker 24 frames later.
        if (frame.at(34)) eff_sound_play_on(1, 105, eff_sound_pan_at(from));
        if (frame.at(contact)) {
            glow_in_a_ring(at);
            eff_stage_fade(4096, 10, 16);
            eff_sound_play_on(2, 577, eff_sound_pan_at(at));
        }
        if (frame.at(contact + 20)) eff_hit_post(row);
        if (frame.at(contact + 40, contact + 60)) {
            const bool is_first = frame.at(contact + 40);
            spray(is_first ? FIRST_SPRAY : SECOND_SPRAY, eff_hit_point(attacker));
            eff_sound_play_on(1, is_first ? 31 : 8, eff_sound_pan_at(from));
        }
        if (frame.at(contact + 90)) eff_stage_fade(0, 10);
    });
}

}  // namespace

void eff_limit29_start(const Cast& cast) { eff_fan_out(cast.targets, 4, std::bind_front(hunt, cast.attacker)); }
