// The seam between the device and the making of pixels: a state, and triangles that are already on the screen.
#pragma once

#include <optional>
#include <vector>

#include "platform/video/texels.h"

// Rows of a target hold a whole multiple of this many pixels, so even the narrowest has room for a vector of them.
constexpr int RASTER_ROW_ALIGNMENT = 8;

// No vertex is farther from the origin than this, in x or y. The edge arithmetic is exact within it.
constexpr float RASTER_GUARD_BAND = 8192;

struct RasterTarget {
    uint16_t* pixels = nullptr;
    float* depths = nullptr;  // may be null
    int width = 0;
    int height = 0;
    int pitch = 0;  // in pixels, of both
};

struct RasterState {
    DDRect scissor;
    RasterTexture texture;
    bool linear = false;
    bool clamp = false;
    bool perspective = false;
    bool specular = false;
    bool dither = false;
    bool depth_test = false;
    bool depth_write = false;
    bool colour_write = true;
    bool clears = false;             // the whole scissor rectangle takes the flat colour and the farthest depth
    std::optional<int> alpha_above;  // the alpha test
    D3DBlend source_blend = D3DBLEND_ONE;
    D3DBlend dest_blend = D3DBLEND_ZERO;

    bool operator==(const RasterState&) const = default;
};

struct WaitingTriangle;

// Queues triangles for one target and draws them in bands of rows, several bands at a time. Within a band they are
// drawn in order, and no pixel depends on where a band begins, so the picture is the same for any number of threads.
//
// Nearly all that isn't a model stands upright and is drawn as two triangles: those become one with upright edges,
// whose rows are twice as long.
class Rasteriser {
public:
    explicit Rasteriser(const RasterTarget& target);
    ~Rasteriser();

    void set_state(RasterState state);

    // Screen vertices in either winding, with finite numbers, a positive w, and x and y within the guard band.
    void add_triangle(const Vertex& a, const Vertex& b, const Vertex& c);

    // Sets the colour (0xRRGGBB), the farthest depth, or both. Replaces the state.
    void clear(const DDRect& rect, std::optional<uint32_t> colour, bool depth);

    // Draws all that is queued.
    void flush();

private:
    RasterTarget target_;
    std::vector<RasterState> states_;  // the last is the current one
    std::vector<WaitingTriangle> triangles_;
    std::vector<std::vector<uint32_t>> bands_;  // the numbers of the triangles that reach into each
    int64_t queued_area_ = 0;
};
