// Rectangles on the screen, and the second way to fill a batch: screen quads hang on its drawable as instances and are
// drawn one by one, newest first, by gfx_draw_batch_drawable. They need a batch made with rsd_options_init_sprite.
// In the 3-D pass the batch's blend mode is not applied: the quads come out opaque.
#pragma once

#include <array>
#include <cstdint>

#include "graphics/matrix.h"
#include "graphics/vertex.h"

struct InstanceBlock;
struct RenderState;
struct SfxBatch;

// Takes any kind of number, so that whole pixels need no casts.
struct FloatRect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr FloatRect() = default;
    constexpr FloatRect(auto left, auto top, auto across, auto down)
        : x(float(left)), y(float(top)), width(float(across)), height(float(down)) {}
};

struct TexRect {
    float left = 0, top = 0, right = 0, bottom = 0;
};

// One colour for all corners, or one each.
struct CornerColours {
    std::array<uint32_t, 4> corners;

    constexpr CornerColours(uint32_t all = COLOUR_WHITE) : corners{all, all, all, all} {}
    constexpr CornerColours(uint32_t top_left, uint32_t bottom_left, uint32_t top_right, uint32_t bottom_right)
        : corners{top_left, bottom_left, top_right, bottom_right} {}
};

struct ScreenRect {
    FloatRect area = {};
    TexRect uv = {};
    CornerColours colour = {};
    float z = 0;
    float rhw = 1;
    int palette_row = 0;
};

// Top-left, bottom-left, top-right, bottom-right.
std::array<Vertex, 4> gfx_rect_vertices(const ScreenRect& rect);

struct SfxQuad {
    SfxBatch* batch = nullptr;
    std::array<Vertex, 4> corners;  // triangles use three; the specular words are not read
    int palette_row = 0;
};

// The flags of the textured quads. Their low byte is the palette row.
constexpr uint32_t QUAD_MIRROR_U = 0x10000;
constexpr uint32_t QUAD_MIRROR_V = 0x20000;

// All last for one frame, and answer null for a null batch or one without matrices.
// The block's `quad` is to be filled, and for a 3-D kind its `matrix`.
InstanceBlock* d3d_sfx_quad_alloc(SfxBatch* batch);
SfxQuad* d3d_sfx_quad_add(const ScreenRect& rect, SfxBatch* batch);
SfxQuad* d3d_sfx_quad_flat(const FloatRect& area, uint32_t colour, float z, SfxBatch* batch);
SfxQuad* d3d_sfx_quad_gouraud(const FloatRect& area, const CornerColours& colours, float z, SfxBatch* batch);
SfxQuad* d3d_sfx_quad_textured(const FloatRect& area, const FloatRect& texels, uint32_t flags, float z, float rhw,
                               SfxBatch* batch);
SfxQuad* d3d_sfx_quad_textured_tinted(const FloatRect& area, const FloatRect& texels, uint32_t colour, uint32_t flags,
                                      float z, float rhw, SfxBatch* batch);

// While drawing: copies the quad into the one group of its batch's drawable and, unless sorted, selects its palette
// row.
void d3d_sfx_quad_write(bool sorted, const RenderState* state, const SfxQuad& quad);
