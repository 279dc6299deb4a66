// The ping, and what it makes known. A first ping finds a craft; a second, before the echo has faded, tracks it; the
// nearest tracked craft ahead is locked.
#include <algorithm>

#include "minigames/submarine/roots.h"
#include "minigames/submarine/rules.h"
#include "minigames/submarine/sounds.h"

namespace {

// The ring grows by 16 a step, so it takes about 33 steps to pass a craft that keeps its range,
// well within the 60 of a first echo.
constexpr int RING_WIDTH = 512, PING_SPEED = 16;
constexpr int FIRST_ECHO_STEPS = 60, ECHO_STEPS = 45;
constexpr int VIEW_CONE = 2560, FIRING_CONE = 2896;  // the cosines of 51 and 45 degrees

using enum SubSonar;

void set_sonar(SubEnemy& enemy, SubSonar sonar) {
    enemy.sonar = sonar;
    enemy.sonar_timer = sonar == None ? 0 : sonar == Pinged ? FIRST_ECHO_STEPS : ECHO_STEPS;
}

// A craft stays Pinged while the ring passes and only then turns to Fading. Otherwise the same
// ring would find it Fading in the next step and track it at once. For a craft already tracked or
// locked the echo just renews the timer.
void hear_ping(const SubPing& ping, SubEnemy& enemy) {
    if (!submarine_ping_covers(ping, enemy.bearing.range)) {
        if (enemy.sonar == Pinged) set_sonar(enemy, Fading);
    } else if (enemy.sonar != Pinged) {
        set_sonar(enemy, enemy.sonar == None ? Pinged : enemy.sonar == Fading ? Tracked : enemy.sonar);
    }
}

}  // namespace

void submarine_ping_start(SubState& state) {
    state.ping.active = true;
    state.ping.age = 0;
    state.instruments.sweep = 16;
    submarine_sound_play(SUB_SOUND_PING, SUB_CHANNEL_PING);
}

void submarine_ping_spread(SubState& state) {
    SubPing& ping = state.ping;
    // The age counts on after the ring has ended, until the next ping sets it to 0.
    ping.age++;
    if (!ping.active) return;
    ping.radius += PING_SPEED;
    // The ring runs its own width beyond the range, so that its rear edge can reach the farthest
    // craft too.
    if (ping.radius <= state.camera.preset.ping_range + RING_WIDTH) return;
    ping.radius = 1;
    ping.active = false;
}

bool submarine_ping_covers(const SubPing& ping, int range) {
    // A craft at range 1000 is covered while the radius is 1000 to 1512.
    return range <= ping.radius && ping.radius - range <= RING_WIDTH;
}

SubBearing submarine_bearing(const SubPlayer& player, const PsxVector& place) {
    // Turned into units first, to keep the squares in the normalizing small.
    PsxVector toward = submarine_units(place - player.place);
    const int range = submarine_vector_normalize(toward);
    return {toward, range, submarine_dot(toward, player.axes.forward), submarine_dot(toward, player.axes.right)};
}

// Has to run before submarine_sonar_update and submarine_select_target, which go by the range and
// view found here.
void submarine_take_bearing(const SubPlayer& player, SubEnemy& enemy) {
    enemy.bearing = submarine_bearing(player, enemy.place);
    enemy.in_view = enemy.bearing.cos >= VIEW_CONE;
    enemy.faces_player = submarine_dot(-enemy.bearing.toward, enemy.direction) >= FIRING_CONE;
}

void submarine_sonar_update(const SubState& state, SubEnemy& enemy) {
    enemy.in_sonar_range = enemy.bearing.range <= state.camera.preset.ping_range;
    if (!enemy.in_sonar_range) return set_sonar(enemy, None);
    if (state.ping.active) hear_ping(state.ping, enemy);
    // Without an echo a craft drops one stage each time its timer runs out: Locked, Tracked,
    // Fading, None. From Tracked submarine_select_target can lock it again.
    if (--enemy.sonar_timer < 0)
        set_sonar(enemy, enemy.sonar == Locked ? Tracked : enemy.sonar == Tracked ? Fading : None);
}

void submarine_select_target(SubState& state) {
    if (auto locked = std::ranges::find(state.enemies, Locked, &SubEnemy::sonar); locked != state.enemies.end()) {
        // A lock holds even when another tracked craft comes nearer.
        if (locked->in_sonar_range && locked->in_view) return;
        // As Fading it isn't a candidate below, so a craft that has left the view can't be locked
        // again in the same call.
        set_sonar(*locked, locked->in_sonar_range ? Fading : None);
    }
    SubEnemy* nearest = nullptr;
    for (SubEnemy& enemy : state.enemies) {
        if (enemy.sonar != Tracked || !enemy.in_view || !enemy.in_sonar_range) continue;
        if (!nearest || enemy.bearing.range < nearest->bearing.range) nearest = &enemy;
    }
    // Locked is set nowhere else here, and only when no lock is left, so there is one at most.
    if (nearest) set_sonar(*nearest, Locked);
}
