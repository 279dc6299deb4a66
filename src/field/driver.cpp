#include "field/driver.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "engine/input.h"
#include "field/buttons.h"
#include "field/picture/arrows.h"
#include "field/picture/camera.h"
#include "field/picture/streaks.h"
#include "field/request.h"
#include "field/script/fade.h"
#include "field/script/movies.h"
#include "field/script/script.h"
#include "field/script/scroll.h"
#include "field/service.h"
#include "field/walking/contact.h"
#include "field/walking/movement.h"
#include "graphics/draw.h"
#include "movie/movie.h"
#include "party/request_services.h"
#include "sound/midi.h"
#include "sound/sound.h"
#include "state/field_words.h"
#include "state/location.h"
#include "state/modes.h"
#include "state/played_game.h"
#include "ui/message_window.h"

namespace {

using enum FrameOutcome;

constexpr int LAST_WORLD_MAP_LOCATION = 64;
constexpr int OPENING_MAP = 116, OPENING_MUSIC_FRAME = 1760, OPENING_MUSIC = 2;
constexpr int RESUME_CROSSFADE_STEPS = 4;
constexpr int16_t DEEPEST = 4095, NEAREST = 1;

// The requests that set a main mode. Map jumps and mini-games choose theirs; the movies are served in movies.cpp.
struct HandOver {
    ModeRequest request;
    MainMode mode;
};

constexpr HandOver HAND_OVERS[] = {
    {REQ_BATTLE, MAIN_MODE_SWIRL},
    {REQ_ENDING, MAIN_MODE_ENDING_MOVIE},
    {REQ_FIELD_RELOAD, MAIN_MODE_FIELD_RETURN},
    {REQ_GAME_OVER, MAIN_MODE_QUIT},  // MAIN makes the end screen of it

    {REQ_NAME_ENTRY, MAIN_MODE_MENU},
    {REQ_FORMATION, MAIN_MODE_MENU},
    {REQ_SHOP, MAIN_MODE_MENU},
    {REQ_MAIN_MENU, MAIN_MODE_MENU},
    {REQ_SAVE, MAIN_MODE_MENU},
    {REQ_MEMBER_STASH, MAIN_MODE_MENU},
    {REQ_MEMBER_RESTORE, MAIN_MODE_MENU},

    {REQ_ORBS_STASH_ALL, MAIN_MODE_FIELD_MENU_OP},
    {REQ_ORBS_RETURN_ALL, MAIN_MODE_FIELD_MENU_OP},
    {REQ_MEMBER_UNEQUIP, MAIN_MODE_FIELD_MENU_OP},
    {REQ_SCALE_HP, MAIN_MODE_FIELD_MENU_OP},
    {REQ_ORB_SET_CHECK, MAIN_MODE_FIELD_MENU_OP},
    {REQ_ORB_SET_EXCHANGE, MAIN_MODE_FIELD_MENU_OP},
    {REQ_LEVELS_TO_VARS, MAIN_MODE_FIELD_MENU_OP},
};

constexpr MainMode MINIGAME_MODES[] = {MAIN_MODE_BIKE,      MAIN_MODE_ZANDREL, MAIN_MODE_SNOWBOARD,    MAIN_MODE_CONDOR,
                                       MAIN_MODE_SUBMARINE, MAIN_MODE_COASTER, MAIN_MODE_SNOWBOARD_ALT};

// Coming from any other mode, the scripts resume.
constexpr MainMode FRESH_START_MODES[] = {MAIN_MODE_NONE,   MAIN_MODE_FIELD,     MAIN_MODE_WORLD_MAP,
                                          MAIN_MODE_BIKE,   MAIN_MODE_ZANDREL,   MAIN_MODE_SNOWBOARD,
                                          MAIN_MODE_CONDOR, MAIN_MODE_SUBMARINE, MAIN_MODE_COASTER};

bool fld_leave_fade = false;  // the driver has started its own fade-out

std::optional<MainMode> requested_mode() {
    if (app_mode_request == REQ_MINIGAME) {
        size_t kind = fld.bg_group_state[0];
        return kind < std::size(MINIGAME_MODES) ? MINIGAME_MODES[kind] : app_next_mode;
    }
    auto found = std::ranges::find(HAND_OVERS, app_mode_request, &HandOver::request);
    return found != std::end(HAND_OVERS) ? std::optional(found->mode) : std::nullopt;
}

void run_party_service() {
    app_location_store(fld_player_place());
    menu_svc_run_request();
    fld_request_state = REQUEST_SERVED;
    app_current_mode = MAIN_MODE_FIELD_MENU_OP;
    app_next_mode = MAIN_MODE_FIELD;
}

// In the room where a new game begins, one of the movie's frames brings the music. All frames of a movie that can't be
// shown count as past.
void note_movie_frame() {
    constexpr int PAST_ALL = INT16_MAX;
    int before = std::exchange(fld.movie_frame, fld.movie_unseen ? PAST_ALL : movie_current_frame());
    bool music_is_due = before < OPENING_MUSIC_FRAME && fld.movie_frame >= OPENING_MUSIC_FRAME;
    if (fld_current_map_id != OPENING_MAP || !music_is_due) return;
    midi_play(OPENING_MUSIC);
    fld.field_music = played_game.room_music = OPENING_MUSIC;
}

void check_menu_button(uint32_t buttons) {
    bool driver_is_busy = app_mode_request == REQ_MAP_JUMP || requested_mode();
    if (buttons & BUTTON_MENU && !fld.menu_lock && !fld.movie_active && !driver_is_busy)
        fld_request_raise(REQ_MAIN_MENU, 0);
}

void go_to_requested_map() { played_game.previous_map = std::exchange(fld_current_map_id, app_mode_request_arg); }

FrameOutcome hand_over(EngineContext& ctx) {
    std::optional<MainMode> mode = requested_mode();
    if (!mode) return Stay;
    app_current_mode = MAIN_MODE_FIELD;
    app_next_mode = *mode;
    if (*mode == MAIN_MODE_MENU || *mode == MAIN_MODE_FIELD_MENU_OP) return Stay;

    if (app_mode_request == REQ_MINIGAME) go_to_requested_map();
    if (app_mode_request == REQ_BATTLE) {
        // Toward zero, where the saved game's place is rounded down.
        const FieldModel& player = fld_player();
        auto whole = [](int32_t position) { return static_cast<int16_t>(position / (1 << FIELD_UNIT_SHIFT)); };
        played_game.place.x = whole(player.position.x);
        played_game.place.y = whole(player.position.y);
        played_game.place.triangle = static_cast<int16_t>(player.triangle);
        ctx.present_enabled = false;  // the swirl begins with the last picture
    }
    if (fld_leave_fade) app_transition_code = 0;  // a game over has cut the fade short
    return LeaveFreed;
}

// Starts the driver's fade-out, or answers whether it is over. A script's own fade isn't waited for.
bool faded_out(FadeType type) {
    if (fld.fade.type != FADE_NONE) return fld.fade.type != type;
    if (std::exchange(fld_leave_fade, true)) return true;
    fld.fade.type = type;
    fld.fade.level = 0;
    app_transition_code = 1;
    return false;
}

FrameOutcome leave_for_menu() {
    if (fld.fade.type != FADE_NONE && !fld_leave_fade) return LeaveLoaded;
    win_msg_enable_dim(true);
    return faded_out(FADE_LEAVE_FOR_MENU) ? LeaveLoaded : Stay;
}

FrameOutcome jump_to_map(EngineContext& ctx) {
    win_msg_enable_dim(true);
    bool after_movie_or_service = app_current_mode == MAIN_MODE_FIELD_MENU_OP;
    if (!after_movie_or_service && !faded_out(FADE_LEAVE_MAP)) return Stay;

    if (movie_is_open()) movie_close_field();
    app_transition_code = 0;
    app_current_mode = MAIN_MODE_FIELD;
    go_to_requested_map();
    if (fld_current_map_id < 1 || fld_current_map_id > LAST_WORLD_MAP_LOCATION) return NextMap;

    app_next_mode = MAIN_MODE_WORLD_MAP;
    played_game.scripts_map.reset();
    fld_blank_screen(0, 0, 0, ctx);
    return LeaveFreed;
}

// Typing goes on from what the layout reports, so it must not wait for a frame that is drawn.
void lay_out_windows() {
    for (MessageWindow& window : MessageWindows) {
        if (window.state != MESSAGE_IDLE) win_msg_lay_out(window);
    }
}

void return_from_battle() {
    fld.windows_reset_pending = true;
    if (std::exchange(played_game.encounter.random_battle, false)) {
        played_game.encounter.step_phase = 0;
        played_game.encounter.danger = 0;
        fld_request_reset();
    }
    snd_channels_restore_loops();
    int music = fld.field_music == FIELD_NO_MUSIC ? played_game.room_music : fld.field_music;
    snd_command(SOUND_MUSIC_CROSSFADE, music, RESUME_CROSSFADE_STEPS);
}

void start_afresh() {
    fld.scroll.state = SCROLL_PENDING;
    snd_channels_forget_loops();
    fld.layer2 = {.scroll = {}, .depth = DEEPEST};
    fld.layer3 = {.scroll = {}, .depth = NEAREST};
    fld_pads = {};
    fld.focus.height = fld_file.triggers.focus_height;

    fld_script_start();
    played_game.scripts_map = fld_current_map_id;

    fld.music_lock = fld.movie_skip = 0;
    fld.movie_unseen = played_game.keep_music = false;
    fld_streak_level_reset();
    played_game.encounter.step_phase = 0;
    fld_player().facing = played_game.place.direction;
    fent_player_place();
    fent_triggers_init();
}

}  // namespace

