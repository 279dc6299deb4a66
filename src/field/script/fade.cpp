#include "field/script/fade.h"

#include <algorithm>

#include "field/picture/display.h"
#include "field/walking/geometry.h"
#include "graphics/batch.h"
#include "graphics/draw.h"
#include "state/modes.h"
#include "ui/message_window.h"

namespace {

constexpr int FULL_LEVEL = 256;
constexpr int FADE_IN_SPEED = 16;
constexpr int LEAVE_MAP_STEPS = 34, LEAVE_FOR_MENU_STEPS = 18;
constexpr int ADDED_ALPHA = 0x80;
constexpr float FADE_Z = 0.000001f;

// The alpha of a map's fade-in by level: runs that rise by 1 a level, with jumps between them.
constexpr auto FADE_ALPHA_TABLE = [] {
    constexpr std::pair<int, int> RUNS[] = {{0, 0}, {65, 75}, {115, 145}, {128, 168}, {192, 242}};
    std::array<uint8_t, FULL_LEVEL + 1> table{};
    for (auto [first, alpha] : RUNS) {
        for (int level = first; level <= FULL_LEVEL; level++)
            table[level] = std::min(alpha + level - first, level > 250 ? 255 : 254);
    }
    return table;
}();

using Rgb = std::array<int, 3>;

std::unique_ptr<SfxBatch> alpha_batch, added_batch;

Rgb each(const auto& colour, auto change) { return {change(colour[0]), change(colour[1]), change(colour[2])}; }

Rgb own_colour() {
    return each(fld.fade.colour, [](int value) { return value; });
}

Rgb complement() {
    return each(fld.fade.colour, [](int value) { return FULL_LEVEL - value; });
}

Rgb at_level(Rgb colour) {
    return each(colour, [](int value) { return value * fld.fade.level / FULL_LEVEL; });
}

uint32_t packed(int alpha, Rgb colour) { return colour_argb(alpha, colour[0], colour[1], colour[2]); }

void note_clear_colour(Rgb colour) { std::ranges::copy(colour, fld_fade_clear_colour.begin()); }

// The dialogue windows lie above the quad, so they are told to dim with it.
void cover(Rgb colour, int alpha, int dimming) {
    note_clear_colour(colour);
    win_msg_set_dim(true, dimming);
    fld_fade_quad = {FadeBlend::ByAlpha, packed(alpha, colour)};
}

void add(Rgb colour, Rgb shown, int alpha = ADDED_ALPHA) {
    note_clear_colour(colour);
    fld_fade_quad = {FadeBlend::Added, packed(alpha, shown)};
}

// No blend mode subtracts, so the scene is drawn darker instead.
void subtract(Rgb colour) {
    fld_fade_colour = packed(0x80, each(colour, [](int value) { return std::clamp(255 - value, 0, 255); }));
}

void fld_fade_level_down() {
    FadeState& fade = fld.fade;
    fade.level -= fade.speed;
    if (fade.level >= 1 && !fld.movie_active) return;
    fade.type = FADE_NONE;
    fade.level = 0;
}

void fld_fade_level_up() { fld.fade.level = std::min(fld.fade.level + fld.fade.speed, 255); }

void fld_fade_colour_step() {
    FadeState& fade = fld.fade;
    if (++fade.level >= fade.speed) {
        fade.start = fade.target;
        fade.level = fade.speed;
    }
    for (int i = 0; i < 3; i++)
        fade.colour[i] = fld_interp_linear(fade.start[i], fade.target[i], fade.speed, fade.level);
}

void show_darkened() {
    FadeState& fade = fld.fade;
    if (fade.colour == FadeColour{}) fade.mid_tone = false;
    if (fade.start_fade) {
        fld_fade_quad = {FadeBlend::ByAlpha, packed(FADE_ALPHA_TABLE[std::clamp<int>(fade.level, 0, FULL_LEVEL)], {})};
    } else if (fade.mid_tone) {
        subtract(at_level(complement()));
    } else {
        cover(complement(), std::min<int>(fade.level, 255), fade.level);
    }
}

void show_darkened_directly() {
    if (fld.fade.direct) return subtract(own_colour());
    cover(complement(), fld.fade.level, fld.fade.level);
}

void show_brightened() { add(own_colour(), at_level(own_colour())); }
void show_brightened_directly() { add(own_colour(), own_colour()); }
void show_moved_colour() { add(own_colour(), own_colour(), 0xFF); }

void show_moved_darkness() {
    note_clear_colour({});
    fld_fade_quad = {FadeBlend::ByAlpha, packed(fld.fade.colour[0], {})};
}

void step_leaving(int steps) {
    FadeState& fade = fld.fade;
    if (++fade.level >= steps) {
        fade.type = FADE_NONE;
        app_transition_code = 0;
        return;
    }
    int alpha = fade.level * 255 / steps;
    cover({}, alpha, alpha);
}

void step_idle() {
    FadeState& fade = fld.fade;
    fade.mid_tone = fade.direct = false;
    fade.hold = 0;
    fade.start = {};
    win_msg_set_dim(false, 0);
}

// The fades that move a level or a colour, and then show it.
struct FadeRule {
    FadeType type;
    void (*step)();
    void (*show)();
};

constexpr FadeRule FADE_RULES[] = {
    {FADE_IN, fld_fade_level_down, show_darkened},
    {FADE_OUT, fld_fade_level_up, show_darkened},
    {FADE_ADD_IN, fld_fade_level_down, show_brightened},
    {FADE_ADD_OUT, fld_fade_level_up, show_brightened},
    {FADE_DIRECT_IN, fld_fade_level_down, show_darkened_directly},
    {FADE_DIRECT_OUT, fld_fade_level_up, show_darkened_directly},
    {FADE_ADD_DIRECT_IN, fld_fade_level_down, show_brightened_directly},
    {FADE_ADD_DIRECT_OUT, fld_fade_level_up, show_brightened_directly},
    {FADE_MOVE_ADD, fld_fade_colour_step, show_moved_colour},
    {FADE_MOVE_SUBTRACT, fld_fade_colour_step, show_moved_darkness},
};

}  // namespace

