// For the drivers: the one walk over a drawable's groups, passes and instances. It applies states, defers what is
// translucent, feeds the depth sort and writes screen quads; the driver only draws.
#pragma once

#include <optional>

#include "graphics/drawable.h"

enum class RenderPass : int;

// A translucent group that waits for the end of the 3-D pass.
struct DeferredItem {
    int group = 0;
    Drawable* drawable = nullptr;
    RenderState* state = nullptr;
    std::optional<MATRIX> matrix;
    const MATRIX* matrix_pointer = nullptr;  // an instance's own
    std::optional<MeshEffect> effect;
};
using DeferredQueue = std::vector<DeferredItem>;

DeferredItem& d3d_deferred_add(DeferredQueue& queue);  // the reference lasts until the next addition

// One group to be drawn once. Its state has been applied.
struct GroupDraw {
    Drawable& drawable;
    int index = 0;
    RenderState* state = nullptr;
    const PolygonGroup* range = nullptr;  // null: the whole model
    DpGroup* geometry = nullptr;          // null only with execute buffers
    const MATRIX* world = nullptr;        // null: none, as for the quads of a 2-D batch
    bool is_quad = false;                 // a screen quad has just been written into the group
};

struct WalkOps {
    void (*draw)(const GroupDraw& group, EngineContext& ctx) = nullptr;

    // The rest may be left out.
    // An instance whose effect, already applied, has an offset or a depth mode. Only called with a world matrix.
    void (*draw_projected)(const GroupDraw& group, const MeshEffect& effect, EngineContext& ctx) = nullptr;
    // Before a state is used. False ends the drawable.
    bool (*restore_texture)(RenderState& state, EngineContext& ctx) = nullptr;
    // For each group of a drawable with matrices, after its state.
    void (*load_view)(const MatrixSet& matrices, EngineContext& ctx) = nullptr;
    // The groups carry their own states: none is applied, nothing is sorted, instances with effects are left out.
    bool execute_buffers = false;
};

// Nothing for a null or disabled drawable. Whether a scene is open is the driver's question.
void gfx_walk_drawable(Drawable* drawable, const WalkOps& ops, EngineContext& ctx);
// For the flush: only the opaque groups (3-D pass) or the translucent ones (2-D pass), with nothing deferred or sorted.
void gfx_walk_drawable_pass(RenderPass pass, Drawable* drawable, const WalkOps& ops, EngineContext& ctx);

// What draw_drawable_group has to draw. Its state is not applied yet, and its geometry may be null.
GroupDraw gfx_deferred_group(const DeferredItem& item);

// The group's vertices as screen vertices, after the effect's offset and with its depth mode.
// A vertex behind the eye becomes (-1, -1, -1, -1).
std::vector<Vertex> d3d_mesh_project(const GroupDraw& group, const MeshEffect& effect);

// The body of set_pass: stores the pass and draws its scene drawable, which applies the pass's default state.
void gfx_enter_pass(RenderPass pass, EngineContext& ctx);
// Only enables the pass's scene drawable and disables the other.
void gfx_enable_scene_drawable(RenderPass pass, EngineContext& ctx);
