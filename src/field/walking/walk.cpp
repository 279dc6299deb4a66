#include "field/walking/walk.h"

#include <algorithm>

#include "engine/numbers.h"
#include "field/walking/contact.h"
#include "field/walking/geometry.h"
#include "model/fixed.h"
#include "state/field_words.h"

namespace {

constexpr int ATTEMPTS = 16, ATTEMPTS_NEAR_LINE = 2;
constexpr int PROBE_ANGLE = 32;

// How much of a step remains along x and y on this triangle: the cosine of its incline, 4096 = 1.0.
struct SlopeFactors {
    int x = 4096, y = 4096;
};

SlopeFactors slope_factors(uint16_t triangle) {
    if (triangle >= fld_file.walkmesh.size()) return {};
    Wide3 wide_normal = fld_triangle_normal(fld_file.walkmesh[triangle]);
    PsxVector normal;
    psx_vector_normal({wrap32(wide_normal.x / 256), wrap32(wide_normal.y / 256), wrap32(wide_normal.z / 256)}, normal);
    if (normal.z == 0) return {};  // upright, or too small to tell

    auto factor = [&](int across) {
        int length = psx_sqrt12(across * across / 4096 + normal.z * normal.z / 4096);
        return length == 0 ? 4096 : std::min(std::abs(normal.z * 4096 / length), 4096);
    };
    return {factor(normal.x), factor(normal.y)};
}

Point32 moved(Point32 point, int64_t x, int64_t y) { return {wrap32(point.x + x), wrap32(point.y + y), point.z}; }

// The point's z is in whole units.
bool fent_model_collide(const FieldModel& model, Point32 point) {
    bool collides = false;
    for (FieldModel& other : fld_models()) {
        if (&other == &model || other.passable) continue;
        Wide3 gap = wide(other.position) - wide(point);
        int64_t dx = gap.x >> FIELD_UNIT_SHIFT, dy = gap.y >> FIELD_UNIT_SHIFT;
        int64_t dz = int64_t{fld_whole_units(other.position).z} - point.z;
        int64_t reach = (model.solid_range + other.solid_range) / 2;
        if (dz <= -127 || dz >= 128 || dx * dx + dy * dy >= reach * reach) continue;
        collides = true;
        if (&model == &fld_player()) other.contact_flag = true;
    }
    return collides;
}

// A feeler at the rim of the model's solid range.
struct Probe {
    Point32 offset;
    int wall = 0;  // the side step that the edge in its way suggests
    bool person = false;

    bool blocked() const { return wall || person; }
};

Probe probe(const FieldModel& model, Point32 centre, int direction) {
    Point32 offset = {fld_dir_sin(direction) * model.solid_range, -fld_dir_cos(direction) * model.solid_range};
    Point32 point = moved(centre, offset.x, offset.y);
    uint16_t triangle = model.triangle;
    int wall = fwalk_locate(triangle, point, offset);
    return {offset, wall, fent_model_collide(model, point)};
}

struct Attempt {
    Point32 place;
    Probe left, right, front;

    bool blocked() const { return left.blocked() || right.blocked() || front.blocked(); }
};

Attempt attempt_step(const FieldModel& model, SlopeFactors slope) {
    int direction = model.move_direction;
    Point32 place = moved(model.position, model.move_speed * (fld_dir_sin(direction) * slope.x / 4096) / 256,
                          model.move_speed * (-fld_dir_cos(direction) * slope.y / 4096) / 256);
    Attempt attempt = {place, probe(model, place, direction + PROBE_ANGLE),
                       probe(model, place, direction - PROBE_ANGLE), probe(model, place, direction)};
    if (attempt.front.wall) attempt.front.person = false;
    return attempt;
}

// Turns the model away from what blocks it. False when there is no use in trying again.
bool side_step(FieldModel& model, const Attempt& attempt) {
    auto& [place, left, right, front] = attempt;
    if (fent_is_steered(model)) {
        if (left.person || right.person || front.person) return false;  // the player pushes nobody
    } else if (front.wall && !left.wall && !right.wall) {
        model.move_direction -= front.wall;
    } else if (front.person && !left.person && !right.person) {
        model.move_direction -= WALK_SIDE_STEP;
    }
    if (left.wall && right.wall) return false;
    if (left.blocked()) {
        model.move_direction -= WALK_SIDE_STEP;
    } else if (right.blocked()) {
        model.move_direction += WALK_SIDE_STEP;
    }
    return true;
}

bool walks_through_everything(const FieldModel& model) {
    return (fld_current_map_id == 263 && fld_model_index(model) == 1) ||
           (fld_current_map_id == 558 && &model != &fld_player());
}

}  // namespace

bool fent_walk_step(FieldModel& model) {
    // A script may have put somebody on a triangle that the floor lacks. The one under him is sought before he steps:
    // from beyond a wall the search would end on a wrong one, and he would be stuck.
    const Point32 here = fld_whole_units(model.position);
    model.triangle = fwalk_triangle(model.triangle, here.x, here.y).value_or(model.triangle);

    SlopeFactors slope = slope_factors(model.triangle);
    bool near_line = &model == &fld_player() && fld.near_line;
    Attempt attempt;
    for (int left = near_line ? ATTEMPTS_NEAR_LINE : ATTEMPTS; left > 0; left--) {
        attempt = attempt_step(model, slope);
        if (!attempt.blocked() || !side_step(model, attempt)) break;
        if (left == 1 && near_line) fld.near_line = false;
    }

    Point32 place = attempt.place;
    bool off_the_floor = fwalk_locate(model.triangle, place, attempt.front.offset) != 0;
    if (fent_is_steered(model)) {
        // Also when the step is refused: exits lie at the floor's very edge.
        fld.near_line = fent_lines_move_check(place);
        if (!fld.gateways_off) fent_gateways_check(place);
        fent_triggers_check();
    }
    if ((attempt.blocked() || off_the_floor) && !walks_through_everything(model)) return false;
    model.position = {place.x, place.y, place.z << FIELD_UNIT_SHIFT};
    return true;
}

bool fent_move_to_step(FieldModel& model) {
    Point32 here = fld_whole_units(model.position), goal = fld_whole_units(model.target);
    Wide3 way = {goal.x - here.x, goal.y - here.y, 0};
    int64_t squared = dot(way, way), reach = model.solid_range + model.stop_distance;
    if (model.stop_distance != 0 && squared <= reach * reach + 4096) return false;
    if (squared < int64_t{model.move_speed} * model.move_speed >> 16 || squared < 4) {
        model.position.x = model.target.x;
        model.position.y = model.target.y;
        return false;
    }
    model.move_direction = fent_direction_to(here, goal).direction - model.direction_bias;
    return true;
}
