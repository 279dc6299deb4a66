// An imp appears on the target's head and pronounces its doom. Before that, a hand may go round all who stand on the
// field, ever more slowly, until it points at the target.
#include "effects/creatures/roulette.h"

#include "effects/kit/apparitions.h"
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"

// Pictures are shared by name, and at 320x240 the rooms hold one that is called "hand".
enum { HAND, HAND_SHADOW };
EffectFiles roulette_files("BLUE/WHEEL", {solid_packet_picture("GLOVE.TIM"), dark_packet_picture("GLOVE.TIM")});

std::vector<RouletteStep> eff_roulette_steps(RowMask candidates, int target) {
    constexpr int QUICK_STEPS = 40, LEAST_STEPS = 48;
    constexpr int SLOW_WAITS[] = {2, 2, 3, 3, 4, 4, 6};
    std::vector<int> rows;
    for (int row : RowsOf{candidates | row_bit(target)}) rows.push_back(row);

    std::vector<RouletteStep> steps;
    for (int frame = 0, place = rand_below(int(rows.size()));
         std::ssize(steps) < LEAST_STEPS || steps.back().row != target;) {
        steps.push_back({frame, rows[++place % rows.size()]});
        const int slow = int(steps.size()) - QUICK_STEPS;
        frame += slow < 0 ? 1 : SLOW_WAITS[std::min<size_t>(slow, std::size(SLOW_WAITS) - 1)];
    }
    return steps;
}

namespace {

// Without a target it stands on the caster, and dooms nobody.
int stage_for(const Cast& cast) { return cast.first_target() == NO_ACTOR ? cast.attacker : cast.first_target(); }

void pronounce(const Cast& cast) { eff_perch_creature(stage_for(cast), row_bit(cast.first_target())); }

// It points at the party from the left, and at enemies from the right.
void draw_hand(int row) {
    const auto spot = eff_project(eff_hit_point(row));
    if (!spot) return;
    for (int entry : {HAND, HAND_SHADOW}) {
        Pen::on_screen({.texture = roulette_files.texture(entry)}, {spot->x, spot->y, NEAREST_DEPTH})
            .rectangle(0, 0, row < FIRST_ENEMY_ROW ? -24 : 24, 16, FULL_TINT,
                       entry == HAND ? Pen::Texels{0, 0, 48, 32} : Pen::Texels{0, 33, 48, 31});
    }
}

}  // namespace

void eff_eskill20_start(const Cast& cast) { pronounce(cast); }

void eff_eskill21_start(const Cast& cast) {
    const auto steps = eff_roulette_steps(btl_masks.taking_part & ~btl_masks.out_of_action, stage_for(cast));
    const int landed = steps.back().frame;
    eff_timeline(landed + 44, [=, next = size_t{0}](Frame frame) mutable {
        if (next < steps.size() && frame.at(steps[next].frame)) eff_sound_play(483, eff_hit_point(steps[next++].row));
        draw_hand(steps[next - 1].row);
        if (frame.at(landed + 8)) pronounce(cast);
    });
}
