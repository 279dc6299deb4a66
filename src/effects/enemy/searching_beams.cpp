// Four beams wobble over each target, with sparks at their tips. Then a shell of stone grows over it and shatters, or,
// on a brown stage, it disappears in puffs.
#include "effects/enemy/shared/lights.h"
#include "effects/enemy/shared/line_of_fire.h"
#include "effects/enemy/shared/particles.h"
#include "effects/kit/kit.h"
#include "effects/kit/polyhedra.h"

// Two attacks share the opening, in which search plays the beams from the attacker to one target,
// and differ in what follows. Each target has its own timeline, started together with its beams,
// whose frame numbers are chosen so that the flash comes after the beams' 32 frames. One timeline
// grows a shell and breaks it into shards, the other only scatters puffs. Both starts darken the
// stage once, and the timelines lift that again on their last frame. The shared code picks models
// and sprites by index, so it depends on both file lists beginning alike.
constexpr int SHELL_STAGES = 8, SPARKLE_KINDS = 3;
// These five places must be the same in both file lists, because search and spark_at_tip use them
// with whichever list they are given.
enum { ODD_BEAM, EVEN_BEAM, FLASH, TIP_SPARK, TIP_BURST };
// The places follow on from each other: shells from 5, sparkles from 13, then SPARK at 16 and
// STONE at 17. Changing either count without the list below shifts everything after it.
enum { SHELLS = TIP_BURST + 1, SPARKLES = SHELLS + SHELL_STAGES, SPARK = SPARKLES + SPARKLE_KINDS, STONE };
// This is place 5 of the other list, where the first list has its smallest-numbered shell, so it
// is only meaningful with changing_beams_files.
enum { PUFF = TIP_BURST + 1 };

EffectFiles stone_beams_files("SPECIAL/SEKIKA",
                              {glow_model("SARCHI.RSD"), glow_model("SARCHI1.RSD"), glow_model("HIKARI.RSD"),
                               sprites("HIT1.TIM", "HIT11.SPT"), sprites("BAKU1.TIM", "BAKU11.SPT"),
                               solid_model("KO1.RSD"), solid_model("KO2.RSD"), solid_model("KO3.RSD"),
                               solid_model("KO4.RSD"), solid_model("KO5.RSD"), solid_model("KO6.RSD"),
                               solid_model("KO7.RSD"), solid_model("KO8.RSD"), sprites("HIKARI1.TIM", "HIKARI1.SPT"),
                               sprites("HIKARI1.TIM", "HIKARI2.SPT"), sprites("HIKARI1.TIM", "HIKARI3.SPT"),
                               sheet_sprites(1, "JO_A.SPT"), solid_packet_picture("ISI1.TIM").for_triangles()});
EffectFiles changing_beams_files("SPECIAL/FROG",
                                 {glow_model("SARCHI.RSD"), glow_model("SARCHI1.RSD"), glow_model("HIKARI.RSD"),
                                  sprites("HIT1.TIM", "HIT11.SPT"), sprites("BAKU1.TIM", "BAKU11.SPT"),
                                  sprites("TODO_1.TIM", "TODO_1.SPT")});

