// A light pops in front of the target, and the shell that stood there flies apart, from its tip to its rim.
#include "effects/kit/kit.h"
#include "effects/kit/shapes.h"
#include "effects/kit/shards.h"

enum { POP };
EffectFiles breaking_shell_files("MAGIC/UNSHELL", {glow_model("POP.RSD")});

namespace {

constexpr int SHELL_RADIUS = 500, POP_RADIUS = 375;

// Its tip points along -z.
const EffectMesh SHELL = turned(
    sunlit(triangulated(mesh_dome(SHELL_RADIUS, SHELL_RADIUS, 9, 4)), {0, 20, 110}, {40, 130, 230}), {1024, 0, 0});

constexpr ShardLook SHARDS = {
    .life = 18, .seen_in_delay = false, .fade = {{0, 2048}, {2, 0}, {9, 0}, {10, 512}, {11, 512}, {18, 4096}}};

// Turns depth along the shell into timing. At the tip the depth is 10, so the shard leaves after 1
// frame with a speed factor of 18; at the rim it is 0, which gives 11 and 8. The divisor is fitted
// to SHELL_RADIUS: with a radius of 600 the depth would reach 14 and the delay -3.
void fly_off(Shard& shard) {
    const int depth = shard.centre.z * shard.centre.z / 25000;  // 10 at the tip
    shard.delay = 11 - depth;
    shard.velocity = {0, 0, (depth + 8) * rand_from(8, 4)};
    shard.spin = rand_tumble(12);
}

void pop(Xyz at, int scale) {
    eff_timeline(4, [=](Frame frame) {
        eff_draw_model({.model = breaking_shell_files.model(POP)},
                       eff_point_matrix(at, frame.at(1, 2) ? scale : scale / 2));
        if (frame.at(1)) eff_flash_fade_start(1);
        if (frame.at(2)) eff_flash_fade_back(1);
    });
}

void break_shell(int row) {
    const int distance = eff_capped_size(row, 224, 1900), radius = eff_capped_size(row, 224, 1266);
    // Multiplying before dividing keeps the fraction: a radius of 750 gives 2 * PSX_ONE.
    pop(eff_in_front(row, distance + 250), radius * PSX_ONE / POP_RADIUS);
    const Placement place = {
        .at = eff_in_front(row, distance), .angles = {0, eff_facing(row), 0}, .scale = radius * PSX_ONE / SHELL_RADIUS};
    // The last shards wait 11 frames and live for 18, so 30 frames see them out.
    eff_timeline(30, [row, shell = Shards(SHELL, SHARDS, place, fly_off)](Frame frame) mutable {
        shell.run(frame);
        if (frame.at(22)) eff_hit_post(row);
    });
    eff_sound_play(127, eff_hit_point(row));
}

}  // namespace

void eff_magic22_start(const Cast& cast) { eff_fan_out(cast.targets, 3, break_shell); }
