#include "minigames/zandrel/race.h"

#include "engine/input.h"
#include "minigames/zandrel/camera.h"
#include "minigames/zandrel/pace.h"
#include "minigames/zandrel/track.h"
#include "sound/sound.h"

namespace {

constexpr int MUSIC_WON = 59, MUSIC_LOST = 60;
constexpr int MOST_STUCK_FRAMES = 15, FINISH_BEFORE_END = 10;
constexpr int CRAWL = 10, SLOWEST = 100, TOUCHING = 150;
constexpr int STARTING_DASH = 10;                        // points
constexpr int PRESSES_A_GIFT = 11, GIFTS_TO_FULL = 150;  // of stamina

using Order = std::array<int, ZAN_RUNNERS>;

// Furthest first. The way of sorting decides between those at one point, so it stays as it is.
Order by_point(const ZanState& race) {
    Order order = {0, 1, 2, 3, 4, 5};
    for (int front = 0; front < ZAN_RUNNERS; front++)
        for (int other = front; other < ZAN_RUNNERS; other++)
            if (race.runners[order[front]].point < race.runners[order[other]].point)
                std::swap(order[front], order[other]);
    return order;
}

int next_place(const ZanState& race) { return std::ranges::max(race.runners, {}, &ZanRunner::place).place + 1; }

void slow_down(ZanRunner& runner) {
    runner.speed -= (runner.place + 1) * 80 + runner.speed / 64;
    if (runner.speed < SLOWEST) {
        runner.speed = 0;
        return;
    }
    runner.animation = ZAN_RUN;
    runner.dash = 0;
    if (runner.abilities.temper != ZAN_FIERY) return;
    runner.animation = ZAN_DASH;
    runner.animation_clock = 0;
    runner.speed -= 50;
}

// This is also what launches the birds, who have been crawling until the start.
void throw_ahead(const ZanCourse& course, ZanRunner& runner) {
    zan_mover_place(runner.point + 2, course, runner);
    runner.heading = runner.heading_target;
    runner.speed = runner.cruise = runner.target_speed = runner.abilities.top_speed;
    runner.stuck = 0;
}

void fire_point_events(int number, ZanState& race) {
    const int point = race.runners[number].point;
    if (const int event = race.course.at(point).camera_event) {
        zan_camera_event(event, number, race);
        for (int near = std::max(point - 1, 0); near <= point + 1 && near < race.course.point_count(); near++)
            race.course.points[near].camera_event = 0;
    }
    zan_object_trigger(race.course.at(point).trigger, race);
}

void pass_line(int number, ZanState& race) {
    ZanRunner& runner = race.runners[number];
    runner.stuck = 0;
    zan_mover_pass_line(runner.point - 5, 25, race.course, runner);
    zan_runner_decide(number, race);
    zan_mover_aim(race.course, runner);
    fire_point_events(number, race);
}

void finish(int number, ZanState& race) {
    const int place = race.runners[number].place = next_place(race);
    if (place == 1) race.winner = number;
    if (place == 2) race.second_decided = true;
    if (race.entry.player_rides ? number == ZAN_PLAYERS_BIRD : place == 1)
        snd_command(SOUND_MUSIC_PLAY, place == 1 ? MUSIC_WON : MUSIC_LOST);
}

void zan_runner_move(int number, ZanState& race) {
    ZanRunner& runner = race.runners[number];
    const ZanCourse& course = race.course;
    if (runner.finished()) slow_down(runner);
    const int speed = runner.speed;

    if (zan_line_reached(course.at(runner.next), runner.position))
        pass_line(number, race);
    else if (++runner.stuck > MOST_STUCK_FRAMES && race.race_started() && !runner.finished())
        throw_ahead(course, runner);
    if (runner.point > course.point_count() - FINISH_BEFORE_END && !runner.finished()) finish(number, race);

    zan_mover_advance(speed, 4, runner);
    const int height = zan_track_height(runner.point, course, runner).value_or(runner.position.y);
    runner.position.y = runner.height_smooth = (runner.height_smooth + height) / 2;
}

ZanAnimation standing_animation(int place, bool is_mirror) {
    if (place == 1) return ZAN_WIN;
    return (is_mirror ? place != 2 : place == ZAN_RUNNERS) ? ZAN_LOSE : ZAN_STAND;
}

void advance_clock(int step, ZanRunner& runner) {
    runner.animation_clock += step;
    if (runner.animation_clock / ZAN_CLOCK_PER_FRAME < ZAN_ANIMATION_FRAMES[runner.animation]) return;
    const bool same = std::exchange(runner.clocked_animation, runner.animation) == runner.animation;
    runner.animation_clock = same ? runner.animation_clock % ZAN_CLOCK_PER_FRAME : 0;
}

// The faster the one who pushes, the further.
void shove(int angle, int sign, int pushers_speed, ZanRunner& pushed) {
    const int divisor = 0x80000 / pushers_speed;
    pushed.position.x += sign * (psx_sin(angle) / divisor);
    pushed.position.z += sign * (-psx_cos(angle) / divisor);
}

int board_label(const ZanRunner& runner) {
    enum { RESTING = 0, RUNNING = 1, TIRED = 3, DASHING = 4, WINNER = 5, SECOND = 6 };  // the cells of their picture
    constexpr int OF_PLACE[] = {WINNER, SECOND, RESTING, RESTING, RESTING, TIRED};
    constexpr int OF_ANIMATION[] = {RUNNING, DASHING, WINNER, RESTING, RESTING, TIRED};
    return runner.finished() ? OF_PLACE[runner.place - 1] : OF_ANIMATION[runner.animation];
}

}  // namespace

