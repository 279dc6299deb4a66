// The question before the game is quit. It runs in place of the main loop, on top of whichever module is active.
#include <utility>

#include "engine/input_device.h"
#include "engine/main_loop.h"
#include "graphics/draw.h"
#include "menu/module.h"
#include "menu/service.h"
#include "menu/texts.h"
#include "sound/sound.h"
#include "ui/input.h"
#include "ui/layers.h"
#include "ui/pacing.h"
#include "ui/text.h"
#include "ui/window.h"

namespace {

// Smaller depths lie nearer, so the hand covers the text and the text covers the window.
constexpr float DEPTH_HAND = 0.001f, DEPTH_TEXT = 0.01f, DEPTH_WINDOW = 0.1f;
// wait_for_release sleeps at most 8 times 250 ms, so a key that stays down holds the game up for 2
// seconds and no longer.
constexpr int RELEASE_PAUSE_MS = 250, MOST_RELEASE_PAUSES = 8;
constexpr uint32_t KEY_ESCAPE = 1;

// Corners are offsets from the emblem's centre, with y pointing down. The colours, one for each
// corner, have no alpha; draw_emblem adds it.
struct EmblemTriangle {
    std::array<WinPoint, 3> corners;
    std::array<uint32_t, 3> colours = {};
};

// A warning sign: red, white on it, and a black question mark.
constexpr EmblemTriangle EMBLEM[] = {
    {{{{0, -12}, {-12, 12}, {12, 12}}}, {0xFF0000, 0x800000, 0x000000}},
    {{{{0, -8}, {-9, 10}, {9, 10}}}, {0xFFFFFF, 0x808080, 0x000000}},
    {{{{1, 7}, {-1, 7}, {1, 9}}}},
    {{{{-1, 7}, {-1, 9}, {1, 9}}}},
    {{{{-3, -1}, {-3, 1}, {-1, -1}}}},
    {{{{-3, 1}, {-1, 1}, {-1, -1}}}},
    {{{{-2, -3}, {-3, -1}, {2, -3}}}},
    {{{{-3, -1}, {3, -1}, {2, -3}}}},
    {{{{1, -1}, {1, 1}, {3, -1}}}},
    {{{{1, 1}, {3, 1}, {3, -1}}}},
    {{{{1, 1}, {-1, 3}, {3, 1}}}},
    {{{{-1, 3}, {1, 3}, {3, 1}}}},
    {{{{-1, 3}, {-1, 6}, {1, 3}}}},
    {{{{-1, 6}, {1, 6}, {1, 3}}}},
};

// yes starts false, so confirming straight away leaves the game running. done is set only by an
// answer, which tells it from a loop that ctx.quit ended.
struct QuitDialog {
    MenuBatch emblem;
    bool yes = false;
    bool done = false;
};

void draw_emblem(const Layout& layout, SfxBatch* batch) {
    float scale = 1.5f * layout.scale;
    WinPoint centre = win_origin(layout) + at(layout, {170, 190}, {85, 95});
    for (const EmblemTriangle& triangle : EMBLEM) {
        std::span<Vertex> vertices = d3d_sfx_batch_reserve(1, batch).vertices;
        for (size_t corner = 0; corner < vertices.size(); corner++) {
            auto [x, y] = triangle.corners[corner];
            vertex_place({x * scale + centre.x, y * scale + centre.y, 0, 1}, vertices[corner]);
            // The alpha goes into the top byte: 0xFF0000 becomes 0x80FF0000.
            vertices[corner].colour = d3d_sfx_batch_colour(0x80000000 | triangle.colours[corner], batch);
            vertices[corner].specular = 0xFF000000;
        }
    }
}

// The text moves left by a quarter of its width, 10 for a width of 40. The hand is placed from the
// moved position, so it keeps its distance from the text.
void draw_option(const Layout& layout, WinPoint place, ByteView text, bool chosen) {
    place.x -= win_text_width(layout, text) / 4;
    win_text(layout, place, text, chosen ? INK_WHITE : INK_GREY, DEPTH_TEXT);
    if (chosen) win_hand_cursor(layout, place + at(layout, {-50, 8}), DEPTH_HAND);
}

void draw_dialog(const QuitDialog& dialog, EngineContext& ctx) {
    const Layout& layout = menu_layout();
    WinRect window = at(layout, {120, 140, 400, 200});
    auto place = [&](int x, int y) { return window.corner() + at(layout, {x, y}); };
    draw_emblem(layout, dialog.emblem.get());
    win_frame(layout, window, DEPTH_WINDOW);
    for (int line = 0; line < std::ssize(MENU_TEXTS.quit_question); line++)
        win_text(layout, place(100, 18 + 26 * line), MENU_TEXTS.quit_question[line], INK_WHITE, DEPTH_TEXT);
    draw_option(layout, place(100, 156), MENU_TEXTS.quit_yes, dialog.yes);
    draw_option(layout, place(300, 156), MENU_TEXTS.quit_no, !dialog.yes);

    menu_pass_begin(RenderPass::Scene3d, ctx);
    d3d_sfx_batch_draw(dialog.emblem.get(), ctx);
    d3d_sfx_batch_draw(menu_batch_shade.get(), ctx);
    menu_batches_draw(layout.opaque_layers, ctx);
    menu_pass_begin(RenderPass::Overlay2d, ctx);
    d3d_sfx_batch_draw(layout.half_window->get(), ctx);
    menu_viewport_apply(ctx);
}

// The keyboard's own keys answer too, since the controls may leave it none: a laptop has no keypad.
void read_buttons(QuitDialog& dialog) {
    // The controller's button for Escape also cancels, which does nothing here.
    const bool escaped = menu_key_pressed_only(BUTTON_ESCAPE) && input_key_down(KEY_ESCAPE);
    // Escape answers no even with the hand on yes, then ends the dialog the same way as confirm.
    if (escaped) dialog.yes = false;
    // Answers are tested first, so a direction pressed in the same frame can't switch the answer
    // being given.
    if (escaped || menu_key_pressed_only(BUTTON_CONFIRM | BUTTON_ENTER)) {
        snd_play_effect(MENU_SOUND_CURSOR);
        dialog.done = true;
    } else if (menu_key_repeat_only(BUTTON_LEFT | BUTTON_RIGHT | BUTTON_CURSOR_LEFT | BUTTON_CURSOR_RIGHT)) {
        snd_play_effect(MENU_SOUND_CURSOR);
        dialog.yes = !dialog.yes;
    }
}

// Buttons are read only when the scene could be drawn, so no answer is taken to a question that
// isn't shown. Reading follows drawing, so a moved hand shows in the next frame.
void run_frame(QuitDialog& dialog, EngineContext& ctx) {
    input_map_frame(ctx);
    if (eng_surfaces_check(ctx) && menu_scene_begin(true, ctx)) {
        draw_dialog(dialog, ctx);
        read_buttons(dialog);
        gfx_end_scene(ctx);
    }
    ctx.frames_counted += 1;
    gfx_present(ctx);
    menu_frame_finish(ctx);
}

// A frame runs only when no message is waiting, and both ways out are checked again after each
// message. While minimised, the loop waits for a message instead of drawing.
void run_until_answered(QuitDialog& dialog, EngineContext& ctx) {
    FrameSchedule schedule = menu_schedule_from_now();
    while (!dialog.done && !ctx.quit) {
        if (eng_pump_message()) continue;
        if (ctx.minimised) {
            window_wait_message();
        } else {
            menu_frame_pacing(schedule);
            run_frame(dialog, ctx);
        }
    }
}

// What lies below would take a button that is still down, and a name the letters pressed meanwhile.
void wait_for_release(const QuitDialog& dialog, EngineContext& ctx) {
    constexpr uint32_t ANSWERS = BUTTON_CONFIRM | BUTTON_ENTER | BUTTON_ESCAPE;
    int pauses = 0;
    // After yes there is exactly one pause. After no it goes on while an answering button is held;
    // input is mapped afresh each turn, or input_held would not see the release.
    do {
        clock_sleep_ms(RELEASE_PAUSE_MS);
        input_map_frame(ctx);
    } while (!dialog.yes && input_held(ANSWERS) && ++pauses < MOST_RELEASE_PAUSES);
    input_keyboard_flush();
}

}  // namespace

// Blocks until there is an answer or ctx.quit is set. The viewport and the present flag are put
// back either way, for the module below goes on with them.
void menu_quit_dialog_run(EngineContext& ctx) {
    PictureArea viewport = {ctx.viewport_x, ctx.viewport_y, ctx.viewport_width, ctx.viewport_height};
    bool presented = std::exchange(ctx.present_enabled, true);  // MAIN and the field switch it off at times
    menu_layout_from_mode();
    QuitDialog dialog = {
        d3d_sfx_batch_create(BatchKind::GouraudTriangle2d, rsd_options_init_sprite(BlendMode::None), "", ctx)};

    input_map_frame(ctx);  // what is down by now doesn't answer
    run_until_answered(dialog, ctx);
    if (dialog.done) {
        // The dialog doesn't end the game itself: yes sends the close message with the exit code,
        // then returns just as no does.
        if (dialog.yes) window_send({WM_CLOSE, static_cast<uint32_t>(ctx.exit_code)});
        wait_for_release(dialog, ctx);
    }
    ctx.present_enabled = presented;
    gfx_set_viewport(viewport.x, viewport.y, viewport.width, viewport.height, ctx);
}
