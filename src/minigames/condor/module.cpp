// Loading, the frame with its fixed steps, the mouse, and the way back to the field.
#include "graphics/draw.h"
#include "minigames/condor/round.h"
#include "minigames/condor/service.h"
#include "minigames/condor/sounds.h"
#include "minigames/condor/view/view.h"
#include "minigames/visit.h"
#include "platform/pointer.h"
#include "sound/sound.h"
#include "state/save_record.h"

CondorState condor;

namespace {

constexpr int MOST_STEPS_A_FRAME = 2;
constexpr uint32_t VK_F12 = VK_F1 + 11;

// The pointer is put back here after every move.
constexpr CondorPoint MOUSE_ANCHOR = {128, 128}, MOUSE_LAST = {496, 240};

// anchored tells whether the pointer has been put at MOUSE_ANCHOR since the mouse was enabled;
// until then its position says nothing about movement. key_is_down tells a fresh press from a
// repeat.
struct Mouse {
    bool enabled = false, anchored = false;
    bool key_is_down = false;
};

struct Loaded {
    std::optional<CondorData> data;
    std::optional<CondorView> view;  // the last to be loaded: with it the game can run
    FrameSchedule schedule;
    Mouse mouse;
};

CondorDisplay display;
Loaded loaded;

CondorInput condor_input_poll(Mouse& mouse, EngineContext& ctx) {
    input_map_frame(ctx);
    CondorInput input = {.buttons = input_held(~0u)};
    if (!mouse.enabled) return input;

    if (input_mouse_button(SOURCE_MOUSE_BUTTON)) input.mouse_buttons |= BUTTON_CONFIRM;
    if (input_mouse_button(SOURCE_MOUSE_BUTTON + 1)) input.mouse_buttons |= BUTTON_CANCEL;
    const auto [x, y] = input_mouse_position();
    // The first poll only anchors the pointer, since its distance from the anchor would be a jump.
    // After that a pointer at {133, 120} means a move of {5, -8}.
    if (std::exchange(mouse.anchored, true))
        input.mouse_moved = CondorPoint{std::min(x, MOUSE_LAST.x), std::min(y, MOUSE_LAST.y)} - MOUSE_ANCHOR;
    input_set_mouse_position(MOUSE_ANCHOR.x, MOUSE_ANCHOR.y);
    return input;
}

}  // namespace

void condor_set_display_mode(bool software, int mode) { display = condor_display_for(software, mode); }

void condor_begin(EngineContext& ctx) {
    minigame_arrive(ctx);
    loaded.data = condor_data_load();
    if (loaded.data) loaded.view = condor_view_create(*loaded.data, display, ctx);
    if (!loaded.view) {
        // Without data or a view the visit counts as lost. The money is copied in because
        // condor_end hands this state to condor_save_result too.
        condor = {.visit = {.money = save_record.money}, .phase = CondorPhase::Lost};
        return;
    }
    condor_effects_load();
    snd_all_volume(SOUND_VOLUME_FULL);
    condor = condor_game_start(*loaded.data);
    loaded.schedule = minigame_schedule(CONDOR_STEPS_PER_SECOND);
}

void condor_frame(EngineContext& ctx) {
    gfx_clear_all(ctx);
    if (condor.is_over()) return minigame_leave(MAIN_MODE_CONDOR, ctx);

    const int steps = minigame_steps_due(loaded.schedule, MOST_STEPS_A_FRAME);
    // Input is polled anew for each step. When no step is due nothing is polled, but the scene is
    // still drawn.
    for (int step = 0; step < steps; step++) condor_step(condor, condor_input_poll(loaded.mouse, ctx));
    // Two steps add 1, one adds nothing, and none takes 1 away.
    ctx.frames_counted += steps - 1;
    snd_update();

    gfx_frame_pools_reset(ctx);
    if (!gfx_begin_scene(RenderPass::Scene3d, ctx)) return;
    condor_render_frame(condor, *loaded.view, ctx);
    gfx_end_scene(ctx);
}

// The result is saved before the state is cleared. Music and effects are only touched if there is
// a view, because condor_begin returns before loading effects without one.
void condor_end(EngineContext& ctx) {
    condor_save_result(condor);
    if (loaded.view) {
        condor_music_stop();
        condor_effects_unload();
    }
    window_capture_pointer(false);
    condor = {};
    loaded = {};
    minigame_put_back(ctx);
}

void condor_mouse(const WindowMessage&, EngineContext&) {}

// A held key repeats its message.
void condor_key(const WindowMessage& message, EngineContext&) {
    // WM_CHAR carries a character code, and that of '{' is 0x7B, the same number as VK_F12.
    if (message.a != VK_F12 || message.kind == WM_CHAR) return;
    Mouse& mouse = loaded.mouse;
    const bool down = message.kind == WM_KEYDOWN;
    // The exchange also runs on release, so that the next press counts again; only the change from
    // up to down toggles the mouse.
    if (std::exchange(mouse.key_is_down, down) || !down) return;
    mouse.enabled = !mouse.enabled;
    mouse.anchored = false;
    window_capture_pointer(mouse.enabled);
}
