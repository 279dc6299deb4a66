// The matrices that take a model to the screen: a drawable's own set, and the view and projection of the scene.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "graphics/matrix.h"

struct EngineContext;
struct D3dMatrixHandles;  // the Direct3D driver's own

enum class MatrixType { World, View, Projection };

struct MatrixSet {
    std::optional<MATRIX> world, view, projection;  // set through gfx_set_transform
    std::vector<MATRIX> matrices;
    std::vector<uint8_t> flags;  // one for each of `matrices`
    std::shared_ptr<D3dMatrixHandles> handles;
};

std::unique_ptr<MatrixSet> mat_set_create(int count = 0);  // with `count` identity matrices
const MATRIX* mat_set_get(MatrixType type, const MatrixSet* set);
// What every driver's set_matrix does; modules call gfx_set_transform.
void mat_set_put(MatrixType type, const MATRIX& matrix, MatrixSet& set);
// Both ignore an index out of range.
void mat_set_matrix_flag(uint8_t flag, int index, MatrixSet& set);
void mat_set_store_matrix(uint8_t flag, int index, const MATRIX& matrix, MatrixSet& set);

// The current model matrix, by which instances of InstanceMatrixMode::TimesModel are multiplied.
void mat_model_set(const MATRIX& matrix, EngineContext& ctx);
void mat_model_multiply(const MATRIX& matrix, EngineContext& ctx);

// The field of view is vertical, in degrees; the centre's shifts are in pixels. Depth runs from 0 (near) to 1 (far).
// Nothing unless 0 < near < far.
std::optional<MATRIX> mat_build_projection(float aspect, float fov, float near, float far, float shift_x, float shift_y,
                                           float width, float height, const EngineContext& ctx);
MATRIX mat_screen_matrix(const EngineContext& ctx);  // -1..1 to the viewport's pixels

// Both also renew the cached device matrix: view x projection x screen.
void mat_view_set(const MATRIX& view, EngineContext& ctx);
void mat_projection_set(float fov, float near, float far, float shift_x, float shift_y, float width, float height,
                        EngineContext& ctx);
// The same with the context's own projection values and viewport.
void mat_projection_rebuild(EngineContext& ctx);
// Works the device matrix out anew; false, with `out` left alone, while the scene lacks a view or a projection.
bool mat_device_update(MATRIX& out, const EngineContext& ctx);

// Projection on the processor, in the current context. `clip` is the point before the division, `projected` after it
// (with w = 1). Behind the eye the answer is false and `projected` is left alone.
MATRIX mat_model_to_screen(const MATRIX& model);
bool mat_project_point(const MATRIX& model, const Vec3& point, Vec4& clip, Vec4& projected);
bool mat_project_origin(const MATRIX& model, Vec4& clip, Vec4& projected);
// These go by the scene's matrices, not by the cached product.
std::optional<MATRIX> mat_model_to_screen_fresh(const MATRIX& model);
bool mat_project_point_fresh(const MATRIX& model, const Vec3& point, Vec4& clip, Vec4& projected);
