// Three copies of a wall of light, one after the other, in front of each target: they swell and fade, or close in on
// it.
#include "effects/kit/kit.h"

// Runs three spells through one routine, told apart by a table of files, sound, hit frame and
// copies. Each start function picks a table, and a timeline for each target adds the copies as
// tasks when their frames come. The place and angle are read once at the start, so the copies line
// up even if the target moves.
enum { WALL };
EffectFiles swelling_wall_files("MAGIC/VEIL", {glow_model("VEIL.RSD")});
EffectFiles pulsing_wall_files("MAGIC/MIRROR", {glow_model("MIRROR.RSD")});
EffectFiles closing_wall_files("MAGIC/WALL", {glow_model("WALL.RSD")});

namespace {

struct Copy {
    int start, life;
    Ramp scale, fade;
};

struct Wall {
    EffectFiles& files;
    // The timeline ends with the hit frame, so a copy that started later than that would not
    // appear.
    int sound, hit_frame;
    std::array<Copy, 3> copies;
};

constexpr Copy swelling(int start) { return {start, 16, {{0, 2048}, {16, 32766}}, fading_out(8, 8)}; }
// The growth is added every frame: a pulse with 704 goes from 1024 to 8064 in ten frames.
constexpr Copy pulse(int start, int growth) { return {start, 16, growing(1024, growth), fading_out(8, 8)}; }
// It is never more than half bright.
constexpr Copy closing(int start, int life) {
    // The life must be at least 16, or the fade keys fall out of order. At 16 the two middle keys
    // meet at 8; at 32 they hold the fade from 8 to 24.
    return {start, life, {{0, 18432}, {16, 6144}}, {{0, 4096}, {8, 2048}, {life - 8, 2048}, {life, 4096}}};
}

const Wall SWELLING = {swelling_wall_files, 67, 16, {swelling(0), swelling(4), swelling(8)}};
const Wall PULSING = {pulsing_wall_files, 72, 24, {pulse(0, 704), pulse(8, 768), pulse(16, 832)}};
const Wall CLOSING = {closing_wall_files, 68, 16, {closing(0, 32), closing(4, 16), closing(8, 16)}};

void raise(const Wall& wall, int row) {
    const Xyz at = eff_in_front(row, eff_size(row)), angles = btl_actor(row).rotation;
    // The table is captured by reference and read on later frames, so it has to be one that lasts,
    // like the constants above, and not a temporary.
    eff_timeline(wall.hit_frame + 1, [=, &wall](Frame frame) {
        for (const Copy& copy : wall.copies) {
            if (!frame.at(copy.start)) continue;
            eff_task_add(Prop{.look = wall.files.model(WALL),
                              .at = at,
                              .life = copy.life,
                              .scale = copy.scale,
                              .fade = copy.fade,
                              .angles = angles});
        }
        if (frame.at(wall.hit_frame)) eff_hit_post(row);
    });
}

void start(const Wall& wall, const Cast& cast) {
    eff_fan_out(cast.targets, 0, [&wall](int row) { raise(wall, row); });
    eff_sound_play(wall.sound);
}

}  // namespace

void eff_magic16_start(const Cast& cast) { start(SWELLING, cast); }
void eff_magic17_start(const Cast& cast) { start(PULSING, cast); }
void eff_wall_start(const Cast& cast) { start(CLOSING, cast); }
