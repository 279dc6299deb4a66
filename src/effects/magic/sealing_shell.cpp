// Splinters fly together into an egg round the first target. The view flashes, and a cage of light spins there and
// fades.
#include "effects/kit/kit.h"
#include "effects/kit/scales.h"
#include "effects/kit/shapes.h"
#include "effects/kit/shards.h"

// Builds an egg mesh at start-up, breaks two copies of it into shards that fly home, and swaps
// them for a finished egg model. A single timeline of 45 frames keeps the order of shards, egg,
// flash, cage and hit. Only the first target is sealed and hit; with no target, the sound is all
// that plays.
enum { SKIN, EGG, CAGE };
EffectFiles sealing_shell_files("MAGIC/COCOON",
                                {packet_picture("SKIN.TIM"), glow_model("EGG.RSD"), glow_model("CAGE.RSD")});

namespace {

EffectFiles& files = sealing_shell_files;

constexpr int RADIUS = 1000, HEIGHT = 2941, FLIGHT = 12;

// Points above the centre have a negative y and are stretched from 1000 to 2941, while the lower
// half stays round.
const EffectMesh ONE_SKIN =
    textured(triangulated(reshaped(mesh_ball({RADIUS, RADIUS, RADIUS}, 8, 9),
                                   [](Xyz at) { return at.y < 0 ? at.with_y(at.y * HEIGHT / RADIUS) : at; })),
             {0, 0, 127, 127}, 0x7800);
// The faces of the first copy come before those of the second, so a shard's number tells which
// skin it belongs to.
const EffectMesh SPLINTERS = joined(ONE_SKIN, ONE_SKIN);

// The first skin comes from the inside.
void fly_together(Shard& shard) {
    const int side = shard.number < std::ssize(ONE_SKIN.faces) ? -1 : 1;
    const Xyz away = shard.normal.scaled(side * rand_from(1000, 4000));
    shard.at += away;
    // The offset is spread over the flight, which brings the shard home as its life ends: 2400 out
    // becomes 200 back a frame for 12 frames.
    shard.velocity = -away / FLIGHT;
}

void seal(int row) {
    const Xyz heart = eff_hit_point(row);
    const int size = eff_capped_size(row, 288, 1900), scale = eff_scale_for(size, RADIUS);
    const ShardLook splinters = {.life = FLIGHT, .fade = {{0, 4096}, {8, 0}}, .draw = {.texture = files.texture(SKIN)}};
    const Prop cage = {.look = files.model(CAGE),
                       .at = heart,
                       .life = 25,
                       .scale = eff_scale_for(size + 576, 425),
                       .fade = fading_out(12, 12),
                       .angles = {0, 16, 4},
                       .spin = {rand_from(42, 16), rand_from(8, 8), rand_from(32, 24)},
                       .order = Order::Xyz};
    eff_timeline(45, [=](Frame frame) {
        if (frame.at(1)) eff_task_add(Shards(SPLINTERS, splinters, {.at = heart, .scale = scale}, fly_together));
        // The shards start in frame 1 and last 12 frames, so the egg takes over in frame 13. It
        // shows for two frames, the second one as the flash starts.
        if (frame.during(1 + FLIGHT, 14)) eff_draw_model({files.model(EGG)}, {.at = heart, .scale = scale});
        if (frame.at(14)) eff_flash_fade_start(1);
        if (frame.at(15)) eff_task_add(cage);
        if (frame.at(16)) eff_flash_fade_back(3);
        if (frame.at(32)) eff_hit_post(row);
    });
}

}  // namespace

void eff_magic53_start(const Cast& cast) {
    if (cast.first_target() != NO_ACTOR) seal(cast.first_target());
    eff_sound_play(365, eff_sound_pan_targets(cast.targets));
}
