#include "sample/content/battle/limits/acts.h"

#include "sample/content/battle/moves.h"

namespace sample {
namespace {

LimitActs junia_and_her_shapes() {
    LimitActs acts = junia_limits();
    for (const LimitAct& act : junia_shape_spells()) acts.push_back(act);
    return acts;
}

}  // namespace

LimitActs limit_acts_of(int character) {
    constexpr LimitActs (*TABLES[])() = {maren_limits, tobrik_limits, ilsa_limits,          corvin_limits, pell_limits,
                                         odile_limits, hollis_limits, junia_and_her_shapes, wick_limits};
    return TABLES[character]();
}

BattleScript limit_announced() { return BattleScript().preload_effect().face_focus().aura(AURA_LIMIT).show_name(); }
BattleScript limit_gathered() { return limit_announced().play(MOVE_GUARD); }

Bytes limit_in_place(BattleScript opening) {
    return opening.start_effect().play(FIRST_LIMIT_ANIMATION).go_home().face_by_layout().end();
}

Bytes limit_up_close(int reach) {
    BattleScript script = limit_gathered().run_to_focus(reach, RUN_FRAMES).play(MOVE_RUN);
    script.start_effect().play(FIRST_LIMIT_ANIMATION).move_home(0, RETURN_FRAMES).play(MOVE_RETURN);
    return script.go_home().face_by_layout().end();
}

Bytes hopping_home(BattleScript script) {
    return script.move_home(0, RETURN_FRAMES).play(MOVE_DODGE).go_home().face_by_layout().end();
}

Bytes limit_roaming() { return hopping_home(limit_gathered().start_effect().play(FIRST_LIMIT_ANIMATION)); }

}  // namespace sample
