/*
 * Holds sets of matrices and builds the chain that takes model points to viewport pixels: model,
 * view, projection, screen, multiplied in that order for row vectors. Setting the view or
 * projection also refreshes the context's device_matrix, which mat_model_to_screen uses as it
 * stands; the functions ending in _fresh multiply the chain anew from the scene's set. View and
 * projection calls do nothing until the scene drawables exist.
 */
#include "graphics/scene_matrices.h"

#include <cmath>

#include "engine/numbers.h"
#include "graphics/draw.h"
#include "graphics/state.h"

namespace {

constexpr float STANDARD_ASPECT = 0.75f;

// Whatever is neither World nor View ends up as the projection, so callers check with
// is_matrix_type first.
auto& matrix_of(MatrixType type, auto& set) {
    return type == MatrixType::World ? set.world : type == MatrixType::View ? set.view : set.projection;
}

bool is_matrix_type(MatrixType type) { return type >= MatrixType::World && type <= MatrixType::Projection; }

// Null until the scene drawables have been made.
MatrixSet* scene_set(const EngineContext& ctx) {
    return ctx.gfx && ctx.gfx->scene_drawable_3d.drawable ? &ctx.gfx->scene_matrices : nullptr;
}

}  // namespace

std::unique_ptr<MatrixSet> mat_set_create(int count) {
    auto set = std::make_unique<MatrixSet>();
    set->matrices.resize(std::max(count, 0));
    set->flags.resize(set->matrices.size());
    return set;
}

// The pointer leads into the set, so a later mat_set_put of the same type changes what it shows. A
// matrix that was not put yet gives null.
const MATRIX* mat_set_get(MatrixType type, const MatrixSet* set) {
    if (!set || !is_matrix_type(type)) return nullptr;
    const std::optional<MATRIX>& matrix = matrix_of(type, *set);
    return matrix ? &*matrix : nullptr;
}

void mat_set_put(MatrixType type, const MATRIX& matrix, MatrixSet& set) {
    if (is_matrix_type(type)) matrix_of(type, set) = matrix;
}

void mat_set_matrix_flag(uint8_t flag, int index, MatrixSet& set) {
    // The cast makes a negative index huge, so one comparison rejects both ends.
    if (size_t(index) < set.flags.size()) set.flags[index] = flag;
}

void mat_set_store_matrix(uint8_t flag, int index, const MATRIX& matrix, MatrixSet& set) {
    mat_set_matrix_flag(flag, index, set);
    if (size_t(index) < set.matrices.size()) set.matrices[index] = matrix;
}

void mat_model_set(const MATRIX& matrix, EngineContext& ctx) { ctx.gfx->model_matrix = matrix; }
void mat_model_multiply(const MATRIX& matrix, EngineContext& ctx) { mat_post_multiply(matrix, ctx.gfx->model_matrix); }

std::optional<MATRIX> mat_build_projection(float aspect, float fov, float near, float far, float shift_x, float shift_y,
                                           float width, float height, const EngineContext& ctx) {
    if (near <= 0 || near >= far) return {};
    // With a fixed aspect, x is scaled by 0.75 whatever `aspect` is, and mat_screen_matrix takes
    // its height from aspect_height instead of the viewport.
    bool fixed_aspect = ctx.aspect_height != 0;

    MATRIX window;
    window[0][0] = fixed_aspect ? STANDARD_ASPECT : aspect;
    window[1][1] = -1;
    if (width > 0 && height > 0) {
        double clip_height = fixed_aspect ? double{aspect} / STANDARD_ASPECT * 2 : 2;
        // Shifts are in pixels: 16 at width 640 gives 0.05, which the screen matrix multiplies by
        // 320 to get 16 again. A width or height of 0 skips this and so avoids the division.
        window[3][0] = float(shift_x * 2.0 / width);
        window[3][1] = float(-(shift_y * clip_height) / height);
    }

    float radians = float(mat_deg_to_rad(fov));
    double half_height = float(near * std::tan(radians / 2.0));  // of the near plane
    double depth = double{far} - near;
    MATRIX perspective;
    // Depth runs from 0 at the near plane to 1 at the far plane. With near 1, far 101 and a fov of
    // 90 degrees, half_height is 1 and these terms are 1.01, 1 and -1.01: z = 1 gives 0 / 1, and z
    // = 101 gives 101 / 101.
    perspective[2][2] = float(half_height * far / (depth * near));
    perspective[2][3] = float(half_height / near);
    perspective[3][2] = float(-half_height * far / depth);
    perspective[3][3] = 0;
    // The window comes second, so its offsets are multiplied by w and come out of the later divide
    // as constant shifts, whatever the depth.
    return mat_mul(perspective, window);
}

