#include "effects/draw.h"

#include "arena/scene.h"
#include "engine/context.h"
#include "graphics/texture.h"
#include "model/packet.h"

namespace {

constexpr int UNITS_PER_TEXEL = 8;
constexpr int PALETTE_ROW_SHIFT = 6;

int as_byte(int value) { return std::clamp(value, 0, 255); }

MeshEffectKind colour_effect(const EffectModelDraw& draw) {
    using enum MeshEffectKind;
    const bool to_black = draw.far_colour == Rgb{};
    if (eng_context_get()->driver_type != DriverType::Software) return to_black ? Darken : Fade;
    if (to_black) return PaletteDarken;
    if (draw.palette_to_far_colour) return PaletteFade;
    return draw.light.alpha == 255 ? PaletteDarken : PaletteTint;
}

RenderState* own_texture(const Drawable& drawable) {
    for (RenderState& state : drawable.states)
        if (state.texture && state.texture_number == 0) return &state;
    return nullptr;
}

// A texture that one instance applies stays for the next, so a model with two always names the one that it wants.
void choose_texture(const EffectModelDraw& draw, const Drawable& drawable, MeshEffect& effect) {
    EffectFiles* files = draw.model.files;
    RenderState* second = files ? render_list_get_second_texture(draw.model.entry, files->list) : nullptr;
    effect.state = draw.second_texture && second ? second : own_texture(drawable);
    effect.apply_state = second != nullptr;
    if (SfxBatch* batch = eff_batch_of(draw.texture, true)) {
        effect.state = &batch->state;
        effect.apply_state = true;
    }
    effect.palette_number = draw.palette >> PALETTE_ROW_SHIFT;
    effect.select_palette = effect.state != nullptr;
    effect.palette_rows.fill(uint8_t(effect.palette_number));
}

void set_texture_motion(const EffectModelDraw& draw, MeshEffect& effect) {
    effect.u_scroll = float(uint8_t(draw.scroll_u)) / 256;
    effect.v_scroll = float(uint8_t(draw.scroll_v)) / 256;
    effect.uv_operation = effect.u_scroll != 0 || effect.v_scroll != 0 ? UvOperation::Scroll : UvOperation::Restore;
    if (!draw.mirror_v) return;
    effect.v_operation = VOperation::Mirror;
    effect.v_scroll = *draw.mirror_v;
}

void set_depth(const EffectModelDraw& draw, MeshEffect& effect) {
    effect.use_offset = false;
    effect.depth_mode = DepthMode::Projected;
    // OpenGL would leave out a model that asks for another depth.
    if (eng_context_get()->driver_type == DriverType::OpenGL) return;
    if (draw.depth_bias) effect.depth_mode = DepthMode::Biased;
    if (draw.fixed_depth) effect.depth_mode = DepthMode::Fixed;
    effect.depth = draw.fixed_depth.value_or(draw.depth_bias.value_or(0));
}

bool seen_from_behind(const MATRIX& view) {
    const auto row = [&](int number) { return Vec3{view[number][0], view[number][1], view[number][2]}; };
    return eff_dot(eff_cross(row(0), row(1)), row(3)) < 0;
}

// The OpenGL driver can't be told to stop culling, so a quad that is seen from behind is filled from right to left.
void add_quad(const SpritePart& part, int palette_row, Rgb tint, const MATRIX& view, SfxBatch* batch) {
    InstanceBlock* block = batch && batch->shape.is_3d ? d3d_sfx_quad_alloc(batch) : nullptr;
    if (!block) return;
    const int width = uint8_t(part.width), height = uint8_t(part.height);
    ScreenRect rect = {
        .area = {part.x * UNITS_PER_TEXEL, part.y * UNITS_PER_TEXEL, width * UNITS_PER_TEXEL, height * UNITS_PER_TEXEL},
        .uv = d3d_sfx_batch_texels({part.u + 0.5f, part.v + 0.5f, width - 1, height - 1}, batch),
        .colour = eff_device_tint(tint, colour_alpha(d3d_sfx_batch_colour(batch->state.blend_alpha << 24, batch)))};
    if (part.flags & SPRITE_MIRROR_U) std::swap(rect.uv.left, rect.uv.right);
    if (part.flags & SPRITE_MIRROR_V) std::swap(rect.uv.top, rect.uv.bottom);

    std::array<Vertex, 4>& corners = block->quad->corners = gfx_rect_vertices(rect);
    if (seen_from_behind(view)) std::rotate(corners.begin(), corners.begin() + 2, corners.end());
    block->quad->palette_row = palette_row;
    block->matrix = view;
}

int row_of(int palette_word, const SfxBatch* batch) {
    return gpu_texture_page_info(0, palette_word, batch).palette_row;
}

SfxBatch* page_of(const SpritePart& part, const SpriteTable& table, const SpriteLook& look) {
    const FolderEntry& entry = look.files->entries[look.entry];
    if (table.pages.size() > 1) {
        const size_t page = std::ranges::find(table.pages, part.page) - table.pages.begin();
        return page < entry.pages.size() ? eff_batch_of(look.files->texture(entry.pages[page]), false) : nullptr;
    }
    if (look.texture) return eff_batch_of(look.texture, false);
    return eff_batch_of(entry.sheet ? shared_sheet(entry.sheet) : look.files->texture(look.entry), false);
}

}  // namespace

