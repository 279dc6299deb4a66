/*
 * Projects fixed-point vertices to screen positions and depths. The single-point functions read
 * the current matrix in psx_geom on each call, while the slot functions work with float copies in
 * psx_gte that have to be renewed after a change of matrix or projection. A slot is filled in two
 * stages: the transform stores the undivided position and the view depth, and a later division
 * gives the screen position. The step-by-step functions feed loaded vertices and colours through
 * the same code and leave their results in psx_gte.
 */
#include "model/projection.h"

#include <cmath>

#include "engine/numbers.h"
#include "graphics/state.h"
#include "model/geometry_state.h"

GteRegisters psx_gte;

namespace {

constexpr int DEPTH_PER_ORDER = 4;

// Coordinates are cut to 16 bits, so one beyond that range wraps: 40000 becomes -25536.
PsxPoint screen_point(double x, double y) { return {int16_t(float_to_int(x)), int16_t(float_to_int(y))}; }

// Two matrices are at work: `transform` includes the projection and gives the position, `geometry`
// gives the depth before projection. The depth is returned as a float so that means are rounded
// just once.
float transform_into(int index, const PsxSVector& v) {
    VertexSlot& slot = psx_gte.slots[index];
    slot.transformed = mat_transform_row4(psx_gte.transform, psx_floats(v));
    return slot.view_depth = mat_transform_row_z(psx_gte.geometry, psx_floats(v));
}

// Packs what the slot holds, not what the division answers, so a refused division yields the
// slot's earlier position.
PsxPoint project_slot(int index) {
    VertexSlot& slot = psx_gte.slots[index];
    mat_project_divide(slot.transformed, slot.projected);
    return psx_pack_screen_xy(slot.projected.x, slot.projected.y, slot.projected.w);
}

// A vertex that was not loaded counts as the zero vector.
PsxSVector loaded(int index) { return psx_gte.inputs[index] ? *psx_gte.inputs[index] : PsxSVector{}; }
bool is_slot(int index) { return index >= 0 && index < PSX_SLOT_COUNT; }
// The shift rounds down, also below zero: 7 gives 1, and -5 gives -2 where a division would give
// -1.
int order_of(int depth) { return depth >> 2; }

}  // namespace

void psx_set_geom_screen(int distance) {
    EngineContext* ctx = eng_context_get();
    // Set before the test, so that a missing context also leaves a distance of 1 and not the
    // previous one.
    psx_geom.distance = 1;
    if (distance == 0 || !ctx) return;
    psx_geom.distance = float(distance);
    ctx->field_of_view = float(psx_fov_from_distance(psx_geom.fov_reference, psx_geom.distance));
    mat_projection_rebuild(*ctx);
}

int psx_read_geom_screen() { return float_to_int(psx_geom.distance); }
void psx_set_fov_reference(double height) { psx_geom.fov_reference = height; }

// Twice the angle whose tangent is half the reference over the distance. A reference of 240 at
// distance 120 gives atan(1) * 2, or 90 degrees; psx_distance_from_fov turns 90 back into 120.
double psx_fov_from_distance(double reference, double distance) {
    return mat_rad_to_deg(float(std::atan(reference / (2 * distance)) * 2));
}

double psx_distance_from_fov(double reference, float degrees) {
    return reference / (std::tan(mat_deg_to_rad(degrees) / 2) * 2);
}

void psx_set_geom_offset(int x, int y) {
    psx_geom.offset_x = x;
    psx_geom.offset_y = y;
}

void psx_read_geom_offset(int& x, int& y) {
    x = psx_geom.offset_x;
    y = psx_geom.offset_y;
}

void psx_set_projection_offset(int x, int y) {
    EngineContext* ctx = eng_context_get();
    // Without a context not even the stored shift changes, so reading it back gives the last one
    // that was passed on.
    if (!ctx) return;
    psx_geom.shift_x = x;
    psx_geom.shift_y = y;
    ctx->projection_offset_x = float(x);
    ctx->projection_offset_y = float(y);
}

void psx_apply_projection_offset(int x, int y) {
    psx_set_projection_offset(x, y);
    if (EngineContext* ctx = eng_context_get()) mat_projection_rebuild(*ctx);
}

void psx_read_projection_offset(int& x, int& y) {
    x = psx_geom.shift_x;
    y = psx_geom.shift_y;
}

void psx_set_back_color(int r, int g, int b) { psx_geom.back_colour = colour_rgb(r, g, b); }
void psx_set_far_color(int r, int g, int b) { psx_geom.far_colour = colour_rgb(r, g, b); }
uint32_t psx_get_far_color() { return psx_geom.far_colour; }

void psx_depth_cue_color(const PsxColor& in, int p, PsxColor& out) {
    // A `p` above 4096 is held at the far colour, but a negative one is not limited. 1024 gives
    // 0.25, a quarter of the way.
    const float t = p < PSX_ONE ? float(p) / PSX_ONE : 1;
    uint32_t mixed = 0;
    d3d_colour_blend(t, 1 - t, gfx_colour_from_bytes(colour_rgb(in.r, in.g, in.b)),
                     gfx_colour_from_bytes(psx_geom.far_colour), mixed);
    // Written only after mixing, so `in` and `out` may be the same colour, as psx_gte_depth_cue
    // has them.
    out = {colour_red(mixed), colour_green(mixed), colour_blue(mixed), out.code};
}