MATRIX mat_screen_matrix(const EngineContext& ctx) {
    int height = ctx.aspect_height != 0 ? float_to_int(ctx.aspect_height) : ctx.viewport_height;
    MATRIX out;
    // The negative y scale cancels the -1 in the projection, so larger y lies further down the
    // screen. A 640 by 480 viewport at the origin gives scales 320 and -240 and the centre (320,
    // 240).
    out[0][0] = float(ctx.viewport_width / 2);
    out[1][1] = float(-(height / 2));
    out[3][0] = float(ctx.viewport_x + ctx.viewport_width / 2);
    out[3][1] = float(ctx.viewport_y + ctx.viewport_height / 2);
    return out;
}

void mat_view_set(const MATRIX& view, EngineContext& ctx) {
    MatrixSet* scene = scene_set(ctx);
    if (!scene) return;
    gfx_set_transform(MatrixType::View, view, scene, ctx);
    // Comes after the transform is set, because it reads the view back from the scene's set.
    mat_device_update(ctx.gfx->device_matrix, ctx);
}

void mat_projection_set(float fov, float near, float far, float shift_x, float shift_y, float width, float height,
                        EngineContext& ctx) {
    MatrixSet* scene = scene_set(ctx);
    if (!scene) return;
    // Planes that make no projection leave the last one in place.
    if (auto projection =
            mat_build_projection(gfx_aspect_ratio(ctx), fov, near, far, shift_x, shift_y, width, height, ctx))
        gfx_set_transform(MatrixType::Projection, *projection, scene, ctx);
    // Stored even when the planes were refused, so mat_projection_rebuild tries these same values
    // again.
    ctx.field_of_view = fov;
    ctx.near_plane = near;
    ctx.far_plane = far;
    ctx.projection_offset_x = shift_x;
    ctx.projection_offset_y = shift_y;
    mat_device_update(ctx.gfx->device_matrix, ctx);
}

void mat_projection_rebuild(EngineContext& ctx) {
    // The width and height of the last call are not kept; the pixel shifts are now measured
    // against the current viewport.
    mat_projection_set(ctx.field_of_view, ctx.near_plane, ctx.far_plane, ctx.projection_offset_x,
                       ctx.projection_offset_y, float(ctx.viewport_width), float(ctx.viewport_height), ctx);
}

// On false, `out` is left untouched, so device_matrix keeps its last value until both view and
// projection are set.
bool mat_device_update(MATRIX& out, const EngineContext& ctx) {
    const MatrixSet* scene = scene_set(ctx);
    if (!scene || !scene->view || !scene->projection) return false;
    out = mat_mul(mat_mul(*scene->view, *scene->projection), mat_screen_matrix(ctx));
    return true;
}

// Needs a current context with its gfx part, and a device_matrix that mat_device_update has
// already filled.
MATRIX mat_model_to_screen(const MATRIX& model) { return mat_mul(model, eng_context_get()->gfx->device_matrix); }

bool mat_project_point(const MATRIX& model, const Vec3& point, Vec4& clip, Vec4& projected) {
    // `clip` is already scaled to the screen but not yet divided by w; `projected` receives the
    // divided point.
    clip = mat_transform_row4(mat_model_to_screen(model), point);
    return mat_project_divide(clip, projected);
}

bool mat_project_origin(const MATRIX& model, Vec4& clip, Vec4& projected) {
    return mat_project_point(model, {}, clip, projected);
}

std::optional<MATRIX> mat_model_to_screen_fresh(const MATRIX& model) {
    const EngineContext* ctx = eng_context_get();
    const MatrixSet* scene = ctx ? scene_set(*ctx) : nullptr;
    if (!scene || !scene->view || !scene->projection) return {};
    return mat_mul(mat_mul(mat_mul_affine(model, *scene->view), *scene->projection), mat_screen_matrix(*ctx));
}

bool mat_project_point_fresh(const MATRIX& model, const Vec3& point, Vec4& clip, Vec4& projected) {
    std::optional<MATRIX> to_screen = mat_model_to_screen_fresh(model);
    // Without a context, scene, view or projection, both outputs stay as they were.
    if (!to_screen) return false;
    clip = mat_transform_row4(*to_screen, point);
    return mat_project_divide(clip, projected);
}
