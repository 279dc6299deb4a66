// The order of a step, the pause, the clock, and how a mission ends.
#include <algorithm>

#include "engine/input.h"
#include "engine/random.h"
#include "minigames/submarine/rules.h"
#include "minigames/submarine/sounds.h"
#include "sound/sound.h"

SubState submarine;

namespace {

constexpr uint32_t PAUSE_MESSAGES = SUB_MESSAGE_TITLE | SUB_MESSAGE_PAUSE;
constexpr uint32_t VERDICTS = SUB_MESSAGE_WON | SUB_MESSAGE_LOST | SUB_MESSAGE_TIME_UP;

// Of the end sequence, which counts down in clock ticks.
constexpr int FIRST_MISSION_END = 900, OTHER_MISSIONS_END = 1200, KILLS_FROM = 600, LAST_WORD_FROM = 450;

// Dividing first drops the part of a second: 2999 ms reads as two seconds' worth of ticks. Only
// differences between readings are used.
int clock_reading(uint32_t now_ms) { return int(now_ms / 1000) * SUB_CLOCK_RATE; }

void read_view_keys(SubState& state, const SubInput& input) {
    constexpr int MOST_SHRUNK = 60;
    int& shrink = state.camera.shrink;
    if (input.shrink_key && shrink < MOST_SHRUNK) shrink++;
    if (input.grow_key && shrink > 0) shrink--;
    // The key arrives as held or not, so the grid flips only in the step where it goes down.
    // Without the remembered state it would flip in every step of a long press.
    if (input.grid_key && !state.debug.grid_key_down) state.debug.grid = !state.debug.grid;
    state.debug.grid_key_down = input.grid_key;
}

void show_prompt(SubState& state, bool open) {
    state.prompt_open = open;
    state.prompt_yes = false;
    // Replaces all messages at once, so leaving the pause clears the title and the prompt
    // together. Each opening starts with "no" chosen.
    state.messages = !state.paused ? 0 : open ? uint32_t{SUB_MESSAGE_QUIT_PROMPT} : PAUSE_MESSAGES;
}

void answer_prompt(SubState& state, uint32_t pressed) {
    if (!(pressed & (BUTTON_LEFT | BUTTON_RIGHT | BUTTON_CONFIRM))) return;
    snd_effect_play_direct(SUB_SOUND_CURSOR, SOUND_PAN_CENTRE, SOUND_VOLUME_FULL, 0);
    // A direction takes precedence over a confirmation in the same step: the choice moves and
    // nothing is confirmed. Left chooses yes, and right alone chooses no.
    if (pressed & (BUTTON_LEFT | BUTTON_RIGHT)) {
        state.prompt_yes = pressed & BUTTON_LEFT;
    } else if (state.prompt_yes) {
        state.outcome = SubOutcome::GivenUp;
        // Giving up finishes at once. submarine_step returns on this flag before judge and
        // end_mission, so there is no verdict and no end sequence.
        state.finished = true;
    } else {
        show_prompt(state, false);
    }
}

void read_pause_buttons(SubState& state, uint32_t pressed) {
    if (pressed & BUTTON_PAUSE) {
        state.paused = !state.paused;
        // The flag has to be flipped before this call, which reads it to choose between pausing
        // and resuming.
        submarine_sound_pause(state);
        show_prompt(state, false);
    }
    if (state.paused && pressed & BUTTON_ASSIST && state.mission != SUB_FIRST_MISSION)
        show_prompt(state, !state.prompt_open);
    if (state.prompt_open) answer_prompt(state, pressed);
}

void animate_instruments(SubInstruments& instruments) {
    constexpr int SWEEP_END = 123, SWEEP_REPEATS_FROM = 86;
    instruments.steps++;
    // After the first run up to 123 the sweep cycles through 86 to 123, which is 38 steps a round.
    if (++instruments.sweep > SWEEP_END) instruments.sweep = SWEEP_REPEATS_FROM;
}

// The ping spreads and the lock is kept up in a pause too.
void move_everything(SubState& state, const SubInput& input) {
    // Taken once for the whole step. The outcome is judged only after everything has moved, so
    // these calls all see the same answer.
    const bool playing = !state.paused && !state.is_over();
    if (playing) submarine_player_input(state, input);
    if (!state.paused) submarine_camera_transition_step(state);
    submarine_camera_update(state);
    if (playing) submarine_player_move(state);
    if (!state.paused) submarine_mines_clear_away(state);
    submarine_ping_spread(state);
    submarine_enemies_steer(state);
    if (playing) submarine_enemies_update(state);
    submarine_select_target(state);
    if (playing) {
        submarine_torpedoes_update(state);
        submarine_torpedo_sound(state);
        submarine_enemy_sound(state);
    }
    if (!state.paused) {
        submarine_shake_step(state.shake);
        animate_instruments(state.instruments);
    }
    // Has to follow the two sound calls above, because they add the status bits for torpedoes and
    // sensed craft from which the alarm's level is summed.
    if (!state.is_over()) submarine_warnings(state);
}

// Answers the ticks that have passed.
int run_clock(SubState& state, uint32_t now_ms) {
    const int now = clock_reading(now_ms);
    const int passed = state.paused || state.debug.clock_stopped ? 0 : now - state.clock.last;
    state.clock.elapsed += passed;
    // Also moved on while paused or stopped. Otherwise a pause of 40 seconds would be charged to
    // the player in the first step after it.
    state.clock.last = now;
    return passed;
}

// A win beats a loss in the same step.
SubOutcome judge(const SubState& state) {
    // In the first mission the craft in slot 0 decides: once it is out of play the mission is won,
    // however many targets are left.
    const bool lead_is_sunk = state.mission == SUB_FIRST_MISSION && !state.enemies[0].in_play();
    if (lead_is_sunk || state.targets_destroyed >= state.target_count) return SubOutcome::Won;
    // With exactly 0 ticks remaining the mission still runs. Running out of time is tested before
    // the hull, so it is the verdict when both happen in one step.
    if (state.clock.remaining() < 0) return SubOutcome::TimeUp;
    return state.player.hull <= 0 ? SubOutcome::HullLost : SubOutcome::Running;
}

// Runs once, in the step where judge first gives an outcome. Giving up never gets here, so the
// last branch stands for the time limit alone.
void end_mission(SubState& state) {
    if (state.outcome == SubOutcome::Won) {
        state.time_bonus = state.clock.remaining();
        state.messages = SUB_MESSAGE_WON;
    } else if (state.outcome == SubOutcome::HullLost) {
        state.shake.amplitude += 2 * SUB_SHAKE_KICK;
        state.shake.decay = -16;
        state.messages = SUB_MESSAGE_LOST | SUB_MESSAGE_RED_TINT;
    } else {
        state.messages = SUB_MESSAGE_TIME_UP | SUB_MESSAGE_RED_TINT;
    }
    submarine_start_end_camera(state.camera);
    state.enemy_fire_enabled = false;
    // The warnings are no longer evaluated once the mission is over, so the alarm would sound on
    // if it were not stopped here.
    submarine_alarm_set(state, 0);
    submarine_sound_fade_out();
}

void play_end_sequence(SubState& state, int passed) {
    state.end_countdown -= passed;
    state.finished = state.end_countdown <= 0;
    const bool last_word = state.end_countdown <= LAST_WORD_FROM;
    if (state.mission == SUB_FIRST_MISSION) {
        if (state.outcome == SubOutcome::TimeUp && last_word) state.messages = SUB_MESSAGE_LOST;
        return;
    }
    // The verdict gives way to the kills, but the red tint isn't among VERDICTS and stays. A lost
    // mission goes from 0x110 to 0x140 at 600 ticks, and to 0x1C0 when the score joins in at 450.
    // The first mission has returned before this and shows neither.
    if (state.end_countdown <= KILLS_FROM) state.messages = (state.messages & ~VERDICTS) | SUB_MESSAGE_KILLS;
    if (last_word) state.messages |= SUB_MESSAGE_SCORE;
}

}  // namespace

