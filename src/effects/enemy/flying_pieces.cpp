// One or two fists or shields fly from the attacker's weapons to each target, with afterimages. The view flashes and
// jolts as they strike.
#include "effects/common/hit_marks.h"
#include "effects/enemy/shared/lights.h"
#include "effects/enemy/shared/line_of_fire.h"
#include "effects/kit/kit.h"
#include "effects/kit/shake.h"

// Throws one or two models at each target and strikes when they arrive. The entry points choose a
// PieceKind and a count for start, which launches the pieces for a target together and begins a
// timeline for the strike in the same call. FLIGHT ties the two: it divides the path into steps
// and is the frame of the strike. The enumerators are the first of two neighbouring entries, to
// which the number of the piece, 0 or 1, is added.
enum { AFTERIMAGES, PIECES = 2 };  // two of each
EffectFiles flying_fist_files("SPECIAL/PUNCH", {glow_model("GARDL.RSD"), glow_model("GARDR.RSD"),
                                                solid_model("GARDL.RSD"), solid_model("GARDR.RSD")});
EffectFiles flying_shield_files("SPECIAL/SHIELD", {glow_model("mag_a.rsd"), glow_model("mag_b.rsd"),
                                                   solid_model("mag_a.rsd"), solid_model("mag_b.rsd")});

namespace {

// The closures hold it by reference and outlive start, so it has to be a constant like the two
// below.
struct PieceKind {
    EffectFiles& files;
    Xyz angles;  // that turn its front to +z
    Rgb flash;
    int throw_sound, hit_mark;
};
const PieceKind FIST = {flying_fist_files, {0, 2048, 0}, {255, 0, 0}, 355, 58};
const PieceKind SHIELD = {flying_shield_files, TIPPED_FORWARD, {0, 255, 255}, 322, 70};

constexpr int FLIGHT = 6, LAUNCH_MARK = 39;

// In each frame it is a new model, which stays behind and fades.
void throw_piece(const PieceKind& kind, int number, const Aim& aim) {
    eff_hitmark_at_point(aim.from, LAUNCH_MARK, 0);
    // A step is a sixth of the way. The first model stands one step out and the sixth, at frame +
    // 1 = 6, on the target, so the strike at frame 6 follows directly.
    eff_show(FLIGHT, [=, &kind, step = aim.step(FLIGHT)](Frame frame) {
        eff_task_add(Prop{.look = kind.files.model(PIECES + number),
                          .fading = kind.files.model(AFTERIMAGES + number),
                          .life = 4,
                          .fade = growing(0, 768),
                          .angles = kind.angles,
                          .in = eff_line_of_fire(aim.from + step * (frame + 1), step)});
    });
}

void strike(const PieceKind& kind, int row) {
    // The flash goes 128, 96, 64, 32 and the shake -80, -60, -40, -20, so both die away over the
    // same four frames.
    eff_flash(4, kind.flash, growing(128, -32));
    eff_shake({4, growing(-80, 20), Shaken::Focus});
    eff_hitmark_show(row, kind.hit_mark);
    eff_hit_post(row);
    eff_sound_play(20, btl_actor_pan(row));
}

void start(const PieceKind& kind, int count, const Cast& cast) {
    eff_fan_out(cast.targets, 4, [=, &kind](int row) {
        // A count above 2 would run past the two models of each sort. Two pieces still make one
        // strike, since the timeline belongs to the target.
        for (int n = 0; n < count; n++)
            throw_piece(kind, n, {eff_special_point(cast.attacker, SPECIAL_WEAPON_A + n), eff_hit_point(row)});
        eff_timeline(30, [=, &kind](Frame frame) {
            if (frame.at(FLIGHT)) strike(kind, row);
        });
    });
    eff_sound_play(kind.throw_sound, btl_actor_pan(cast.attacker));
}

}  // namespace

void eff_enemy127_start(const Cast& cast) { start(SHIELD, 1, cast); }
void eff_enemy128_start(const Cast& cast) { start(SHIELD, 2, cast); }
void eff_enemy129_start(const Cast& cast) { start(FIST, 1, cast); }
void eff_enemy130_start(const Cast& cast) { start(FIST, 2, cast); }
