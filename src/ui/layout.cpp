/*
 * Describes the menu's two looks, HI and LO, as tables of pieces, sizes and batch orders, and
 * turns areas in those measures into vertices. Choosing a graphics mode sets the layout flag and
 * the viewport together, and callers then pass the layout to the drawing functions. A piece goes
 * from win_piece through win_piece_stretched into its own batch, while plain coloured areas go
 * through win_quads into a batch that the caller names. Both paths end in win_on_screen for the
 * position and stop when drawing is switched off.
 */
#include "ui/layout.h"

#include <algorithm>

#include "engine/config.h"

namespace {

bool draw_enabled = true;

constexpr MenuBatch* HI_FONT[] = {&menu_batch_font_a, &menu_batch_font_b};
// Each page has a batch for opaque and one for additive drawing. The pairs of numbers are 256
// apart in both directions, so the four pages form a square of two by two, with win_d at 256, 256.
constexpr SheetPage HI_PAGES[] = {{&menu_batch_win_a, &menu_batch_win_a_add, {0, 0}},
                                  {&menu_batch_win_b, &menu_batch_win_b_add, {256, 0}},
                                  {&menu_batch_win_c, &menu_batch_win_c_add, {0, 256}},
                                  {&menu_batch_win_d, &menu_batch_win_d_add, {256, 256}}};
// The order counts, as the batches are drawn one after another: the fonts stand last, so that
// letters come after the windows and frames.
constexpr MenuBatch* HI_OPAQUE[] = {&menu_batch_win_a, &menu_batch_win_c,  &menu_batch_frame, &menu_batch_win_b,
                                    &menu_batch_win_d, &menu_batch_font_a, &menu_batch_font_b};
constexpr MenuBatch* HI_TRANSLUCENT[] = {&menu_batch_win_a_half, &menu_batch_win_a_add, &menu_batch_win_c_add,
                                         &menu_batch_win_b_add, &menu_batch_win_d_add};
constexpr MenuBatch* HI_CLIP_OPAQUE[] = {&menu_batch_win_a, &menu_batch_win_b,  &menu_batch_win_c, &menu_batch_frame,
                                         &menu_batch_win_d, &menu_batch_font_a, &menu_batch_font_b};
constexpr MenuBatch* HI_CLIP_ADDITIVE[] = {&menu_batch_win_a_add, &menu_batch_win_b_add, &menu_batch_win_c_add,
                                           &menu_batch_win_d_add};
constexpr MenuBatch* HI_MESSAGE[] = {&menu_batch_win_a, &menu_batch_win_b, &menu_batch_win_c, &menu_batch_frame,
                                     &menu_batch_win_d};

// LO has a single page, so the whole sheet and its additive twin take one batch each.
constexpr MenuBatch* LO_FONT[] = {&menu_batch_font};
constexpr SheetPage LO_PAGES[] = {{&menu_batch_win, &menu_batch_win_add, {0, 0}}};
constexpr MenuBatch* LO_OPAQUE[] = {&menu_batch_win, &menu_batch_frame, &menu_batch_font};
constexpr MenuBatch* LO_TRANSLUCENT[] = {&menu_batch_win_half, &menu_batch_win_add};
constexpr MenuBatch* LO_CLIP_OPAQUE[] = {&menu_batch_win, &menu_batch_font, &menu_batch_frame};
constexpr MenuBatch* LO_CLIP_ADDITIVE[] = {&menu_batch_win_add};
constexpr MenuBatch* LO_MESSAGE[] = {&menu_batch_win, &menu_batch_frame};

void choose_layout(int graphics_mode) {
    // Comparing addresses works because menu_layout_of_mode answers a reference to one of the two
    // objects. A copy would never match.
    menu_layout_lo = &menu_layout_of_mode(graphics_mode) == &LO;
    // The low mode fills a screen of 320 by 240. The centred one puts the same size into the
    // middle of 640 by 480: (640 - 320) / 2 = 160 and (480 - 240) / 2 = 120.
    if (!menu_layout_lo)
        menu_viewport = {0, 0, 640, 480};
    else if (graphics_mode == GRAPHICS_MODE_LOW)
        menu_viewport = {0, 0, 320, 240};
    else
        menu_viewport = {160, 120, 320, 240};
}

}  // namespace

