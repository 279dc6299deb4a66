// The attacker comes down from a leap like a comet. Where it lands, rings spread, pillars of light spin and embers fly,
// and a dome rises and bursts into shards.
#include "effects/kit/aim.h"
#include "effects/kit/kit.h"
#include "effects/kit/morph.h"
#include "effects/kit/shapes.h"
#include "effects/kit/shards.h"

// These number the file list below in its order: 0 to 6 are models, 7 and 8 sprites. A file put in
// or taken out there must move here too.
enum { STREAK, PILLAR, GLOW, GROUND_RING, RAISED_RING, DOME, DOME_SKIN, EMBER, FLARE };
EffectFiles shattering_dome_files("LIMIT3/LB30",
                                  {glow_model("FORCE.RSD"), glow_model("KOU.RSD", 200).two_sided(),
                                   glow_model("HIKARI.RSD"), glow_model("WA.RSD"), glow_model("WA1.RSD"),
                                   glow_model("DOMU1.RSD"), glow_model("DOMU3.RSD"), sprites("LB30A00.TIM", "LB30.SPT"),
                                   sprites("LB30A01.TIM", "Q30_HIT.SPT")},
                                  {{48, 212, 152, 250}});

namespace {

EffectFiles& files = shattering_dome_files;

// In the models' own units, before any scale: at scale 8192, which is twice 4096, the dome is 752
// in radius.
constexpr int DOME_RADIUS = 376, DOME_HEIGHT = 678, LOW_DOME_HEIGHT = 200;

const EffectMesh PANES = sunlit(triangulated(mesh_dome(DOME_RADIUS, DOME_HEIGHT, 16, 6)), {0, 20, 70}, {20, 120, 150});

// It trails behind the way that the attacker has just gone.
void draw_streak(int attacker, Xyz motion) {
    // The aim runs from the weapon part to where one more step like the last would take it, so
    // only the direction of the motion counts and not the attacker's facing.
    const Xyz at = eff_special_point(attacker, SPECIAL_WEAPON_B);
    eff_draw_model({files.model(STREAK)}, {.scale = 8192, .in = Aim{at, at + motion}.space({0, 1, 0})});
}

Prop shock_ring(int entry, Xyz at) {
    // Both values climb by a fixed step: in frame 19, its last, the scale is 1200 * 19 = 22800 and
    // the fade 3800, just short of a full 4096.
    return {.look = files.model(entry), .at = at, .life = 20, .scale = growing(0, 1200), .fade = growing(0, 200)};
}

void spin_pillars(Xyz at) {
    constexpr Ramp HEIGHT = {{0, 1000}, {20, 3400}}, FADE = {{20, 0}, {40, 4000}};
    eff_show(40, [=](Frame frame) {
        // 512 is an eighth of a turn, so the wobble repeats every eight frames and swings by 64 to
        // either side.
        const int wobble = eff_sin(512 * frame, 64);
        // The angle 1024 * n comes round again after four, which gives two sets of four pillars at
        // quarter turns. The sets lean by 512 and 768, and the wobble is taken from one and added
        // to the other, so they sway against each other.
        for (int n = 0; n < 8; n++)
            eff_draw_model({files.model(PILLAR), Fade{FADE(frame)}},
                           {.at = at,
                            .angles = {n < 4 ? 512 - wobble : 768 + wobble, 1024 * n + 256 * frame, 0},
                            .scale = {6000, HEIGHT(frame), 24576}});
    });
}

void raise_dome(Xyz at) {
    eff_show(20, [=](Frame frame) {
        // The first key lies one frame before the start, so frame 0 already stands at about 223 of
        // 678; frame 19 reaches the full height, at which the morph leaves the points as they are.
        constexpr Ramp HEIGHT = {{-1, LOW_DOME_HEIGHT}, {19, DOME_HEIGHT}};
        for (int layer : {DOME, DOME_SKIN})
            eff_morph(files.model(layer), [&](Xyz own) { return own.with_y(own.y * HEIGHT(frame) / DOME_HEIGHT); });
        // The glow shares the growing scale but is left out of the morph above, so its shape stays
        // its own.
        for (int entry : {DOME, DOME_SKIN, GLOW})
            eff_draw_model({files.model(entry)}, {.at = at, .scale = 8192 + 200 * frame});
    });
}

void fly_off(Shard& shard) {
    // Up is -y: the panes are thrown upwards and outwards, and the positive gravity pulls them
    // down again.
    shard.velocity = rand_on_ring(rand_below(200), -rand_from(100, 100));
    shard.gravity = {0, 20, 0};
    shard.bounce = {PSX_ONE};
    shard.spin = {256, 0, 0};
}

void land(int attacker, Xyz at) {
    eff_task_add(shock_ring(GROUND_RING, at.with_y(-10)));
    eff_task_add(Puff{.look = files.sprite(FLARE), .at = at, .scale = 8192});
    spin_pillars(at);
    raise_dome(at);
    eff_timeline(20, [=, embers = Swarm<Puff>()](Frame frame) {
        constexpr int RING_HEIGHTS[] = {-600, -400, -800};
        // Halving turns frames 0, 2 and 4 into the indices 0, 1 and 2. A further frame in the list
        // needs a further height, or it reads past the end of the array.
        if (frame.at(0, 2, 4)) eff_task_add(shock_ring(RAISED_RING, at.with_y(RING_HEIGHTS[frame / 2])));
        for (int n = 0; n < 3; n++)
            embers.add({.look = files.sprite(EMBER),
                        .at = at,
                        .velocity = rand_on_ring(300, -rand_below(100)),
                        .scale = 8192});
        // The rising dome ends at scale 8192 + 200 * 19 = 11992, so panes at 12288 take its place
        // at nearly the same size.
        if (frame.at(19)) eff_task_add(Shards(PANES, {.life = 20}, {.at = at, .scale = 12288}, fly_off));
        if (frame.at(0, 19)) eff_sound_play(152, btl_actor_pan(attacker));
    });
}

}  // namespace

void eff_limit30_start(const Cast& cast) {
    const int attacker = cast.attacker;
    eff_timeline(100, [=, heart = Xyz()](Frame frame) mutable {
        // This has to run in every frame, not just while the streak shows: frame 54 needs the
        // point of frame 53. In frame 0 `before` is the zero point, which nothing uses.
        const Xyz before = std::exchange(heart, eff_hit_point(attacker));
        if (frame.at(28)) eff_sound_play(48, btl_actor_pan(attacker));
        if (frame.at(54)) eff_sound_play(212, btl_actor_pan(attacker));
        if (frame.during(54, 59)) draw_streak(attacker, heart - before);
        if (frame.at(60)) land(attacker, heart.on_floor());
        // The dome bursts 19 frames into the landing of frame 60, so the hits fall as the shards
        // start to fly.
        if (frame.at(80)) {
            eff_hit_all(cast.targets);
            eff_sound_play(250, btl_actor_pan(attacker));
        }
    });
}