void zan_push_others(ZanRunner& runner, ZanState& race) {
    for (ZanRunner& other : race.runners) {
        const int64_t dx = runner.position.x - other.position.x, dz = runner.position.z - other.position.z;
        if (&other == &runner || dx * dx + dz * dz >= TOUCHING * TOUCHING) continue;
        // Touching a bird that has finished all but stops a runner, and sends the other off again.
        if (other.finished()) other.speed = std::exchange(runner.speed, CRAWL);
        if (runner.speed == 0 || other.speed == 0) continue;
        const int angle = zan_angle_between(other.position, runner.position);
        shove(angle, 1, other.speed, runner);
        runner.speed = std::max(runner.speed - runner.speed / 8, SLOWEST);
        shove(angle, -1, runner.speed, other);
    }
}

void zan_runner_step(int number, ZanState& race) {
    ZanRunner& runner = race.runners[number];
    int clock_step = ZAN_CLOCK_PER_FRAME;
    if (!race.race_started()) {
        runner.speed = CRAWL;
        zan_runner_move(number, race);
        runner.animation = ZAN_STAND;
    } else if (runner.speed != 0) {
        zan_runner_move(number, race);
        clock_step = runner.speed / (race.entry.race_class * 2 + 6);
    } else {
        race.stopped_count++;
        runner.animation = standing_animation(runner.place, race.is_mirror(number));
    }
    advance_clock(clock_step, runner);
    zan_push_others(runner, race);
}

void zan_race_update(ZanState& race) {
    const Order order = by_point(race);
    for (int rank = 0; rank < ZAN_RUNNERS; rank++) race.runners[order[rank]].rank = rank;
    race.last_runner = order.back();
    const int front = race.runners[order.front()].point;
    race.idle_frames = front > race.furthest_point ? 0 : race.idle_frames + 1;
    race.furthest_point = std::max(race.furthest_point, front);
    for (int number = 0; number < ZAN_RUNNERS; number++) zan_runner_step(number, race);
    zan_camera_ghost_move(race);

    if (++race.start_count != ZanState::START_FRAME) return;
    for (ZanRunner& runner : race.runners) runner.dash = STARTING_DASH;
}

void zan_rider_assists(uint32_t buttons, ZanState& race) {
    if (!race.entry.player_rides) return;
    ZanRunner& runner = race.runners[ZAN_PLAYERS_BIRD];
    if (buttons != race.buttons && (buttons & BUTTON_ASSIST)) runner.automatic = !runner.automatic;

    // The two buttons count in turn, and so in every frame while both are held.
    const uint32_t expected = race.stamina_button == BUTTON_TARGET ? BUTTON_PAGE_DOWN : BUTTON_TARGET;
    if (!(buttons & expected)) return;
    race.stamina_button = expected;
    if (++race.stamina_presses < PRESSES_A_GIFT) return;
    race.stamina_presses = 0;
    const int most = runner.abilities.max_stamina;
    runner.stamina = std::min(runner.stamina + most / GIFTS_TO_FULL, most);
}

void zan_board_rebuild(ZanState& race) {
    for (int number = 0; number < ZAN_RUNNERS; number++)
        race.board[number] = {number, board_label(race.runners[number])};
    std::ranges::stable_sort(race.board, {}, [&](const ZanBoardEntry& entry) {
        const ZanRunner& runner = race.runners[entry.runner];
        return runner.finished() ? runner.place : runner.rank + 10;
    });
}

// This way of sorting, too, decides between those at one point, and otherwise than that of the ranks.
void zan_place_the_rest(ZanState& race) {
    std::vector<ZanRunner*> running;
    for (ZanRunner& runner : race.runners)
        if (!runner.finished()) running.push_back(&runner);
    for (ZanRunner*& sorted_in : running)
        for (size_t other = 0; other + 1 < running.size(); other++)
            if (running[other]->point < sorted_in->point) std::swap(running[other], sorted_in);
    for (ZanRunner* runner : running) runner->place = next_place(race);
}
