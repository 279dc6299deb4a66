/*
 * Recolours, fades and scrolls a drawable's vertices and palettes, group by group.
 * d3d_mesh_effect_group is the centre: it visits a group's vertices for colours and then texture
 * coordinates, and afterwards applies the state block and the palette choice if the effect asks
 * for them. Fades start from the saved base colours and scrolling from the model's coordinates, so
 * repeating one with another amount does not accumulate. The modulate and add calls work on the
 * current colours and do accumulate.
 */
#include "graphics/mesh_effect.h"

#include "engine/context.h"
#include "graphics/draw.h"
#include "graphics/drawable.h"
#include "graphics/texture.h"

namespace {

using enum MeshEffectKind;

float weight_of(const MeshEffect& effect) { return effect.amount() / 255.0f; }
bool is_palette_kind(MeshEffectKind kind) {
    return kind == PaletteFade || kind == PaletteDarken || kind == PaletteTint;
}

// The kinds that start from the vertex as it is.
void change_current_colour(const MeshEffect& effect, Vertex& vertex) {
    switch (effect.kind) {
    case SetAlpha: vertex.colour = colour_with_alpha(vertex.colour, effect.amount()); break;
    case SetColour: vertex.colour = effect.colour; break;
    case ColourFunction:
        if (effect.colour_function) effect.colour_function(vertex.colour, effect);
        break;
    case VertexFunction:
        if (effect.vertex_function) effect.vertex_function(vertex, vertex.colour);
        break;
    // Kinds handled by change_from_base end up here and change nothing. No kind is handled in both
    // functions, so change_colours can call the two in turn without testing.
    default: break;
    }
}

// The kinds that start from its base colour.
void change_from_base(const MeshEffect& effect, LightVertex& record, Vertex& vertex) {
    // Integer arithmetic that multiplies before dividing: amount 128 on channel 200 is 25600 /
    // 255, which gives 100.
    auto darkened = [&](int channel) { return effect.amount() * channel / 255; };
    const uint32_t base = record.base_packed;
    const float weight = weight_of(effect);
    switch (effect.kind) {
    case DarkenOpaque:
        vertex.colour =
            colour_rgb(darkened(colour_red(base)), darkened(colour_green(base)), darkened(colour_blue(base)));
        break;
    case Fade:
    case PaletteFade:
        d3d_colour_blend(weight, 1 - weight, gfx_colour_from_bytes(effect.colour), record.base, vertex.colour);
        break;
    case Darken:
    case PaletteDarken: d3d_colour_scale(weight, record.base, vertex.colour); break;
    case PaletteTint: d3d_colour_modulate_255(gfx_colour_from_bytes(effect.colour), record.base, vertex.colour); break;
    case Restore: vertex.colour = base; break;
    case BaseFunction:
        // The function gets the record's own packed base, not the copy above, so what it writes
        // there lasts and a later Restore shows it. The float base, which the fades read, does not
        // follow by itself.
        if (effect.base_function) effect.base_function(record.base_packed, vertex, vertex.colour);
        break;
    default: break;
    }
}

void change_palette_row(const MeshEffect& effect, int row, TextureObject& texture) {
    Palette& palette = *texture.palette;
    // The row number comes from the effect and may not fit this texture's palette, so it is
    // checked before it is used as an offset.
    if (row >= palette.palette_count || palette.float_copy.empty()) return;
    const float weight = weight_of(effect);
    const FloatColour colour = gfx_colour_from_bytes(effect.colour);
    if (effect.kind == PaletteFade) d3d_palette_row_blend(weight, 1 - weight, colour, row, palette);
    if (effect.kind == PaletteDarken) d3d_palette_row_scale(weight, row, palette);
    if (effect.kind == PaletteTint) d3d_palette_row_modulate(colour, row, palette);

    int first = row * palette.entries_per_palette;
    // The last row may be short: with 16 entries a row and 40 in all, row 2 starts at 32 and has
    // only 8.
    int count = std::min(palette.entries_per_palette, palette.entry_count - first);
    gfx_store_palette_entries(first, count, palette.colours, first, &palette, &texture);
    gfx_select_palette_row(row, &texture);
}

void change_colours(int group, const MeshEffect& effect, GroupVertices& view) {
    if (is_palette_kind(effect.kind)) {
        // A group past the end of palette_rows is left alone altogether; its vertices are not
        // changed instead.
        if (size_t(group) >= effect.palette_rows.size()) return;
        // If the texture is gone or has no palette, control falls through to the vertex loop,
        // where change_from_base gives the palette kinds their per-vertex form.
        std::shared_ptr<TextureObject> texture = view.texture.lock();
        if (texture && texture->palette) return change_palette_row(effect, effect.palette_rows[group], *texture);
    }
    for (size_t i = 0; i < view.vertices.size(); i++) {
        change_current_colour(effect, view.vertices[i]);
        // The records run parallel to the vertices. A group without them ignores the kinds that
        // start from the base colour.
        if (!view.light_vertices.empty()) change_from_base(effect, view.light_vertices[i], view.vertices[i]);
    }
}

float scrolled(float coordinate, float scroll) {
    float sum = coordinate + scroll;
    // Wraps once at most: 0.75 + 0.5 gives 0.25, but a sum of 2 or more stays at 1 or above, and a
    // negative sum is not wrapped.
    return sum >= 1 ? sum - 1 : sum;
}

void change_tex_coords(const MeshEffect& effect, GroupVertices& view) {
    if (view.tex_coords.empty()) return;
    for (size_t i = 0; i < view.vertices.size(); i++) {
        Vertex& vertex = view.vertices[i];
        const TexCoord& model = view.tex_coords[i];
        if (effect.uv_operation == UvOperation::Restore) {
            vertex.u = model.u;
            vertex.v = model.v;
        } else if (effect.uv_operation == UvOperation::Scroll) {
            vertex.u = scrolled(model.u, effect.u_scroll);
            vertex.v = scrolled(model.v, effect.v_scroll);
        }
        // Runs after the u and v operation and overrides its v, so Scroll with Mirror scrolls u
        // alone. Both read v_scroll: mirrored with v_scroll 1, a model v of 0.25 becomes 0.75.
        if (effect.v_operation == VOperation::Restore) vertex.v = model.v;
        if (effect.v_operation == VOperation::Mirror) vertex.v = effect.v_scroll - model.v;
    }
}

void change_all_groups(const MeshEffect& effect, Drawable* drawable) {
    // The null test sits in the loop condition, so a null drawable simply gets no passes.
    for (int group = 0; drawable && group < drawable->group_count; group++)
        d3d_mesh_effect_group(group, *drawable, effect);
}

}  // namespace

