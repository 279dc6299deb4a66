// The states, drawables and pools that every driver finds in the context.
#include "graphics/draw.h"
#include "graphics/state.h"

namespace {

// Only these ids get an on and an off drawable in d3d_state_blocks_create. Other ids keep a
// StateDrawable whose `drawable` is null, so whoever looks one up must allow for that.
constexpr uint32_t SWITCHABLE_STATES =
    state_bits(STATE_WIREFRAME, STATE_BILINEAR, STATE_PERSPECTIVE, STATE_MODULATE, STATE_WRAP_U, STATE_WRAP_V,
               STATE_COLOUR_KEY, STATE_DITHER, STATE_BLEND, STATE_ANTIALIAS, STATE_CULL_CLOCKWISE, STATE_NO_CULLING,
               STATE_DEPTH_TEST, STATE_DEPTH_WRITE, STATE_SPECULAR, STATE_ADDRESS_WRAP);

constexpr int SORT_ITEMS = 2048, SORT_DEPTH_RANGE = 0x10000, SORT_BUCKETS = 512;
constexpr int INSTANCE_CAPACITY = 512;
constexpr int QUAD_CAPACITY = 256, CHUNK_CAPACITY = 50, PRIMITIVE_CAPACITY = 256;

// The drawable is made from the address of the copy in `out`, not of the argument, which is a
// temporary in every call below. The copy therefore has to come first. False means that no
// drawable could be made.
bool make_state_drawable(const RenderState& state, MatrixSet* matrices, StateDrawable& out, EngineContext& ctx) {
    out.state = state;
    out.drawable = gfx_create_drawable(matrices, &out.state, nullptr, rsd_options_init(), ctx);
    return out.drawable != nullptr;
}

// A fresh RenderState has a full change mask, on which scene_state relies. Clearing it before the
// one `set` keeps the other states out of this switch.
RenderState switch_state(StateId id, bool on) {
    RenderState state;
    state.change_mask = 0;
    state.set(id, on);
    return state;
}

// Stops at the first drawable that can't be made. The blocks filled so far stay in the context
// until gfx_scene_resources_free drops them.
bool d3d_state_blocks_create(EngineContext& ctx) {
    ctx.gfx->state_blocks = std::make_unique<D3dStateBlocks>();
    D3dStateBlocks& blocks = *ctx.gfx->state_blocks;
    blocks.flat_primitive = d3d_render_create_untextured(false, BlendMode::None);
    blocks.gouraud_primitive = d3d_render_create_untextured(true, BlendMode::None);
    for (int id = 0; id < STATE_ID_COUNT; id++) {
        if (!(SWITCHABLE_STATES & state_bits(id))) continue;
        if (!make_state_drawable(switch_state(StateId(id), true), nullptr, blocks.on[id], ctx) ||
            !make_state_drawable(switch_state(StateId(id), false), nullptr, blocks.off[id], ctx))
            return false;
    }
    return true;
}

// Each preset starts from a cleared change mask, so that it speaks for blending and leaves the
// rest of the drawable's state alone. GraphicsState::blend_override points into this array.
void d3d_blend_presets_create(EngineContext& ctx) {
    for (int mode = 0; mode < BLEND_MODE_COUNT; mode++) {
        RenderState& preset = ctx.gfx->blend_presets[mode];
        preset = {};
        preset.change_mask = 0;
        plyp_set_blend_mode(true, BlendMode(mode), preset);
    }
    // Unlike other states of that mode, this one switches blending off.
    ctx.gfx->blend_presets[int(BlendMode::None)].set(STATE_BLEND, false);
}

// Its change mask is full: whatever is not switched on here is switched off when the pass starts.
RenderState scene_state(RenderPass pass, const EngineContext& ctx) {
    RenderState state;
    state.values = state_bits(STATE_PERSPECTIVE, STATE_COLOUR_KEY, STATE_DEPTH_TEST, STATE_SHADE_MODE);
    state.set(STATE_BILINEAR, !ctx.use_emulated_device);
    // Both passes test depth, but only the 3D one writes it. The overlay adds its colour, weighted
    // by alpha, to what is there: 200 at half alpha over 100 gives 200.
    if (pass == RenderPass::Scene3d) {
        state.values |= state_bits(STATE_DITHER, STATE_DEPTH_WRITE);
    } else {
        state.values |= state_bits(STATE_BLEND);
        state.source_factor = BlendFactor::SourceAlpha;
        state.destination_factor = BlendFactor::One;
    }
    return state;
}

bool d3d_scene_drawables_create(EngineContext& ctx) {
    GraphicsState& gfx = *ctx.gfx;
    // Only the 3D drawable is tied to the scene's matrices. Both must exist before the lines below
    // dereference them.
    if (!make_state_drawable(scene_state(RenderPass::Scene3d, ctx), &gfx.scene_matrices, gfx.scene_drawable_3d, ctx) ||
        !make_state_drawable(scene_state(RenderPass::Overlay2d, ctx), nullptr, gfx.scene_drawable_2d, ctx))
        return false;
    d3d_drawable_list_add(*gfx.scene_drawable_3d.drawable, ctx);
    d3d_drawable_list_add(*gfx.scene_drawable_2d.drawable, ctx);
    gfx_set_transform(MatrixType::View, mat_identity(), &gfx.scene_matrices, ctx);
    gfx_set_transform(MatrixType::World, mat_identity(), &gfx.scene_matrices, ctx);
    gfx_set_viewport(0, 0, ctx.display_width, ctx.display_height, ctx);
    return true;
}

}  // namespace

// Needs `ctx.gfx` and a started driver. On failure the finished parts stay in place, and the
// caller must still run gfx_scene_resources_free.
bool gfx_scene_resources_create(EngineContext& ctx) {
    GraphicsState& gfx = *ctx.gfx;
    if (!d3d_state_blocks_create(ctx)) return false;
    d3d_blend_presets_create(ctx);
    gfx.depth_sort = gfx_depth_sort_create(SORT_ITEMS, SORT_DEPTH_RANGE, SORT_BUCKETS);
    gfx.instance_pool = gfx_instance_pool_create(INSTANCE_CAPACITY);
    gfx.sfx_pool = d3d_sfx_pool_create(QUAD_CAPACITY, CHUNK_CAPACITY, PRIMITIVE_CAPACITY, ctx);
    return d3d_scene_drawables_create(ctx);
}

// Also works after a creation that stopped halfway, since resetting an empty pointer or clearing
// an empty list does nothing. It leaves `ctx.gfx` itself to the caller.
void gfx_scene_resources_free(EngineContext& ctx) {
    GraphicsState& gfx = *ctx.gfx;
    gfx.deferred_list.clear();
    gfx.depth_sort.reset();
    gfx.blend_override = nullptr;
    gfx.state_blocks.reset();
    gfx.scene_drawable_3d = {};
    gfx.scene_drawable_2d = {};
    gfx.scene_matrices = {};
    gfx.instance_pool.reset();
    gfx.sfx_pool.reset();
    // The list holds plain pointers, so clearing it frees no drawable; the owners above have done
    // that for the scene's two.
    gfx.drawable_list.clear();
}
