// The sample's races, and a rider for them, for tests and the benchmark.
#pragma once

#include "engine/input.h"
#include "engine/lgp.h"
#include "engine/random.h"
#include "minigames/zandrel/phases.h"
#include "sample/content/minigames/zandrel.h"
#include "tests/support/files.h"

// The archive is opened and the file read on the first call only; later calls return the same
// static bytes, so references to it stay valid. A failed load throws out of value().
inline const Bytes& sample_course_file() {
    static const Bytes file = [] {
        lgp_open(build_path(std::string("sample-game/") + sample::ZANDREL_ARCHIVE), LGP_ZANDREL);
        return lgp_load("zandrel.wat", LGP_ZANDREL).value();
    }();
    return file;
}

// Both courses are decoded once, and the bool indexes them: false is 0, the long one. Seeding
// comes before setup, so setup draws its random numbers from the given seed.
inline ZanState sample_race(const ZanEntry& entry, unsigned seed) {
    static const ZanCourse courses[] = {zan_course_load(sample_course_file(), false).value(),
                                        zan_course_load(sample_course_file(), true).value()};
    eng_srand(seed);
    return zan_setup_race(entry, courses[entry.short_course]);
}

inline ZanEntry lent_bird_entry(int race_class = 0, bool short_course = false) {
    // The table lists top speed before dash speed, while the entry wants dash speed first.
    // race_class is used as an index without a check.
    const auto [top_speed, dash_speed, stamina] = sample::LENT_BIRDS[race_class];
    return {.short_course = short_course,
            .race_class = race_class,
            .with_betting = false,
            .player_rides = true,
            .name = {TEXT_END},
            .abilities = {int16_t(dash_speed), int16_t(top_speed), sample::LENT_ACCELERATION, sample::LENT_COOPERATION,
                          sample::LENT_INTELLIGENCE, ZAN_CALM, stamina}};
}

inline void step(ZanState& race, uint32_t buttons = 0) { zan_phase_step(buttons, buttons, race); }

// Takes the reins, keeps inside, lets the bird stride out, and dashes home.
inline uint32_t good_riders_buttons(const ZanState& race) {
    const ZanRunner& bird = race.runners[ZAN_PLAYERS_BIRD];
    // ASSIST is pressed only when the race shows no buttons, so the press is let go before it is
    // repeated.
    if (bird.automatic) return race.buttons ? 0 : +BUTTON_ASSIST;
    return BUTTON_RIGHT | (bird.point > race.course.tables->sprint_point ? BUTTON_CONFIRM : BUTTON_SWITCH);
}
