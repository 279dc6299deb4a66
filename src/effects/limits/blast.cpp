// A flash among the targets, and a blast of three shells with a ring ahead of it, fragments above and smoke on its rim.
#include "effects/kit/kit.h"

// These index the file list below, so both must keep the same order.
enum { INNER, MIDDLE, RING, FRAGMENTS, SMOKE, GLOW, OUTER };
EffectFiles blast_files("LIMIT/LB08",
                        {glow_model("LB08.RSD", 200), glow_model("CBOMBER.RSD", 200), glow_model("IMPULSE.RSD", 200),
                         sprites("LBVIII01.TIM", "HAHEN.SPT"), sprites("LBVIII00.TIM", "SMOG.SPT"),
                         glow_model("SHOUGEKI.RSD", 200), glow_model("NETSU.RSD", 200)});

namespace {

EffectFiles& files = blast_files;
constexpr int BLAST_FRAMES = 20, BLAST_SCALE = 512, RIM = 18000;

void swell(Xyz centre) {
    // The outer shell reaches 2048 in the same 20 frames in which the other two reach 512.
    for (auto [shell, times] : {std::pair(INNER, 1), {MIDDLE, 1}, {OUTER, 4}})
        eff_task_add(Prop{.look = files.model(shell),
                          .at = centre,
                          .life = BLAST_FRAMES,
                          .scale = {{0, 0}, {BLAST_FRAMES, times * BLAST_SCALE}},
                          .fade = fading_out(10, 10),
                          .spin = {0, -64, 0}});
    eff_task_add(Prop{.look = files.model(RING),
                      .at = centre,
                      .life = BLAST_FRAMES,
                      .scale = {{0, 0}, {BLAST_FRAMES, 1024}},
                      .fade = {{10, 2048}, {BLAST_FRAMES, 4096}}});
}

// Thrown straight up, then tilted by a random angle and turned to any heading, while gravity adds
// 50 downwards. Each fragment keeps one of three pictures, and its dimming (10 and 5) fills its
// life of 15.
Puff fragment(Xyz centre) {
    return {.look = files.sprite(FRAGMENTS),
            .at = centre,
            .velocity = eff_turned({0, -rand_from(500, 500), 0}, {0, rand_angle(), rand_about(768)}),
            .gravity = {0, 50, 0},
            .drag = 256,
            .life = 15,
            .playing = still(rand_below(3)),
            .scale = rand_from(4096, 4096),
            .brightness = dimming(10, 5),
            .spin = rand_in_box(128) * 16,
            .facing = Facing::Free};
}

// It rides on the rim as long as that moves.
struct RimSmoke {
    Xyz centre;
    // How many frames old the blast was when this smoke was added. It lets late smoke start out
    // where the rim already is.
    int born;
    // Drawn anew for each smoke, since it is a default initialiser.
    Xyz outwards = rand_on_ring(RIM);
    Puff puff = {.look = files.sprite(SMOKE), .scale = rand_from(4096, 2048)};

    bool run(int frame) {
        // Smoke born at 14 has a scale of 17 * 512 / 20 = 435 in its frame 3. From its frame 5 on
        // the sum is held at 19, the blast's last frame, and the smoke stays at 486. The place is
        // set before the puff runs, so that the puff uses this frame's.
        puff.at = centre + outwards.scaled(std::min(born + frame, BLAST_FRAMES - 1) * BLAST_SCALE / BLAST_FRAMES);
        return puff.run(frame);
    }
};

}  // namespace

void eff_limit08_start(const Cast& cast) {
    constexpr int BLAST = 43;
    const Xyz centre = Xyz(eff_targets_centre(cast.targets)).with_y(-10);
    // The script holds both swarms, and their copies share one state, so all the frames add to the
    // same two. It runs 66 times so that frame 65, the hit, is its last.
    eff_timeline(66, [=, fragments = Swarm<Puff>(), smoke = Swarm<RimSmoke>()](Frame frame) {
        if (frame.at(40)) {
            eff_flash_fade_start(1);
            eff_sound_play(250, centre);
            eff_task_add(Prop{.look = files.model(GLOW),
                              .at = centre,
                              .life = 10,
                              .scale = {{0, 0}, {10, 8192}},
                              .fade = fading_out(0, 10)});
        }
        if (frame.at(41)) eff_flash_fade_back(3);
        if (frame.at(BLAST)) swell(centre);
        // Six frames of seven make 42 fragments. The smoke below comes for 15 frames, four at a
        // time, which makes 60.
        for (int n = 0; frame.during(BLAST, BLAST + 5) && n < 7; n++) fragments.add(fragment(centre));
        for (int n = 0; frame.during(BLAST, BLAST + 14) && n < 4; n++) smoke.add({centre, frame - BLAST});
        if (frame.at(65)) {
            eff_hit_all(cast.targets);
            // They are stunned until the fight brings their looks up to date.
            for (int row : RowsOf{cast.targets}) btl_actor(row).look.speed = IdleSpeed::Frozen;
        }
    });
}
