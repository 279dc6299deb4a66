/*
 * Sells units from a turning ring of types. condor_deploy_open starts the ring with time stopped,
 * condor_deploy_ring_step turns it and takes confirm or cancel, and for a fixed shooter a facing
 * step follows, where cancel undoes the purchase. Money is taken only once the unit exists, and
 * state.selected carries the new unit from buying to facing.
 */
#include "minigames/condor/ring.h"

#include "minigames/condor/cursor.h"
#include "minigames/condor/orders.h"
#include "minigames/condor/panels.h"
#include "minigames/condor/sounds.h"
#include "minigames/condor/units.h"

namespace {

constexpr int TURNING_SPEED = 48, MODEL_SPIN = 32, PREVIEW_SPIN = -16;

// Without a key it rolls on to where the next entry begins, or back to where this one does.
void turn(CondorRing& ring, uint32_t held, int angle_step) {
    ring.steered = held & (BUTTON_LEFT | BUTTON_RIGHT);
    if (ring.steered) ring.speed = held & BUTTON_RIGHT ? TURNING_SPEED : -TURNING_SPEED;
    const int count = int(ring.spins.size()), entry = ring.angle / angle_step;
    ring.angle = condor_wrap_heading(ring.angle + ring.speed);
    if (ring.steered || ring.angle / angle_step == entry) return;
    // Rolling right from within entry 2 ends at the start of entry 3, rolling left at the start of
    // entry 2 itself. After the last entry comes angle 0.
    const int rest = ring.speed > 0 ? entry + 1 : entry;
    ring.angle = rest < count ? rest * angle_step : 0;
    ring.speed = 0;
}

void close_ring(CondorState& state, CondorEffect sound) {
    condor_sfx(sound);
    condor_back_to_map(state);
    if (state.visit.preparing) state.next_message = CondorMessage::PlaceUnits;
}

void buy(CondorState& state, int type) {
    const uint32_t price = state.data->types[type].price;
    // Too little money leaves the ring open, while a spawn that fails closes it without a charge.
    if (state.visit.money < price) return condor_sfx(CONDOR_SFX_REFUSAL);
    const CondorUnit* unit = condor_unit_spawn(state, CONDOR_PLAYER_SLOTS, {type, state.cursor});
    close_ring(state, unit ? CONDOR_SFX_CLICK : CONDOR_SFX_REFUSAL);
    if (!unit) return;
    state.visit.money -= price;
    state.selected = unit->slot;
    // close_ring has let time go on and the map brighten, so both are set back for the choice of
    // facing.
    if (unit->kind != CondorKind::StraightShooter && unit->kind != CondorKind::Lobber) return;
    state.time_stop = true;
    state.slide = CondorSlide::Dimmed;
    condor_facing_start(state, *unit, CondorScreen::FacingOfNewUnit);
}

void take_back(CondorState& state, CondorUnit& unit) {
    state.visit.money += state.type_of(unit).price;
    // judge finds a defeat by this count, so a unit taken back has to leave it too.
    state.player_count--;
    state.bought_or_sent[unit.type]--;
    unit.in_use = false;
}

}  // namespace

std::span<const int> condor_ring_types(const CondorState& state) {
    // Static, because the returned span only points into these lists. The numbers index the data's
    // types, in the order of the ring, and the roster wraps around: 6 takes the list at index 2.
    static const std::vector<int> ROSTERS[] = {{1, 2, 3, 4, 12, 13, 5, 7},
                                               {1, 2, 3, 4, 12, 13, 5, 7, 8},
                                               {1, 2, 3, 4, 12, 13, 5, 6, 7},
                                               {1, 2, 3, 4, 12, 13, 5, 6, 7, 8}};
    return ROSTERS[state.visit.roster % std::size(ROSTERS)];
}

int condor_ring_angle_step(const CondorState& state) { return PSX_TURN / int(condor_ring_types(state).size()); }

void condor_deploy_open(CondorState& state) {
    // The wish is used up even when the ground refuses it.
    if (!std::exchange(state.ring_wanted, false)) return;
    condor_sfx_stop(CONDOR_CHANNEL_SHOTS);
    if (!condor_ground_is_free(state, state.cursor)) return condor_sfx(CONDOR_SFX_REFUSAL);
    condor_sfx(CONDOR_SFX_CLICK);
    // The parentheses matter: they give one zero per type, where braces would give a single
    // element.
    state.ring = {.spins = std::vector<int>(condor_ring_types(state).size())};
    state.time_stop = true;
    state.slide = CondorSlide::Dimmed;
    state.screen = CondorScreen::Ring;
}

void condor_deploy_ring_step(CondorState& state) {
    CondorRing& ring = state.ring;
    for (int& spin : ring.spins) spin = condor_wrap_heading(spin + MODEL_SPIN);
    ring.preview_spin = condor_wrap_heading(ring.preview_spin + PREVIEW_SPIN);

    const int angle_step = condor_ring_angle_step(state);
    turn(ring, state.pad.held, angle_step);
    // The angle step is rounded down, so the very end of a turn can give an index one too high;
    // the remainder makes it 0.
    const int shown = ring.angle / angle_step % int(ring.spins.size());
    // ring.shown has to be brought up to date before the confirm below, since buying reads the
    // type from it.
    if (std::exchange(ring.shown, shown) != shown) condor_sfx(CONDOR_SFX_CLICK, CONDOR_CHANNEL_SIGNALS);
    // Undoes the spin added above, so the model in front stands still unless a key is turning the
    // ring.
    if (!ring.steered) ring.spins[shown] = 0;

    if (state.pad.pressed & BUTTON_CONFIRM)
        buy(state, condor_ring_shown_type(state));
    else if (state.pad.pressed & BUTTON_CANCEL)
        close_ring(state, CONDOR_SFX_CANCEL);
}

void condor_facing_after_purchase_step(CondorState& state) {
    CondorUnit& unit = state.units[state.selected];
    condor_facing_turn(state, unit);
    if (state.pad.pressed & BUTTON_CONFIRM) {
        close_ring(state, CONDOR_SFX_CLICK);
    } else if (state.pad.pressed & BUTTON_CANCEL) {
        close_ring(state, CONDOR_SFX_CANCEL);
        take_back(state, unit);
    }
}
