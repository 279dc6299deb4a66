#include "effects/common/hit_marks.h"

#include "effects/kit/kit.h"
#include "effects/kit/scales.h"

namespace {

constexpr int MARK_SHEET = 3;

EffectFiles files("EFFECT/HITMARK", {sheet_sprites(MARK_SHEET, "MARK0.SPT"), sheet_sprites(MARK_SHEET, "MARK1.SPT"),
                                     sheet_sprites(MARK_SHEET, "MARK2.SPT"), sheet_sprites(MARK_SHEET, "MARK3.SPT"),
                                     sheet_sprites(MARK_SHEET, "MARK4.SPT"), sheet_sprites(MARK_SHEET, "MARK5.SPT"),
                                     sheet_sprites(MARK_SHEET, "MARK6.SPT"), sheet_sprites(MARK_SHEET, "MARK7.SPT")});

struct Mark {
    int entry, palette_row;
    int angle = 0;
};
constexpr Mark CUT = {5, 25}, BACK_CUT = {6, 21}, TURNED_CUT = {5, 25, 512}, IMPACT = {1, 23};
constexpr Mark BURST_MARKS[] = {{0, 24}, IMPACT, {2, 22}, {3, 20}, {4, 19}, {7, 26}};

// Offsets are texels; size 16 is a sprite's own.
struct Burst {
    int frame, x, y, size;
};
using Bursts = std::vector<Burst>;

const Bursts LAYOUTS[] = {
    {{0, 0, 0, 32}},
    {{0, 0, 0, 64}},
    {{0, 0, 0, 96}},
    {{0, -32, 16, 32}, {2, 32, 0, 32}, {4, 0, -32, 32}, {6, 0, 0, 32}},
    {{0, -32, 16, 64}, {2, 32, 0, 64}, {4, 0, -16, 64}},
    {{0, -32, 16, 96}, {2, 32, 0, 96}, {4, 0, -16, 96}},
};
const Bursts WIDE_IMPACTS = {{0, -48, 24, 96}, {2, 48, 0, 96}, {4, 0, -24, 96}};  // in place of the last

struct Slash {
    Mark mark;
    Bursts cuts;
};
const Slash SLASHES[] = {
    {CUT, {{0, 0, 0, 32}}},
    {CUT, {{0, 16, 16, 32}, {2, -16, -16, 24}}},
    {CUT, {{0, 16, 16, 32}, {2, 0, 0, 24}, {4, -16, -16, 16}}},
    {BACK_CUT, {{0, 0, 0, 32}}},
    {BACK_CUT, {{0, 16, 16, 32}, {2, -16, -16, 24}}},
    {BACK_CUT, {{0, 16, 16, 32}, {2, -16, -16, 24}, {4, -48, -48, 16}}},
    {BACK_CUT, {{0, 16, 16, 32}, {0, -16, -16, 24}}},
    {BACK_CUT, {{0, 16, 16, 32}, {0, -16, -16, 24}, {0, -48, -48, 16}}},
    {TURNED_CUT, {{0, 0, 0, 32}}},
    {TURNED_CUT, {{0, 0, -16, 32}, {2, 0, 16, 24}}},
    {TURNED_CUT, {{0, 0, -16, 32}, {2, 8, 8, 24}, {4, 16, 32, 16}}},
    {TURNED_CUT, {{0, 0, 0, 32}, {0, 0, -32, 24}, {0, 0, 32, 24}}},
};
constexpr int FIRST_BURST_STYLE = 36, IMPACT_DELAY = 6;

const Bursts& layout_of(const Mark& mark, int number) {
    return mark.entry == IMPACT.entry && number == 5 ? WIDE_IMPACTS : LAYOUTS[number];
}

struct Marking {
    Xyz point;
    int scale, push;
    bool mirrored;

    void show(const Mark& mark, const Burst& burst) const {
        const int side = mirrored ? -1 : 1;
        const Placement place = {.at = point,
                                 .angles = {0, 0, side * mark.angle},
                                 .scale = std::min(burst.size * scale / 16, LARGEST_SCALE),
                                 .facing = Facing::Eye,
                                 .push = push,
                                 .nudge = Xyz(side * burst.x, burst.y, 0).scaled(8 * scale),
                                 .mirror = mirrored ? MIRROR_X : 0};
        const SpriteLook look = files.sprite(mark.entry).with_palette(64 * mark.palette_row);
        eff_show(
            look.frames(),
            [=](Frame frame) {
                eff_draw_sprite({look, frame}, place);
            },
            eff_second_pool);
    }

    void play(Mark mark, const Bursts& bursts, int delay = 0) const {
        const auto cue = [*this, mark, &bursts, delay](Frame frame) {
            for (const Burst& burst : bursts)
                if (frame.at(delay + burst.frame)) show(mark, burst);
        };
        eff_show(delay + bursts.back().frame + 1, cue, eff_second_pool);
    }

    // A slash alone, with one impact after it, or with three. After three cuts they are larger.
    void play_slash(const Slash& slash, int ending) const {
        play(slash.mark, slash.cuts);
        if (ending == 0) return;
        const int layout = (ending == 1 ? 1 : 4) + (slash.cuts.size() == 3);
        play(IMPACT, layout_of(IMPACT, layout), slash.cuts.back().frame + IMPACT_DELAY);
    }
};

}  // namespace

void eff_hitmark_load() { eff_files_load(files, FilesKept::ForTheFight); }
void eff_hitmark_show(int row, int style) { eff_hitmark_at_actor(row, style, PSX_ONE); }
void eff_hitmark_at_actor(int row, int style, int scale) {
    eff_hitmark_spawn(eff_hit_point(row), style, scale, -eff_size(row));
}
void eff_hitmark_at_point(Xyz point, int style, int push) { eff_hitmark_spawn(point, style, PSX_ONE, push); }

void eff_hitmark_spawn(Xyz point, int style, int scale, int push) {
    eff_hitmark_load();
    const Marking marking = {point, scale, push, (style & HITMARK_MIRROR) != 0};
    const int number = uint8_t(style), burst = number - FIRST_BURST_STYLE;
    if (number < FIRST_BURST_STYLE) return marking.play_slash(SLASHES[number / 3], number % 3);
    if (number < HITMARK_STYLE_COUNT)
        marking.play(BURST_MARKS[burst / 6], layout_of(BURST_MARKS[burst / 6], burst % 6));
}