// Built before any code runs, so other static initialisers can read it. It holds the addresses of
// the batches' holders rather than of the batches, and so stays valid when a batch is made later.
// Portraits are drawn at half their texels, 168 by 192 as 84 by 96.
constinit const Layout HI = {
    .scale = 2,
    .add_origin = false,

    .border = 8,
    .inset = 6,
    .frame = {.top = {&menu_batch_frame, {0, 192, 16, 8}},
              .bottom = {&menu_batch_frame, {32, 216, 16, 8}},
              .right = {&menu_batch_frame, {56, 224, 8, 16}},
              .left = {&menu_batch_frame, {0, 224, 8, 16}},
              .top_left = {&menu_batch_frame, {0, 208, 8, 8}},
              .top_right = {&menu_batch_frame, {24, 208, 8, 8}},
              .bottom_left = {&menu_batch_frame, {32, 200, 8, 8}},
              .bottom_right = {&menu_batch_frame, {56, 200, 8, 8}}},
    .hand = {&menu_batch_win_b, {192, 16, 48, 26}},
    .hand_shadow = {&menu_batch_win_a_half, {48, 152, 48, 8}},
    .hand_shadow_area = {0, 24, 48, 8},
    .portrait_size = {84, 96},
    .portrait_texels = {168, 192},

    .cell = 24,
    .font_pages = HI_FONT,
    .glyph_scale = {1.6666666f, 2},
    .bearing_moves_glyph = true,
    .substitutes_glyphs = true,
    .buttons = {{{&menu_batch_win_a, {192, 128, 32, 32}},
                 {&menu_batch_win_b, {32, 128, 32, 32}},
                 {&menu_batch_win_b, {0, 128, 32, 32}},
                 {&menu_batch_win_a, {224, 128, 32, 32}}}},
    .button_palette = 7,

    .pages = HI_PAGES,
    .additive_colour = 0x80FFFFFF,
    .digit = {&menu_batch_win_b, {16, 0, 14, 16}},
    .icon = {&menu_batch_win_d, {0, 0, 16, 16}},
    .digit_step = {12, 14},
    .icon_step = {13, 16},
    .clock_digit = {&menu_batch_win_b, {96, 160, 32, 42}},
    .clock_colon = {&menu_batch_win_b, {64, 160, 16, 42}},
    .smooth_fade = true,
    .fade_bands = 16,

    .opaque_layers = HI_OPAQUE,
    .translucent_layers = HI_TRANSLUCENT,
    .clip_opaque = HI_CLIP_OPAQUE,
    .clip_additive = HI_CLIP_ADDITIVE,
    .message_pieces = HI_MESSAGE,
    .half_window = &menu_batch_win_a_half,
};

// Mostly HI's measures halved, but with texels of its own, so a change to one table needs its
// counterpart in the other. Portraits shrink to a quarter here: 160 by 192 texels as 40 by 48. The
// shadow begins 12 below the hand's corner and so overlaps the last row of its 13.
constinit const Layout LO = {
    .scale = 1,
    .add_origin = true,

    .border = 4,
    .inset = 3,
    .frame = {.top = {&menu_batch_frame, {0, 224, 8, 4}},
              .bottom = {&menu_batch_frame, {16, 236, 8, 4}},
              .right = {&menu_batch_frame, {28, 240, 4, 8}},
              .left = {&menu_batch_frame, {0, 236, 4, 8}},
              .top_left = {&menu_batch_frame, {0, 232, 4, 4}},
              .top_right = {&menu_batch_frame, {12, 232, 4, 4}},
              .bottom_left = {&menu_batch_frame, {16, 228, 4, 4}},
              .bottom_right = {&menu_batch_frame, {28, 228, 4, 4}}},
    .hand = {&menu_batch_win, {224, 8, 24, 13}},
    .hand_shadow = {&menu_batch_win_half, {26, 76, 24, 4}},
    .hand_shadow_area = {0, 12, 24, 4},
    .portrait_size = {40, 48},
    .portrait_texels = {160, 192},

    .cell = 12,
    .font_pages = LO_FONT,
    .glyph_scale = {0.8333333f, 1},
    .bearing_moves_glyph = false,
    .substitutes_glyphs = false,
    .buttons = {{{&menu_batch_win, {96, 64, 16, 16}},
                 {&menu_batch_win, {144, 64, 16, 16}},
                 {&menu_batch_win, {128, 64, 16, 16}},
                 {&menu_batch_win, {112, 64, 16, 16}}}},
    .button_palette = 10,

    .pages = LO_PAGES,
    .additive_colour = 0xFFFFFFFF,
    .digit = {&menu_batch_win, {136, 0, 7, 8}},
    .icon = {&menu_batch_win, {128, 128, 8, 8}},
    .digit_step = {6, 7},
    .icon_step = {7, 8},
    .clock_digit = {&menu_batch_win, {176, 80, 16, 21}},
    .clock_colon = {&menu_batch_win, {160, 80, 8, 21}},
    .smooth_fade = false,
    .fade_bands = 8,

    .opaque_layers = LO_OPAQUE,
    .translucent_layers = LO_TRANSLUCENT,
    .clip_opaque = LO_CLIP_OPAQUE,
    .clip_additive = LO_CLIP_ADDITIVE,
    .message_pieces = LO_MESSAGE,
    .half_window = &menu_batch_win_half,
};