SubState submarine_load_mission(int number, uint32_t now_ms) {
    // Comes before any placing or moving, since the orientation functions in space.cpp depend on
    // this mode.
    psx_set_column_vector_mode(true);
    eng_srand(eng_rand());

    SubState state = {.mission = std::min(number, SUB_MISSIONS - 1)};
    const SubMission mission = submarine_mission(state.mission);
    for (size_t i = 0; i < state.cells.size(); i++)
        state.cells[i].depth = int16_t((mission.levels[i] + SUB_LEVEL_OFFSET) * SUB_CELL_SIZE);
    submarine_place_enemies(state, mission);
    state.player.place = submarine_place_of(SUB_PLAYER_START);
    state.player.cell = submarine_cell_at(state.player.place);
    submarine_camera_init(state.camera);
    submarine_mines_place(state);

    // Part of a step is run once before the first real one. Here the craft moves before the camera
    // is set, the reverse of the order in move_everything.
    submarine_player_move(state);
    submarine_camera_update(state);
    submarine_enemies_steer(state);
    submarine_enemies_update(state);
    animate_instruments(state.instruments);

    // Without this starting point the first step would count all the time since now_ms was 0 as
    // played.
    state.clock.last = clock_reading(now_ms);
    state.end_countdown = state.mission == SUB_FIRST_MISSION ? FIRST_MISSION_END : OTHER_MISSIONS_END;
    return state;
}

void submarine_step(SubState& state, const SubInput& input) {
    if (state.finished) return;
    read_view_keys(state, input);
    if (!state.is_over()) {
        // A new ping starts as soon as the last is no longer active, so they follow one another
        // throughout play. In a pause, and after the end, none is added.
        if (!state.paused && !state.ping.active) submarine_ping_start(state);
        read_pause_buttons(state, input.pressed);
        if (state.finished) return;
    }
    move_everything(state, input);
    // Follows move_everything so that the music gets the alarm level set in this same step.
    if (!state.paused) submarine_music_step(state);
    // From that second on, not only in it: a stall can make the clock skip a second.
    if (!state.is_over() && state.clock.seconds() >= SUB_GRACE_SECONDS) state.enemy_fire_enabled = true;

    // The clock runs on after the end, because the end sequence is counted down by the ticks that
    // pass. Everything above still worked with the time of the step before.
    const int passed = run_clock(state, input.now_ms);
    // The step that decides the mission passes this line while still running, so the countdown
    // begins with the step after it.
    if (state.is_over()) return play_end_sequence(state, passed);
    state.outcome = judge(state);
    if (state.is_over()) end_mission(state);
}

int submarine_score(const SubState& state) {
    constexpr int MISS_PENALTY = 100, HIGHEST = 99999;
    // Begins with the strength of all targets and takes off what craft in play have left. With a
    // total of 3000 and one craft at 1000 the damage is 2000; a hull of 1500, a bonus of 600 and 3
    // misses then make 3800. The clamp also catches sums below zero.
    int damage = state.target_strength_total;
    for (const SubEnemy& enemy : state.enemies)
        if (enemy.in_play()) damage -= enemy.strength;
    return std::clamp(damage + state.player.hull + state.time_bonus - MISS_PENALTY * state.torpedo_misses, 0, HIGHEST);
}
