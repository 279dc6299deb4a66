// Render states, textures and palettes: what is kept of them, and how a group or batch gets its span routine.

#include "graphics/blend.h"
#include "graphics/load_options.h"
#include "graphics/sw/pipeline.h"

namespace {

// The colour key comes after the texture's own, and so wins.
constexpr StateId COPIED_SWITCHES[] = {STATE_DITHER,     STATE_PERSPECTIVE, STATE_DEPTH_TEST, STATE_DEPTH_WRITE,
                                       STATE_COLOUR_KEY, STATE_WRAP_U,      STATE_WRAP_V};

// Blocks are layered: only what a block changes is written, and every other switch keeps the value
// that an earlier block or call gave it. `changes` says whether the block speaks of a state at
// all, `has` whether it turns it on.
void sw_apply_render_state(RenderState& state, EngineContext& ctx) {
    CurrentSwitches& switches = sw_switches(ctx);
    if (state.changes(STATE_TEXTURE)) {
        switches.texture = state.texture;
        if (state.texture && state.has(STATE_TEXTURE))
            switches.on[STATE_COLOUR_KEY] = d3d_texture_keyed(*state.texture);
    }
    for (StateId id : COPIED_SWITCHES)
        if (state.changes(id)) switches.on[id] = state.has(id);

    // No state switches culling on again: only gfx_set_render_state does.
    if (state.changes(STATE_NO_CULLING) && state.has(STATE_NO_CULLING))
        switches.on[STATE_NO_CULLING] = true;
    else if (state.changes(STATE_CULL_CLOCKWISE))
        switches.on[STATE_CULL_CLOCKWISE] = state.has(STATE_CULL_CLOCKWISE);

    if (state.changes(STATE_BLEND)) {
        // An override supplies the mode but cannot switch blending on: a block that turns blending
        // off still ends with None.
        const RenderState& blending = ctx.gfx->blend_override ? *ctx.gfx->blend_override : state;
        switches.blend_mode = state.has(STATE_BLEND) ? blending.blend_mode : BlendMode::None;
    }
    if (state.changes(STATE_SHADE_MODE))
        switches.gouraud = state.has(STATE_SHADE_MODE) && state.shade_mode != ShadeMode::Flat;
}

// Spans blend by the mode alone, without factors or alpha.
const BlendRecord* sw_get_blend_mode(BlendMode, EngineContext&) {
    // One constant record answers for all modes. Being static, it stays valid after the call, and
    // the result is never null.
    static constexpr BlendRecord RECORD;
    return &RECORD;
}

bool same_layout(const TextureFormat& a, const TextureFormat& b) {
    // Size and pitch are left out, since only the way a single pixel is stored decides whether a
    // conversion is needed.
    return a.paletted == b.paletted && a.bits_per_pixel == b.bits_per_pixel && a.bytes_per_pixel == b.bytes_per_pixel &&
           a.red == b.red && a.green == b.green && a.blue == b.blue && a.alpha == b.alpha;
}

// Indices, and pixels that are the screen's already, are drawn straight from the set.
std::shared_ptr<TextureObject> sw_texture_load(std::shared_ptr<TextureObject> texture, std::shared_ptr<TextureSet> set,
                                               const TextureFormat& format) {
    // Refused before the texture is touched, so a failed reload leaves an existing one as it was.
    if (!set || !d3d_texset_has_pixels(*set)) return nullptr;
    if (!texture) texture = d3d_texture_alloc();
    // sw_texture_bind takes a texture with a palette to be paletted. One left over from an earlier
    // load would have 16-bit pixels read as indices.
    d3d_texture_palette_free(*texture);
    texture->texture_set = set;
    texture->format = format;

    if (format.paletted) return d3d_texture_palette_create(format.bits_per_pixel, *texture) ? texture : nullptr;
    if (!same_layout(format, set->format)) {
        // The new pitch is set first because both the size and the conversion depend on it: 256
        // pixels of 2 bytes give rows of 512 bytes without padding. The result is kept in the set,
        // not in the texture.
        texture->format.pitch = set->format.width * format.bytes_per_pixel;
        set->converted_pixels.resize(size_t(texture->format.pitch) * set->format.height);
        d3d_texset_convert_pixels(*set, texture->format, set->converted_pixels.data());
    }
    return texture;
}

bool sw_write_palette(int first, int count, std::span<const uint32_t> colours, int destination, Palette* palette,
                      TextureObject*) {
    if (!palette) return false;
    // The operation is given no context, so the driver has to be fetched from the global one.
    const SwDriver& sw = sw_driver(*eng_context_get());
    // `first` counts within `colours` and `destination` within the palette. The count is cut to
    // the palette's entries before either array is written.
    count = palette_entries_within(count, destination, palette->entry_count);
    palette_pixels_from_colours(count, first, colours, destination, palette->screen_pixels);
    // Follows the write above, since it reads the new screen pixels back. Each remapped entry is
    // the same colour at half strength.
    for (int i = destination; i < destination + count; i++)
        palette->remapped_pixels[i] = sw.half_table[palette->screen_pixels[i]];
    return true;
}

// A copy, so that any index is safe: those beyond the palette's end are black.
void bind_palette_row(int row, const Palette& palette, SpanTexture& out) {
    // A row out of range falls back to the nearest one: row 9 of a palette with 4 rows of 16
    // entries becomes row 3, which starts at entry 48. The palette must have at least one row, or
    // the clamp's limits are reversed.
    const int first = std::clamp(row, 0, palette.palette_count - 1) * palette.entries_per_palette;
    const int count = palette_entries_within(int(out.palette.size()), first, palette.entry_count);
    // copy_n returns the place where it stopped, and the fill blackens the rest from there. All
    // 256 entries are thus defined for any one-byte index.
    std::fill(std::copy_n(&palette.screen_pixels[first], count, out.palette.begin()), out.palette.end(), 0);
}

// Leaves `texels` null when the set no longer holds them all.
void sw_texture_bind(const TextureObject& texture, SpanTexture& out) {
    const TextureSet& set = *texture.texture_set;
    out.paletted = texture.palette != nullptr;
    out.width = set.format.width;
    out.height = set.format.height;
    if (out.paletted) bind_palette_row(texture.palette_index, *texture.palette, out);

    // Indices are always read from the set's original pixels, even if the set also holds a
    // converted copy. Direct texels use that copy when there is one.
    const Bytes& texels = out.paletted || set.converted_pixels.empty() ? set.pixels : set.converted_pixels;
    // One byte for each index and two for each screen pixel: a 64 by 64 texture needs 4096 or 8192
    // bytes.
    const size_t needed = size_t(out.width) * out.height * (out.paletted ? 1 : 2);
    // The pointer is borrowed from the set and goes stale if those bytes are resized, so the
    // texture is bound again at each setup.
    out.texels = texels.size() >= needed ? texels.data() : nullptr;
}

TriangleType triangle_type(uint32_t render_flags, const CurrentSwitches& switches) {
    // The order is the precedence: a texture outranks shading, the flags count only with Gouraud
    // shading, and the edge flag wins over the average when both are set.
    if (switches.texture) return TriangleType::Textured;
    if (!switches.gouraud) return TriangleType::Flat;
    if (render_flags & RENDER_EDGE_GOURAUD) return TriangleType::RowGouraud;
    return render_flags & RENDER_AVERAGE_COLOUR ? TriangleType::Average : TriangleType::Gouraud;
}

TriangleTypeData sw_select_triangle_type(uint32_t render_flags, const CurrentSwitches& switches, bool paletted) {
    const TriangleType type = triangle_type(render_flags, switches);
    // fixed_depth is not named and so starts empty, which ends the effect of an earlier group's
    // depth. The conditions for vertex_alpha are those under which the span tables give the
    // VertexAlpha routine to flat triangles.
    return {.type = type,
            .draw_function = sw_span_function({type, switches.on[STATE_DEPTH_TEST], switches.on[STATE_COLOUR_KEY],
                                               paletted, switches.blend_mode, render_flags}),
            .render_flags = render_flags,
            .vertex_alpha = type == TriangleType::Flat && switches.blend_mode == BlendMode::Half &&
                            render_flags & RENDER_VERTEX_ALPHA};
}

}  // namespace

