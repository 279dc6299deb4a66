// The calls into the second-generation device that all DrawPrimitive drawing ends in. Without that device they do
// nothing.
#pragma once

#include <source_location>
#include <span>

#include "graphics/drawable.h"
#include "platform/video/d3d.h"

inline D3DMatrixView d3d_matrix_view(const MATRIX& matrix) { return D3DMatrixView(&matrix.m[0][0], 16); }

void d3d_load_transform(D3DTransformState which, const MATRIX& matrix, EngineContext& ctx);

// Repeats while the device is busy; any other failure is reported with the caller's place.
void d3d_draw_indexed(D3DPrimitiveType primitive, VertexType type, std::span<const Vertex> vertices,
                      std::span<const uint16_t> indices, bool clip, EngineContext& ctx,
                      std::source_location where = std::source_location::current());
