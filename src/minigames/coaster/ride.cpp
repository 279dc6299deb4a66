/*
 * Moves the car along its two rails and finds places along paths. A position divided by
 * COASTER_POINT gives a point's index, and the remainder tells how far it is to the next. Each
 * step takes the frame between the rails, advances by the present speed, lets the pitch change
 * that speed for the next step, and builds the camera from the frame's angles. The ride's
 * position, speed, camera and eye point live in the shared state.
 */
#include "minigames/coaster/ride.h"

#include "engine/numbers.h"

namespace {

// A climb slows the car down to the first, a descent speeds it up to the second.
constexpr int32_t SLOWEST_CLIMB = 43000, FASTEST_DESCENT = 120000;
constexpr int SLOPE_DIVISOR = 15;

// The fraction is in 65536ths: 100 at 32768 gives 50. The shift rounds down, so -3 gives -2 there.
int share_of(int difference, int fraction) { return wrap32(int64_t{difference} * fraction) >> 16; }

// Keeps an angle from going the long way round where it wraps: with 4096 to a turn, 3000 becomes
// -1096.
int shorter_way(int turn) { return turn > HALF_TURN ? turn - PSX_TURN : turn < -HALF_TURN ? turn + PSX_TURN : turn; }

PsxVector between(const PsxSVector& from, const PsxSVector& to, int fraction) {
    return {from.x + share_of(to.x - from.x, fraction), from.y + share_of(to.y - from.y, fraction),
            from.z + share_of(to.z - from.z, fraction)};
}

PsxVector middle(const auto& a, const auto& b) { return {(a.x + b.x) >> 1, (a.y + b.y) >> 1, (a.z + b.z) >> 1}; }

// The y angle is stored negated and hardly interpolated; tracks are made for that.
PsxSVector angles_between(const PsxSVector& from, const PsxSVector& to, int fraction) {
    auto turned = [=](int turn) { return share_of(shorter_way(turn), fraction); };
    return psx_short(from.x + turned(to.x - from.x), turned((to.y - from.y) / 32) - from.y,
                     from.z + turned(to.z - from.z));
}

void follow_slope(int32_t& speed, int pitch) {
    const int pull = psx_sin(pitch < 0 ? pitch + PSX_TURN : pitch) / SLOPE_DIVISOR;
    // A positive pull is a climb. The limit is tested before the change, so the speed can pass it
    // by less than one pull: 43100 with a pull of 200 becomes 42900 and then stays until a
    // descent.
    if (pull > 0 ? speed > SLOWEST_CLIMB : speed < FASTEST_DESCENT) speed -= pull;
}

}  // namespace

std::optional<CoasterRailFrame> coaster_rail_frame(CoasterState& state, uint32_t position, int height) {
    const CoasterData& data = *state.data;
    const size_t at = position / COASTER_POINT;
    const int fraction = position % COASTER_POINT;
    // The next point is needed even at a fraction of 0, so the last point itself is refused. The
    // other two lists are as long as rail_a and need no test.
    if (at + 1 >= data.rail_a.size()) {
        coaster_skip(state, CoasterFault::Rail);
        return {};
    }
    const PsxSVector *a = &data.rail_a[at], *b = &data.rail_b[at], *angles = &data.rail_angles[at];
    const PsxVector left = between(a[0], a[1], fraction), right = between(b[0], b[1], fraction);
    const PsxVector forward = middle(a[1], b[1]) - middle(a[0], b[0]);
    PsxVector down;
    // Its length becomes 4096, hence the shifts by 12 below. A negative height, such as the eye's,
    // lies above the rails.
    psx_vector_normal(psx_outer_product0(forward, right - left), down);

    const PsxSVector centre = psx_short(middle(left, right));
    return {
        {{centre.x + (down.x * height >> 12), centre.y + (down.y * height >> 12), centre.z + (down.z * height >> 12)},
         angles_between(angles[0], angles[1], fraction)}};
}

std::optional<PsxVector> coaster_path_point(const CoasterPath& path, uint32_t position) {
    const size_t at = position / COASTER_POINT;
    const int fraction = position % COASTER_POINT;
    // Exactly on a point no next one is needed, so a path's last point can be reached. An empty
    // path gives nothing.
    const size_t next = fraction == 0 ? at : at + 1;
    if (next >= path.size()) return {};
    const PsxVector stored = between(path[at], path[next], fraction);
    return {{stored.x, -stored.y, -stored.z}};
}

void coaster_ride_step(CoasterState& state) {
    const std::optional<CoasterRailFrame> frame = coaster_rail_frame(state, state.ride_position, COASTER_EYE_HEIGHT);
    // Moves on even without a frame. Beyond the rails the speed, the camera and the eye then stay
    // as they were.
    state.ride_position += state.speed;
    if (!frame) return;
    follow_slope(state.speed, frame->angles.x);

    // The camera has this step's angles, but stands where the eye was a step ago.
    PsxMatrix shift = psx_matrix_identity(), turn;
    psx_trans_matrix(shift, -state.ride_point);
    psx_rot_matrix_yxz(psx_short(-frame->angles.x, -frame->angles.y, -frame->angles.z), turn);
    state.camera = psx_comp_matrix(shift, turn);
    state.ride_point = frame->point;
}