void sw_prim_setup(const Drawable& drawable, EngineContext& ctx) {
    SwDriver& sw = sw_driver(ctx);
    const CurrentSwitches& switches = sw_switches(ctx);
    SpanTexture& texture = sw.span.texture;
    // Reset first, so that an untextured draw does not keep a pointer to the texels of the one
    // before.
    texture.texels = nullptr;
    if (switches.texture) sw_texture_bind(*switches.texture, texture);
    sw.type_data = sw_select_triangle_type(drawable.render_flags, switches, texture.paletted);
    // The tables know nothing of missing texels and would still name a textured routine, which
    // would then read through null. Without a routine the group is not drawn.
    if (switches.texture && !texture.texels) sw.type_data.draw_function = nullptr;
}

void sw_state_ops_fill(DriverOps& ops) {
    // Nothing to release here, as the driver makes no copy of the texels outside the texture set.
    ops.texture_unload = [](TextureObject&) {};
    ops.texture_load = sw_texture_load;
    ops.set_palette = [](int, int, int, Palette*, TextureObject*) { return true; };  // binding reads the row in use
    ops.write_palette = sw_write_palette;
    ops.get_blend_mode = sw_get_blend_mode;

    // Sets a switch either way without asking a state block, and so can also clear
    // STATE_NO_CULLING.
    ops.set_render_state = [](StateId id, bool on, EngineContext& ctx) { sw_switches(ctx).on[id] = on; };
    ops.apply_render_state = ops.apply_prim_state = ops.apply_prim_state_textured = sw_apply_render_state;
    // Only the blend mode changes. Unlike sw_apply_render_state, this does not consult the blend
    // override.
    ops.apply_preset_state = [](BlendMode preset, EngineContext& ctx) { sw_switches(ctx).blend_mode = preset; };
}
