// From the current fixed-point matrix to the screen, one point at a time or through four vertex slots.
//
//     psx_geom_matrix() = psx_comp_matrix(camera, place);
//     psx_gte_set_transform();
//     if (psx_rot_average3_slots(a, b, c) > 0) gpu_draw_primitive(packet);  // takes its corners from the slots
//
// Projections always take the matrix as R v + t, whatever the vector mode. An "order" is a view depth divided by 4.
#pragma once

#include "model/fixed_matrix.h"

// The projection. A distance from eye to screen becomes the field of view in which the reference height fills the
// viewport; 0 becomes 1 and leaves the view alone.
void psx_set_geom_screen(int distance);
int psx_read_geom_screen();
void psx_set_fov_reference(double height);
double psx_fov_from_distance(double reference, double distance);  // degrees
double psx_distance_from_fov(double reference, float degrees);
// The screen's centre, for psx_rot_trans_pers_geom and psx_screen_to_world only.
void psx_set_geom_offset(int x, int y);
void psx_read_geom_offset(int& x, int& y);
// The shift of the projection's centre: `set` waits for the next rebuilding, `apply` rebuilds.
void psx_set_projection_offset(int x, int y);
void psx_apply_projection_offset(int x, int y);
void psx_read_projection_offset(int& x, int& y);

// Depth cueing: `p` from 0 (the colour itself) to 4096 (the far colour). The code byte of an `out` stays.
void psx_set_back_color(int r, int g, int b);
void psx_set_far_color(int r, int g, int b);
uint32_t psx_get_far_color();
void psx_depth_cue_color(const PsxColor& in, int p, PsxColor& out);
void psx_depth_cue_color3(const PsxColor& c0, const PsxColor& c1, const PsxColor& c2, int p, PsxColor& out0,
                          PsxColor& out1, PsxColor& out2);

// One point through the current matrix; these need no psx_gte_set_transform.
PsxVector psx_rot_trans(const PsxSVector& v);  // by the vector mode
PsxSVector psx_rot_trans_sv(const PsxSVector& v);
// To the device's pixels; answers the device's z / 4. Behind the eye: 0, and `screen` is left alone.
int psx_rot_trans_pers(const PsxSVector& v, PsxPoint& screen);
float psx_last_depth();  // of that point, 0 (near) to 1 (far)
float psx_last_w();      // 1 once a point has been projected
// By distance and geometry offset alone, also behind the eye; answers the order. At depth 0 `screen` is left alone.
int psx_rot_trans_pers_geom(const PsxSVector& v, PsxPoint& screen);
// The way back, for the view matrix `m`. Answers exact.z, truncated.
int psx_screen_to_world(int x, int y, int order, const PsxMatrix& m, Vec3& exact, PsxSVector& out);
PsxVector psx_apply_model_matrix(const PsxSVector& v);  // the graphics' current model matrix

// The slots go by the matrix and projection of the last psx_gte_set_transform.
void psx_gte_set_transform();
void psx_gte_prepare_matrix();    // its first half
void psx_gte_apply_projection();  // its second half

// Into the slots; these answer the (mean) view depth.
int psx_gte_rtps_slot0(const PsxSVector& v);
int psx_gte_rtps_slot1(const PsxSVector& v);
int psx_gte_rtps_slot3(const PsxSVector& v);  // unseen by psx_gte_store_otz
int psx_gte_rtpt_slots(const PsxSVector& a, const PsxSVector& b, const PsxSVector& c);
int psx_gte_rtpq_slots(const PsxSVector& a, const PsxSVector& b, const PsxSVector& c, const PsxSVector& d);

// The same, answering the order.
int psx_rot_trans_pers_slot0(const PsxSVector& v);
int psx_rot_trans_pers_slot1(const PsxSVector& v);
int psx_rot_trans_pers3_slots(const PsxSVector& a, const PsxSVector& b, const PsxSVector& c);
int psx_rot_trans_pers4_slots(const PsxSVector& a, const PsxSVector& b, const PsxSVector& c, const PsxSVector& d);
inline constexpr auto& psx_rot_average3_slots = psx_rot_trans_pers3_slots;
inline constexpr auto& psx_rot_average4_slots = psx_rot_trans_pers4_slots;

// The same, and the screen positions too. A vertex behind the eye gets the position that its slot had before.
int psx_rot_trans_pers3(const PsxSVector& a, const PsxSVector& b, const PsxSVector& c, PsxPoint& screen_a,
                        PsxPoint& screen_b, PsxPoint& screen_c);
int psx_rot_trans_pers4(const PsxSVector& a, const PsxSVector& b, const PsxSVector& c, const PsxSVector& d,
                        PsxPoint& screen_a, PsxPoint& screen_b, PsxPoint& screen_c, PsxPoint& screen_d);
inline constexpr auto& psx_rot_average3 = psx_rot_trans_pers3;
inline constexpr auto& psx_rot_average4 = psx_rot_trans_pers4;
const Vec4* psx_projected_vertex(int slot);              // what they left: x, y, depth, 1; null outside 0-3
PsxPoint psx_pack_screen_xy(float x, float y, float w);  // (0, 0) unless w > 0

// A slot before its division by w. Numbers other than 1-3 mean slot 0.
Vec4 psx_get_vertex_slot(int slot);
void psx_set_vertex_slot(int slot, const Vec4& transformed);

// Working step by step. Loaded vertices are read when they are transformed, and must live until then.
void psx_gte_load_v0(const PsxSVector* v);
void psx_gte_load_v012(const PsxSVector* a, const PsxSVector* b, const PsxSVector* c);
void psx_gte_load_v3(const PsxSVector* v);
int psx_gte_rtps();
int psx_gte_rtpt();
int psx_gte_rtps_v3();
int psx_gte_store_otz();  // the order of the last transform
inline constexpr auto& psx_gte_store_sz_otz = psx_gte_store_otz;
constexpr int psx_gte_store_flag() { return 0; }   // nothing overflows
constexpr int psx_gte_store_nclip() { return 1; }  // every polygon faces the eye
void psx_gte_rotate_v0();                          // psx_apply_rot_matrix of vertex 0 ...
PsxVector psx_gte_store_lv();                      // ... and its result
void psx_gte_load_depth_cue(int p);
void psx_gte_load_rgb(const PsxColor& colour);
void psx_gte_depth_cue();
void psx_gte_store_rgb(PsxColor& out);  // its code byte stays
