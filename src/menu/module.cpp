// The menu module: its frames, the choice of what runs in them, and the way back to whoever opened it.
#include "menu/module.h"

#include <utility>

#include "engine/input.h"
#include "engine/log.h"
#include "graphics/draw.h"
#include "menu/main_menu.h"
#include "menu/rewards_screen.h"
#include "menu/save_file.h"
#include "menu/save_screens.h"
#include "menu/screens/screens.h"
#include "menu/service.h"
#include "party/orb_events.h"
#include "party/party.h"
#include "sound/sound.h"
#include "state/modes.h"
#include "state/request.h"
#include "state/world_words.h"
#include "ui/input.h"
#include "ui/layers.h"
#include "ui/pacing.h"
#include "ui/window.h"

namespace {

constexpr int MENU_SOUND_CHANNEL = 5;
constexpr int ARGUMENT_TUTORIAL = 1;

FrameSchedule schedule;

void menu_svc_name_entry(int character) { name_entry_frame(character); }
void menu_svc_formation(int argument) { formation_frame(argument); }
void menu_svc_shop(int shop) { shop_frame(shop); }
void menu_svc_save_screen() { save_screen_frame(); }
bool menu_svc_load_screen() { return save_load_screen_frame(); }

bool shows_party() {
    return app_transition_code == TRANSITION_REWARDS || app_next_mode == MAIN_MODE_WORLD_MAP ||
           (app_next_mode == MAIN_MODE_MENU && app_mode_request == REQ_MAIN_MENU);
}

void prepare_request() {
    if (app_next_mode == MAIN_MODE_TITLE) menu_set_clear_screen(true);
    if (app_next_mode != MAIN_MODE_MENU) return;
    if (app_mode_request == REQ_FORMATION) formation_entry_reset();
    if (app_mode_request == REQ_FORMATION || app_mode_request == REQ_NAME_ENTRY) menu_set_clear_screen(false);
    if (app_mode_request == REQ_SHOP || app_mode_request == REQ_SAVE) menu_set_clear_screen(true);
}

void leave_with_nothing_to_show() {
    eng_log("The menu has no screen for mode %d, request %d\n", app_next_mode, app_mode_request);
    menu_state.leave_request = true;
}

void serve_field_request() {
    int argument = app_mode_request_arg;
    switch (app_mode_request) {
    case REQ_NAME_ENTRY: return menu_svc_name_entry(argument);
    case REQ_FORMATION: return menu_svc_formation(argument);
    case REQ_SHOP: return menu_svc_shop(argument);
    case REQ_MAIN_MENU:
        return menu_main_frame(argument == ARGUMENT_TUTORIAL ? ByteView(menu_tutorial_script) : ByteView());
    case REQ_SAVE: return menu_svc_save_screen();
    case REQ_MEMBER_STASH: party_char_stash(argument); break;
    case REQ_MEMBER_RESTORE: party_char_restore(argument); break;
    default: return leave_with_nothing_to_show();
    }
    menu_state.leave_request = true;
}

void menu_dispatch_request() {
    bool rewards = app_transition_code == TRANSITION_REWARDS;
    if (rewards) menu_rewards_frame();
    if (menu_state.leave_request) return;
    switch (app_next_mode) {
    case MAIN_MODE_WORLD_MAP: return menu_main_frame({});
    case MAIN_MODE_MENU: return serve_field_request();
    case MAIN_MODE_TITLE: menu_state.new_game_chosen = menu_svc_load_screen(); return;
    default:
        if (!rewards) leave_with_nothing_to_show();
    }
}

void read_input(EngineContext& ctx) {
    if (!menu_tutorial_running) input_map_frame(ctx);
}

// Nothing runs while the menu waits to be let go: a member stashed twice, for one, would lose the first stash.
void run_step(bool drawn, EngineContext& ctx) {
    if (menu_state.leave_request) return;
    menu_set_draw_enabled(drawn);
    menu_dispatch_request();
    menu_draw_layers(menu_shows_all_portraits(), ctx);
    menu_set_draw_enabled(true);
}

void return_to_field() {
    party_changed();  // by a member stashed or restored, for one
    fld_request_state = REQUEST_SERVED;
    app_current_mode = MAIN_MODE_MENU;
    app_next_mode = MAIN_MODE_FIELD;
    if (app_mode_request == REQ_NAME_ENTRY || app_mode_request == REQ_FORMATION) menu_portraits_free();
}

// A refused switch changes nothing, so that it can be asked for again.
void hand_back(EngineContext& ctx) {
    if (!eng_request_module(wm_in_menu ? wm_module : app_main_module, ctx)) return;
    menu_state.leave_request = false;
    menu_party_portraits_free();
    if (std::exchange(menu_state.return_by_battle, false)) {
        app_next_mode = btl_return_mode;
    } else if (app_next_mode == MAIN_MODE_MENU || app_next_mode == MAIN_MODE_MENU_DIRECT) {
        return_to_field();  // MAIN would answer either mode by opening the menu again
    } else if (app_next_mode == MAIN_MODE_TITLE) {
        app_current_mode = MAIN_MODE_TITLE;
        app_next_mode = std::exchange(menu_state.new_game_chosen, false) ? MAIN_MODE_NEW_GAME : MAIN_MODE_CONTINUE;
    }
}

}  // namespace

void menu_begin(EngineContext&) {
    d3d_log_line("START OF MENU SYSTEM!!!\n");
    snd_channel_volume(SOUND_VOLUME_FULL, MENU_SOUND_CHANNEL);
    menu_running = true;
    menu_layout_from_mode();
    menu_textures_load(MenuTextureSet::Menu);
    if (shows_party()) menu_party_portraits_load();
    prepare_request();

    menu_set_frame_skip(true);
    menu_set_draw_enabled(true);
    menu_main_reset();
    save_screens_reset();
    menu_state.portraits_all = false;
    schedule = menu_schedule_from_now();
}

void menu_frame(EngineContext& ctx) {
    bool catch_up = menu_frame_pacing(schedule) && menu_frame_skip_allowed();
    read_input(ctx);
    if (menu_scene_begin(menu_state.clear_screen, ctx)) {
        run_step(!catch_up, ctx);
        if (catch_up && !menu_state.leave_request) {
            ctx.frames_counted += 1;
            menu_pools_reset(ctx);
            read_input(ctx);
            run_step(true, ctx);
        }
        gfx_end_scene(ctx);
    }
    if (menu_state.leave_request) hand_back(ctx);
    menu_frame_finish(ctx);
}

void menu_end(EngineContext&) {
    menu_portrait_batches[PORTRAIT_BACKDROP].reset();
    save_buffer_free();
    menu_batches_clear();
    menu_textures_load(MenuTextureSet::Game);
    menu_running = false;
    d3d_log_line("END OF MENU SYSTEM!!!\n");
}

// The menus read the button masks instead.
void menu_on_mouse(const WindowMessage&, EngineContext&) {}
void menu_on_key(const WindowMessage&, EngineContext&) {}

void menu_party_portraits_load() {
    for (int row = 0; row < PARTY_ROWS; row++)
        if (save_record.party[row] != NO_CHARACTER) menu_portrait_load(save_record.party[row], row);
}

void menu_input_repeat_set() { input_set_repeat(REPEAT_DELAY_MS, REPEAT_INTERVAL_MS); }
