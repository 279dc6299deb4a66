// Which sprites are shown, from which sheet, and in what order the sheets are drawn.
#include "minigames/submarine/view/hud.h"

#include <algorithm>

#include "graphics/draw.h"

namespace {

void draw(const SubSheet& sheet, std::span<const SubHudSprite> sprites) {
    for (const SubHudSprite& sprite : sprites) submarine_draw_sprite(sprite, sheet);
}

// Each letter's picture and size come from `SUB_GLYPHS`, its x from the word. A word may use only
// letters in that table, because the result of the search isn't tested, and at most ten of them,
// the size of `x`.
void draw_words(const SubSheet& sheet, std::initializer_list<SubWord> words) {
    for (const SubWord& word : words) {
        for (size_t i = 0; i < word.letters.size(); i++) {
            const SubGlyph& glyph = *std::ranges::find(SUB_GLYPHS, word.letters[i], &SubGlyph::letter);
            submarine_draw_sprite({word.x[i], word.y, glyph.width, glyph.height, glyph.u, glyph.v, word.palette},
                                  sheet);
        }
    }
}

// The layout counts from the screen's centre in high-mode pixels, but sizes are those of the
// sheet, so high mode doubles the size and the small modes halve the place. A full bar of 127 x 11
// at x = -126 becomes 254 x 22 at -126, or 128 x 12 at -63.
void draw_hull_bar(const SubHud& hud, const SubBatch& batch) {
    constexpr uint32_t RED = colour_rgb(255, 0, 0);
    const SubHudSprite& bar = hud.hull_bar;
    const int mode = app_graphics_mode();
    const auto [x, y] = submarine_screen_centre(mode);
    const FloatRect large = {x + bar.x, y + bar.y, 2 * bar.width, 2 * bar.height};
    const FloatRect small = {x + (bar.x >> 1), y + (bar.y >> 1), (bar.width / 2 + 1) * 2, (bar.height / 2 + 1) * 2};
    // Without this an empty bar would still be two pixels wide in the small modes, through the
    // rounding up in `small`.
    if (bar.width == 0) return;
    d3d_sfx_quad_gouraud(mode == GRAPHICS_MODE_HIGH ? large : small, {RED, RED, hud.hull_colour, hud.hull_colour},
                         bar.depth, batch.get());
}

// The two travelling windows are bright at their front, and leave a dying glow behind.
void draw_instruments(const SubHud& hud, const SubBatches& batches) {
    const SubSheet &added = batches.hud_added, &solid = batches.hud_solid;
    draw(added, SUB_HUD_FRAMES);
    draw(added, std::array{hud.trim_label, hud.pitch_marker, hud.compass, hud.compass_wrap});
    draw(added, hud.icons);
    draw(added, hud.tube_lamps);
    draw_hull_bar(hud, batches.hull_bar);
    // The first two corners are dim and the last two bright, which gives the window its fade.
    submarine_draw_sprite(hud.trace_marker, batches.hud_tinted, {0x7F004000, 0x7F004000, 0x7F40FF00, 0x7F40FF00});
    submarine_draw_sprite(hud.sweep_marker, batches.hud_tinted, {0x7F404000, 0x7F404000, 0x7FFFFF00, 0x7FFFFF00});

    draw(solid, std::array{hud.depth_marker, hud.speed_marker, hud.speed_sign});
    draw(solid, hud.depth_digits);
    draw(solid, hud.speed_digits);
    // The clock's face is among these plates, so they are queued before the clock's digits.
    draw(solid, SUB_HUD_PLATES);
    draw(solid, hud.clock_digits);
}

void draw_lamps(uint32_t status, const SubSheet& sheet) {
    // The sprite is taken by value, since the lamps are constants and the palette has to be set on
    // a copy.
    auto lamp = [&](uint32_t warning, SubHudSprite sprite, int palette) {
        sprite.palette = palette;
        if (status & warning) submarine_draw_sprite(sprite, sheet);
    };
    // Either bit lights this lamp. When both are set, blocked wins and the danger palette is used.
    lamp(SUB_STATUS_PROBE | SUB_STATUS_BLOCKED, SUB_LAMP_ROCK,
         status & SUB_STATUS_BLOCKED ? SUB_PALETTE_DANGER : SUB_PALETTE_CAUTION);
    lamp(SUB_STATUS_MINE_NEAR, SUB_LAMP_MINE, SUB_PALETTE_DANGER);
    lamp(SUB_STATUS_ENEMY_SENSED, SUB_LAMP_ENEMY, SUB_PALETTE_CAUTION);
    lamp(SUB_STATUS_TORPEDO_RUNNING, SUB_LAMP_TORPEDO, SUB_PALETTE_CAUTION);
}

// Messages are bits, so several can show at once. The exception is the pause, which gives way to
// the quit prompt: the two words overlap in x and would compete for attention.
void draw_messages(uint32_t messages, const SubHud& hud, const SubBatches& batches) {
    const SubSheet& text = batches.text_solid;
    if (messages & SUB_MESSAGE_TITLE) submarine_draw_sprite(hud.title_card, batches.text_added);
    if (messages & SUB_MESSAGE_QUIT_PROMPT) {
        draw_words(text, {SUB_WORD_QUIT, SUB_WORD_OR});
        draw(text, std::array{hud.yes, hud.no});
    } else if (messages & SUB_MESSAGE_PAUSE) {
        draw_words(text, {SUB_WORD_PAUSE});
    }
    if (messages & SUB_MESSAGE_RED_TINT) d3d_sfx_quad_flat({0, 0, 640, 480}, 0x7F7F0000, 0, batches.tint.get());
    if (messages & SUB_MESSAGE_WON) draw_words(text, {SUB_WORD_MISSION, SUB_WORD_COMPLETE});
    if (messages & SUB_MESSAGE_LOST) draw_words(text, {SUB_WORD_MISSION, SUB_WORD_INCOMPLETE});
    if (messages & SUB_MESSAGE_TIME_UP) draw_words(text, {SUB_WORD_TIME_LIMIT});
    // The word ends in a slash at x = 108, between the destroyed count at 50 and 80 and the wanted
    // count at 130 and 160.
    if (messages & SUB_MESSAGE_KILLS) {
        draw_words(text, {SUB_WORD_TARGET});
        draw(text, hud.destroyed_digits);
        draw(text, hud.target_digits);
    }
    if (messages & SUB_MESSAGE_SCORE) {
        draw_words(text, {SUB_WORD_SCORE});
        draw(text, hud.score_digits);
    }
}

}  // namespace

