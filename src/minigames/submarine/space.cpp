/*
 * Converts between places, cells, angles and directions in fixed-point whole numbers, where 4096
 * stands for one. Angles become sines and cosines in Turn, those become matrices about one axis,
 * and turned_axes chains three of them into a craft's or camera's axes. The way back, from a
 * direction to angles, goes through submarine_atan2. Nothing is stored here, but the matrix
 * products rely on the geometry unit's column-vector mode being set beforehand.
 */
#include "minigames/submarine/space.h"

#include <algorithm>
#include <cstdlib>

#include "minigames/submarine/roots.h"

namespace {

// Upward; the other two stand in for it when a direction is vertical.
constexpr PsxVector REFERENCE_AXES[] = {{0, -PSX_ONE, 0}, {0, 0, -PSX_ONE}, {-PSX_ONE, 0, 0}};

// The mask also brings negative angles into range: -1 becomes 4095.
int positive(int angle) { return angle & (PSX_TURN - 1); }

// Members are initialised in the order of their declaration, so sin has to stand before minus_sin,
// which is made from it.
struct Turn {
    int16_t sin, cos, minus_sin;
    explicit Turn(int angle) : sin(psx_sin(positive(angle))), cos(psx_cos(positive(angle))), minus_sin(-sin) {}
};

PsxMatrix about_x(Turn turn) { return {{PSX_ONE, 0, 0, 0, turn.cos, turn.minus_sin, 0, turn.sin, turn.cos}}; }
PsxMatrix about_y(Turn turn) { return {{turn.cos, 0, turn.sin, 0, PSX_ONE, 0, turn.minus_sin, 0, turn.cos}}; }
PsxMatrix about_z(Turn turn) { return {{turn.cos, turn.minus_sin, 0, turn.sin, turn.cos, 0, 0, 0, PSX_ONE}}; }

// The columns of third x second x first, cut to whole numbers after each turn.
SubAxes turned_axes(const PsxMatrix& first, const PsxMatrix& second, const PsxMatrix& third) {
    auto column = [&](int i) {
        return psx_apply_matrix_lv(third, psx_apply_matrix_lv(second, {first.m[i], first.m[3 + i], first.m[6 + i]}));
    };
    return {column(0), column(1), column(2)};
}

}  // namespace

int submarine_cell_at(const PsxVector& place) {
    const PsxVector at = submarine_units(place);
    // x = 0 gives (0 + 2048) / 64 = column 32. Rows count southward while z grows northward, hence
    // the reversed subtraction below. The clamp also keeps a place exactly on the east or south
    // edge from getting index 64.
    const int column = std::clamp((at.x + SUB_HALF_MAP) / SUB_CELL_SIZE, 0, SUB_GRID - 1);
    const int row = std::clamp((SUB_HALF_MAP - at.z) / SUB_CELL_SIZE, 0, SUB_GRID - 1);
    return row * SUB_GRID + column;
}

PsxVector submarine_cell_centre(int cell, int depth) {
    // 2048 - 32 = 2016, so cell 0 has its centre at x = -2016, z = 2016, and cell 65, one row and
    // one column on, at x = -1952, z = 1952.
    constexpr int OUTERMOST = SUB_HALF_MAP - SUB_CELL_SIZE / 2;
    return {cell % SUB_GRID * SUB_CELL_SIZE - OUTERMOST, depth, OUTERMOST - cell / SUB_GRID * SUB_CELL_SIZE};
}

bool submarine_is_over_map(const PsxVector& place) {
    return std::max(std::abs(place.x), std::abs(place.z)) <= SUB_HALF_MAP * SUB_UNIT;
}

bool submarine_is_in_area(const PsxVector& place) {
    return submarine_is_over_map(place) && place.y >= 0 && place.y <= SUB_DEEPEST * SUB_UNIT;
}

// Corrects by one turn at most, so the input must lie within one and a half turns of 0. Both -2048
// and 2048 are left as they are.
int submarine_wrap_angle(int angle) {
    return angle > HALF_TURN ? angle - PSX_TURN : angle < -HALF_TURN ? angle + PSX_TURN : angle;
}

// From 4000 to 100 the difference is -3900, which wraps to 196. Both angles are made positive
// first, which keeps the difference within one turn.
int submarine_turn_between(int from, int to) { return submarine_wrap_angle(positive(to) - positive(from)); }

int submarine_atan2(int sine, int cosine) {
    if (sine == 0 && cosine == 0) return 0;
    const int across = std::abs(sine), along = std::abs(cosine);
    // psx_atan2 gets the smaller length first, and the steeper half is found as the rest of a
    // quarter turn. The signs then choose the quadrant: a negative cosine mirrors the angle about
    // the quarter turn, a negative sine negates it.
    int angle = across >= along ? QUARTER_TURN - psx_atan2(along, across) : psx_atan2(across, along);
    if (cosine < 0) angle = HALF_TURN - angle;
    return sine < 0 ? -angle : angle;
}

SubAngles submarine_angles_toward(PsxVector v) {
    submarine_vector_normalize(v);
    PsxVector side;
    for (const PsxVector& axis : REFERENCE_AXES) {
        // The heading is read from the horizontal vector at right angles to v. For v due east, the
        // product with the upward axis points along -z, which gives heading 1024. A vertical v has
        // no such product with that axis, so the next one is tried.
        side = psx_outer_product12(v, axis);
        if (submarine_vector_normalize(side) != 0) break;
    }
    return {-submarine_atan2(v.y, submarine_length({v.x, 0, v.z})), -submarine_atan2(side.z, side.x)};
}

PsxVector submarine_angles_to_dir(const SubAngles& angles) {
    const Turn pitch(angles.pitch), heading(angles.heading);
    // Two factors of up to 4096 each make 4096 times too much, hence the shift. The sine is
    // negated because a raised bow points toward smaller y.
    return {pitch.cos * heading.sin >> 12, -pitch.sin, pitch.cos * heading.cos >> 12};
}

SubAxes submarine_orientation(const SubAngles& angles) {
    return turned_axes(about_z(Turn(angles.roll)), about_x(Turn(angles.pitch)), about_y(Turn(angles.heading)));
}

PsxMatrix submarine_camera_matrix(const SubAngles& angles) {
    const SubAxes axes =
        turned_axes(about_y(Turn(angles.heading)), about_x(Turn(angles.pitch)), about_z(Turn(angles.roll)));
    const PsxSVector a = psx_short(axes.right), b = psx_short(axes.up), c = psx_short(axes.forward);
    // The axes go in as columns, which makes this the product of the three turns itself and not
    // its inverse.
    return {{a.x, b.x, c.x, a.y, b.y, c.y, a.z, b.z, c.z}};
}
