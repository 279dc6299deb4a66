// The race's rules, without a screen.
#include "minigames/zandrel/race.h"

#include <gtest/gtest.h>

#include <cmath>
#include <set>

#include "minigames/zandrel/pace.h"
#include "state/save_vars.h"
#include "tests/minigames/zandrel/races.h"

namespace {

constexpr int LONGEST_VISIT = 20000;  // frames
constexpr size_t PLACE_BYTE = 0x19;

using Rider = uint32_t (*)(const ZanState&);

int place_of_rider(const ZanEntry& entry, unsigned seed, Rider rider) {
    ZanState race = sample_race(entry, seed);
    for (int frame = 0; frame < LONGEST_VISIT && race.phase != ZanPhase::Left; frame++) step(race, rider(race));
    EXPECT_EQ(race.phase, ZanPhase::Left);
    return save_var_bytes(VAR_ZANDREL)[PLACE_BYTE] + 1;
}

// On each course, in each class, against each other's birds and the Shadow.
TEST(ZandrelRace, RidingWellMatters) {
    struct Case {
        const char* name;
        Rider rider;
        int least_wins, most_wins;  // of 48
    };
    constexpr uint32_t EVERYTHING = BUTTON_CONFIRM | BUTTON_SWITCH | BUTTON_TARGET | BUTTON_PAGE_DOWN;
    const Case cases[] = {
        {"steering, and dashing home", good_riders_buttons, 40, 48},
        {"holding all keys",
         [](const ZanState& race) {
             return race.runners[ZAN_PLAYERS_BIRD].automatic ? good_riders_buttons(race) : EVERYTHING;
         },
         0, 8},
        {"braking",
         [](const ZanState& race) {
             return race.runners[ZAN_PLAYERS_BIRD].automatic ? good_riders_buttons(race) : +BUTTON_CANCEL;
         },
         0, 0},
        {"free rein", [](const ZanState&) { return 0u; }, 0, 15},
    };
    for (const auto& [name, rider, least_wins, most_wins] : cases) {
        int wins = 0;
        for (unsigned seed = 0; seed < 48; seed++) {
            ZanEntry entry = lent_bird_entry(seed % 4, seed / 4 % 2);
            entry.mirror_race = seed / 8 % 2;
            wins += place_of_rider(entry, seed, rider) == 1;
        }
        EXPECT_GE(wins, least_wins) << name;
        EXPECT_LE(wins, most_wins) << name;
    }
}

TEST(ZandrelRace, ThoseStillRunningArePlacedByHowFarTheyHaveCome) {
    ZanState race = sample_race(lent_bird_entry(), 1);
    race.runners[2].place = 1;
    for (int number = 0; int point : {700, 900, 0, 700, 950, 800}) race.runners[number++].point = point;
    zan_place_the_rest(race);
    for (int number = 0; int place : {5, 3, 1, 6, 2, 4}) EXPECT_EQ(race.runners[number++].place, place);
}

double cosine_between(const PsxSVector& eye, const PsxSVector& first, const PsxSVector& second) {
    const Vec3 a = psx_floats(first) - psx_floats(eye), b = psx_floats(second) - psx_floats(eye);
    return (a.x * b.x + a.y * b.y + a.z * b.z) / (std::hypot(a.x, a.y, a.z) * std::hypot(b.x, b.y, b.z));
}

TEST(ZandrelRace, TheCamerasKeepTheLeaderInThePictureWhereverTheTrackLies) {
    constexpr double COSINE_OF_HALF_THE_VIEW = 0.87;
    for (auto [short_course, shift] : {std::pair{false, 0}, {false, 12000}, {true, 0}, {true, 12000}}) {
        ZanState race = sample_race({.short_course = short_course, .with_betting = false}, 1);
        for (ZanTrackPoint& point : race.course.points) point.left.x += shift, point.right.x += shift;
        race = zan_setup_race(race.entry, race.course);
        int frames = 0, lost = 0;
        double furthest = 0;
        for (; race.stopped_count == 0 && frames < LONGEST_VISIT; frames++) {
            step(race);
            const PsxSVector &bird = race.runners[race.selected_runner].position, &eye = race.camera.eye;
            lost += cosine_between(race.camera.eye_smooth, race.camera.look_smooth, bird) < COSINE_OF_HALF_THE_VIEW;
            furthest = std::max(furthest, std::hypot(eye.x - bird.x, eye.z - bird.z));
        }
        EXPECT_LT(lost, frames / 20) << short_course;
        EXPECT_LT(furthest, 4500) << short_course;
    }
}

TEST(ZandrelRace, TheCameraWaitsAtTheStart) {
    for (bool short_course : {false, true}) {
        ZanState race = sample_race({.short_course = short_course, .with_betting = false}, 1);
        step(race);
        const Vec3 first_eye = psx_floats(race.camera.eye_smooth);
        while (!race.race_started()) step(race);
        const Vec3 way = psx_floats(race.camera.eye_smooth) - first_eye;
        EXPECT_LT(std::hypot(way.x, way.y, way.z), 20) << short_course;
    }
}

// From 0 at the right edge to 1 at the left.
double share_across(const ZanRunner& runner, const ZanCourse& course) {
    const ZanTrackPoint& point = course.at(runner.point);
    const double dx = point.left.x - point.right.x, dz = point.left.z - point.right.z;
    return ((runner.position.x - point.right.x) * dx + (runner.position.z - point.right.z) * dz) / (dx * dx + dz * dz);
}

TEST(ZandrelRace, AllSixStayBetweenTheFencesAndGetAPlace) {
    constexpr int RACES = 40;
    int thrown = 0;
    for (int number = 0; number < RACES; number++) {
        SCOPED_TRACE(number);
        ZanState race =
            sample_race({.short_course = number % 2 == 1, .race_class = number / 2 % 4, .with_betting = false}, number);
        double furthest = 0;
        while (race.phase != ZanPhase::Left) {
            const auto before = race.runners;
            step(race);
            ASSERT_LT(race.start_count, LONGEST_VISIT);
            if (race.start_count < 80 || race.runners[race.winner].finished()) continue;
            for (const ZanRunner* was = before.data(); const ZanRunner& runner : race.runners) {
                furthest = std::max(furthest, std::abs(share_across(runner, race.course) - 0.5));
                thrown += was->stuck == 15 && runner.point == was->point + 2;
                was++;
            }
        }
        EXPECT_LT(furthest, 0.61) << "beyond the fence";
        EXPECT_TRUE(race.second_decided) << "cut short";
        std::set<int> places;
        for (const ZanRunner& runner : race.runners) places.insert(runner.place);
        EXPECT_EQ(places, (std::set{1, 2, 3, 4, 5, 6}));
    }
    // On any course a jostled bird may be stopped or spun round. On a badly laid one that happens in every race.
    EXPECT_LT(thrown, RACES / 4);
}

TEST(ZandrelRace, SpeedAndStaminaAtAPoint) {
    struct Case {
        const char* name;
        void (*change)(ZanRunner&, ZanState&);
        int speed, stamina = 3000;
    };
    const Case cases[] = {
        {"in the field", [](auto&, auto&) {}, 2000},
        {"the inside column", [](auto& bird, auto&) { bird.column = 0; }, 2023},
        {"the leader is held back", [](auto& bird, auto&) { bird.rank = 0; }, 1715},
        {"but not on the home stretch", [](auto& bird, auto&) { bird.rank = 0, bird.point = 1000; }, 2000},
        {"the last is helped", [](auto&, auto& race) { race.last_runner = 0; }, 2250},
        {"urged on", [](auto&, auto& race) { race.buttons = BUTTON_SWITCH; }, 2020},
        {"beyond its top speed", [](auto& bird, auto&) { bird.target_speed = 2600; }, 2250, 2997},
        {"a dash", [](auto& bird, auto& race) { race.buttons = BUTTON_CONFIRM, bird.rank = 0; }, 3200, 2990},
        {"spent", [](auto& bird, auto&) { bird.stamina = 5; }, 1500, 5},
        {"sulking", [](auto& bird, auto&) { bird.abilities.temper = ZAN_SULKS_BEHIND; }, 1800},
        {"mud", [](auto& bird, auto&) { bird.point = 290; }, 1500},
        {"the ford", [](auto& bird, auto&) { bird.point = 710; }, 1000},
        {"which this kind doesn't mind", [](auto& bird, auto&) { bird.point = 710, bird.terrain_mask = 1; }, 2000},
    };
    for (const auto& [name, change, speed, stamina] : cases) {
        ZanState race = sample_race(lent_bird_entry(), 1);
        ZanRunner& bird = race.runners[ZAN_PLAYERS_BIRD];
        bird.automatic = false;
        bird.point = 100;
        bird.rank = 3;
        bird.column = 2;
        bird.stamina = bird.abilities.max_stamina = 3000;
        bird.abilities.dash_speed = 3200;
        bird.cruise = bird.target_speed = bird.abilities.top_speed = 2000;
        race.last_runner = 5;
        change(bird, race);
        zan_runner_decide(ZAN_PLAYERS_BIRD, race);
        EXPECT_EQ(bird.speed, speed) << name;
        EXPECT_EQ(bird.stamina, stamina) << name;
    }
}

TEST(ZandrelRace, BirdsThatTouchPushEachOther) {
    struct Case {
        int others_x, others_place;
        std::array<int, 4> after;  // x and speed of each
    };
    for (const auto& [others_x, others_place, after] :
         {Case{150, 0, {0, 2048, 150, 4096}}, Case{100, 0, {-31, 1792, 114, 4096}},
          Case{100, 1, {-15, 100, 100, 2048}}}) {
        ZanState race;
        for (ZanRunner& runner : race.runners) runner.position.z = 5000;
        ZanRunner &bird = race.runners[0] = {}, &other = race.runners[1] = {};
        bird.speed = 2048;
        other.speed = 4096;
        other.position.x = others_x;
        other.place = others_place;
        zan_push_others(bird, race);
        EXPECT_EQ((std::array<int, 4>{bird.position.x, bird.speed, other.position.x, other.speed}), after);
    }
}

TEST(ZandrelRace, TwoButtonsInTurnRestoreStamina) {
    for (auto [buttons, gained] : {std::pair<uint32_t, int>{BUTTON_TARGET, 0},
                                   {BUTTON_TARGET | BUTTON_PAGE_DOWN, 2 * (sample::LENT_BIRDS[0].stamina / 150)}}) {
        ZanState race = sample_race(lent_bird_entry(), 1);
        race.runners[ZAN_PLAYERS_BIRD].stamina = 0;
        for (int frame = 0; frame < 22; frame++) zan_rider_assists(buttons, race);
        EXPECT_EQ(race.runners[ZAN_PLAYERS_BIRD].stamina, gained);
    }
}

// From point 500 on the track winds round and round, seven points to the turn.
TEST(ZandrelRace, EndsThoughAllBirdsRunInCircles) {
    ZanState race = sample_race({.with_betting = false}, 1);
    auto& points = race.course.points;
    double x = points[500].left.x, z = points[500].left.z;
    for (int point = 500; point < std::ssize(points) - 20; point++) {
        const double way = 2 * M_PI * point / 7, sine = std::sin(way), cosine = std::cos(way);
        points[point].left = psx_short(int(x - 60 * sine), 0, int(z + 60 * cosine));
        points[point].right = psx_short(int(x + 60 * sine), 0, int(z - 60 * cosine));
        x += 100 * cosine, z += 100 * sine;
    }
    for (int frame = 0; frame < LONGEST_VISIT && race.phase != ZanPhase::Left; frame++) step(race);
    EXPECT_EQ(race.phase, ZanPhase::Left);
    EXPECT_FALSE(race.second_decided);
}

TEST(ZandrelRace, AnySavedBytesLeadBackToTheField) {
    for (uint8_t filling : {0x00, 0x7F, 0x80, 0xFF}) {
        for (bool rides : {false, true}) {
            std::ranges::fill(save_var_bytes(VAR_ZANDREL), filling);
            ZanEntry entry = zan_entry_read();
            entry.player_rides |= rides;
            ZanState race = sample_race(entry, filling);
            for (int frame = 0; frame < LONGEST_VISIT && race.phase != ZanPhase::Left; frame++)
                step(race, frame % 2 ? +BUTTON_PAUSE : 0);
            EXPECT_EQ(race.phase, ZanPhase::Left) << int(filling);
        }
    }
}

TEST(ZandrelCourse, AWindowMayLieAcrossTheLapsEnd) {
    ZanCourse course;
    course.points.resize(5);
    for (int point = 0; point < 5; point++) {
        course.draw_index.push_back(course.draw_list.size());
        course.draw_list.insert(course.draw_list.end(), {{}, {ZanDrawEntry::Quad, point, true}});
    }
    const std::pair<ZanWindow, std::vector<int>> cases[] = {
        {{1, 2}, {1, 2}}, {{-2, 1}, {0, 1, 3, 4}}, {{4, 5}, {0, 4}}};
    for (const auto& [window, quads] : cases) {
        std::vector<int> drawn;
        for (const ZanDrawEntry& entry : zan_window_entries(course, window)) drawn.push_back(entry.index);
        EXPECT_EQ(drawn, quads);
    }
    EXPECT_EQ(zan_window_points(course, {-2, 1}), (std::vector{0, 3, 4}));
}

TEST(ZandrelCourse, ADamagedFileIsRefusedOrRunsToItsEnd) {
    const Bytes& whole = sample_course_file();
    EXPECT_FALSE(zan_course_load(ByteView(whole).first(600000), false));
    EXPECT_FALSE(zan_course_load(ByteView(whole).first(1100000), true));
    EXPECT_TRUE(zan_course_load(ByteView(whole).first(whole.size() - 1), true)) << "without its last sprite";

    constexpr size_t POINTS_AT = 2, POINT_SIZE = 24, POINTS = 1181;
    for (bool edges_stay : {true, false}) {
        Bytes file = whole;
        for (size_t at = POINTS_AT; at < file.size(); at++) {
            const size_t within = (at - POINTS_AT) % POINT_SIZE;
            const bool of_edge = at < POINTS_AT + POINTS * POINT_SIZE && within < 14 && within / 2 != 3;
            if (!of_edge || !edges_stay) file[at] = uint8_t(eng_rand());
        }
        ZanState race = zan_setup_race(lent_bird_entry(), zan_course_load(file, false).value());
        for (int frame = 0; frame < LONGEST_VISIT && race.phase != ZanPhase::Left; frame++) step(race);
        EXPECT_EQ(race.phase, ZanPhase::Left);
        const size_t counts[] = {race.course.triangles.size(), race.course.quads.size(), race.course.sprites.size()};
        for (auto [kind, index, ends_point] : race.course.draw_list)
            if (kind < ZanDrawEntry::Nothing) {
                ASSERT_LT(size_t(index), counts[kind]);
            }
    }
}

}  // namespace
