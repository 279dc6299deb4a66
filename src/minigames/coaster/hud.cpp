// What lies flat on the screen: sight, beams, gauge, score, the pause's overlay and the fade. Places are in 320x240
// units.
#include <algorithm>

#include "minigames/coaster/renderer.h"
#include "minigames/coaster/view.h"

namespace {

constexpr float SIGHT_Z = 0.986842f;  // what is nearer than about 700 hides the sight and the beams
constexpr int SIGHT_SIZE = 32;
constexpr TexRect WHOLE_PICTURE = {0, 0, 1, 1};

struct Edges {
    int left, top, right, bottom;
};

// The corner is scaled and then shifted by the picture's origin. The size is just scaled, since a
// length doesn't move with the origin.
FloatRect on_screen(const CoasterView& view, Edges edges) {
    return {edges.left * view.scale + view.origin_x, edges.top * view.scale + view.origin_y,
            (edges.right - edges.left) * view.scale, (edges.bottom - edges.top) * view.scale};
}

void draw_picture(const CoasterView& view, Edges edges, const CoasterBatch& batch, TexRect uv = WHOLE_PICTURE,
                  float z = 0) {
    d3d_sfx_batch_add_rect({.area = on_screen(view, edges), .uv = uv, .z = z}, batch.get());
}

// The score's picture holds the caption and then the ten digits.
TexRect score_columns(int left, int right) { return {left / 255.0f, 0, right / 255.0f, 1}; }

// At the right of four places, or of five.
void coaster_draw_number(const CoasterView& view, int value, int x, int y, const CoasterBatch& digits) {
    // A digit's column is 48 plus 16 times its value, so a 7 takes columns 160 to 176. Digits are
    // 15 wide but 13 apart, so neighbours overlap by two units.
    constexpr int PITCH = 13, WIDTH = 15, HEIGHT = 29, FIRST_COLUMN = 48, COLUMNS = 16;
    value = std::max(value, 0);
    // x moves on past a skipped place too, which keeps the number at the right: 42 leaves two
    // places blank and puts its 4 at x + 26 and its 2 at x + 39. Above 99999 just the last five
    // digits are seen.
    for (int place = value > 9999 ? 10000 : 1000; place > 0; place /= 10, x += PITCH) {
        // The last place is drawn even for a zero, so a value of 0 shows one digit.
        if (value < place && place > 1) continue;
        const int column = FIRST_COLUMN + value / place % 10 * COLUMNS;
        draw_picture(view, {x, y, x + WIDTH, y + HEIGHT}, digits, score_columns(column, column + COLUMNS));
    }
}

void coaster_draw_sight(const CoasterState& state, const CoasterRenderer& renderer) {
    const int left = state.guns.sight_x - SIGHT_SIZE / 2, top = state.guns.sight_y - SIGHT_SIZE / 2;
    draw_picture(state.view, {left, top, left + SIGHT_SIZE, top + SIGHT_SIZE}, renderer.sight, WHOLE_PICTURE, SIGHT_Z);
}

// Each tapers from its muzzle to the sight, and is drawn with both windings, so that one is seen wherever it points.
void coaster_draw_beams(const CoasterState& state, const CoasterRenderer& renderer) {
    auto vertex = [](int x, int y, float u, float v) {
        return Vertex{float(x), float(y), SIGHT_Z, 1, COLOUR_WHITE, COLOUR_BLACK, u, v};
    };
    const PsxPoint sight = coaster_sight_pixel(state);
    // A beam widens with the charge: 100 gives 12 to either side of the muzzle, and less than 8
    // gives no width at all.
    const int half_width = state.guns.charge >> 3;
    const Vertex tip = vertex(sight.x, sight.y, 0, 1), other_tip = vertex(sight.x, sight.y, 1, 1);
    for (PsxPoint muzzle : state.guns.muzzles) {
        const Vertex right = vertex(muzzle.x + half_width, muzzle.y, 0, 0),
                     left = vertex(muzzle.x - half_width, muzzle.y, 1, 0);
        // Without room the beam is left out. Both quads have the same corners, and swapping the
        // middle two turns the winding round.
        if (Reservation room = d3d_sfx_batch_reserve(2, renderer.beams[state.guns.beam_picture].get()))
            std::ranges::copy(std::array{right, tip, left, other_tip, right, left, tip, other_tip},
                              room.vertices.begin());
    }
}

void coaster_draw_gauge(const CoasterState& state, const CoasterRenderer& renderer) {
    const int charge = state.guns.charge;
    // The top goes from red at no charge to green at full charge, while the bottom stays dark red.
    const uint32_t top = colour_rgb(COASTER_FULL_CHARGE - charge, charge, 0), bottom = colour_rgb(128, 0, 0);
    // The bar stands on 220 and grows upwards by one unit for each unit of charge, so a charge of
    // 50 reaches up to 170.
    d3d_sfx_batch_add_rect(
        {.area = on_screen(state.view, {20, 220 - charge, 28, 220}), .colour = {top, bottom, top, bottom}},
        renderer.gauge.get());
    draw_picture(state.view, {18, 86, 30, 226}, renderer.gauge_frame);
}

void coaster_draw_label(const CoasterState& state, const CoasterRenderer& renderer) {
    draw_picture(state.view, {200, 192, state.score >= 9999 ? 326 : 311, 223}, renderer.label);
}

}  // namespace

// The order of these calls settles what covers what just within one batch. Between batches,
// coaster_renderer_flush decides it.
void coaster_draw_hud(const CoasterState& state, const CoasterRenderer& renderer) {
    const CoasterView& view = state.view;
    if (state.shown_points) coaster_draw_number(view, state.shown_points->value, 220, 160, renderer.score);
    coaster_draw_sight(state, renderer);
    if (state.guns.firing) coaster_draw_beams(state, renderer);
    coaster_draw_gauge(state, renderer);
    coaster_draw_label(state, renderer);
    draw_picture(view, {204, 200, 243, 232}, renderer.score, score_columns(0, 47));
    coaster_draw_number(view, state.score, 236, 200, renderer.score);
    // An empty fade_alpha means no fade. One that is set, even to 0, queues a black rectangle over
    // the whole 320x240 area.
    if (!state.fade_alpha) return;
    d3d_sfx_batch_add_rect(
        {.area = on_screen(view, {0, 0, 320, 240}), .colour = colour_argb(*state.fade_alpha, 0, 0, 0)},
        renderer.fade.get());
}

void coaster_draw_pause_overlay(const CoasterState& state, const CoasterRenderer& renderer) {
    coaster_draw_label(state, renderer);
    draw_picture(state.view, {200, 192, 311, 224}, renderer.pause);
}