namespace {

constexpr int BEAM_SOUND = 98, BEAM_LENGTH = 2133;
constexpr int SHELL_RADIUS = 300, SHELL_SCALE = 10240, STONE_TEXELS = 64;

struct Searchlights {
    EffectFiles& files;
    int even_strength, odd_strength;  // what each step of their level takes off their fade
};
// A lower fade means more light. At the top level of 32 the even beams here have 4096 - 32 * 32 =
// 3072, and those of the second set 4096 - 96 * 32 = 1024. A strength above 128 would take the
// fade below zero.
const Searchlights STONE_LIGHTS = {stone_beams_files, 32, 24}, CHANGING_LIGHTS = {changing_beams_files, 96, 32};

void spark_at_tip(EffectFiles& files, const Swarm<Delayed<Puff>>& sparks, Xyz tip) {
    Puff spark = {.look = files.sprite(TIP_SPARK), .at = tip, .scale = 9216, .brightness = 96};
    sparks.add({0, spark});
    // The exchange puts the burst into the spark and hands back the old look, whose number of
    // pictures becomes the delay. The burst thus starts as the first sprite runs out. The first
    // spark has to be added before this, while it still has its own look.
    const int first_frames = std::exchange(spark.look, files.sprite(TIP_BURST)).frames();
    sparks.add({first_frames, spark});
}

// An even and an odd beam lie in each other, and the two pairs wobble against each other.
void search(const Searchlights& lights, int attacker, Xyz heart) {
    const Aim aim = {eff_special_point(attacker, SPECIAL_MUZZLE), heart};
    eff_sound_play(BEAM_SOUND, btl_actor_pan(attacker));
    // The lights are captured by reference and used long after search has returned, so they must
    // be one of the two constants above; a temporary would be gone by then.
    eff_show(32, [=, &lights, sparks = Swarm<Delayed<Puff>>()](Frame frame) {
        constexpr Ramp LEVEL = {{0, 0}, {8, 32}, {25, 32}, {32, 4}};
        for (int side : {-1, 1}) {
            // One swing is about 102 units and lasts 16 frames, the other 128 units and 32 frames,
            // so a beam's tip draws a figure of eight once during the show. The factor of -1
            // mirrors it for the other pair.
            const Xyz wobble = Xyz(psx_sin(256 * frame) / 40, psx_sin(128 * frame) / 32, 0) * side;
            const Placement place = {.angles = wobble + TIPPED_FORWARD,
                                     .scale = {12288, aim.scale_for(BEAM_LENGTH), 12288},
                                     .in = eff_line_of_fire(aim)};
            eff_draw_model({lights.files.model(EVEN_BEAM), Fade{PSX_ONE - LEVEL(frame) * lights.even_strength}}, place);
            eff_draw_model({lights.files.model(ODD_BEAM), Fade{PSX_ONE - LEVEL(frame) * lights.odd_strength}}, place);
            // The tip is found by turning a vector as long as the aim by the same wobble. It
            // already points along z, so it needs no TIPPED_FORWARD, unlike the models, whose
            // length is along y.
            spark_at_tip(lights.files, sparks, eff_world_point(place.in, eff_turned({0, 0, aim.length()}, wobble)));
        }
    });
}

EffectMesh stone_shell() {
    EffectMesh shell = divided(mesh_icosahedron(SHELL_RADIUS));
    // Maps -300..300 to texels 0..63; the middle, 0, gives 300 * 63 / 600 = 31.
    const auto texel = [](int place) { return (place + SHELL_RADIUS) * (STONE_TEXELS - 1) / (2 * SHELL_RADIUS); };
    for (MeshFace& face : shell.faces) {
        face.textured = true;
        for (MeshCorner& corner : face.used()) {
            const Xyz at = shell.vertices[corner.vertex];
            // On a sphere of radius 300 the sum of x and z reaches about 424, which would give
            // texel 76, outside the picture. Two thirds of it is at most 282, or texel 61.
            corner = {corner.vertex, FULL_TINT, texel((at.x + at.z) * 2 / 3), texel(at.y)};
        }
    }
    return shell;
}

// Each shard bounces at the height at which it started.
struct ShatteredShell {
    static inline const EffectMesh MESH = stone_shell();
    struct Flight {
        Xyz offset = {}, velocity = rand_on_ring(rand_below(180), -rand_from(100, 100));
    };

    Xyz heart;
    // There must be one flight for each face, as the face number is the index. Sizing the vector
    // this way builds each element separately, so each draws its own random velocity; filling it
    // with copies of one Flight would send all shards the same way.
    std::vector<Flight> flights = std::vector<Flight>(MESH.faces.size());

    bool run(int frame) {
        const EffectMeshDraw draw = {.texture = stone_beams_files.texture(STONE), .fade = 256 * frame};
        eff_draw_mesh_per_poly(MESH, draw, {.at = heart, .scale = SHELL_SCALE}, [&](int face, MeshPiece& piece) {
            auto& [offset, velocity] = flights[face];
            // The piece takes its offset before the flight moves on, so at frame 0 all the shards
            // are still in place and form the whole shell.
            piece = {offset, {256 * frame, 0, 0}};
            eff_fly(offset, velocity, {0, 20, 0}, 0, {PSX_ONE});
            return true;
        });
        // The fade is 256 * 14 = 3584 of 4096 in the last run, so little is left to vanish.
        return frame + 1 < 15;
    }
};

void shatter(Xyz heart, const Swarm<Puff>& sparks) {
    eff_task_add(ShatteredShell{heart});
    for (int n = 0; n < 24; n++) {
        sparks.add({.look = stone_beams_files.sprite(SPARK),
                    .at = heart,
                    .velocity = rand_on_ring(rand_below(400), -rand_below(400)),
                    .gravity = {0, 20, 0},
                    .scale = 12288});
    }
}

struct CirclingSpark {
    Xyz centre;
    int radius, angle = rand_angle();