ModelLight::ModelLight(Brightness brightness) : alpha(as_byte(2 * brightness.level)) {}
ModelLight::ModelLight(Fade fade) : alpha(as_byte(btl_depth_intensity(fade.level))) {}

uint32_t eff_device_tint(Rgb tint, int alpha) {
    return gpu_color_to_device(as_byte(tint.r), as_byte(tint.g), as_byte(tint.b), alpha);
}

RsdModel* eff_model_of(const ModelLook& look) {
    if (look.files) return render_list_get_model(look.entry, look.files->list);
    return look && eff_battle_scene ? eff_battle_scene->effect_shadow.get() : nullptr;
}

SfxBatch* eff_batch_of(const EffectTexture& texture, bool for_packets) {
    switch (texture.source) {
    case EffectTexture::Source::Entry: return render_list_get_texture(texture.number, texture.files->list);
    case EffectTexture::Source::Sheet:
        return for_packets ? btl_seffect_texture_alt(texture.number) : btl_seffect_texture(texture.number);
    case EffectTexture::Source::Capture: return btl_stage_copy_get(texture.number);
    default: return nullptr;
    }
}

void eff_draw_model(const EffectModelDraw& draw, const Placement& placement) {
    RsdModel* model = eff_model_of(draw.model);
    if (!gpu_enabled() || !model || !model->drawable) return;
    InstanceBlock& instance = gfx_instance_list_add(model->drawable->instances);
    instance.kind = InstanceKind::MatrixAndEffect;
    instance.matrix = eff_view_matrix(placement);
    if (draw.offset) instance.matrix = mat_mul_affine(mat_translation(draw.offset->floats()), instance.matrix);

    MeshEffect& effect = instance.effect;
    const Rgb& far = draw.far_colour;
    effect.kind = colour_effect(draw);
    effect.colour = colour_argb(draw.light.alpha, as_byte(far.r), as_byte(far.g), as_byte(far.b));
    choose_texture(draw, *model->drawable, effect);
    set_texture_motion(draw, effect);
    set_depth(draw, effect);
}

void eff_draw_model_mirrored(const EffectModelDraw& draw, Placement placement, int mirror_a, int mirror_b) {
    for (int mirror : {0, mirror_a, mirror_a | mirror_b, mirror_b}) {
        placement.mirror = mirror;
        eff_draw_model(draw, placement);
    }
}

void eff_draw_sprite(const EffectSpriteDraw& draw, const Placement& placement) {
    const SpriteLook& look = draw.look;
    if (!look.files) {
        TextureCell cell = look.cell;
        cell.u += draw.frame * cell.step;
        return eff_draw_sprite_quad({look.texture, cell, draw.tint}, placement);
    }
    const SpriteTable* table = render_list_get_secondary(look.entry, look.files->list);
    if (!gpu_enabled() || !table) return;
    const MATRIX view = eff_view_matrix(placement);
    for (const SpritePart& part : table->sprites[std::clamp<int>(draw.frame, 0, table->sprites.size() - 1)]) {
        SfxBatch* batch = page_of(part, *table, look);
        const int row = look.palette ? *look.palette >> PALETTE_ROW_SHIFT : row_of(part.palette, batch);
        add_quad(part, row, draw.tint, view, batch);
    }
}

void eff_draw_sprite_quad(const EffectQuadDraw& draw, const Placement& placement) {
    SfxBatch* batch = eff_batch_of(draw.texture, false);
    if (!gpu_enabled() || !batch) return;
    const TextureCell& cell = draw.cell;
    const SpritePart part = {.x = int16_t(cell.x),
                             .y = int16_t(cell.y),
                             .u = uint8_t(cell.u),
                             .v = uint8_t(cell.v),
                             .width = int16_t(cell.width),
                             .height = int16_t(cell.height)};
    add_quad(part, row_of(cell.palette, batch), draw.tint, eff_view_matrix(placement), batch);
}
