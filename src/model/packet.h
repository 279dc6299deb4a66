// Primitive packets: a small record for each triangle, quad, line or sprite. The rain, the battle's overlays and the
// swirl into a battle are drawn by them; the effects write straight into the same batches.
//
//     POLY_FT4 spark = {.colour = {128, 96, 64, GPU_SEMI_TRANSPARENT}};
//     gpu_packet_set_texels(0, 0, 31, 31, spark);
//     gpu_bind_texture(POLY_FT4::KIND, GPU_SET_ADD, picture);
//     psx_rot_average4_slots(a, b, c, d);  // or fill corners[i].at and call gpu_set_screen_depth
//     gpu_draw_primitive(spark);
//
// Quads run top-left, top-right, bottom-left, bottom-right. A texture is tinted by the colour; 128 leaves it as it is.
// The packets end up in the batches of model/render_sets.h.
#pragma once

#include <array>
#include <cstdint>

#include "model/fixed.h"

// A packet's code, the fourth byte of its first colour, is its kind x 4 with this bit or without.
constexpr uint8_t GPU_SEMI_TRANSPARENT = 0x02;

enum class GpuKind : uint8_t {
    PolyF3 = 8,
    PolyFT3 = 9,
    PolyF4 = 10,
    PolyFT4 = 11,
    PolyG3 = 12,
    PolyGT3 = 13,
    PolyG4 = 14,
    PolyGT4 = 15,
    LineF2 = 16,
    LineG2 = 20,
    LineG3 = 22,
    Tile = 24,
    Sprite = 25,
    Tile1 = 26,
    Tile8 = 28,
    Sprite8 = 29,
    Tile16 = 30,
    Sprite16 = 31,
};

constexpr uint8_t gpu_code(GpuKind kind, bool semi_transparent = false) {
    return uint8_t(uint8_t(kind) * 4 + (semi_transparent ? GPU_SEMI_TRANSPARENT : 0));
}

// `at` counts only in screen mode. `word` is the palette word of a packet's first corner and the page word of its
// second, which drawing ignores.
struct GpuCorner {
    PsxPoint at = {};
};
struct GpuTexturedCorner {
    PsxPoint at = {};
    uint8_t u = 0, v = 0;
    uint16_t word = 0;
};
struct GpuShadedCorner {
    PsxColor colour = {};
    PsxPoint at = {};
};
struct GpuShadedTexturedCorner {
    PsxColor colour = {128, 128, 128};
    PsxPoint at = {};
    uint8_t u = 0, v = 0;
    uint16_t word = 0;
};

// The records are exact to the byte, so that packets can also come from data. Drawing ignores the tag.
template <GpuKind Kind, class Corner, int Count>
struct GpuFlatPacket {
    static constexpr GpuKind KIND = Kind;
    uint32_t tag = 0;
    PsxColor colour = {128, 128, 128, gpu_code(Kind)};
    std::array<Corner, Count> corners = {};
};

template <GpuKind Kind, class Corner, int Count>
struct GpuShadedPacket {
    static constexpr GpuKind KIND = Kind;
    uint32_t tag = 0;
    std::array<Corner, Count> corners = {};
};

template <GpuKind Kind, class Corner>
struct GpuRectPacket {
    static constexpr GpuKind KIND = Kind;
    uint32_t tag = 0;
    PsxColor colour = {128, 128, 128, gpu_code(Kind)};
    std::array<Corner, 1> corners = {};
    int16_t width = 0, height = 0;
};

using POLY_F3 = GpuFlatPacket<GpuKind::PolyF3, GpuCorner, 3>;
using POLY_F4 = GpuFlatPacket<GpuKind::PolyF4, GpuCorner, 4>;
using POLY_FT3 = GpuFlatPacket<GpuKind::PolyFT3, GpuTexturedCorner, 3>;
using POLY_FT4 = GpuFlatPacket<GpuKind::PolyFT4, GpuTexturedCorner, 4>;
using POLY_G3 = GpuShadedPacket<GpuKind::PolyG3, GpuShadedCorner, 3>;
using POLY_G4 = GpuShadedPacket<GpuKind::PolyG4, GpuShadedCorner, 4>;
using POLY_GT3 = GpuShadedPacket<GpuKind::PolyGT3, GpuShadedTexturedCorner, 3>;
using POLY_GT4 = GpuShadedPacket<GpuKind::PolyGT4, GpuShadedTexturedCorner, 4>;
using LINE_F2 = GpuFlatPacket<GpuKind::LineF2, GpuCorner, 2>;
using LINE_G2 = GpuShadedPacket<GpuKind::LineG2, GpuShadedCorner, 2>;
using LINE_G3 = GpuShadedPacket<GpuKind::LineG3, GpuShadedCorner, 3>;
using TILE_1 = GpuFlatPacket<GpuKind::Tile1, GpuCorner, 1>;
// These are drawn in screen mode only.
using TILE = GpuRectPacket<GpuKind::Tile, GpuCorner>;
using TILE_8 = GpuFlatPacket<GpuKind::Tile8, GpuCorner, 1>;
using TILE_16 = GpuFlatPacket<GpuKind::Tile16, GpuCorner, 1>;
using SPRT = GpuRectPacket<GpuKind::Sprite, GpuTexturedCorner>;
using SPRT_8 = GpuFlatPacket<GpuKind::Sprite8, GpuTexturedCorner, 1>;
using SPRT_16 = GpuFlatPacket<GpuKind::Sprite16, GpuTexturedCorner, 1>;