// A mode that is neither of the two low ones gets HI.
const Layout& menu_layout_of_mode(int graphics_mode) {
    return graphics_mode == GRAPHICS_MODE_LOW || graphics_mode == GRAPHICS_MODE_CENTRED ? LO : HI;
}

void menu_layout_from_mode() { choose_layout(app_graphics_mode()); }

// Unlike menu_layout_from_mode, this also switches drawing back on.
void win_set_layout(int graphics_mode) {
    draw_enabled = true;
    choose_layout(graphics_mode);
}

bool menu_draw_enabled() { return draw_enabled; }
void menu_set_draw_enabled(bool on) { draw_enabled = on; }

// Only the corner moves. The size isn't scaled, so an area has to be in the layout's own pixels
// already.
FloatRect win_on_screen(const Layout& layout, WinRect area) {
    WinPoint corner = area.corner() + win_origin(layout);
    return {corner.x, corner.y, area.width, area.height};
}

// One texel to a pixel: HI's hand, 48 by 26 texels, covers 48 by 26 pixels.
void win_piece(const Layout& layout, WinPoint place, const Piece& piece, const PieceLook& look) {
    win_piece_stretched(layout, {place, piece.texels.size()}, piece, look);
}

void win_piece_stretched(const Layout& layout, WinRect area, const Piece& piece, const PieceLook& look) {
    // Read anew for each piece, since the holder may be empty. Then the piece is dropped.
    SfxBatch* batch = piece.batch->get();
    if (!draw_enabled || !batch) return;
    // Converted before the division, because whole numbers would make 0 of any share below a full
    // page.
    auto share = [](int texels) { return float(texels) / MENU_PAGE_SIZE; };
    const WinRect& from = piece.texels;
    d3d_sfx_batch_add_rect(
        {.area = win_on_screen(layout, area),
         .uv = {share(from.x), share(from.y), share(from.x + from.width), share(from.y + from.height)},
         .colour = look.colour,
         .z = look.depth,
         .palette_row = look.palette},
        batch);
    // The batch keeps one row, so after several pieces it holds that of the last one added.
    batch->palette_row = look.palette;
}

void win_quads(const Layout& layout, std::initializer_list<WinQuad> quads, float depth, MenuBatch& batch) {
    if (!draw_enabled) return;
    // Room for all the quads at once: if it can't be had, none of them is drawn.
    Reservation room = d3d_sfx_batch_reserve(int(quads.size()), batch.get());
    if (!room) return;
    auto next = room.vertices.begin();
    for (const WinQuad& quad : quads) {
        auto corners =
            gfx_rect_vertices({.area = win_on_screen(layout, quad.area), .colour = quad.colours, .z = depth});
        // The copy answers where it stopped, and the next quad's corners begin there.
        next = std::ranges::copy(corners, next).out;
    }
    // After the copying, which would otherwise overwrite the converted colours. The batch decides
    // the form that a colour takes.
    for (Vertex& vertex : room.vertices) vertex.colour = d3d_sfx_batch_colour(vertex.colour, batch.get());
}
