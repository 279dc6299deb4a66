#include "minigames/zandrel/runners.h"

#include <numeric>

#include "engine/random.h"
#include "minigames/zandrel/names.h"
#include "minigames/zandrel/track.h"

namespace {

constexpr int START_POINT = 10;
constexpr int ALL_TERRAINS = 3;
constexpr int TERRAINS_OF_KIND[ZAN_KINDS] = {ALL_TERRAINS, 1, 2, 0, 0, ALL_TERRAINS};

struct ClassSpeeds {
    int dash, dash_spread, top, top_spread;
};
constexpr ClassSpeeds SPEEDS_OF_CLASS[ZAN_CLASSES] = {
    {2500, 500, 1700, 200}, {3000, 600, 2200, 300}, {3500, 700, 3000, 500}, {5000, 800, 4000, 500}};

void draw_opponent(const ClassSpeeds& speeds, ZanRunner& runner) {
    ZanAbilities& bird = runner.abilities = {.acceleration = 50, .cooperation = 100};
    bird.dash_speed = speeds.dash + eng_rand() % speeds.dash_spread;
    bird.top_speed = speeds.top + eng_rand() % speeds.top_spread;
    runner.style = ZanStyle(eng_rand() % 4);
    bird.max_stamina = speeds.dash + eng_rand() % 300;
    bird.temper = eng_rand() % 8 == 0 ? ZAN_FIERY : ZAN_CALM;
    bird.intelligence = eng_rand() % 2 ? 100 : 50;
    runner.terrain_mask = ALL_TERRAINS;
}

void take_players_bird(const ZanEntry& entry, ZanRunner& runner) {
    runner.abilities = entry.abilities;
    runner.style = ZanStyle(eng_rand() % 4);
    runner.terrain_mask = TERRAINS_OF_KIND[entry.kind];
}

void choose_steering(ZanRunner& runner) {
    struct Wits {
        int from, column, zero_at, divisor;
    };
    constexpr Wits WITS[] = {{80, 0, 110, 5}, {60, 1, 80, 5}, {40, 2, 60, 5}, {0, 3, 40, 10}};
    const int intelligence = runner.abilities.intelligence;
    const Wits& wits = *std::ranges::find_if(WITS, [=](const Wits& row) { return intelligence >= row.from; });
    runner.column = wits.column;
    runner.max_step = std::max((wits.zero_at - intelligence) / wits.divisor, 0);
}

void line_up(const ZanCourse& course, ZanRunner& runner) {
    runner.stamina = runner.abilities.max_stamina;
    runner.target_speed = runner.abilities.top_speed;
    runner.speed = runner.abilities.top_speed / 2;
    runner.home_lane = runner.lane;
    zan_mover_place(START_POINT, course, runner);
    runner.heading = runner.heading_target;
}

// It takes the other's lane too, and drifts over to it.
void make_mirror_of(const ZanRunner& model, ZanRunner& mirror) {
    const PsxSVector position = mirror.position;
    mirror = model;
    mirror.position = position;
    mirror.style = ZAN_LANE_KEEPER;
    ZanAbilities& bird = mirror.abilities;
    mirror.stamina = bird.max_stamina += bird.max_stamina / 4;
    bird.top_speed += bird.top_speed / 10;
    bird.dash_speed += bird.dash_speed / 10;
    bird.acceleration = bird.intelligence = 100;
}

void give_names(ZanState& race) {
    std::array<int, ZAN_NAME_COUNT> order;
    std::iota(order.begin(), order.end(), 0);
    zan_shuffle(200, order);
    for (int n = 0; n < ZAN_RUNNERS; n++)
        race.runners[n].name = race.is_ridden(n)   ? race.entry.name
                               : race.is_mirror(n) ? zan_mirror_name()
                                                   : zan_name(order[n]);
}

}  // namespace

void zan_setup_runners(ZanState& race) {
    std::array<int, ZAN_RUNNERS> lanes;
    for (int n = 0; n < ZAN_RUNNERS; n++) lanes[n] = n * 224 / ZAN_RUNNERS + 16;
    zan_shuffle(40, lanes);

    for (int n = 0; n < ZAN_RUNNERS; n++) {
        ZanRunner& runner = race.runners[n];
        if (race.is_ridden(n))
            take_players_bird(race.entry, runner);
        else
            draw_opponent(SPEEDS_OF_CLASS[race.entry.race_class], runner);
        runner.lane = lanes[n];
        runner.rank = n;
        choose_steering(runner);
        line_up(race.course, runner);
    }
    if (race.entry.mirror_race) make_mirror_of(race.runners[ZAN_PLAYERS_BIRD], race.runners[ZAN_MIRROR_BIRD]);
    give_names(race);
}
