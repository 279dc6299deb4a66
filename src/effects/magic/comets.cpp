// The stage darkens, and comets come down from above the caster and explode in stones and dust: one on each target, or
// six anywhere among them while the results are shown one by one.
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"
#include "effects/kit/rocks.h"

namespace {

// Both file sets are built from entries(), so these positions hold for either. The two stones must
// stay next to each other, in the solid pair and in the fading one, since explode() adds 0 or 1 to
// the first of each.
enum { HEAD, TAIL, EXPLOSION, SHOCK_WAVE, STONE, OTHER_STONE, STONE_FADING, OTHER_STONE_FADING, DUST };

std::vector<FolderEntry> entries() {
    return {solid_model("COMET_1.RSD", 100), glow_model("COMET_2.RSD", 100),  glow_model("EXP_1.RSD", 100),
            glow_model("SONIC_1.RSD", 100),  solid_model("STONE_1.RSD", 100), solid_model("STONE_2.RSD", 100),
            glow_model("STONE_1.RSD", 100),  glow_model("STONE_2.RSD", 100),  sprites("BOMB_A.TIM", "BOMB_A.SPT")};
}

}  // namespace

EffectFiles comet_files("MAGIC/COMET", entries(), {{76, 77}});
EffectFiles comet_shower_files("MAGIC/COMET2", entries(), {{148, 412}});

namespace {

// The figures in which the lone comet and those of the shower differ. The last key of blast_scale
// equals the 10 frames before the fade plus blast_fade_frames (10 + 15 = 25, and 10 + 10 = 20), so
// change them together.
struct CometKind {
    EffectFiles& files;
    int distance, height;  // of its start from the caster
    int fall_frames, stops_short;
    Ramp blast_scale;
    int blast_fade_frames;
    int stones, stone_scales;
    int dust_reach, dust_scale;
};
const CometKind LONE = {.files = comet_files,
                        .distance = 2000,
                        .height = -5000,
                        .fall_frames = 15,
                        .stops_short = 300,
                        .blast_scale = {{0, 2560}, {25, 8192}},
                        .blast_fade_frames = 15,
                        .stones = 10,
                        .stone_scales = 3072,
                        .dust_reach = 1000,
                        .dust_scale = 10240};
const CometKind OF_SHOWER = {.files = comet_shower_files,
                             .distance = 3000,
                             .height = -6000,
                             .fall_frames = 10,
                             .stops_short = 500,
                             .blast_scale = {{0, 2048}, {20, 11264}},
                             .blast_fade_frames = 10,
                             .stones = 5,
                             .stone_scales = 3584,
                             .dust_reach = 1280,
                             .dust_scale = 9472};

struct TrailSpark {
    Xyz at, velocity;

    // Moves for six frames and then rests, as its velocity is a sixth of the way to the tail's
    // axis. A new random green in each frame makes it flicker between red and yellow.
    bool run(int age) const {
        Pen(Placement{}).dot({at + velocity * std::min(age, 6), {255, rand_below(256), 0}});
        return age < 7;
    }
};

// What the comets of a cast share.
struct Comets {
    // Used by tasks that go on after the cast function has returned, so it must refer to something
    // lasting, like the two constants above.
    const CometKind& kind;
    int attacker;
    std::shared_ptr<Xyz> head_angles = std::make_shared<Xyz>();  // so more of them spin faster
    Swarm<TrailSpark> sparks{};
    Swarm<Rock> stones{};
    Swarm<Puff> dust{};

    // Each spark gets its own third of the circle: 1365 is PSX_TURN / 3. It starts 1000 from the
    // axis in the tail's space. Its velocity is that offset reversed, turned and scaled as the
    // tail is, and divided by 6, so that the sparks close in on the axis.
    void shed_sparks(const Space& tail, const PsxMatrix& backwards) const {
        for (int n = 0; n < 3; n++) {
            const int angle = rand_from(n * PSX_TURN / 3, 1365);
            const Xyz out = {eff_sin(angle, 1000), eff_cos(angle, 1000), 0};
            sparks.add({eff_world_point(tail, out + Xyz(0, 0, rand_below(1000))),
                        -eff_rotate(backwards, out).scaled(COMET_SCALE) / 6});
        }
    }

