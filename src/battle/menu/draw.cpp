/*
 * Puts the battle menu on the screen window by window. The drawing functions only fill shared
 * batches, and flush sends these out under whatever viewport is set, so each window must be
 * clipped, filled and flushed before the next begins. The target pointer and the pause banner go
 * first without a window's clip. The hand and the dimming are queued last and stay in the batches
 * until bmenu_draw_layers is called. BattleMenuPen turns places at 640x480 into the layout's
 * pixels for all the contents.
 */
#include "battle/menu/draw.h"

#include "battle/menu/texts.h"
#include "battle/menu/textures.h"
#include "engine/context.h"
#include "graphics/draw.h"
#include "state/game_clock.h"
#include "ui/layers.h"
#include "ui/text.h"
#include "ui/widgets.h"
#include "ui/window.h"

namespace {

// The order here is the order of drawing, with the base window first. A window that is not listed
// gets neither panes nor contents.
constexpr std::pair<BattleMenuWindowId, void (*)(const Layout&)> CONTENTS[] = {
    {BMWIN_BASE, bmenu_contents_base},
    {BMWIN_COMMAND, bmenu_contents_command},
    {BMWIN_LEFT_COMMAND, bmenu_contents_left_command},
    {BMWIN_RIGHT_COMMAND, bmenu_contents_right_command},
    {BMWIN_ENEMY_SKILL, bmenu_contents_enemy_skill},
    {BMWIN_ITEM, bmenu_contents_item},
    {BMWIN_MAGIC, bmenu_contents_magic},
    {BMWIN_SUMMON, bmenu_contents_summon},
    {BMWIN_YES_NO, bmenu_contents_yes_no},
    {BMWIN_CONTROLLED, bmenu_contents_controlled},
    {BMWIN_MONEY, bmenu_contents_money},
    {BMWIN_PREVIEW, bmenu_contents_preview},
    {BMWIN_LIMIT, bmenu_contents_limit},
    {BMWIN_LIMIT_REELS, bmenu_contents_reels},
    {BMWIN_LIMIT_SLOTS, bmenu_contents_slots},
    {BMWIN_SERIES_PROMPT, bmenu_contents_series},
};

// Draws and empties all batches under the clip in force, and then lifts it.
void flush(const Layout& layout, EngineContext& ctx) {
    menu_pass_begin(RenderPass::Scene3d, ctx);
    menu_batch_flush(menu_batch_shade, ctx);
    // This batch is drawn and emptied by two separate calls. Without the reset its pieces would be
    // drawn again with the next window.
    gfx_draw_batch_drawable(menu_batch_flat_add.get(), ctx);
    d3d_sfx_batch_reset(menu_batch_flat_add.get());
    menu_batches_flush(layout.clip_opaque, ctx);
    bmenu_pictures_flush(ctx);

    menu_pass_begin(RenderPass::Overlay2d, ctx);
    for (MenuBatch* batch : {&menu_batch_flat_half, &menu_batch_flat_add2, &menu_batch_shade_half,
                             &menu_batch_shade_add, layout.half_window, &menu_batch_dim})
        menu_batch_flush(*batch, ctx);
    // Must come after the last batch, as the viewport clips what is being drawn and not what was
    // queued earlier.
    menu_viewport_apply(ctx);
}

void clip_to_window(const Layout& layout, BattleMenuWindowId id, EngineContext& ctx) {
    const WinRect area = win_rect_move(bmenu_shown_area(id), win_origin(layout));
    // While a list is open the base window is cut to its top 20 lines, counted at 640x480, so its
    // headings remain and its rows do not show through. With the menu hidden it keeps its full
    // shown area.
    const bool only_headings = id == BMWIN_BASE && bmenu_list_open() && !bmenu_hidden();
    gfx_set_viewport(area.x, area.y, area.width, only_headings ? at(layout, 20) : area.height, ctx);
}

// Panes are placed from the window's corner, and a width of 0 marks an unused one.
void draw_panes(const Layout& layout, const BattleMenuWindow& window) {
    for (WinRect pane : window.panes)
        if (pane.width > 0) win_frame(layout, win_rect_move(pane, window.area.corner()), window.depth);
}

void draw_pause_banner(const Layout& layout) {
    const BattleMenuPen pen = {layout, 0};
    const GameText label = text_from_ascii(BMENU_TEXTS.paused);
    const int width = pen.width(label);
    // Bit 5 of the frame count makes the label blink, 32 frames grey and then 32 white. For a
    // label 100 wide the text begins at 278 and the frame runs from 266 to 386.
    pen.text({328 - width / 2, 178}, label, ink_of_entry(btlmenu_frame & 0x20));
    win_frame(layout, at(layout, WinRect(316 - width / 2, 166, width + 20, 48)), 0);
}

}  // namespace

void bmenu_draw(const Layout& layout) {
    EngineContext& ctx = *eng_context_get();
    bmenu_target_pointer_draw(layout);
    if (btl_paused) draw_pause_banner(layout);
    flush(layout, ctx);
    for (auto [id, draw_contents] : CONTENTS) {
        // An unseen window is passed over before its clip is set, so nothing of it is queued that
        // could spill into the next flush.
        if (!bmenu_is_seen(id)) continue;
        clip_to_window(layout, id, ctx);
        draw_panes(layout, btlmenu_windows[id]);
        draw_contents(layout);
        flush(layout, ctx);
    }
    // Queued after the last window's flush has lifted the clip, since the hand reaches beyond the
    // left edge of its window.
    bmenu_hand_cursor_draw(layout);
}

void bmenu_draw_layers() { flush(menu_layout(), *eng_context_get()); }

void BattleMenuPen::text(WinPoint place, ByteView text, int ink) const {
    win_text(layout, at(layout, place), text, ink, depth);
}
void BattleMenuPen::text(WinPoint place, std::string_view ascii, int ink) const {
    text(place, text_from_ascii(ascii), ink);
}

void BattleMenuPen::name(WinPoint place, TextKind kind, int id, int ink) const {
    text(place, text_name(kind, id, TEXT_SET_NAMES), ink);
}

// Letter i takes the ink that the first letter had i phases earlier, so the colours travel towards
// the end as phase grows. After the first line place is in layout pixels, because win_glyph
// returns the x of the next letter in them. TEXT_END stops the loop before the view's end.
void BattleMenuPen::rainbow(WinPoint place, ByteView text, uint32_t phase) const {
    place = at(layout, place);
    for (size_t i = 0; i < text.size() && text[i] != TEXT_END; i++)
        place.x = win_glyph(layout, place, (phase - i) % (INK_WHITE + 1), text[i], depth);
}

void BattleMenuPen::number(WinPoint place, uint32_t value, int digits, int ink) const {
    win_number(layout, at(layout, place), value, digits, ink, depth);
}

void BattleMenuPen::sprite(WinPoint place, WinRect source, int ink) const {
    win_sprite(layout, at(layout, place), source, ink, false, depth);
}

// The inverse of the scaling in at(), so callers can add the result to a place before handing it
// to the pen.
int BattleMenuPen::width(ByteView text) const { return win_text_width(layout, text) * HI.scale / layout.scale; }
