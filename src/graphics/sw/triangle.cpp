// Setting one screen triangle up for the span routines: its edges, its gradients, its upper and its lower part.

#include "graphics/sw/pipeline.h"

namespace {

struct TriangleEdge {
    const SwVertex* top = nullptr;
    int height = 0;
    float x_increment = 0;
};

// An edge from (10, 5) to (16, 9) gets height 4 and x_increment 1.5. A level edge gets height 0,
// which also keeps the division from running.
TriangleEdge edge_between(const SwVertex& top, const SwVertex& bottom) {
    int height = bottom.pixel_y - top.pixel_y;
    return {&top, height, height > 0 ? float(bottom.pixel_x - top.pixel_x) * (1 / float(height)) : 0};
}

// At most one side has a second edge.
struct TriangleEdges {
    TriangleEdge left, right, lower_left, lower_right;
};

// The corners run clockwise.
TriangleEdges find_edges(const std::array<const SwVertex*, 3>& corners) {
    int top = 0, bottom = 0;
    for (int i = 1; i < 3; i++) {
        if (corners[i]->pixel_y < corners[top]->pixel_y) top = i;
        if (corners[i]->pixel_y > corners[bottom]->pixel_y) bottom = i;
    }
    // One corner can be both highest and lowest only when all three lie in one row. The null
    // left.top then tells sw_draw_triangle that there is nothing to fill.
    if (top == bottom) return {};
    // The three indices add up to 3: with top 0 and bottom 2, the middle one is 1.
    const SwVertex &high = *corners[top], &low = *corners[bottom], &middle = *corners[3 - top - bottom];
    // y grows downwards, so going clockwise from the highest corner, the next one is on the right
    // side and the previous one on the left.
    const SwVertex &previous = *corners[(top + 2) % 3], &next = *corners[(top + 1) % 3];

    // With a flat top both sides run straight down to the lowest corner, so no lower edge is set
    // and pixel_x alone tells left from right.
    if (middle.pixel_y == high.pixel_y) {
        if (middle.pixel_x < high.pixel_x) return {edge_between(middle, low), edge_between(high, low)};
        return {edge_between(high, low), edge_between(middle, low)};
    }
    // One of these edges ends at the lowest corner, the other at the middle one, and that side
    // gets the second edge. With a flat bottom the second edge has height 0 and is not drawn.
    TriangleEdges edges = {edge_between(high, previous), edge_between(high, next)};
    (&middle == &previous ? edges.lower_left : edges.lower_right) = edge_between(middle, low);
    return edges;
}

uint32_t average_colour(uint32_t a, uint32_t b, uint32_t c) {
    auto mean = [&](auto channel) { return (channel(a) + channel(b) + channel(c)) / 3; };
    return colour_rgb(mean(colour_red), mean(colour_green), mean(colour_blue));
}

// Only Average mixes the three colours; otherwise p0 gives its own, so the order of the corners
// matters. With vertex_alpha, an alpha of 64 leaves the ground a share of 191.
void set_flat_colour(const SwVertex& p0, const SwVertex& p1, const SwVertex& p2, SwDriver& sw) {
    uint32_t colour = p0.color;
    if (sw.type_data.type == TriangleType::Average) colour = average_colour(p0.color, p1.color, p2.color);
    if (sw.type_data.vertex_alpha) {
        sw.span.ground_share = 255 - colour_alpha(colour);
        colour = sw_colour_share(colour, colour_alpha(colour));
    }
    sw.span.color = d3d_pixel_from_tables(colour, *sw.span.channels);
}

SpanEdge start_of(const TriangleEdge& edge) {
    return {fp32_from_int(edge.top->pixel_x), sw_float_to_fp32(edge.x_increment)};
}

void start_left_edge(const TriangleEdge& edge, const Gradient& gradient, SwDriver& sw) {
    SpanState& span = sw.span;
    span.left = start_of(edge);
    for (int a = 0; a < ATTR_COUNT; a++) {
        span.at_left[a] = sw_float_to_fp32(edge.top->values[a]);
        // One row down, the edge also moves x_increment sideways, so both gradients count: dx 2,
        // dy 5 and x_increment 1.5 give a step of 8.
        span.per_row[a] = sw_float_to_fp32(gradient.dx[a] * edge.x_increment + gradient.dy[a]);
    }
    if (sw.type_data.fixed_depth)
        span.at_left[ATTR_Z] = sw_float_to_fp32(zbuf_within_slice(*sw.type_data.fixed_depth * Z_RESOLUTION));
}

void fill_part(int y_start, int height, SwDriver& sw) {
    sw.span.y_start = y_start;
    sw.span.height = height;
    sw.type_data.draw_function(sw.span);
}

}  // namespace

// Divided in double, so that a sprite of any size steps by exactly one texel a pixel.
Gradient sw_gradient(const SwVertex& p0, const SwVertex& p1, const SwVertex& p2) {
    const double delta_x_21 = double{p1.x} - p0.x, delta_x_31 = double{p2.x} - p0.x;
    const double delta_y_21 = double{p1.y} - p0.y, delta_y_31 = double{p2.y} - p0.y;
    const double area = delta_x_21 * delta_y_31 - delta_x_31 * delta_y_21;
    Gradient gradient;
    if (area == 0) return gradient;
    for (int a = 0; a < ATTR_COUNT; a++) {
        // For corners (0, 0), (10, 0), (0, 5) with values 0, 20, 5, area is 50, dx is 2 and dy is
        // 1. Reversing the corners flips the sign of area and of both numerators, so the result
        // stays the same.
        double delta_21 = double{p1.values[a]} - p0.values[a], delta_31 = double{p2.values[a]} - p0.values[a];
        gradient.dx[a] = (delta_21 * delta_y_31 - delta_31 * delta_y_21) / area;
        gradient.dy[a] = (delta_31 * delta_x_21 - delta_21 * delta_x_31) / area;
    }
    return gradient;
}

void sw_draw_triangle(const SwVertex& p0, const SwVertex& p1, const SwVertex& p2, SwDriver& sw) {
    const TriangleEdges edges = find_edges({&p0, &p1, &p2});
    if (!edges.left.top) return;

    Gradient gradient = sw_gradient(p0, p1, p2);
    if (sw.type_data.fixed_depth) gradient.dx[ATTR_Z] = gradient.dy[ATTR_Z] = 0;
    for (int a = 0; a < ATTR_COUNT; a++) sw.span.per_pixel[a] = sw_float_to_fp32(gradient.dx[a]);
    if (sw.type_data.type != TriangleType::Textured) set_flat_colour(p0, p1, p2, sw);

    start_left_edge(edges.left, gradient, sw);
    sw.span.right = start_of(edges.right);
    // The shorter side ends at the middle corner: with sides of 10 and 4 rows, the upper part has
    // 4 rows and the lower one 6.
    fill_part(edges.left.top->pixel_y, std::min(edges.left.height, edges.right.height), sw);

    if (edges.lower_left.height > 0) {
        start_left_edge(edges.lower_left, gradient, sw);
        fill_part(edges.lower_left.top->pixel_y, edges.lower_left.height, sw);
    } else if (edges.lower_right.height > 0) {
        // Only the right edge is new. The left one goes on from what sw.span holds after the upper
        // part, so draw_function has to leave it advanced to this row.
        sw.span.right = start_of(edges.lower_right);
        fill_part(edges.lower_right.top->pixel_y, edges.lower_right.height, sw);
    }
}
