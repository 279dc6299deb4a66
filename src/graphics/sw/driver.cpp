// The frame from start to present, scenes, and drawables.
#include "graphics/sw/driver.h"

#include <cstring>

#include "graphics/d3d/driver.h"
#include "graphics/draw.h"
#include "graphics/raster_helpers.h"
#include "graphics/sw/pipeline.h"

namespace {

// Both the frame and the lookup tables rest on this depth: a pixel is a uint16_t, and a table by
// pixel has 1 << 16 entries. sw_init refuses a screen of any other depth.
constexpr int PIXEL_BITS = 16;

// The driver type has to be tested as well as the data, because sw_driver casts driver_data to
// SwDriver without a check, and another driver may keep something else there.
bool is_running(const EngineContext& ctx) {
    return ctx.driver_type == DriverType::Software && ctx.gfx && ctx.gfx->driver_data;
}

// As much of a rectangle as lies in an area of that size.
PixelRect rect_within(int area_width, int area_height, int x, int y, int width, int height) {
    // The far sides are clamped between the near side and the area, so the result may be empty but
    // never has a negative size. The sums are 64-bit so that a large x plus width cannot overflow.
    // In an area 640 wide, x = -10 with width 100 gives 0 to 90, and x = 700 gives 640 to 640.
    PixelRect rect = {std::clamp(x, 0, area_width), std::clamp(y, 0, area_height)};
    rect.right = int(std::clamp<int64_t>(int64_t{x} + width, rect.left, area_width));
    rect.bottom = int(std::clamp<int64_t>(int64_t{y} + height, rect.top, area_height));
    return rect;
}

// Needs a fresh SwDriver: pixel_to_rgb_table is appended to, so a second call would leave the old
// entries in front and double its length.
void build_tables(const TextureFormat& screen, SwDriver& sw) {
    auto narrow = [](const TranslucencyTable& table) { return std::vector<uint16_t>(table.begin(), table.end()); };
    sw.half_table = narrow(gfx_trans_table_scaled(0.5f, PIXEL_BITS, screen));
    sw.saturation_table = narrow(gfx_trans_table_doubled(PIXEL_BITS, screen));
    sw.quarter_table = narrow(gfx_trans_table_scaled(0.25f, PIXEL_BITS, screen));
    sw.three_quarter_table = narrow(gfx_trans_table_scaled(0.75f, PIXEL_BITS, screen));
    // The counter is wider than a pixel on purpose, since a 16-bit one would wrap at 65535 and
    // never reach the end.
    for (uint32_t pixel = 0; pixel < 1 << PIXEL_BITS; pixel++)
        sw.pixel_to_rgb_table.push_back(d3d_pixel_to_argb(pixel, screen));
}

std::shared_ptr<SwDriver> sw_driver_create(const EngineContext& ctx) {
    auto sw = std::make_shared<SwDriver>();
    sw->width = ctx.display_width;
    sw->height = ctx.display_height;
    sw->pixels.resize(size_t(sw->width) * sw->height);
    sw->zbuffer = zbuf_create(sw->width, sw->height);
    sw->vertices.resize(SW_MAXIMUM_VERTICES);
    build_tables(ctx.gfx->screen_format, *sw);
    // The span state holds bare pointers into the vectors filled above. It must therefore be set
    // after them, and none of those vectors may be resized while the driver lives.
    sw->span = {.screen_start = sw->pixels.data(),
                .z_start = sw->zbuffer.values.data(),
                .pitch = sw->width,
                .channels = &ctx.gfx->channel_tables,
                .pixel_to_rgb = sw->pixel_to_rgb_table.data(),
                .tables = {sw->half_table.data(), sw->saturation_table.data()}};
    return sw;
}

void sw_texture_formats_register(EngineContext& ctx) {
    const TextureFormat& screen = ctx.gfx->screen_format;
    // The span routines read two kinds of texel: one-byte palette indices, and 16-bit pixels in
    // the screen's own layout.
    eng_texture_format_add(d3d_pixel_format_from_desc(PIXELS_PALETTED_8), ctx);
    eng_texture_format_add(d3d_pixel_format_from_desc({false, PIXEL_BITS, screen.red.mask, screen.green.mask,
                                                       screen.blue.mask, screen.alpha.mask}),
                           ctx);
}

bool sw_init(EngineContext& ctx) {
    // Tested before anything is created, so that a refusal leaves nothing to undo.
    if (ctx.gfx->screen_format.bits_per_pixel != PIXEL_BITS) return false;
    ctx.gfx->driver_data = sw_driver_create(ctx);
    SwDriver& sw = sw_driver(ctx);
    // The pitch here is in bytes, whereas span.pitch counts pixels: a frame 640 wide has 1280 here
    // and 640 there. The entry borrows the driver's pixels and does not own them.
    ctx.gfx->own_frame = {sw.width, sw.height, sw.width * 2, reinterpret_cast<uint8_t*>(sw.pixels.data()), PIXEL_BITS};
    sw_texture_formats_register(ctx);
    return true;
}

void sw_shutdown(EngineContext& ctx) {
    // Cleared first, since it points into pixels that belong to the driver data released next.
    ctx.gfx->own_frame = {};
    ctx.gfx->driver_data = nullptr;
}

void copy_to_surface(const PresentRect& wanted, const SwDriver& sw, const SurfaceLock& surface) {
    if (!wanted.enabled) return;
    // Clamped to the smaller of frame and surface in each direction, so that a display of another
    // size is neither read nor written past its end.
    const PixelRect rect = rect_within(std::min(sw.width, surface.width), std::min(sw.height, surface.height), wanted.x,
                                       wanted.y, wanted.width, wanted.height);
    for (int y = rect.top; y < rect.bottom; y++) {
        // The surface is addressed in bytes, hence left * 2, while the frame's pointer counts
        // pixels. No conversion takes place: both sides are taken to hold 16-bit pixels.
        std::memcpy(surface.pixels + y * surface.pitch + rect.left * 2, sw.pixels.data() + y * sw.width + rect.left,
                    rect.width() * 2);
    }
}

void sw_flip(EngineContext& ctx) {
    // When the back surface cannot be locked the copy is left out, but the flip still takes place.
    if (const SurfaceLock* back = d3d_lock_surface(SurfaceIndex::Back)) {
        const SwDriver& sw = sw_driver(ctx);
        if (ctx.gfx->partial_present) {
            for (const PresentRect& rect : ctx.gfx->present_rects) copy_to_surface(rect, sw, *back);
        } else {
            // Without partial presents only the viewport is copied; what was drawn outside it
            // stays in the frame.
            copy_to_surface({true, sw.view.left, sw.view.top, sw.view.width(), sw.view.height()}, sw, *back);
        }
        // The surface is given back before the flip, which comes after every copy.
        d3d_unlock_surface(SurfaceIndex::Back);
    }
    d3d_flip(ctx);
}

void sw_clear(bool colour, bool depth, bool viewport_only, EngineContext& ctx) {
    SwDriver& sw = sw_driver(ctx);
    const PixelRect rect = viewport_only ? sw.view : PixelRect{0, 0, sw.width, sw.height};
    if (colour) {
        // Already in the screen's format, because sw_set_background converts the colour once when
        // it is set.
        const uint16_t pixel = ctx.gfx->driver_ops.background.pixel;
        for (int y = rect.top; y < rect.bottom; y++)
            std::fill_n(sw.pixels.data() + y * sw.width + rect.left, rect.width(), pixel);
    }
    if (depth) zbuf_clear_rect(rect, sw.zbuffer);
}

void sw_set_viewport(int x, int y, int width, int height, EngineContext& ctx) {
    SwDriver& sw = sw_driver(ctx);
    // Stored clipped to the frame, since sw_clear and the line clipper turn it into frame offsets
    // with no further check of the frame's size.
    sw.view = rect_within(sw.width, sw.height, x, y, width, height);
}

void sw_set_background(const FloatColour& unit, EngineContext& ctx) {
    Background& background = ctx.gfx->driver_ops.background;
    background.packed = gfx_colour_to_bytes(unit);
    background.pixel = d3d_pixel_from_rgb_table(background.packed, ctx);
}

bool sw_begin_scene(RenderPass pass, EngineContext& ctx) {
    // Scenes do not nest. A refused call returns before the pass, the pixel counter or the depth
    // slice has been touched.
    if (ctx.gfx->scene_open) return false;
    gfx_enter_pass(pass, ctx);
    ctx.gfx->scene_open = true;
    gfx_sw_frame_counter_reset(ctx);
    SwDriver& sw = sw_driver(ctx);
    // This start is added to each depth that the spans and lines of the scene compare or store, so
    // it must be set before anything is drawn.
    sw.span.constant_z = zbuf_slice_start(sw.zbuffer);
    return true;
}

void sw_end_scene(EngineContext& ctx) {
    // The exchange makes an end without a begin harmless: the flag is already false, and the count
    // of the last real scene stays in the statistics.
    if (std::exchange(ctx.gfx->scene_open, false)) ctx.gfx->frame_stats.pixels_drawn = gfx_sw_frame_counter_get(ctx);
}

// Without a world matrix the vertices are taken as screen vertices.
void draw_geometry(const GroupDraw& group, EngineContext& ctx) {
    if (!group.drawable.clip) return;
    // Setup comes before drawing because it binds the texture and picks the span routine from the
    // switches as they are now.
    sw_prim_setup(group.drawable, ctx);
    if (group.world) sw_world_matrix_set(*group.world, ctx);
    sw_draw_triangles(group.world != nullptr, group.geometry->vertices, group.geometry->indices, ctx);
}

void draw_group(const GroupDraw& group, EngineContext& ctx) {
    // A group that has no world matrix and is no quad is dropped, as there is nothing to say where
    // its vertices lie on the screen.
    if (group.world || group.is_quad) draw_geometry(group, ctx);
}

// A biased depth is left as it is projected.
void sw_draw_group_adjusted(const GroupDraw& group, const MeshEffect& effect, EngineContext& ctx) {
    constexpr uint16_t ONE_TRIANGLE[] = {0, 1, 2};
    // Modes that come after Fixed in the enumeration draw nothing.
    if (effect.depth_mode > DepthMode::Fixed) return;
    sw_prim_setup(group.drawable, ctx);
    sw_world_matrix_set(*group.world, ctx);
    // Must follow sw_prim_setup, which replaces type_data as a whole and so empties fixed_depth.
    // For the same reason the depth set here lasts only until the next setup.
    if (effect.depth_mode == DepthMode::Fixed) sw_driver(ctx).type_data.fixed_depth = effect.depth;

    const DpGroup& geometry = *group.geometry;
    const Vec3 offset = effect.use_offset ? effect.offset : Vec3{};
    // One or two indices left over at the end are ignored: with 7 indices the triangles start at 0
    // and 3, and 6 + 2 is no longer below 7. Written as a sum, the test also holds for an empty
    // list, where size() - 2 would wrap.
    for (size_t first = 0; first + 2 < geometry.indices.size(); first += 3) {
        Vertex corners[3];
        for (int i = 0; i < 3; i++) {
            // The corner is a copy, so the offset never reaches the geometry, which other draws
            // may share. A vertex used by several triangles is moved afresh for each.
            corners[i] = geometry.vertices[geometry.indices[first + i]];
            Vec3 moved = vertex_position(corners[i]) + offset;
            vertex_place({moved.x, moved.y, moved.z}, corners[i]);
        }
        sw_draw_triangles(true, corners, ONE_TRIANGLE, ctx);
    }
}

void sw_draw_drawable(Drawable* drawable, EngineContext& ctx) {
    static constexpr WalkOps WALK = {.draw = draw_group, .draw_projected = sw_draw_group_adjusted};
    gfx_walk_drawable(drawable, WALK, ctx);
}

// An item without a matrix is left out, as its group would have been had it been opaque.
void sw_draw_drawable_group(const DeferredItem& item, EngineContext& ctx) {
    const GroupDraw group = gfx_deferred_group(item);
    if (!group.geometry) return;
    // The switches must be current before draw_group, whose setup reads texture, blending and
    // shading from them.
    gfx_apply_state_block(group.state, ctx);
    draw_group(group, ctx);
}

}  // namespace