// Only queues sprites; `submarine_hud_flush` draws them afterwards. The layout is built anew on
// each call, so the offsets added to it never pile up from frame to frame.
void submarine_hud_draw(const SubState& state, const SubBatches& batches) {
    const SubHud hud = submarine_hud_values(state);
    // The warning lamps go out once the mission is over, while the instruments stay.
    if (!state.is_over()) draw_lamps(state.player.status, batches.hud_added);
    draw_instruments(hud, batches);
    draw_messages(state.messages, hud, batches);
}

// The messages and the solid readouts come last, so the tint spares them.
void submarine_hud_flush(const SubBatches& batches, EngineContext& ctx) {
    gfx_set_render_pass(RenderPass::Overlay2d, ctx);
    // The bar belongs to no sheet, so its batch is drawn directly.
    gfx_draw_batch_drawable(batches.hull_bar.get(), ctx);
    for (const SubSheet* sheet : {&batches.hud_added, &batches.hud_tinted, &batches.text_added})
        submarine_flush_sheet(*sheet, ctx);
    // The added instruments and the title card are already on the screen here, so the tint does
    // fall on them.
    gfx_draw_batch_drawable(batches.tint.get(), ctx);
    gfx_set_blend_mode(BlendMode::None, ctx);
    submarine_flush_sheet(batches.text_solid, ctx);

    // The solid readouts are drawn in the scene's pass, and that pass is left set on return.
    gfx_set_render_pass(RenderPass::Scene3d, ctx);
    submarine_flush_sheet(batches.hud_solid, ctx);
}
