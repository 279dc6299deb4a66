// Turns packets into the vertices of batches.
#include "model/packet.h"

#include <algorithm>
#include <cstring>

#include "graphics/draw.h"
#include "graphics/texture.h"
#include "model/projection.h"
#include "model/render_sets.h"

namespace {

constexpr int QUARTER_ALPHA = 64;
constexpr size_t FIRST_COLOUR_OFFSET = 4, FIRST_POINT_OFFSET = 8, WORD = 4;

// The half of the settings that the graphics below know nothing of.
struct BlendSettings {
    bool enabled = true;
    std::array<uint8_t, 4> alphas = {255, 255, 255, 255};
    int mode = GPU_MODE_ADD;
    bool alternate_set = false, overlay = false;
} settings;

alignas(16) uint8_t gpu_packet_scratch[GPU_PACKET_BUFFER_SIZE];

enum class Figure { None, Polygon, PolyLine, Dot, Rectangle };

struct KindLayout {
    Figure figure = Figure::None;
    int corners = 0;
    GpuBatchIndex batch = GPU_BATCH_F3;
    int side = 0;  // of a rectangle; 0: its size follows the corner

    bool textured() const { return batch >= GPU_BATCH_FT3; }
    bool shaded() const {
        return batch == GPU_BATCH_LINE_G || batch == GPU_BATCH_G3 || batch == GPU_BATCH_G4 || batch >= GPU_BATCH_GT3;
    }
    size_t corner_bytes() const { return WORD * (1 + textured() + shaded()); }
};

constexpr auto LAYOUTS = [] {
    constexpr std::pair<GpuKind, KindLayout> DRAWN[] = {
        {GpuKind::PolyF3, {Figure::Polygon, 3, GPU_BATCH_F3}},
        {GpuKind::PolyFT3, {Figure::Polygon, 3, GPU_BATCH_FT3}},
        {GpuKind::PolyF4, {Figure::Polygon, 4, GPU_BATCH_F4}},
        {GpuKind::PolyFT4, {Figure::Polygon, 4, GPU_BATCH_FT4}},
        {GpuKind::PolyG3, {Figure::Polygon, 3, GPU_BATCH_G3}},
        {GpuKind::PolyGT3, {Figure::Polygon, 3, GPU_BATCH_GT3}},
        {GpuKind::PolyG4, {Figure::Polygon, 4, GPU_BATCH_G4}},
        {GpuKind::PolyGT4, {Figure::Polygon, 4, GPU_BATCH_GT4}},
        {GpuKind::LineF2, {Figure::Polygon, 2, GPU_BATCH_LINE_F}},
        {GpuKind::LineG2, {Figure::Polygon, 2, GPU_BATCH_LINE_G}},
        {GpuKind::LineG3, {Figure::PolyLine, 3, GPU_BATCH_LINE_G}},
        {GpuKind::Tile1, {Figure::Dot, 1, GPU_BATCH_F3}},
        {GpuKind::Tile, {Figure::Rectangle, 1, GPU_BATCH_F4}},
        {GpuKind::Tile8, {Figure::Rectangle, 1, GPU_BATCH_F4, 8}},
        {GpuKind::Tile16, {Figure::Rectangle, 1, GPU_BATCH_F4, 16}},
        {GpuKind::Sprite, {Figure::Rectangle, 1, GPU_BATCH_FT4}},
        {GpuKind::Sprite8, {Figure::Rectangle, 1, GPU_BATCH_FT4, 8}},
        {GpuKind::Sprite16, {Figure::Rectangle, 1, GPU_BATCH_FT4, 16}},
    };
    std::array<KindLayout, 64> by_kind = {};
    for (const auto& [kind, layout] : DRAWN) by_kind[size_t(kind)] = layout;
    return by_kind;
}();

template <class Field>
Field field_at(const uint8_t* packet, size_t offset) {
    Field field;
    std::memcpy(&field, packet + offset, sizeof field);
    return field;
}

struct Destination {
    GpuRenderSet* set = nullptr;
    int alpha = 255;
};

Destination destination_of(uint8_t code) {
    if (!settings.enabled) return {};
    if (!(code & GPU_SEMI_TRANSPARENT)) return {gpu_render_set(settings.overlay ? GPU_SET_OVERLAY : GPU_SET_OPAQUE)};
    switch (settings.mode) {
    case GPU_MODE_ALPHA:
        return {gpu_render_set(settings.alternate_set ? GPU_SET_ALTERNATE : GPU_SET_ALPHA), settings.alphas[0]};
    case GPU_MODE_ADD: return {gpu_render_set(GPU_SET_ADD)};
    case GPU_MODE_ADD_QUARTER: return {gpu_render_set(GPU_SET_ADD), QUARTER_ALPHA};
    default: return {};
    }
}

// Up to here, u and v are texels.
void emit(std::span<const Vertex> vertices, int palette_row, SfxBatch* batch) {
    if (!batch || vertices.size() % batch->shape.vertices != 0) return;
    const Reservation room = d3d_sfx_batch_reserve(int(vertices.size()) / batch->shape.vertices, batch);
    std::ranges::transform(vertices, room.vertices.begin(), [&](Vertex vertex) {
        vertex.u *= batch->reciprocal_width;
        vertex.v *= batch->reciprocal_height;
        return vertex;
    });
    if (batch->shape.textured) room.palette_rows[0] = uint8_t(batch->palette_row = palette_row);
}

Vertex moved(Vertex vertex, float across, float down) {
    vertex.x += across;
    vertex.u += across;
    vertex.y += down;
    vertex.v += down;
    return vertex;
}

// Nothing for a corner behind the eye.
std::optional<Vertex> read_corner(const uint8_t* packet, const KindLayout& layout, int index, int alpha) {
    const size_t point_offset = FIRST_POINT_OFFSET + index * layout.corner_bytes();
    const bool is_shaded_quad = layout.batch == GPU_BATCH_G4;
    Vertex vertex;

    Vec4 place;
    if (gpu_draw_settings.screen_mode) {
        const auto at = field_at<PsxPoint>(packet, point_offset);
        const int depth = is_shaded_quad && gpu_draw_settings.per_vertex ? index : 0;
        place = {float(at.x), float(at.y), gpu_draw_settings.z[depth], gpu_draw_settings.rhw[depth]};
    } else if (!mat_project_divide_rhw(psx_get_vertex_slot(index), place)) {
        return {};
    }
    vertex_place(place, vertex);

    const auto colour = field_at<PsxColor>(packet, layout.shaded() ? point_offset - WORD : FIRST_COLOUR_OFFSET);
    if (layout.textured()) {
        const auto corner = field_at<GpuTexturedCorner>(packet, point_offset);
        vertex.u = corner.u;
        vertex.v = corner.v;
        vertex.colour = gpu_color_to_device(colour.r, colour.g, colour.b, alpha);
    } else {
        vertex.colour = colour_argb(is_shaded_quad ? settings.alphas[index] : alpha, colour.r, colour.g, colour.b);
    }
    return vertex;
}

void emit_packet(const uint8_t* packet, const KindLayout& layout, int alpha, SfxBatch* batch) {
    std::array<Vertex, 4> v;
    for (int i = 0; i < layout.corners; i++) {
        const std::optional<Vertex> corner = read_corner(packet, layout, i, alpha);
        if (!corner) return;
        v[i] = *corner;
    }
    const int clut = layout.textured() ? field_at<GpuTexturedCorner>(packet, FIRST_POINT_OFFSET).word : 0;
    const int row = gpu_texture_page_info(0, clut, batch).palette_row;

    switch (layout.figure) {
    case Figure::None: return;
    case Figure::Polygon: return emit(std::span(v).first(layout.corners), row, batch);
    case Figure::PolyLine: return emit(std::array{v[0], v[1], v[1], v[2]}, row, batch);
    case Figure::Dot: return emit(std::array{v[0], moved(v[0], 1, 0), moved(v[0], 0, 1)}, row, batch);
    case Figure::Rectangle: {
        if (!gpu_draw_settings.screen_mode) return;
        const PsxPoint size = layout.side ? PsxPoint{int16_t(layout.side), int16_t(layout.side)}
                                          : field_at<PsxPoint>(packet, FIRST_POINT_OFFSET + layout.corner_bytes());
        return emit(std::array{v[0], moved(v[0], size.x, 0), moved(v[0], 0, size.y), moved(v[0], size.x, size.y)}, row,
                    batch);
    }
    }
}

}  // namespace

