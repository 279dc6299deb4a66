// Rings contract on the attacker while a dome swells before it. The dome turns into a column that shoots at the
// targets, and the view flashes white, red and white again.
#include "effects/kit/flash.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "effects/limits/shared/blast_shapes.h"

// The order is that of the file list below.
enum { RING, BLAST };
EffectFiles blast_column_files("LIMIT3/LB55", {glow_model("SONIC.RSD", 400), mixed_model("EXPLO_1.RSD", 400)});

namespace {

EffectFiles& files = blast_column_files;

// Over its 20 frames the scale loses 24000 of 24576 and the fade 4000 of 4096, so the ring ends
// small but not at nothing.
Prop contracting_ring(Xyz at) {
    return {.look = files.model(RING),
            .at = at.with_y(-10),
            .life = 20,
            .scale = growing(24576, -1200),
            .fade = growing(4096, -200),
            .angles = {-1024, 0, 0}};
}

// It lies on its side, with its top towards the targets.
void blast(Xyz from, Xyz towards) {
    constexpr int FULL_SIZE = 3590;
    // The dome becomes a column in frames 44 to 48, just before the length starts to shoot out at
    // 49.
    constexpr Ramp SHAPE = {{44, 0}, {48, 4096}};
    // From frame 70 the width loses 180 a frame. The last key lies at -10, but the last frame
    // drawn is 89, where 170 is left.
    constexpr Ramp WIDTH = {{1, 0}, {40, FULL_SIZE, Curve::Slowing}, {70, FULL_SIZE}, {90, FULL_SIZE - 20 * 180}};
    constexpr Ramp LENGTH = {{1, 0}, {40, FULL_SIZE, Curve::Slowing}, {49, FULL_SIZE}, {70, FULL_SIZE + 21 * 800}};
    const int heading = psx_atan2(towards.x - from.x, towards.z - from.z);
    // It starts 360 from the heart on the targets' side. The spin below is given inside this
    // space, so it turns about the column's own axis.
    const Space aimed = inside({.at = from + eff_on_ring(heading, 360), .angles = {-1024, heading, 0}});
    eff_show(90, [=](Frame frame) {
        // Shapes the model for this frame, so it has to come before the draw.
        eff_blast_morph(files.model(BLAST), SHAPE(frame));
        eff_draw_model(
            {files.model(BLAST)},
            {.angles = {0, 64 * frame, 0}, .scale = {WIDTH(frame), LENGTH(frame), WIDTH(frame)}, .in = aimed});
    });
}

void flash() {
    // Red falls later and less far than the other two, to 60 against 0 at frame 30, which tints
    // the view. At 40 all three are level again, and the view is white.
    constexpr Ramp RED = {{0, 240}, {17, 240}, {30, 60}, {40, 240}, {55, 240}, {85, 0}};
    constexpr Ramp GREEN_AND_BLUE = {{0, 240}, {30, 0}, {40, 240}, {55, 240}, {85, 0}};
    eff_flash(86, RED, GREEN_AND_BLUE, GREEN_AND_BLUE);
}

}  // namespace

void eff_limit55_start(const Cast& cast) {
    const Held held;
    held.take_screen();
    eff_timeline(185, [held, cast, heart = Xyz()](Frame frame) mutable {
        if (frame.at(40)) {
            // Set before the rings below, which use it in this same frame and again at 50 and 60;
            // hence the mutable script.
            heart = eff_hit_point(cast.attacker) - Xyz(0, 200, 0);
            blast(heart, eff_targets_centre(cast.targets));
            eff_stage_fade(4096, 40, 24);
            eff_sound_play(310, btl_actor_pan(cast.attacker));
        }
        if (frame.at(40, 50, 60)) eff_task_add(contracting_ring(heart));
        // This is the blast's frame 45, when the dome is turning into the column.
        if (frame.at(85)) {
            flash();
            eff_sound_play(374, btl_actor_pan(cast.attacker));
        }
        if (frame.at(155)) eff_hit_all(cast.targets);
        if (frame.at(184)) eff_stage_fade(0, 10);
    });
}
