// What no action reaches by itself.
#include "effects/common/barrier_flash.h"
#include "effects/common/casting_glow.h"
#include "effects/common/hit_marks.h"
#include "tests/effects/gallery/rows.h"

namespace {

std::vector<int> every(int step) {
    std::vector<int> frames;
    for (int n = 0; n < 12; n++) frames.push_back(n * step + step / 2);
    return frames;
}

GalleryRow routine(const char* name, int step, EffectStart* start) {
    return {.name = name, .sheet = every(step), .who = WhoIsHit::Nobody, .start = start};
}

// Each row of the field shows another.
void show_styles(int first, int step) {
    for (int row : RowsOf{MEMBER_ROWS | ENEMY_SIDE})
        eff_hitmark_show(row, (first + step * row) | row % 2 * HITMARK_MIRROR);
}

void show_barriers(const Cast&) {
    eff_barrier_flash_start0(0);
    eff_barrier_flash_start1(1);
    eff_barrier_flash_start2(2);
    eff_barrier_flash_start2(6);
}

void show_glows(const Cast&) {
    eff_magic_limit_start(0, GLOW_RIPPLES);
    eff_magic_limit_start(2, GLOW_COLUMNS);
    eff_magic_limit_start(4, GLOW_INRUSH);
}

}  // namespace

GalleryRows routine_rows() {
    return {
        routine("hit_mark_slashes", 1, [](const Cast&) { show_styles(0, 3); }),
        routine("hit_mark_bursts", 1, [](const Cast&) { show_styles(36, 3); }),
        routine("hit_mark_large", 2, [](const Cast& cast) { eff_hitmark_show(cast.first_target(), 8); }),
        routine("barrier_flash", 1, show_barriers),
        routine("casting_glow", 2, show_glows),
        routine("casting_sparkles", 2,
                [](const Cast& cast) { eff_magic_limit_start(cast.attacker, GLOW_RIPPLES_AND_SPARKLES); }),
    };
}