// The colours are done in turn. An output may be its own input, but out0 must not be c1 or c2, nor
// out1 be c2.
void psx_depth_cue_color3(const PsxColor& c0, const PsxColor& c1, const PsxColor& c2, int p, PsxColor& out0,
                          PsxColor& out1, PsxColor& out2) {
    psx_depth_cue_color(c0, p, out0);
    psx_depth_cue_color(c1, p, out1);
    psx_depth_cue_color(c2, p, out2);
}

PsxVector psx_rot_trans(const PsxSVector& v) {
    const PsxVector r = psx_apply_rot_matrix(v), t = psx_geom.matrix.translation();
    // Summed in 64 bits and then wrapped, because a signed 32-bit overflow would be undefined:
    // 2147483647 + 1 becomes -2147483648.
    return {wrap32(int64_t{r.x} + t.x), wrap32(int64_t{r.y} + t.y), wrap32(int64_t{r.z} + t.z)};
}

PsxSVector psx_rot_trans_sv(const PsxSVector& v) { return psx_short(psx_rot_trans(v)); }

int psx_rot_trans_pers(const PsxSVector& v, PsxPoint& screen) {
    Vec4 clip, projected;
    // On failure the last depth and w also stay those of the previous point.
    if (!mat_project_point(psx_matrix_to_float_transposed(psx_geom.matrix), psx_floats(v), clip, projected)) return 0;
    screen = screen_point(projected.x, projected.y);
    psx_geom.last_depth = projected.z;
    psx_geom.last_w = projected.w;
    return float_to_int(clip.z / DEPTH_PER_ORDER);
}

float psx_last_depth() { return psx_geom.last_depth; }
float psx_last_w() { return psx_geom.last_w; }

int psx_rot_trans_pers_geom(const PsxSVector& v, PsxPoint& screen) {
    const PsxMatrix& m = psx_geom.matrix;
    const Vec3 view = mat_rotate_col(psx_matrix_to_float_col(m), psx_floats(v)) + psx_floats(m.translation());
    if (view.z == 0) return 0;
    const double distance = psx_geom.distance;
    // With distance 512 and offset 160, a point at x 100 and depth 400 lands at 100 * 512 / 400 +
    // 160 = 288, with order 100. A negative depth mirrors the point about the offset.
    screen =
        screen_point(view.x * distance / view.z + psx_geom.offset_x, view.y * distance / view.z + psx_geom.offset_y);
    return float_to_int(view.z / DEPTH_PER_ORDER);
}

int psx_screen_to_world(int x, int y, int order, const PsxMatrix& m, Vec3& exact, PsxSVector& out) {
    // Reverses the projection above: x 288 with order 100 gives depth 400 and (288 - 160) * 400 /
    // 512 = 100. An order stands for a multiple of 4, so the finer part of the depth is lost.
    const float depth = float(order) * DEPTH_PER_ORDER;
    const Vec3 view = {float((double(x) - psx_geom.offset_x) * depth / psx_geom.distance),
                       float((double(y) - psx_geom.offset_y) * depth / psx_geom.distance), depth};
    // The translation was added last, so it comes off first. The rotation is turned back without
    // an inversion, which suits a matrix that only turns and moves.
    exact = mat_rotate_row(psx_matrix_to_float(m), view - psx_floats(m.translation()));
    const PsxVector whole = psx_truncate(exact);
    // `exact` keeps the full value, `out` just the low 16 bits of each whole number, along with
    // its old pad.
    out = {int16_t(whole.x), int16_t(whole.y), int16_t(whole.z), out.pad};
    return whole.z;
}

// Part of the geometry unit's set of operations, though none of the modules has a use for it.
PsxVector psx_apply_model_matrix(const PsxSVector& v) {
    const EngineContext* ctx = eng_context_get();
    return ctx && ctx->gfx ? psx_truncate(mat_transform_row(ctx->gfx->model_matrix, psx_floats(v))) : PsxVector{};
}

void psx_gte_prepare_matrix() { psx_gte.geometry = psx_matrix_to_float_transposed(psx_geom.matrix); }
// Builds on `geometry`, so the first half must have run. After a change of the projection alone,
// this half is enough.
void psx_gte_apply_projection() { psx_gte.transform = mat_model_to_screen(psx_gte.geometry); }

void psx_gte_set_transform() {
    psx_gte_prepare_matrix();
    psx_gte_apply_projection();
}

int psx_gte_rtps_slot0(const PsxSVector& v) { return psx_gte.last_depth = float_to_int(transform_into(0, v)); }
int psx_gte_rtps_slot1(const PsxSVector& v) { return psx_gte.last_depth = float_to_int(transform_into(1, v)); }
// The depth goes to a field of its own, so the mean of a triangle done before is still there for
// psx_gte_store_otz.
int psx_gte_rtps_slot3(const PsxSVector& v) { return psx_gte.slot3_depth = float_to_int(transform_into(3, v)); }