void gpu_draw_primitive(const uint8_t* packet) {
    const uint8_t code = field_at<PsxColor>(packet, FIRST_COLOUR_OFFSET).code;
    const KindLayout& layout = LAYOUTS[code / 4];
    if (const Destination to = destination_of(code); to.set) {
        emit_packet(packet, layout, to.alpha, to.set->batches[layout.batch]);
        if (layout.batch == GPU_BATCH_G4 && gpu_draw_settings.screen_mode) gpu_draw_settings.per_vertex = false;
    }
    gpu_draw_settings.screen_mode = false;
    settings.mode = GPU_MODE_ADD;
    settings.alternate_set = settings.overlay = false;
}

void gpu_emit_poly_ft4_screen(uint32_t colour, const std::array<GpuTexturedCorner, 4>& corners, int palette_row,
                              float z, float rhw, SfxBatch* batch) {
    std::array<Vertex, 4> vertices;
    std::ranges::transform(corners, vertices.begin(), [&](const GpuTexturedCorner& corner) {
        return Vertex{float(corner.at.x), float(corner.at.y), z, rhw, colour, COLOUR_BLACK,
                      float(corner.u),    float(corner.v)};
    });
    emit(vertices, palette_row, batch);
}

void gpu_bind_texture(GpuKind kind, int set_index, SfxBatch* batch) {
    GpuRenderSet* set = gpu_render_set(settings.alternate_set ? GPU_SET_ALTERNATE : set_index);
    if (!set || !batch || size_t(kind) >= LAYOUTS.size()) return;
    if (const KindLayout& layout = LAYOUTS[size_t(kind)]; layout.textured()) set->batches[layout.batch] = batch;
}