    // The start is at the height kind.height, whatever the caster's own. The speed is reckoned
    // from `sky` to the ground, and then the start is moved back by stops_short, so the whole path
    // ends short by that much. The lambda copies *this, because it outlives the call and still
    // needs shed_sparks() and the shared angles.
    void drop(Xyz ground) const {
        const Xyz sky = (eff_position(attacker) + eff_on_ring(eff_facing(attacker), kind.distance)).with_y(kind.height);
        const Xyz velocity = (ground - sky) / kind.fall_frames,
                  from = sky - eff_with_length(velocity, kind.stops_short);
        eff_show(kind.fall_frames, [=, *this](Frame frame) {
            const Xyz at = from + velocity * frame;
            PsxMatrix backwards = eff_matrix_from_direction(-velocity);
            const Space tail = inside({.scale = COMET_SCALE, .in = in_frame(psx_trans_matrix(backwards, at))});
            eff_draw_model({.model = kind.files.model(TAIL), .scroll_u = frame % 2 * 128}, {.in = tail});
            eff_draw_model({kind.files.model(HEAD)}, {.angles = *head_angles, .in = tail});
            eff_draw_shadow(at, PSX_ONE);
            shed_sparks(tail, backwards);
            *head_angles += {128, 256, 384};
        });
    }

    // The blast starts white, takes its own colours, and fades.
    void explode(Xyz ground) const {
        constexpr int COLOURED = 10;
        const Ramp fade = {{0, 4096}, {COLOURED, 0}, {COLOURED + kind.blast_fade_frames, 4096}};
        // Binding the kind by name keeps `this` out of the lambda, which may outlive the Comets
        // object.
        eff_show(COLOURED + kind.blast_fade_frames, [=, &kind = kind](Frame frame) {
            for (int entry : {EXPLOSION, SHOCK_WAVE})
                eff_draw_model({kind.files.model(entry), Fade{fade(frame)}, frame < COLOURED ? 255 : 0},
                               {.at = ground, .scale = kind.blast_scale(frame)});
        });
        for (int n = 0; n < kind.stones; n++) {
            const int variant = rand_below(2);
            stones.add(eff_bouncing_model_task(kind.files.model(STONE + variant),
                                               kind.files.model(STONE_FADING + variant), ground,
                                               {rand_about(250), -rand_from(300, 200), rand_about(250)},
                                               rand_in_box(32) * 16, rand_from(512, kind.stone_scales)));
        }
    }

    void raise_dust(Xyz ground) const {
        const int reach = kind.dust_reach;
        dust.add({.look = kind.files.sprite(DUST),
                  .at = ground + Xyz(rand_about(reach), -rand_below(reach), rand_about(reach)),
                  .scale = kind.dust_scale});
    }

    static constexpr int COMET_SCALE = 2560;
};

void strike_target(const Comets& comets, int row) {
    eff_timeline(40, [=, ground = eff_hit_point(row).on_floor()](Frame frame) {
        if (frame.at(4)) {
            comets.drop(ground);
            eff_sound_play_list(0);
        }
        // The fall began at 4 and takes 15 frames, so the blast comes when it is over.
        if (frame.at(19)) {
            comets.explode(ground);
            eff_flash_fade_start(1);
            eff_hit_post(row);
        }
        if (frame.at(20)) eff_flash_fade_back(8);
        if (frame.during(19, 38)) comets.raise_dust(ground);
        if (frame.at(39)) eff_sound_release_list(0);
    });
}

void strike_ground(const Comets& comets, Xyz ground) {
    eff_show(25, [=](Frame frame) {
        if (frame.at(0)) comets.drop(ground);
        // The fall takes 10 frames here, so the blast starts on the last of them.
        if (frame.at(9)) comets.explode(ground);
        if (frame >= 10) comets.raise_dust(ground);
    });
}

}  // namespace

void eff_magic45_start(const Cast& cast) {
    eff_stage_tint_until_alone(0, 2048, 4);
    // The targets share one Comets, so while three comets fall, the head angles advance three
    // times a frame.
    eff_fan_out(cast.targets, 0, [comets = Comets{LONE, cast.attacker}](int row) { strike_target(comets, row); });
}

// It shows six results at most.
void eff_magic46_start(const Cast& cast) {
    const Xyz centre = eff_targets_centre(cast.targets);
    eff_stage_fade(2048, 8, 0);
    eff_when_alone([] { eff_stage_fade(0, 4); });
    eff_timeline(69, [=, comets = Comets{OF_SHOWER, cast.attacker}](Frame frame) {
        // Six comets, at 8, 18 and so on up to 58.
        if (frame.during(8, 58, 10)) strike_ground(comets, centre + rand_in_box({3000, 0, 3000}));
        // Counts the results from 0 at frame 28 to 5 at frame 68, the last frame of the timeline.
        if (frame.during(28, 68, 8)) eff_hit_listed((frame - 28) / 8);
        if (frame.at(68)) eff_sound_release_list(0);
    });
    eff_sound_play_list(0, eff_sound_pan_targets(cast.targets));
}
