#include "effects/kit/held.h"

#include "arena/action.h"
#include "arena/placement.h"

namespace {

// What can be held of an actor, under the actor's own names.
struct Found {
    PsxSVector position, rotation;
    int scale = 0;
    PsxVector axis_scale;
    ActorFlags flags;
    PsxColor tint;
    int fade_level = 0;
    ActorLook look;
    ActorAnimation animation;
};

void copy(int what, const auto& from, auto& to) {
    if (what & HOLD_PLACE) to.position = from.position;
    if (what & HOLD_ANGLES) to.rotation = from.rotation;
    if (what & HOLD_SCALE) std::tie(to.scale, to.axis_scale) = std::tie(from.scale, from.axis_scale);
    if (what & HOLD_TINT) std::tie(to.tint, to.fade_level) = std::tie(from.tint, from.fade_level);
    if (what & HOLD_FLAGS) {
        const ActorFlags now = std::exchange(to.flags, from.flags);
        to.flags.on_field = now.on_field;
        to.flags.tint_pulses = now.tint_pulses;
    }
    if (what & HOLD_PACE) {
        to.look.speed = from.look.speed;
        to.look.frozen = from.look.frozen;
        to.animation.frozen = from.animation.frozen;
    }
}

}  // namespace

struct Held::State {
    std::array<int, BATTLE_ROWS> holds = {};
    std::array<Found, BATTLE_ROWS> found = {};
    RowMask darkened = 0, taken_back = 0;  // the second by the battle
    int stage_parts = 0, stage_flags = 0;  // those that were changed, and how they were
    std::shared_ptr<void> screen;

    void give_back(RowMask rows, int what) {
        for (int row : RowsOf{rows}) {
            copy(holds[row] & what, found[row], btl_actor(row));
            holds[row] &= ~what;
        }
    }

    void give_back_all() {
        give_back(ALL_ROWS, HOLD_ALL);
        btl_stage_flags = (btl_stage_flags & ~stage_parts) | (stage_flags & stage_parts);
        stage_parts = stage_flags = 0;
        screen.reset();
    }

    void note_stage(int parts) {
        stage_flags |= btl_stage_flags & parts & ~stage_parts;
        stage_parts |= parts;
    }

    ~State() { give_back_all(); }
};

Held::Held() : state_(std::make_shared<State>()) {}

BattleActor& Held::actor(int row, int what) const {
    if (row_is_valid(row)) {
        copy(what & ~state_->holds[row], btl_actor(row), state_->found[row]);
        state_->holds[row] |= what;
    }
    return btl_actor(row);
}

void Held::actors(RowMask rows, int what) const {
    for (int row : RowsOf{rows}) actor(row, what);
}

void Held::hide(RowMask rows) const {
    for (int row : RowsOf{rows}) actor(row, HOLD_FLAGS).flags.hidden = true;
}

void Held::suspend(RowMask rows) const {
    for (int row : RowsOf{rows}) actor(row, HOLD_FLAGS).flags.suspended = true;
}

void Held::freeze(RowMask rows) const {
    for (int row : RowsOf{rows}) actor(row, HOLD_PACE).animation.frozen = true;
}

void Held::darken(int row, int level) const {
    if (row_in(state_->taken_back, row)) return;
    BattleActor& dark = actor(row, HOLD_TINT | HOLD_PACE);
    if (row_in(state_->darkened, row) && dark.tint != PsxColor{}) {
        dark.look.frozen = state_->found[row].look.frozen;
        keep(row_bit(row), HOLD_TINT | HOLD_PACE);
        state_->taken_back |= row_bit(row);
        return;
    }
    state_->darkened |= row_bit(row);
    dark.look.frozen = true;
    dark.tint = {};
    dark.fade_level = level;
}

Xyz Held::place(int row) const {
    const BattleActor& now = actor(row, HOLD_PLACE);
    return row_is_valid(row) ? state_->found[row].position : now.position;
}

void Held::hide_stage(int parts) const {
    state_->note_stage(parts);
    btl_stage_flags |= parts;
}

void Held::show_stage(int parts) const {
    state_->note_stage(parts);
    btl_stage_flags &= ~parts;
}

// All who hold the screen share one hold, so they may give it back in any order.
void Held::take_screen() const {
    static std::weak_ptr<void> common_hold;
    state_->screen = common_hold.lock();
    if (!state_->screen)
        common_hold = state_->screen = std::shared_ptr<void>(
            &btl_effect_sequence, [before = btl_effect_sequence](void*) { btl_effect_sequence = before; });
    btl_effect_sequence = true;
}

void Held::give_back(RowMask rows, int what) const { state_->give_back(rows, what); }
void Held::give_back() const { state_->give_back_all(); }

void Held::keep(RowMask rows, int what) const {
    for (int row : RowsOf{rows}) state_->holds[row] &= ~what;
}

RowMask eff_with_those_on_their_spots(RowMask rows) {
    RowMask all = rows;
    const auto spot = [](int row) { return Xyz(btl_actor(row).home).on_floor(); };
    for (int row : RowsOf{unsigned(rows & ENEMY_SIDE)})
        for (int other : RowsOf{ENEMY_SIDE})
            if (btl_row_taken(other) && spot(other) == spot(row)) all |= row_bit(other);
    return all;
}
