// What counts frames and needs no screen: events, timelines, swarms, ramps, the flash and the stage's fade.
#include <gtest/gtest.h>

#include "arena/action.h"
#include "arena/stage_motion.h"
#include "effects/kit/debris.h"
#include "effects/kit/kit.h"
#include "effects/kit/rocks.h"
#include "effects/limits/shared/two_halves.h"
#include "model/packet.h"

namespace {

using Numbers = std::vector<int>;

struct Timing : testing::Test {
    int now = 0;

    Timing() { gpu_set_enabled(false); }
    ~Timing() override {
        eff_tasks_reset();
        eff_events_clear();
        btl_action_reset();
        eff_stage_fade_level = 0;
        gpu_set_enabled(true);
    }

    void pass() {
        eff_tasks_run_second();
        eff_tasks_run();
        now++;
    }

    // The value after each pass, until the main pool is empty.
    Numbers until_done(const std::function<int()>& value = [] { return 0; }) {
        Numbers values;
        while (eff_main_pool.live > 0 && values.size() < 200) {
            pass();
            values.push_back(value());
        }
        return values;
    }
};

TEST_F(Timing, NoEventIsLostAndAReflectingRowReflects) {
    btl_reflect_mask = row_bit(6);
    for (int n = 0; n < 40; n++) eff_hit_post(n % BATTLE_ROWS);
    for (int n = 0; n < 40; n++) {
        const int row = n % BATTLE_ROWS;
        EXPECT_EQ(eff_event_pop(), (EffectEvent{row == 6 ? EFF_EVENT_REFLECT : EFF_EVENT_HIT, row}));
    }
    EXPECT_FALSE(eff_events_pending());
}

TEST_F(Timing, AListedHitEndsWithTheList) {
    btl_hit_results = {{.row = 4}, {.row = 7}};
    EXPECT_TRUE(eff_hit_listed(1));
    EXPECT_FALSE(eff_hit_listed(2) || eff_hit_listed(-1));
    EXPECT_EQ(eff_event_pop(), (EffectEvent{EFF_EVENT_HIT_LISTED, 7, 1}));
    EXPECT_FALSE(eff_events_pending());
}

TEST_F(Timing, FanOut) {
    struct Case {
        RowMask mask;
        int interval;
        Numbers rows, frames;
        size_t runs;
    };
    for (const Case& c : {Case{0b1010010, 3, {1, 4, 6}, {0, 3, 6}, 7}, Case{0b1010010, 0, {1, 4, 6}, {0, 0, 0}, 1},
                          Case{0b0110000, 1, {4, 5}, {0, 1}, 2}, Case{0, 5, {}, {}, 1}, Case{0xFC01, 2, {0}, {0}, 1}}) {
        Numbers rows, frames;
        now = 0;
        eff_fan_out(c.mask, c.interval, [&](int row) {
            rows.push_back(row);
            frames.push_back(now);
        });
        EXPECT_EQ(until_done().size(), c.runs) << c.mask;
        EXPECT_EQ(rows, c.rows);
        EXPECT_EQ(frames, c.frames);
    }
}

TEST_F(Timing, TheFlashRisesHoldsAndAlwaysComesBack) {
    eff_flash_fade_start(4);
    eff_after(6, [] { eff_flash_fade_back(4); });
    EXPECT_EQ(until_done(eff_flash_level), (Numbers{64, 128, 192, 255, 255, 255, 255, 192, 128, 64, 0, 0}));

    // Its step back would round to nothing.
    eff_flash_fade_start(1000);
    eff_after(0, [] { eff_flash_fade_back(1000); });
    EXPECT_EQ(until_done().size(), 66u);
}

TEST_F(Timing, AStageFadeIsIgnoredWhileAnotherRuns) {
    const auto level = [] { return eff_stage_fade_level; };
    eff_stage_fade(1024, 4);
    eff_after(1, [] { eff_stage_fade(4096, 1); });
    EXPECT_EQ(until_done(level), (Numbers{256, 512, 768, 1024}));
    eff_stage_fade(0, 3);
    EXPECT_EQ(until_done(level), (Numbers{682, 341, 0}));
    eff_stage_fade(500, 0);
    EXPECT_EQ(until_done(level), Numbers{500});
}

TEST_F(Timing, AStageTintEndsAtNothing) {
    eff_stage_tint({.colour = {0, 0, 48}, .level = {{0, 0}, {2, 3000}}, .runs = 5});
    EXPECT_EQ(until_done([] { return eff_stage_fade_level; }), (Numbers{0, 1500, 3000, 3000, 0}));
}

TEST_F(Timing, ThoseWhoWaitToBeAloneDontWaitForEachOther) {
    Numbers frames;
    eff_timeline(5, [](Frame) {});
    for (int n = 0; n < 2; n++) eff_when_alone([&] { frames.push_back(now); });
    until_done();
    EXPECT_EQ(frames, (Numbers{4, 4}));
}

struct Noting {
    Numbers* frames;
    const int* now;
    int life = 2;

