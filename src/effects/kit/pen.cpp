#include "effects/kit/pen.h"

#include <cmath>

#include "arena/screen.h"
#include "model/render_sets.h"

struct Pen::Point : Vertex {};

namespace {

constexpr int QUARTER_ALPHA = 64;

SfxBatch* batch_for(const Paint& paint) {
    constexpr GpuSetIndex SETS[] = {GPU_SET_ADD, GPU_SET_ADD, GPU_SET_ALPHA, GPU_SET_ALTERNATE, GPU_SET_OPAQUE};
    const GpuRenderSet* set = gpu_render_set(SETS[int(paint.blend)]);
    SfxBatch* batch = paint.texture ? eff_batch_of(paint.texture, true) : set ? set->batches[GPU_BATCH_G3] : nullptr;
    return gpu_enabled() && batch && !batch->shape.is_3d ? batch : nullptr;
}

int alpha_of(const Corner& corner, const Paint& paint, const SfxBatch& batch) {
    if (batch.state.blend_mode == BlendMode::Half) return std::clamp(corner.alpha.value_or(paint.alpha), 0, 255);
    return 255;
}

uint32_t colour_of(const Corner& corner, const Paint& paint, const SfxBatch& batch) {
    // Only one driver adds by alpha, so the quarter is taken from the colour.
    const Rgb colour = paint.blend == Blend::AddQuarter ? corner.colour.scaled(QUARTER_ALPHA, 256) : corner.colour;
    const int alpha = alpha_of(corner, paint, batch);
    if (batch.shape.textured) return eff_device_tint(colour, alpha);
    return colour_argb(alpha, std::clamp(colour.r, 0, 255), std::clamp(colour.g, 0, 255), std::clamp(colour.b, 0, 255));
}

}  // namespace

Pen::Pen(const MATRIX& to_screen, const Paint& paint)
    : to_screen_(to_screen),
      paint_(paint),
      batch_(batch_for(paint)),
      palette_row_(gpu_texture_page_info(0, paint.palette, batch_).palette_row) {}

Pen::Pen(const Placement& placement, const Paint& paint)
    : Pen(mat_model_to_screen(eff_view_matrix(placement)), paint) {}

Pen Pen::on_screen(const Paint& paint, const ScreenSpot& origin) {
    const float scale = float(btl_pixel_scale);
    MATRIX to_screen = mat_scale({scale, scale, 0});
    mat_set_translation({float(btl_screen.x) + origin.x * scale, float(btl_screen.y) + origin.y * scale, origin.depth},
                        to_screen);
    return Pen(to_screen, paint);
}

Pen Pen::under(const MATRIX& view) const {
    Pen pen = *this;
    pen.to_screen_ = mat_model_to_screen(view);
    return pen;
}

Pen Pen::with_palette(int word) const {
    Pen pen = *this;
    pen.palette_row_ = gpu_texture_page_info(0, word, batch_).palette_row;
    return pen;
}

bool Pen::project(const Corner& corner, Point& point) const {
    Vec4 place;
    if (!batch_ || !mat_project_divide_rhw(mat_transform_row4(to_screen_, corner.at.floats()), place)) return false;
    vertex_place(place, point);
    point.colour = colour_of(corner, paint_, *batch_);
    point.u = float(corner.u) * batch_->reciprocal_width;
    point.v = float(corner.v) * batch_->reciprocal_height;
    return true;
}

// Not every driver can be told to stop culling, so each triangle is given the winding that its batch shows. In a batch
// of quads its last corner comes twice.
void Pen::fill(const Point& a, const Point& b, const Point& c) const {
    const bool clockwise = (b.x - a.x) * (c.y - a.y) > (b.y - a.y) * (c.x - a.x);
    if (!clockwise && paint_.front_only) return;
    const bool as_given = clockwise == bool(batch_->flags & BATCH_FORWARD_WINDING);
    const Reservation room = d3d_sfx_batch_reserve(1, batch_);
    std::ranges::fill(room.vertices, as_given ? c : b);
    room.vertices[0] = a;
    room.vertices[1] = as_given ? b : c;
    if (batch_->shape.textured) room.palette_rows[0] = uint8_t(batch_->palette_row = palette_row_);
}

void Pen::triangle(const Corner& a, const Corner& b, const Corner& c) const {
    Point p[3];
    if (project(a, p[0]) && project(b, p[1]) && project(c, p[2])) fill(p[0], p[1], p[2]);
}

void Pen::quad(const Corner& a, const Corner& b, const Corner& c, const Corner& d) const {
    Point p[4];
    if (!(project(a, p[0]) && project(b, p[1]) && project(c, p[2]) && project(d, p[3]))) return;
    fill(p[0], p[1], p[2]);
    fill(p[3], p[2], p[1]);
}

void Pen::rectangle(int x, int y, int width, int height, Rgb colour) const {
    rectangle(x, y, width, height, colour, {});
}

void Pen::rectangle(int x, int y, int width, int height, Rgb colour, Texels texels) const {
    const auto corner = [&](int right, int down) {
        return Corner{{x + right * width, y + down * height, 0},
                      colour,
                      texels.u + right * (texels.width ? texels.width : width),
                      texels.v + down * (texels.height ? texels.height : height)};
    };
    quad(corner(0, 0), corner(1, 0), corner(0, 1), corner(1, 1));
}

// A quad round the two points, which reaches half its width beyond them.
void Pen::stroke(Point from, Point to, float along_x, float along_y) const {
    const auto moved = [&](Point point, float ahead, float aside) {
        point.x += ahead * along_x - aside * along_y;
        point.y += ahead * along_y + aside * along_x;
        return point;
    };
    fill(moved(from, -1, -1), moved(to, 1, -1), moved(from, -1, 1));
    fill(moved(to, 1, 1), moved(from, -1, 1), moved(to, 1, -1));
}

void Pen::line(const Corner& from, const Corner& to, int width) const {
    Point p[2];
    if (!project(from, p[0]) || !project(to, p[1])) return;
    const float half = float(width * btl_pixel_scale) / 2, across = p[1].x - p[0].x, down = p[1].y - p[0].y;
    const float length = std::hypot(across, down);
    if (length < 0.5f) return stroke(p[0], p[0], half, 0);
    stroke(p[0], p[1], across * half / length, down * half / length);
}

void Pen::dot(const Corner& at, int width) const { line(at, at, width); }