    bool run(int frame) const {
        const SpriteLook look = stone_beams_files.sprite(SPARK);
        eff_draw_sprite({look, frame},
                        eff_point_matrix(centre + eff_on_ring(angle - 256 * frame, radius, -50 * frame), 8192));
        return frame + 1 < look.frames();
    }
};

// A spiral of sparks runs down the shell as it closes.
void grow_shell(Xyz heart) {
    eff_show(30, [=, spiral = Swarm<CirclingSpark>()](Frame frame) {
        // Each shell shows for two frames. The last is reached at frame 14 and held until the end,
        // which the min ensures.
        const int stage = std::min(frame / 2, SHELL_STAGES - 1);
        eff_draw_model({stone_beams_files.model(SHELLS + stage)}, {.at = heart, .scale = SHELL_SCALE});
        for (int n = 0; n < 3 && frame < 15; n++)
            spiral.add({heart + Xyz(0, 190 * (frame + 1) - 1400, 0), eff_sin(128 * frame, 800)});
    });
}

void turn_to_stone(int attacker, int row) {
    const Xyz heart = eff_hit_point(row);
    search(STONE_LIGHTS, attacker, heart);
    eff_timeline(100, [=, sparks = Swarm<Puff>()](Frame frame) {
        if (frame.at(45)) {
            eff_growing_flash(stone_beams_files.model(FLASH), heart);
            eff_sound_play(392, btl_actor_pan(row));
        }
        if (frame.during(45, 56))
            sparks.add(eff_drifting_sparkle(stone_beams_files.sprite(SPARKLES + rand_below(SPARKLE_KINDS)), heart));
        if (frame.at(55)) {
            // The shell is shown for 30 frames, and 55 + 30 = 85 is when the shards replace it at
            // the same scale. Change these numbers together, or there is a gap or an overlap.
            grow_shell(heart);
            eff_sound_play(316, btl_actor_pan(row));
        }
        if (frame.at(85)) {
            shatter(heart, sparks);
            eff_hit_post(row);
            eff_sound_play(393, btl_actor_pan(row));
        }
        if (frame.at(99)) eff_stage_fade(0, 10);
    });
}

void change_shape(int attacker, int row) {
    const Xyz heart = eff_hit_point(row);
    search(CHANGING_LIGHTS, attacker, heart);
    eff_timeline(80, [=, reach = eff_size(row) + 200, puffs = Swarm<Puff>()](Frame frame) {
        if (frame.at(35))
            eff_growing_flash(changing_beams_files.model(FLASH), heart, {.scale = 1024, .scale_step = 1000});
        if (frame.at(45)) eff_sound_play(308, btl_actor_pan(row));
        for (int n = 0; n < 5 && frame.during(45, 64); n++)
            puffs.add({.look = changing_beams_files.sprite(PUFF),
                       .at = heart + rand_on_ball(rand_below(reach)),
                       .scale = 12288});
        // The hit comes a few frames after the puffs have begun, so they are already around the
        // target.
        if (frame.at(50)) eff_hit_post(row);
        if (frame.at(79)) eff_stage_fade(0, 10);
    });
}

}  // namespace

// It is a target's timeline that brings the stage back.
void eff_enemy87_start(const Cast& cast) {
    eff_fan_out(cast.targets, 4, [=](int row) { turn_to_stone(cast.attacker, row); });
    // Without a target there is no timeline to bring the stage back, and it would stay dark.
    if (cast.first_target() != NO_ACTOR) eff_stage_fade(4096, 10, {});
    eff_sound_play(BEAM_SOUND, btl_actor_pan(cast.attacker));
}

void eff_enemy126_start(const Cast& cast) {
    eff_fan_out(cast.targets, 4, [=](int row) { change_shape(cast.attacker, row); });
    if (cast.first_target() != NO_ACTOR) eff_stage_fade(4096, 10, {24, 16, 0});
}