int psx_gte_rtpt_slots(const PsxSVector& a, const PsxSVector& b, const PsxSVector& c) {
    const double sum = double(transform_into(0, a)) + transform_into(1, b) + transform_into(2, c);
    // The factor is a hair above a third. Depths 100, 200 and 303 sum to 603 and give just over
    // 201, hence order 50.
    return psx_gte.last_depth = float_to_int(sum * 0.33333334f);
}

int psx_gte_rtpq_slots(const PsxSVector& a, const PsxSVector& b, const PsxSVector& c, const PsxSVector& d) {
    const double sum =
        double(transform_into(0, a)) + transform_into(1, b) + transform_into(2, c) + transform_into(3, d);
    // Depths 100, 200, 300 and 400 give 250, hence order 62.
    return psx_gte.last_depth = float_to_int(sum / 4);
}

int psx_rot_trans_pers_slot0(const PsxSVector& v) { return order_of(psx_gte_rtps_slot0(v)); }
int psx_rot_trans_pers_slot1(const PsxSVector& v) { return order_of(psx_gte_rtps_slot1(v)); }

int psx_rot_trans_pers3_slots(const PsxSVector& a, const PsxSVector& b, const PsxSVector& c) {
    return order_of(psx_gte_rtpt_slots(a, b, c));
}

int psx_rot_trans_pers4_slots(const PsxSVector& a, const PsxSVector& b, const PsxSVector& c, const PsxSVector& d) {
    return order_of(psx_gte_rtpq_slots(a, b, c, d));
}

// Fills slots 0 to 2 before dividing any of them, and leaves slot 3 as it was.
int psx_rot_trans_pers3(const PsxSVector& a, const PsxSVector& b, const PsxSVector& c, PsxPoint& screen_a,
                        PsxPoint& screen_b, PsxPoint& screen_c) {
    const int order = psx_rot_trans_pers3_slots(a, b, c);
    screen_a = project_slot(0);
    screen_b = project_slot(1);
    screen_c = project_slot(2);
    return order;
}

int psx_rot_trans_pers4(const PsxSVector& a, const PsxSVector& b, const PsxSVector& c, const PsxSVector& d,
                        PsxPoint& screen_a, PsxPoint& screen_b, PsxPoint& screen_c, PsxPoint& screen_d) {
    const int order = psx_rot_trans_pers4_slots(a, b, c, d);
    screen_a = project_slot(0);
    screen_b = project_slot(1);
    screen_c = project_slot(2);
    screen_d = project_slot(3);
    return order;
}

// Points into the live slot, so the next projection through that slot changes what the caller
// sees.
const Vec4* psx_projected_vertex(int slot) { return is_slot(slot) ? &psx_gte.slots[slot].projected : nullptr; }
PsxPoint psx_pack_screen_xy(float x, float y, float w) { return w > 0 ? screen_point(x, y) : PsxPoint{}; }

Vec4 psx_get_vertex_slot(int slot) { return psx_gte.slots[is_slot(slot) ? slot : 0].transformed; }

// Replaces just the undivided position; the slot's projected position and view depth stay as they
// were.
void psx_set_vertex_slot(int slot, const Vec4& transformed) {
    psx_gte.slots[is_slot(slot) ? slot : 0].transformed = transformed;
}

void psx_gte_load_v0(const PsxSVector* v) { psx_gte.inputs[0] = v; }
void psx_gte_load_v3(const PsxSVector* v) { psx_gte.inputs[3] = v; }

void psx_gte_load_v012(const PsxSVector* a, const PsxSVector* b, const PsxSVector* c) {
    // Vertex 3 is kept, so it may be loaded before or after these three.
    psx_gte.inputs = {a, b, c, psx_gte.inputs[3]};
}

int psx_gte_rtps() { return psx_gte_rtps_slot0(loaded(0)); }
int psx_gte_rtpt() { return psx_gte_rtpt_slots(loaded(0), loaded(1), loaded(2)); }
int psx_gte_rtps_v3() { return psx_gte_rtps_slot3(loaded(3)); }
int psx_gte_store_otz() { return order_of(psx_gte.last_depth); }

void psx_gte_rotate_v0() { psx_gte.long_vector = psx_apply_rot_matrix(loaded(0)); }
PsxVector psx_gte_store_lv() { return psx_gte.long_vector; }

void psx_gte_load_depth_cue(int p) { psx_gte.depth_cue = p; }
void psx_gte_load_rgb(const PsxColor& colour) { psx_gte.colour = colour; }
// The result replaces the loaded colour, so repeated calls add up: with `p` at 2048 the second one
// reaches three quarters of the way. Load the colour again to start afresh.
void psx_gte_depth_cue() { psx_depth_cue_color(psx_gte.colour, psx_gte.depth_cue, psx_gte.colour); }
void psx_gte_store_rgb(PsxColor& out) { out = {psx_gte.colour.r, psx_gte.colour.g, psx_gte.colour.b, out.code}; }