bool sw_driver_ops_fill(EngineContext& ctx) {
    DriverOps& ops = ctx.gfx->driver_ops;
    ops.init = sw_init;
    ops.shutdown = sw_shutdown;
    ops.lock_surface = d3d_lock_surface;
    ops.unlock_surface = d3d_unlock_surface;
    ops.flip = sw_flip;
    ops.clear = sw_clear;
    // Despite the name this clears the viewport only: the third argument limits both colour and
    // depth to it.
    ops.clear_all = [](EngineContext& context) { sw_clear(true, true, true, context); };
    ops.set_viewport = sw_set_viewport;
    ops.set_background = sw_set_background;

    ops.drawable_prepare = d3d_dp_drawable_prepare;
    ops.drawable_load_group = d3d_dp_drawable_load_group;
    // Only stored. The matrix that transforms vertices is handed to sw_world_matrix_set group by
    // group.
    ops.set_matrix = [](MatrixType type, const MATRIX& matrix, MatrixSet& set, EngineContext&) {
        mat_set_put(type, matrix, set);
    };
    ops.light_drawable = d3d_light_drawable;
    sw_state_ops_fill(ops);

    ops.draw_drawable = sw_draw_drawable;
    ops.draw_drawable_group = sw_draw_drawable_group;
    ops.draw_object = [](SfxBatch* batch, EngineContext& context) {
        if (batch) sw_draw_drawable(batch->drawable.get(), context);
    };
    ops.set_pass = gfx_enter_pass;
    ops.begin_scene = sw_begin_scene;
    ops.end_scene = sw_end_scene;
    ops.draw_deferred = [](DepthSortItem&) {};
    ops.flush_deferred = [](EngineContext&) {};
    sw_batch_ops_fill(ops);
    return true;
}

bool sw_frame_buffer_get(SurfaceLock& out, const EngineContext& ctx) {
    // `out` is left as it was when the result is false. When true it refers to the driver's own
    // memory, which sw_shutdown lets go.
    if (is_running(ctx)) out = ctx.gfx->own_frame;
    return is_running(ctx);
}

void gfx_sw_frame_counter_reset(EngineContext& ctx) {
    if (is_running(ctx)) sw_driver(ctx).span.pixel_total = 0;
}

uint32_t gfx_sw_frame_counter_get(const EngineContext& ctx) {
    return is_running(ctx) ? sw_driver(ctx).span.pixel_total : 0;
}
