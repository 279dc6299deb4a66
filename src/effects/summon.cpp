#include "effects/summon.h"

#include "arena/action.h"
#include "arena/actor.h"
#include "arena/fades.h"
#include "arena/placement.h"
#include "arena/tasks.h"
#include "effects/creature.h"
#include "effects/kit/held.h"
#include "sound/sound.h"

namespace {

constexpr int SOUND_PARTY_FADES = 41;

RowMask sent_away = 0;  // the enemies that fade out with the party

// Those on the party's other side would stand in the creature's way.
void eff_enemies_hide_for_summon(RowMask targets) {
    for (int row : RowsOf{unsigned(ENEMY_SIDE & ~eff_with_those_on_their_spots(targets))}) {
        if (btl_actor(row).flags.hidden) continue;
        btl_actor(row).requests.fade_out = true;
        sent_away |= row_bit(row);
    }
}

void eff_enemies_return() {
    for (int row : RowsOf{std::exchange(sent_away, 0)}) {
        btl_actor(row).requests.fade_in = true;
        btl_actor(row).flags.hidden = false;
    }
}

struct SummonSequencer {
    const EffectProgram* program;
    Cast cast;

    bool run(int frame) const {
        if (frame == 0) send_party_away();
        if (frame <= BTL_FADE_FRAMES) return true;
        start_program();
        return false;
    }

    void send_party_away() const {
        btl_shared_wait = BTL_FADE_FRAMES;
        snd_effect_play_raw(SOUND_PARTY_FADES);
        for (int row : RowsOf{MEMBER_ROWS}) btl_actor(row).requests.fade_out = true;
        sent_away = 0;
        if (btl_layout == LAYOUT_SURROUNDED) eff_enemies_hide_for_summon(cast.targets);
    }

    void start_program() const {
        btl_effect_sequence = true;
        btl_actor(SPECIAL_ROW).script.finished = false;  // the next action waits until the party is back
        for (int row : RowsOf{MEMBER_ROWS}) btl_actor(row).flags.suspended = true;
        if (program->creature.name) eff_extra_model_load(program->creature);
        program->start(cast);
        if (program->creature.name) eff_creature_actor_setup(CreatureExit::PartyReturns);
    }
};

struct SummonReturn {
    int frames_left = -1;  // below 0 while it waits

    bool run(int) {
        if (frames_left < 0) {
            if (eff_main_pool.live == 0) call_party_back();
            return true;
        }
        if (frames_left-- > 0) return true;
        btl_effect_sequence = false;
        btl_actor(SPECIAL_ROW).script.finished = true;
        return false;
    }

    void call_party_back() {
        for (int row : RowsOf{MEMBER_ROWS}) {
            btl_actor(row).requests.fade_in = true;
            if (btl_row_taken(row)) btl_actor(row).flags.suspended = false;
        }
        eff_enemies_return();
        frames_left = btl_shared_wait = BTL_FADE_FRAMES;
    }
};

}  // namespace

void eff_summon_sequencer_start(const EffectProgram& program, const Cast& cast) {
    eff_task_add_essential(SummonSequencer{&program, cast});
}

void eff_summon_return_start() { eff_task_add_essential(SummonReturn{}, eff_second_pool); }