FrameOutcome fld_frame_update(EngineContext& ctx) {
    win_msg_enable_dim(false);
    if (app_next_mode == MAIN_MODE_FIELD_MENU_OP) run_party_service();
    snd_update();
    movie_field_step();
    fld_movie_camera_sync();
    uint32_t buttons = fld_input_mask(ctx);
    note_movie_frame();
    if (app_next_mode != MAIN_MODE_MENU) fld_script_frame();
    lay_out_windows();
    fld_view_step();

    check_menu_button(buttons);
    FrameOutcome outcome = hand_over(ctx);
    if (app_mode_request == REQ_GAME_OVER || app_mode_request == REQ_ENDING) return outcome;

    if (app_next_mode == MAIN_MODE_FIELD && app_mode_request != REQ_MAP_JUMP) fent_update_all(buttons);
    fent_lines_frame_check();
    fent_talk_check();
    fld_streaks_step();
    fld_streaks_draw();
    fld_gateway_arrows_draw();
    fld_fade_step();

    if (app_next_mode == MAIN_MODE_MENU) return leave_for_menu();
    if (app_mode_request == REQ_MAP_JUMP && outcome == Stay) return jump_to_map(ctx);
    return outcome;
}

void fld_driver_begin() { fld_leave_fade = false; }

bool fld_start_state() {
    fld.movie_active = fld_movie_loops = fld.near_line = fld.fade.start_fade = false;
    if (app_current_mode == MAIN_MODE_BATTLE) return_from_battle();
    if (app_current_mode != MAIN_MODE_FIELD_MENU_OP) fld_fade_in(true);

    const bool resume =
        played_game.scripts_map == fld_current_map_id && !std::ranges::count(FRESH_START_MODES, app_current_mode);
    app_next_mode = MAIN_MODE_FIELD;
    if (resume) {
        fld_request_state = REQUEST_SERVED;
    } else {
        start_afresh();
    }
    fld_input_latches_clear();
    fent_lines_touch_clear();
    played_game.encounter.battle_state = 0;
    fld_leave_fade = false;
    return resume;
}

void fld_blank_screen(float red, float green, float blue, EngineContext& ctx) {
    gfx_set_background_color({.blue = blue, .green = green, .red = red, .alpha = 1}, ctx);
    gfx_clear_all(ctx);
    ctx.present_enabled = true;
    gfx_present(ctx);
    ctx.present_enabled = false;
    gfx_clear_all(ctx);
}

FieldPlace fld_player_place() {
    const FieldModel& player = fld_player();
    auto whole = [](int32_t position) { return static_cast<int16_t>(position >> FIELD_UNIT_SHIFT); };
    return {whole(player.position.x), whole(player.position.y), static_cast<int16_t>(player.triangle), player.facing};
}
