#include "minigames/zandrel/phases.h"

#include "engine/input.h"
#include "minigames/zandrel/camera.h"
#include "minigames/zandrel/race.h"
#include "minigames/zandrel/runners.h"
#include "party/party.h"
#include "sound/sound.h"
#include "ui/sounds.h"

namespace {

constexpr int MUSIC_RACE = 8, MUSIC_BETTING = 61;
constexpr int SOUND_CARDS = 132;

constexpr uint32_t COUNT_WHEN_PRESSED = BUTTON_CAMERA | BUTTON_MENU | BUTTON_ASSIST | BUTTON_PAUSE;
constexpr uint32_t COUNT_WHILE_HELD = BUTTON_TARGET | BUTTON_PAGE_UP | BUTTON_PAGE_DOWN | BUTTON_CONFIRM |
                                      BUTTON_CANCEL | BUTTON_SWITCH | BUTTON_UP | BUTTON_RIGHT | BUTTON_DOWN |
                                      BUTTON_LEFT;
constexpr uint32_t LEAVE_RESULTS = BUTTON_PAUSE | BUTTON_MENU | BUTTON_CONFIRM | BUTTON_CANCEL | BUTTON_SWITCH;

constexpr int LONGEST_STANDING = 3000, BOARD_INTERVAL = 16;
constexpr int LONGEST_IDLING = 30 * ZAN_STEPS_PER_SECOND;

// Frames of the results.
constexpr int FIRST_TURN = 10, RIDER_LOSES = 30, SECOND_TURN = 110, PRIZES_SHOW = 115, MAY_LEAVE = 160;

void fade_out(ZanFade& fade) { fade.step = ZanFade::SPEED; }
bool faded_out(const ZanFade& fade) { return fade.level == ZanFade::BLACK && fade.step > 0; }

void zan_fade_step(ZanFade& fade) {
    fade.shown = std::min(fade.level, ZanFade::BLACK - 1);
    fade.level = std::clamp(fade.level + fade.step, 0, ZanFade::BLACK);
}

void zan_sound_stop_effects() { snd_command(SOUND_EFFECT_PLAY_4, SOUND_PAN_CENTRE); }

// Betting

void move_cursor(uint32_t buttons, int& cursor) {
    const int across = bool(buttons & BUTTON_RIGHT) - bool(buttons & BUTTON_LEFT);
    const int down = bool(buttons & BUTTON_DOWN) - bool(buttons & BUTTON_UP);
    const int column = (cursor + across + ZAN_CARD_COLUMNS) % ZAN_CARD_COLUMNS;
    cursor = (cursor / ZAN_CARD_COLUMNS + down + ZAN_CARD_ROWS) % ZAN_CARD_ROWS * ZAN_CARD_COLUMNS + column;
}

void take_betting_buttons(uint32_t buttons, ZanState& race) {
    constexpr uint32_t PREVIOUS = BUTTON_PAGE_UP, NEXT = BUTTON_CAMERA | BUTTON_PAGE_DOWN;
    constexpr uint32_t BUY = BUTTON_CONFIRM | BUTTON_ASSIST;
    if (buttons & BUTTON_PAUSE) fade_out(race.fade);
    if (race.entry.player_rides) buttons &= ~(BUY | DIRECTION_BUTTONS);
    race.betting.idle_frames = 0;
    race.selected_runner =
        (race.selected_runner + bool(buttons & NEXT) - bool(buttons & PREVIOUS) + ZAN_RUNNERS) % ZAN_RUNNERS;
    if (buttons & BUY) zan_ticket_toggle(race.entry.race_class, party_money_get(), race.betting);
    move_cursor(buttons, race.betting.cursor);
    if (buttons & (PREVIOUS | NEXT | BUY | DIRECTION_BUTTONS))
        snd_command(SOUND_EFFECT_PLAY_1, SOUND_PAN_CENTRE, MENU_SOUND_CURSOR);
}

void zan_betting_setup(uint32_t, ZanState& race) {
    race.phase = race.entry.with_betting ? ZanPhase::Betting : ZanPhase::RaceSetup;
    if (!race.entry.with_betting) return;
    snd_command(SOUND_MUSIC_PLAY, MUSIC_BETTING);
    race.betting = zan_cards_deal(race.entry.race_class, race.entry.rich);
}

void zan_betting_frame(uint32_t buttons, ZanState& race) {
    ZanBetting& betting = race.betting;
    zan_cards_animate(betting);
    // A rider holds all the cards of his own bird.
    for (int other = 1; race.entry.player_rides && other < ZAN_RUNNERS; other++)
        betting.cards[zan_card_of_pair(ZAN_PLAYERS_BIRD, other)].wanted = ZanSide::Bought;

    if (faded_out(race.fade)) {
        party_money_sub(zan_tickets_price(race.entry.race_class, betting));
        race.phase = ZanPhase::RaceSetup;
        return;
    }
    race.phase_frames++;
    betting.idle_frames++;
    if (race.phase_frames & 2) betting.turntable++;
    if (buttons != race.buttons) take_betting_buttons(buttons, race);
    zan_fade_step(race.fade);
}

// The race

void set_race_up(uint32_t, ZanState& race) {
    race.selected_runner = 0;
    race.fade = {};
    for (int number = 0; number < ZAN_RUNNERS; number++)
        if (!race.is_ridden(number)) race.runners[number].stamina = race.runners[number].abilities.max_stamina *= 2;
    snd_command(SOUND_MUSIC_PLAY, MUSIC_RACE);
    race.phase_frames = 0;
    race.phase = ZanPhase::Race;
}

void end_race(ZanState& race) {
    fade_out(race.fade);
    snd_command(SOUND_MUSIC_VOLUME_TRANS, 60, 0);
}

// On a badly laid track all birds may run in circles.
bool gets_nowhere(const ZanState& race) {
    return race.idle_frames > LONGEST_IDLING && !race.runners[race.winner].finished();
}

void race_frame(uint32_t buttons, ZanState& race) {
    const bool is_over = race.stopped_count > LONGEST_STANDING || gets_nowhere(race);
    if (is_over && !std::exchange(race.music_faded, true)) end_race(race);
    zan_camera_update(race);
    zan_race_update(race);
    if ((race.buttons & BUTTON_PAUSE) && race.second_decided) end_race(race);
    zan_rider_assists(buttons, race);
    if (faded_out(race.fade)) {
        race.phase = ZanPhase::Places;
        return;
    }
    if (++race.phase_frames % BOARD_INTERVAL == 0) zan_board_rebuild(race);
    zan_fade_step(race.fade);
}

// The results

void zan_results_setup(uint32_t, ZanState& race) {
    zan_place_the_rest(race);
    race.phase = race.entry.with_betting ? ZanPhase::Results : ZanPhase::Leave;
    if (!race.entry.with_betting) return;
    snd_command(SOUND_MUSIC_VOLUME_TRANS, 30, 30);
    zan_sound_stop_effects();
    snd_command(SOUND_MUSIC_PLAY, 0);
    race.fade = {};
    race.betting.cursor = zan_card_of_pair(zan_runner_of_place(1, race), zan_runner_of_place(2, race));
}

// All cards are turned over and back. Five frames into the second turn a bought one still shows its other side, and
// that is what pays.
void play_results(int frame, ZanState& race) {
    ZanBetting& betting = race.betting;
    const int place = race.runners[ZAN_PLAYERS_BIRD].place;
    if (frame == FIRST_TURN) snd_command(SOUND_EFFECT_CHANNEL, SOUND_PAN_CENTRE, SOUND_CARDS);
    for (ZanCard& card : betting.cards) {
        if (frame == FIRST_TURN || frame == SECOND_TURN)
            card.wanted = card.face == ZanSide::Bought ? ZanSide::OnOffer : ZanSide::Bought;
        if (frame == RIDER_LOSES && race.entry.player_rides && place != 1) card.wanted = ZanSide::Bought;
    }
    if (frame != PRIZES_SHOW) return;
    betting.prizes_shown = true;
    const ZanCard& winning = betting.cards[betting.cursor];
    if (winning.face == ZanSide::OnOffer) zan_prize_store(zan_prize_code(betting.prizes[winning.grade]));
    zan_place_store(place);
}

void zan_results_frame(uint32_t buttons, ZanState& race) {
    zan_cards_animate(race.betting);
    play_results(race.results_frames++, race);
    race.phase_frames++;
    race.betting.idle_frames += 2;
    if (buttons != race.buttons && (buttons & LEAVE_RESULTS) && race.results_frames >= MAY_LEAVE) fade_out(race.fade);
    if (!faded_out(race.fade)) return zan_fade_step(race.fade);
    snd_command(SOUND_MUSIC_VOLUME_TRANS, 30, 30);
    race.phase = ZanPhase::Leave;
}

void leave(uint32_t, ZanState& race) {
    zan_place_store(race.runners[ZAN_PLAYERS_BIRD].place);
    race.phase = ZanPhase::Left;
}

struct PhaseStep {
    void (*run)(uint32_t buttons, ZanState& race);
    bool takes_a_frame;
};
constexpr std::array<PhaseStep, size_t(ZanPhase::Left)> STEP_OF_PHASE = {{
    {zan_betting_setup, false},
    {zan_betting_frame, true},
    {set_race_up, false},
    {race_frame, true},
    {zan_results_setup, false},
    {zan_results_frame, true},
    {leave, true},
}};

}  // namespace

ZanState zan_setup_race(ZanEntry entry, ZanCourse course) {
    ZanState race = {std::move(entry), std::move(course)};
    std::ranges::transform(race.course.tables->objects, race.object_steps.begin(), &ZanObject::step);
    zan_setup_runners(race);
    zan_camera_reset(race);
    zan_sound_stop_effects();
    return race;
}

void zan_phase_step(uint32_t held, uint32_t pressed, ZanState& race) {
    const uint32_t buttons = (held & COUNT_WHILE_HELD) | (pressed & COUNT_WHEN_PRESSED);
    for (bool frame_over = false; !frame_over && race.phase != ZanPhase::Left;) {
        const PhaseStep& step = STEP_OF_PHASE[int(race.phase)];
        step.run(buttons, race);
        frame_over = step.takes_a_frame;
    }
    race.buttons = buttons;
}

int zan_runner_of_place(int place, const ZanState& race) {
    return int(std::ranges::find(race.runners, place, &ZanRunner::place) - race.runners.begin());
}
