#include "minigames/zandrel/pace.h"

#include "engine/input.h"
#include "engine/numbers.h"
#include "engine/random.h"

namespace {

constexpr int THINKING_CHANCE = 5000;  // in 32768
constexpr int LEAST_LANE = 48, MOST_LANE = 216;
constexpr int SPENT = 5;  // stamina

bool obeys(const ZanRunner& runner) { return eng_rand() % 64 < runner.abilities.cooperation; }
int fastest_target(const ZanRunner& runner) { return runner.abilities.top_speed * 5 / 4; }
void drift_home(ZanRunner& runner) { runner.lane = (runner.lane * 7 + runner.home_lane) / 8; }

void keep_pace(int slowest, ZanRunner& runner) {
    runner.adjust = runner.target_speed > fastest_target(runner) ? -5 : runner.target_speed < slowest ? 3 : 0;
}

void run_in_front(int sprint_point, ZanRunner& runner) {
    if (runner.stamina > runner.abilities.max_stamina / 3) {
        runner.adjust = 20;
        if (runner.point < sprint_point) runner.dash = 10;
    } else {
        runner.adjust = runner.target_speed > runner.abilities.top_speed * 10 / 9 ? -10 : 2;
    }
}

void follow_style(bool is_last, int sprint_point, ZanRunner& runner) {
    if (eng_rand() >= THINKING_CHANCE) return;
    if (runner.style == ZAN_FRONT_RUNNER) return run_in_front(sprint_point, runner);

    if (runner.style != ZAN_CHASER) {
        if (runner.rank != 0) keep_pace(runner.abilities.top_speed, runner);
    } else if (!is_last) {
        keep_pace(runner.abilities.top_speed * 9 / 10, runner);
    } else if (runner.dash == 0) {
        runner.dash = eng_rand() & (32 | 8);  // 0, 8, 32 or 40 points
    }
    if (runner.point <= sprint_point) return;
    runner.dash = 50;
    drift_home(runner);
    if (runner.style == ZAN_LANE_KEEPER) drift_home(runner);  // twice as keenly as the others
}

void follow_reins(uint32_t buttons, ZanRunner& runner) {
    if (runner.stamina <= 0 || runner.finished()) return;
    if (buttons & BUTTON_SWITCH) runner.adjust = 2;
    if (buttons & BUTTON_CANCEL) runner.adjust = -2;
    if (buttons & BUTTON_CONFIRM) runner.dash = 2;
}

void change_target_speed(ZanRunner& runner) {
    if (!obeys(runner) || runner.dash != 0) return;
    const int top_speed = runner.abilities.top_speed;
    runner.target_speed += runner.target_speed * runner.adjust / 100;
    runner.target_speed = runner.stamina < 0 ? top_speed : std::min<int>(runner.target_speed, fastest_target(runner));
    if (runner.target_speed > top_speed) runner.stamina -= (runner.target_speed - top_speed) / 128;
    runner.adjust -= sign_of(runner.adjust);
}

void change_cruise(ZanRunner& runner) {
    const ZanAbilities& bird = runner.abilities;
    if (runner.dash != 0) {
        runner.dash--;
        runner.stamina -= bird.max_stamina / 300;
        if (runner.stamina < 1) runner.dash = runner.stamina = 0;
        runner.animation = runner.dash != 0 ? ZAN_DASH : ZAN_RUN;
        runner.cruise = bird.dash_speed;
    } else {
        runner.cruise += (runner.target_speed - runner.cruise) * bird.acceleration / 100;
    }
    if (runner.rank > 1 && bird.temper == ZAN_SULKS_BEHIND) runner.cruise = runner.cruise * 9 / 10;
}

void find_own_lane(const ZanState& race, ZanRunner& runner) {
    const int wanted = race.course.at(runner.point).lanes[runner.column];
    int step = std::clamp(wanted - runner.lane, -runner.max_step, runner.max_step);
    for (const ZanRunner& other : race.runners) {
        if (&other == &runner || std::abs(runner.point - other.point) >= 20) continue;
        const bool crowded = std::abs(runner.lane - other.lane) < 16 && eng_rand() % 32 == 0;
        if (crowded || runner.finished()) step += (eng_rand() % 8 - 3) * 16;
    }
    runner.lane += step;
}

void be_steered(uint32_t buttons, ZanRunner& runner) {
    const ZanAbilities& bird = runner.abilities;
    if (obeys(runner)) {
        const int step = runner.max_step + bird.cooperation / 32;
        if (buttons & BUTTON_LEFT) runner.lane += step;
        if (buttons & BUTTON_RIGHT) runner.lane -= step;
    }
    // A wilful bird resents any order.
    if (buttons == 0 || bird.cooperation >= eng_rand() % 32) return;
    runner.lane += (eng_rand() % 4 - 1) * (25 - bird.cooperation / 2);
    if (runner.stamina <= 0 || eng_rand() % 8 != 0) return;
    runner.stamina -= bird.max_stamina / 500;
    if (bird.temper == ZAN_FIERY)
        runner.dash = 10;
    else
        runner.speed -= runner.speed / 4;
}

// The leaders are held back and the last is helped, so that the field stays together.
void work_out_speed(bool is_last, const ZanCourse& course, ZanRunner& runner) {
    const ZanTrackPoint& point = course.at(runner.point);
    int16_t& speed = runner.speed;
    speed = point.speed_factors[runner.column] * runner.cruise / 1024 + runner.cruise;
    if (runner.stamina <= SPENT) {
        speed -= speed / 4;
        runner.animation = ZAN_TIRED;
    } else if (is_last) {
        speed += speed / 8;
    }
    if (runner.dash == 0 && runner.rank < 3 && runner.point < course.tables->sprint_point)
        speed -= speed / (runner.rank + (runner.style == ZAN_FRONT_RUNNER ? 8 : 7));
    speed -= speed * (runner.terrain_mask & point.terrain) / 4;
}

}  // namespace

void zan_runner_decide(int number, ZanState& race) {
    ZanRunner& runner = race.runners[number];
    const bool is_last = number == race.last_runner;
    if (runner.automatic)
        follow_style(is_last, race.course.tables->sprint_point, runner);
    else
        follow_reins(race.buttons, runner);
    change_target_speed(runner);
    change_cruise(runner);
    if (runner.automatic)
        find_own_lane(race, runner);
    else
        be_steered(race.buttons, runner);
    if (!runner.finished()) work_out_speed(is_last, race.course, runner);
    runner.lane = std::clamp<int>(runner.lane, LEAST_LANE, MOST_LANE);
}
