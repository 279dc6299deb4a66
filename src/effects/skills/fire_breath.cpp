// Flames pour from the attacker in pulses: one breath at each target, two streams that cross over all of them, or four
// jets that go wherever its body points.
#include "effects/kit/bones.h"
#include "effects/kit/kit.h"

namespace {

// The flame's sheet is spread over two pictures, so its entry names both places, and the second
// picture must come right after it.
enum { FLAME, FLAME_PAGE_2 };
constexpr int HOT_SOUND = 478, COLD_SOUND = 506;

std::vector<FolderEntry> entries() {
    return {sprites("FLAME00.TIM", "FLAME.SPT", {FLAME, FLAME_PAGE_2}), picture("FLAME01.TIM")};
}

}  // namespace

EffectFiles fire_breath_files("BLUE/BREATH", entries(), {{HOT_SOUND, COLD_SOUND}});
EffectFiles flame_jets_files("ENEMY/JETS", entries());

namespace {

constexpr int BODY_BONE = 2, MOST_FLAMES = 200;
constexpr int HOT = 0, COLD = 64;  // palette words

struct FlameKind {
    EffectFiles& files;
    // `lifts` and `paces` go to rand_from as its second argument, beside a least value of 5 and of
    // `least_pace`.
    int scatter, lifts, least_pace, paces;
    bool stays_above_floor;
};
const FlameKind BREATHED = {.files = fire_breath_files,
                            .scatter = 100,
                            .lifts = 15,
                            .least_pace = 1088,
                            .paces = 384,
                            .stays_above_floor = false};
const FlameKind JETTED = {
    .files = flame_jets_files, .scatter = 50, .lifts = 5, .least_pace = 1024, .paces = 128, .stays_above_floor = true};

// It slows down along its way, and sags before it rises.
struct Flame {
    // `kind` has to stay ahead of `pace` and `lift`, whose first values are read through it.
    const FlameKind* kind;
    Xyz from, way;
    int palette;
    int life = rand_from(10, 15), pace = rand_from(kind->least_pace, kind->paces), lift = rand_from(5, kind->lifts);

    bool run(int age) const {
        // The sine makes it slow down: with pace 1100 a flame has gone three quarters of its way
        // at age 10 (angle 550) and nearly all of it at age 18 (angle 990). Past 1024, a quarter
        // turn, it draws back a little. As y counts downwards, the 75 a frame makes it sag until
        // the lift has used that up.
        Xyz at = from + way.scaled(psx_sin(pace * age / 20)) + Xyz(0, growing(0, 75, -lift)(age), 0);
        // A flame that would sink through the floor is put at a new random height just above it
        // each frame, and so flickers there.
        if (kind->stays_above_floor && at.y > 0) at.y = -rand_below(100);
        // Ten pictures are spread over the life, whatever its length: with a life of 20 each stays
        // for two frames.
        eff_draw_sprite({kind->files.sprite(FLAME).with_palette(palette), age * 10 / life},
                        eff_point_matrix(at, 6144, -384));
        return age + 1 < life;
    }
};

struct Flames {
    const FlameKind& kind;
    Swarm<Flame> swarm{MOST_FLAMES};

