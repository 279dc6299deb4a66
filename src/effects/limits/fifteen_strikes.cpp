// The stage turns dark blue, and the attacker strikes fifteen times, each time from another side. Every blow flashes,
// bursts into droplets and sends a ring over the ground.
#include "effects/common/hit_marks.h"
#include "effects/kit/flash.h"
#include "effects/kit/kit.h"
#include "effects/limits/shared/ribbon_strikes.h"

// FIRST_BURST is followed by two more bursts that have no name here. Entries 3 to 5 must stay
// together at the end of the list, since a blow picks one of the three by number.
enum { RING, RING_GLOW, DROPLET, FIRST_BURST };
EffectFiles fifteen_strikes_files("LIMIT2/LB54",
                                  {glow_model("hit.rsd", 50), glow_model("hikari.rsd", 50),
                                   sprites("chi_2.tim", "chi_2.spt"), sprites("chi_1.tim", "chi_1.spt"),
                                   sprites("chi_3.tim", "chi_3.spt"), sprites("chi_4.tim", "chi_4.spt")},
                                  {{341, 322}});

namespace {

EffectFiles& files = fifteen_strikes_files;

// Each droplet keeps one of three pictures for its whole life, and flies off at 200 to 399 units a
// frame in any direction.
Puff droplet(Xyz at) {
    return {.look = files.sprite(DROPLET),
            .at = at,
            .velocity = rand_on_ball(rand_from(200, 200)),
            .life = 8,
            .playing = still(rand_below(3)),
            .scale = 8192,
            .brightness = dimming(0, 8)};
}

// The ring spreads quickly at first and then slows, while its height scale drops from 6144 to
// 2048, so it flattens as it widens. At 512 a frame it makes one and a quarter turns in its ten
// frames.
Prop ground_ring(int entry, Xyz at) {
    return {.look = files.model(entry),
            .at = at.with_y(-10),
            .life = 10,
            .scale = {{0, 0}, {10, 32512, Curve::Slowing}},
            .scale_y = Ramp{{0, 6144}, {10, 2048, Curve::Slowing}},
            .fade = fading_out(0, 10),
            .spin = {0, 512, 0}};
}

}  // namespace

void eff_limit54_start(const Cast& cast) {
    eff_stage_tint({0, 0, 64}, 4096, 10, 169);
    eff_ribbon_strikes(cast.attacker, 15, [droplets = Swarm<Puff>()](const Blow& blow) {
        const Xyz at = eff_hit_point(blow.victim);
        eff_hitmark_at_actor(blow.victim, 35, 3072);
        eff_task_add(Puff{
            .look = files.sprite(rand_from(FIRST_BURST, 3)), .at = at, .scale = 12288, .push = -eff_size(blow.victim)});
        // The swarm belongs to the callback, not to a single blow, so droplets of successive blows
        // share it.
        for (int n = 0; n < 30; n++) droplets.add(droplet(at));
        // Both models get the same place, growth and spin, so the glow stays fitted to its ring.
        for (int entry : {RING_GLOW, RING}) eff_task_add(ground_ring(entry, at));
        eff_sound_play_list(0, eff_sound_pan_at(at));
        eff_flash(1, 128);
    });
}