void fld_fade_layer_create(EngineContext& ctx) {
    RsdLoadOptions by_alpha = rsd_options_init_sprite(BlendMode::Half);
    by_alpha.render_flags |= RENDER_VERTEX_ALPHA;
    alpha_batch = d3d_sfx_batch_create(BatchKind::FlatQuad2d, by_alpha, "", ctx);
    added_batch = d3d_sfx_batch_create(BatchKind::FlatQuad2d, rsd_options_init_sprite(BlendMode::Add), "", ctx);
}

void fld_fade_layer_free() {
    alpha_batch.reset();
    added_batch.reset();
}

void fld_fade_in(bool map_start) {
    FadeState& fade = fld.fade;
    fade.type = FADE_IN;
    fade.level = FULL_LEVEL;
    fade.speed = FADE_IN_SPEED;
    fade.colour = {};
    fade.mid_tone = false;
    fade.start_fade = map_start;
}

void fld_fade_step() {
    FadeState& fade = fld.fade;
    fld_fade_quad.reset();
    fld_fade_colour = FADE_COLOUR_NONE;
    if (fade.type != FADE_IN) fade.start_fade = false;

    if (fade.type == FADE_NONE) return step_idle();
    if (fade.type == FADE_LEAVE_MAP) return step_leaving(LEAVE_MAP_STEPS);
    if (fade.type == FADE_LEAVE_FOR_MENU) return step_leaving(LEAVE_FOR_MENU_STEPS);
    if (fade.type == FADE_HOLD) fade.hold = 1;
    auto rule = std::ranges::find(FADE_RULES, fade.type, &FadeRule::type);
    if (rule == std::end(FADE_RULES)) return;
    fade.hold = 0;
    rule->step();
    rule->show();
}

void fld_fade_draw(EngineContext& ctx) {
    if (!fld_fade_quad) return;
    SfxBatch* batch = (fld_fade_quad->blend == FadeBlend::Added ? added_batch : alpha_batch).get();
    FloatRect area = {fld_display.origin.x, fld_display.origin.y, fld_display.size.x, fld_display.size.y};
    d3d_sfx_batch_reset(batch);
    d3d_sfx_quad_flat(area, fld_fade_quad->colour, FADE_Z, batch);
    gfx_draw_batch_drawable(batch, ctx);
    fld_fade_quad.reset();
}