    void emit(int count, Xyz from, Xyz way, int frame, int palette = HOT) const {
        for (int n = 0; n < count; n++) {
            // The pulse comes back every 6 frames. It adds about 886 in frames 1 and 2, nothing in
            // frame 3 and takes as much away in frames 4 and 5, so the flames fall short of the
            // goal and overshoot it by turns.
            const int reach = rand_from(3584, 1024) + eff_sin(frame * PSX_TURN / 6, 1024);
            swarm.add({&kind, from + rand_in_box(kind.scatter), way.scaled(reach), palette});
        }
    }
};

constexpr int BREATH_FRAMES = 18;

// Shared ending of the breaths: the hit falls in frame 30, after the 18 frames that send out
// flames.
void finish_breath(const Cast& cast) {
    eff_after(30, [=] {
        eff_hit_all(cast.targets);
        eff_sound_release_list(0);
    });
}

void breathe_at_each(const Cast& cast, int mouth_part, int palette, int sound) {
    // Mouth and ways are taken once, at the start, so this breath does not follow an attacker that
    // moves; cross_streams() asks for its mouths in every frame.
    const Xyz mouth = eff_special_point(cast.attacker, mouth_part);
    eff_fan_out(cast.targets, 0, [=, flames = Flames{BREATHED}](int row) {
        eff_show(BREATH_FRAMES,
                 [=, way = eff_hit_point(row) - mouth](Frame frame) { flames.emit(4, mouth, way, frame, palette); });
    });
    finish_breath(cast);
    eff_sound_play(sound, eff_sound_pan_targets(cast.targets));
}

// `side` is 1 for the first stream and -1 for the second.
using Mouths = Xyz(int attacker, int side);
Xyz two_heads(int attacker, int side) { return eff_special_point(attacker, side > 0 ? SPECIAL_MOUTH : SPECIAL_MUZZLE); }
Xyz two_nozzles(int attacker, int side) {
    // The point is given in the bone's own space, so it goes along with the body; `side` mirrors
    // it from x = -300 to x = 300.
    return eff_transform(eff_bone_in_world(attacker, BODY_BONE), {-300 * side, -400, -1061});
}

void cross_streams(const Cast& cast, Mouths* mouth, int second_palette) {
    // Both streams share this way, from the attacker's middle to a point 500 above the floor at
    // the centre of the targets, and are turned off it to either side.
    const Xyz way = Xyz(eff_targets_centre(cast.targets)).with_y(-500) - eff_hit_point(cast.attacker);
    eff_show(BREATH_FRAMES, [=, flames = Flames{BREATHED}](Frame frame) {
        for (int side : {1, -1})
            flames.emit(4, mouth(cast.attacker, side), eff_turned(way, {0, side * (512 - 56 * frame), 0}), frame,
                        side > 0 ? HOT : second_palette);
    });
    finish_breath(cast);
    const int pan = eff_sound_pan_targets(cast.targets);
    // One hot sound does for two hot streams; a hot and a cold one need the list that holds both
    // sounds.
    if (second_palette == HOT)
        eff_sound_play(HOT_SOUND, pan);
    else
        eff_sound_play_list(0, pan);
}

}  // namespace

void eff_eskill08_start(const Cast& cast) { breathe_at_each(cast, SPECIAL_MOUTH, HOT, HOT_SOUND); }
void eff_enemy96_start(const Cast& cast) { breathe_at_each(cast, SPECIAL_MOUTH, COLD, COLD_SOUND); }
void eff_enemy131_start(const Cast& cast) { breathe_at_each(cast, SPECIAL_MUZZLE, COLD, COLD_SOUND); }
void eff_enemy139_start(const Cast& cast) { cross_streams(cast, two_heads, HOT); }
void eff_enemy97_start(const Cast& cast) { cross_streams(cast, two_heads, COLD); }
void eff_enemy71_start(const Cast& cast) { cross_streams(cast, two_nozzles, HOT); }

void eff_enemy70_start(const Cast& cast) {
    static constexpr Xyz JETS[] = {{-300, 150, 0}, {-50, 300, 0}, {50, 300, 0}, {300, 150, 0}};
    eff_timeline(79, [=, flames = Flames{JETTED}](Frame frame) {
        // Read in every frame, so the jets swing with the body.
        const PsxMatrix body = eff_bone_in_world(cast.attacker, BODY_BONE);
        // Each jet sends 2 flames a frame, until frame 57. Its way is a direction, so it is only
        // rotated, not moved: the jet at (-300, 150, 0) blows along (-2400, 1200, 2400) in the
        // body's axes, outwards as well as forwards.
        for (Xyz jet : JETS)
            if (frame < 58)
                flames.emit(2, eff_transform(body, jet), eff_rotate(body, jet * 8 + Xyz(0, 0, 2400)), frame);
        if (frame.at(50)) eff_hit_all(cast.targets);
        if (frame.at(78)) eff_sound_play_on(1, 0);  // cuts the roar off
    });
    eff_sound_play(136);
}