int gpu_set_semi_trans_mode(int mode) { return settings.mode = mode; }
void gpu_use_alt_translucent_set(bool on) { settings.alternate_set = on; }
void gpu_use_overlay_set(bool on) { settings.overlay = on; }
void gpu_set_translucency_alpha(int alpha) { settings.alphas[0] = uint8_t(alpha); }

void gpu_set_vertex_alphas(int a0, int a1, int a2, int a3) {
    settings.alphas = {uint8_t(a0), uint8_t(a1), uint8_t(a2), uint8_t(a3)};
}

void gpu_set_enabled(bool on) { settings.enabled = on; }
bool gpu_enabled() { return settings.enabled; }
uint8_t* gpu_packet_buffer() { return gpu_packet_scratch; }

uint32_t gpu_color_to_device(int r, int g, int b, int alpha) {
    const auto doubled = [](int channel) { return std::min(uint8_t(channel) * 2, 255); };
    return colour_argb(alpha, doubled(r), doubled(g), doubled(b));
}

GpuTexturePageInfo gpu_texture_page_info(int page, int clut, const SfxBatch* batch) {
    const TextureSet* set = batch && batch->state.texture ? batch->state.texture->texture_set.get() : nullptr;
    if (!set) return {};
    GpuTexturePageInfo info = {.palette_x = (clut & 0x3F) << 4, .palette_y = clut >> 6};
    info.palette_row = int(std::max<int64_t>(int64_t{info.palette_y} - set->palette_y, 0));
    if (set->source_depth == 4 || set->source_depth == 8) {
        const int mode_shift = set->source_depth == 4 ? 5 : 7;
        info.page_mode = page >> mode_shift & 3;
        info.page = page & ~(3 << mode_shift);
    }
    return info;
}