template <class Packet>
concept GpuPacket = requires {
    Packet::KIND;
};

constexpr PsxColor& gpu_packet_colour(GpuPacket auto& packet) {  // the first, which holds the code
    if constexpr (requires { packet.colour; })
        return packet.colour;
    else
        return packet.corners[0].colour;
}

constexpr void gpu_packet_set_semi_transparent(bool on, GpuPacket auto& packet) {
    gpu_packet_colour(packet).code = gpu_code(packet.KIND, on);
}

// For quads: an upright rectangle of the screen, and one of the texture.
constexpr void gpu_packet_set_area(int left, int top, int right, int bottom, GpuPacket auto& quad) {
    static_assert(std::tuple_size_v<decltype(quad.corners)> == 4);
    for (int i = 0; i < 4; i++) quad.corners[i].at = {int16_t(i % 2 ? right : left), int16_t(i / 2 ? bottom : top)};
}

constexpr void gpu_packet_set_texels(int left, int top, int right, int bottom, GpuPacket auto& quad) {
    static_assert(std::tuple_size_v<decltype(quad.corners)> == 4);
    for (int i = 0; i < 4; i++) {
        quad.corners[i].u = uint8_t(i % 2 ? right : left);
        quad.corners[i].v = uint8_t(i / 2 ? bottom : top);
    }
}

// Draws one packet: at the vertex slots (model/projection.h), or in screen mode (graphics/draw.h) at its own points.
// One with an unknown code, a vertex behind the eye, or no batch to go to is dropped.
void gpu_draw_primitive(const uint8_t* packet);

// A record's type gives the kind; of its code only GPU_SEMI_TRANSPARENT counts.
void gpu_draw_primitive(GpuPacket auto packet) {
    gpu_packet_set_semi_transparent(gpu_packet_colour(packet).code & GPU_SEMI_TRANSPARENT, packet);
    gpu_draw_primitive(reinterpret_cast<const uint8_t*>(&packet));
}

// For the next packet only, like screen mode.
enum GpuSemiTransMode : int { GPU_MODE_ALPHA = 0, GPU_MODE_ADD = 1, GPU_MODE_HIDDEN = 2, GPU_MODE_ADD_QUARTER = 3 };
int gpu_set_semi_trans_mode(int mode);      // else GPU_MODE_ADD; answers `mode`
void gpu_use_alt_translucent_set(bool on);  // for GPU_MODE_ALPHA, and for gpu_bind_texture until then
void gpu_use_overlay_set(bool on);          // for opaque packets

// Until changed. A POLY_G4 takes the four alphas in any mode; the first is also that of GPU_MODE_ALPHA.
void gpu_set_translucency_alpha(int alpha);
void gpu_set_vertex_alphas(int a0, int a1, int a2, int a3);
void gpu_set_enabled(bool on);  // off in frames that only advance the logic
bool gpu_enabled();

// 4,096 bytes to build packets in, for those who count on what the last packet left there.
constexpr int GPU_PACKET_BUFFER_SIZE = 4096;
uint8_t* gpu_packet_buffer();

// A textured packet's colour as the device takes it: doubled, up to 255.
uint32_t gpu_color_to_device(int r, int g, int b, int alpha);

struct SfxBatch;

struct GpuTexturePageInfo {
    int palette_x = 0, palette_y = 0;
    int page = 0, page_mode = 0;  // for textures of 4 and 8 bits
    int palette_row = 0;          // of the batch's texture
};
GpuTexturePageInfo gpu_texture_page_info(int page, int clut, const SfxBatch* batch);

// Writes a textured quad straight into a batch, past the sets and the settings.
void gpu_emit_poly_ft4_screen(uint32_t colour, const std::array<GpuTexturedCorner, 4>& corners, int palette_row,
                              float z, float rhw, SfxBatch* batch);
