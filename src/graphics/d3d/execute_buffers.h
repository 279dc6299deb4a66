// Drawing without `use_draw_primitive`: each group is compiled, with its states, into a buffer that the device runs.
// Buffers can't name textures, and refer to matrices by handles.
#pragma once

#include <span>

#include "graphics/drawable.h"
#include "graphics/scene_matrices.h"
#include "graphics/walk.h"
#include "platform/bytes.h"
#include "platform/video/execute_buffer.h"

// Stores the matrix in the set and in the device's matrix of that set and type.
void d3d_set_matrix(MatrixType type, const MATRIX& matrix, MatrixSet& set, EngineContext& ctx);

struct CompiledGroup {
    Bytes bytes;
    D3DExecuteData layout;
};
// Any of the four may be null; a null group is the whole model.
CompiledGroup d3d_eb_compile(MatrixSet* matrices, const RenderState* state, const PolygonGroup* group,
                             const PolygonModel* model, EngineContext& ctx);

bool d3d_eb_drawable_prepare(Drawable& drawable);
bool d3d_eb_drawable_load_group(int index, MatrixSet* matrices, RenderState* state, const PolygonGroup* group,
                                const PolygonModel& model, Drawable& drawable, EngineContext& ctx);
std::span<Vertex> d3d_eb_group_vertices(int index, Drawable& drawable, EngineContext& ctx);  // empty without a buffer

void d3d_eb_draw_group(const GroupDraw& group, EngineContext& ctx);
void d3d_draw_group_eb(const DeferredItem& item, EngineContext& ctx);