void d3d_mesh_effect_init(MeshEffectKind kind, MeshEffect& effect) {
    effect.kind = kind;
    effect.use_callback = effect.select_palette = effect.apply_state = effect.use_offset = false;
    effect.uv_operation = UvOperation::None;
    effect.v_operation = VOperation::None;
    effect.depth_mode = DepthMode::Projected;
    effect.state = nullptr;
    effect.palette_rows = {};
}

void d3d_mesh_effect_apply(const MeshEffect& effect, Drawable* drawable) {
    // The copy holds the state pointer, not the state itself, so the state must live until the
    // deferred groups have been drawn.
    if (drawable) drawable->effect = effect;
    change_all_groups(effect, drawable);
}

void d3d_mesh_effect_group(int group, Drawable& drawable, const MeshEffect& effect) {
    d3d_mesh_group_visit(group, &drawable, [&](GroupVertices& view) {
        change_colours(group, effect, view);
        change_tex_coords(effect, view);
    });
    // Outside the visitor, so this runs once for each group and not for each vertex.
    if (effect.apply_state) gfx_apply_state_block_checked(effect.state, *eng_context_get());
    if (effect.select_palette) d3d_palette_select(effect.palette_number, effect.state);
}

void d3d_mesh_colour_set_all(uint32_t colour, Drawable* drawable) {
    // The temporary effect is not stored in the drawable, so deferred groups still apply whichever
    // effect d3d_mesh_effect_apply left there.
    change_all_groups({.kind = SetColour, .colour = colour}, drawable);
}

void d3d_mesh_colours_restore(Drawable* drawable) { change_all_groups({.kind = Restore}, drawable); }

void d3d_mesh_colours_save(Drawable* drawable) {
    d3d_mesh_groups_visit(drawable, [](GroupVertices& view) {
        if (view.light_vertices.empty()) return;
        for (size_t i = 0; i < view.vertices.size(); i++) {
            // Both forms of the base must change together: Restore and DarkenOpaque read the
            // packed one, Fade and Darken the float one.
            view.light_vertices[i].base_packed = view.vertices[i].colour;
            view.light_vertices[i].base = gfx_colour_from_bytes(view.vertices[i].colour);
        }
    });
}

void d3d_mesh_modulate_all(uint32_t colour, Drawable* drawable) {
    const FloatColour unit = gfx_unit_colour(colour);
    d3d_mesh_group_vertices_apply(
        [&](int, Vertex& vertex) { d3d_colour_modulate(gfx_unit_colour(vertex.colour), unit, vertex.colour); },
        drawable);
}

void d3d_mesh_add_colour_all(const FloatColour& unit, Drawable* drawable) {
    d3d_mesh_group_vertices_apply(
        [&](int, Vertex& vertex) { d3d_colour_add_clamped(gfx_unit_colour(vertex.colour), unit, vertex.colour); },
        drawable);
}

void d3d_mesh_base_grey(uint32_t value, Drawable* drawable) {
    // Only the records change. The vertices show it once an effect that starts from the base, such
    // as Restore, is applied.
    d3d_mesh_group_visit(0, drawable, [&](GroupVertices& view) {
        for (LightVertex& record : view.light_vertices) {
            // The green of value is a bit mask, not a factor: blue 0xF0 with mask 0x3C gives a
            // grey of 0x30.
            int blue = colour_blue(record.base_packed), grey = blue & colour_green(value);
            record.base_packed = colour_argb(colour_alpha(record.base_packed), grey, grey, blue);
            record.base.red = record.base.green = float(grey);
        }
    });
}