    bool run(int age) const {
        frames->push_back(*now);
        return age + 1 < life;
    }
};

TEST_F(Timing, AParticleStartsInThePassThatAddsItWhereverTheSwarmRuns) {
    const Swarm<Noting> swarm;
    Numbers early, late, outside;
    eff_after(1, [&] { swarm.add({&early, &now}); });
    swarm.add({&outside, &now, 4});
    eff_after(2, [&] { swarm.add({&late, &now, 3}); });
    EXPECT_EQ(until_done().size(), 5u);
    EXPECT_EQ(outside, (Numbers{0, 1, 2, 3}));
    EXPECT_EQ(early, (Numbers{1, 2}));
    EXPECT_EQ(late, (Numbers{2, 3, 4}));
}

struct Splitting {
    std::shared_ptr<int> runs;
    std::function<void()> split;

    bool run(int) const {
        ++*runs;
        split();
        return true;
    }
};

TEST_F(Timing, ASwarmKeepsItsCapacityAndGoesWithAReset) {
    const auto runs = std::make_shared<int>();
    const Swarm<Splitting> swarm(10);
    std::function<void()> split = [&] { swarm.add({runs, [&split, swarm] { split(); }}); };
    split();
    pass();
    EXPECT_EQ(*runs, 10);
    EXPECT_EQ(eff_main_pool.live, 1);
    eff_tasks_reset();
    EXPECT_EQ(runs.use_count(), 1);
}

TEST(Ramps, Values) {
    const std::pair<Ramp, Numbers> cases[] = {
        {7, {7, 7, 7, 7, 7, 7}},
        {{{1, 10}, {3, 30}, {4, -5}}, {10, 10, 20, 30, -5, -5}},
        {{{0, 0}, {4, 1000, Curve::Slowing}}, {0, 382, 707, 923, 1000, 1000}},
        {{{0, 0}, {4, 1000, Curve::Smooth}}, {0, 146, 500, 853, 1000, 1000}},
        {growing(512, 720, -40), {512, 1232, 1912, 2552, 3152, 3712}},
        {damped(4096, 2048, 3072), {4096, 6144, 7680, 8832, 9696, 10344}},
    };
    for (const auto& [ramp, values] : cases)
        for (int frame = 0; frame < std::ssize(values); frame++) EXPECT_EQ(ramp(frame), values[frame]) << frame;
}

TEST_F(Timing, WhatComesThroughTheFloorBounces) {
    Debris debris = eff_debris_sprite_task(DEBRIS_LARGE, {}, 0, {0, -50, 0}, {0, 100, 0});
    debris.run(0);
    EXPECT_EQ(debris.puff.at.y, 0);
    EXPECT_EQ(debris.puff.velocity.y, -80);

    Rock rock = eff_bouncing_model_task({}, {}, {0, -100, 0}, {40, 400, 0}, {-96, 0, 0}, PSX_ONE);
    rock.run(0);
    EXPECT_EQ(rock.at, Xyz(40, -300, 0));
    EXPECT_EQ(rock.velocity, Xyz(20, -112, 0));
    EXPECT_EQ(rock.spin.x, -48);
    while (rock.bounces > 0) rock.run(0);
    eff_task_add(rock);
    EXPECT_EQ(until_done().size(), 8u);
}

struct FirstHalf {
    bool done = false, told = false;
    bool run(int frame) {
        done = frame >= 3;
        return !told;
    }
    void other_program_started() { told = true; }
};

TEST_F(Timing, LastingStateIsFoundByItsOwnSecondHalfAndToldOfAnyOther) {
    Lasting<FirstHalf>::start({});
    eff_wait_for_show(0, &FirstHalf::done);
    EXPECT_EQ(until_done().size(), 4u);

    eff_start_count++;
    ASSERT_TRUE(Lasting<FirstHalf>::claim());
    pass();
    ASSERT_TRUE(Lasting<FirstHalf>::find());

    eff_wait_for_show<FirstHalf>(0);
    eff_start_count++;
    EXPECT_EQ(until_done().size(), 1u);
    EXPECT_FALSE(Lasting<FirstHalf>::find());
}

}  // namespace
