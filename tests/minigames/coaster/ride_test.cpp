// The car, the windows and the pause; then whole rides of the sample, sound and damaged.
#include "minigames/coaster/ride.h"

#include <random>
#include <set>

#include "sample/content/minigames/coaster.h"
#include "tests/minigames/coaster/marksman.h"
#include "tests/minigames/coaster/rides.h"
#include "tests/support/log.h"

namespace {

TEST(CoasterRide, AnglesTakeTheShorterWayAndTheHeadingHardlyMoves) {
    CoasterData data = straight_ride();
    data.rail_angles[1] = {4000, 100, -2000};
    data.rail_angles[2] = {104, 420, 2000};
    Rider rider(data);
    const CoasterRailFrame frame = coaster_rail_frame(rider.state, 0x18000, -100).value();
    EXPECT_EQ(frame.point, (PsxVector{0, 0, 60}));
    EXPECT_EQ(frame.angles, (PsxSVector{4100, -95, -2048}));
    EXPECT_FALSE(coaster_rail_frame(rider.state, 799 * COASTER_POINT, 0));
}

TEST(CoasterRide, SlopesChangeTheSpeedWithinLimits) {
    const struct {
        int16_t pitch;
        int speed, after;
    } cases[] = {{512, 43001, 42808}, {512, 43000, 43000}, {-512, 119999, 120192}, {-512, 120000, 120000}, {0, 5, 5}};
    CoasterData data = straight_ride();
    for (auto [pitch, speed, after] : cases) {
        data.rail_angles[0].x = pitch;
        Rider rider(data);
        rider.state.speed = speed;
        rider.step();
        EXPECT_EQ(rider.state.speed, after) << pitch << " " << speed;
    }
}

TEST(CoasterRide, WindowsFollowTheirListsAndShrugOffBadOnes) {
    using Indexes = std::vector<int16_t>;
    CoasterData data = straight_ride();
    data.scenery_lists = {{3, 1, 3, -1, 2, 10, -2, -1, 1, -1, 4, -1, 5}, {1, 7, -1, 3, -5, -1, -1, 2}};
    data.track_lists = {{0, 790, 791, -1}, {-1, 0}};
    LogCapture log;
    Rider rider(data);
    const CoasterState& state = rider.state;
    auto expect_after = [&](int steps, const Indexes& scenery, const Indexes& track) {
        rider.step(steps);
        EXPECT_EQ(std::pair(state.scenery.indexes, state.track.indexes), std::pair(scenery, track)) << rider.steps;
    };
    expect_after(1, {3, 1}, {});
    expect_after(18, {3}, {});
    expect_after(1, {3, 2}, {0, 790});
    rider.state.speed = 8 * COASTER_POINT;
    expect_after(1, {2, 1, 4}, {0, 790});
    expect_after(3, {1, 4, 5}, {790});
    EXPECT_EQ(log.take(), "Coaster: an index lies beyond the triangles\nCoaster: an index lies beyond the rails\n");

    while (!coaster_is_over(state)) rider.step();
    EXPECT_EQ(state.block_counter, 197);
}

TEST(CoasterRide, APauseBeginsAndEndsWithAPressAndStopsAllButTheClock) {
    const CoasterData data = straight_ride();
    Rider rider(data);
    const CoasterState& state = rider.state;
    rider.step(30, BUTTON_RIGHT | BUTTON_UP);
    rider.step(5, BUTTON_PAUSE);
    rider.step(5, BUTTON_LEFT | BUTTON_CONFIRM);
    EXPECT_EQ(std::tuple(state.ride_position, state.guns.sight_x, state.guns.sight_y, state.guns.charge),
              std::tuple(300000u, 320, 0, 128));
    rider.step(2, BUTTON_PAUSE);
    EXPECT_EQ(state.ride_position, 320000u);
}

TEST(CoasterSample, AMarksmanMeetsEverythingAndWinsThePrize) {
    const CoasterData data = sample_ride();
    LogCapture log;
    Rider rider(data);
    const CoasterState& state = rider.state;
    std::set<int> kinds = {OBJ_BURST, OBJ_SCORE_GATE}, reactions;  // those two end in their first step
    while (!coaster_is_over(state) && rider.steps < 7000) {
        rider.step(1, marksman_buttons(state));
        for (const CoasterObject& object : state.objects) {
            if (object.in_use) kinds.insert(object.kind);
            if (object.in_use && object.parameters[P_STRENGTH] < 0) reactions.insert(object.parameters[P_REACTION]);
        }
    }
    EXPECT_TRUE(state.finished);
    EXPECT_GT(state.ride_position / COASTER_POINT, data.rail_a.size() - 200);
    EXPECT_GT(state.score, sample::COASTER_PRIZE_SCORE);
    EXPECT_NEAR(rider.steps / COASTER_STEPS_PER_SECOND, 90, 12);
    EXPECT_EQ(std::pair(kinds.size(), reactions.size()), std::pair(size_t{27}, size_t{5}));
    EXPECT_EQ(log.take(), "");
}

TEST(CoasterSample, WhoPressesNothingIsBrakedHalfWay) {
    const CoasterData data = sample_ride();
    Rider rider(data);
    while (!coaster_is_over(rider.state) && rider.steps < 7000) rider.step();
    EXPECT_TRUE(rider.state.finished);
    EXPECT_NEAR(rider.state.ride_position / COASTER_POINT, data.rail_a.size() / 2, 100);
    EXPECT_EQ(rider.state.score, 0);
}

TEST(CoasterSample, TheTrackAheadIsAlwaysNearTheMiddleAndLevelInThePicture) {
    const CoasterData data = sample_ride();
    Rider rider(data);
    rider.state.score = sample::COASTER_GATE_SCORE + 100;
    for (rider.step(2); !coaster_is_over(rider.state); rider.step()) {
        const size_t at = rider.state.ride_position / COASTER_POINT;
        const CoasterTransform camera = coaster_transform(rider.state.camera, rider.state.view);
        const PsxPoint left = coaster_pixel(camera, data.rail_a[at + 20]),
                       right = coaster_pixel(camera, data.rail_b[at + 21]);
        ASSERT_NEAR((left.x + right.x) / 2, 160, 35) << at;
        ASSERT_NEAR(left.y, 195, 35) << at;
        ASSERT_NEAR(right.y, left.y, 8) << at;
        ASSERT_GT(right.x, left.x + 30) << at;
        ASSERT_LE(std::abs(data.rail_angles[at + 1].y - data.rail_angles[at].y), 8) << at;
    }
}

size_t offset_of(const SampleFiles& files, int table) {
    return ByteReader(files.addresses, 4 * table).u32() - ByteReader(files.addresses).u32();
}

TEST(CoasterFiles, WithoutATableOrAnyModelTheyAreDamaged) {
    const SampleFiles files = sample_ride_files();
    for (int table = XBIN_MODELS; table <= XBIN_QUADS; table++) {
        Bytes addresses = files.addresses;
        sample::put_u32(addresses, 4 * table, ByteReader(addresses).u32() + files.block.size());
        EXPECT_EQ(coaster_data_parse(addresses, files.block).has_value(), table == XBIN_QUADS) << table;
        EXPECT_EQ(coaster_data_parse(ByteView(addresses).first(4 * table + 3), files.block).has_value(),
                  table == XBIN_QUADS);
    }
    for (int count : {INT16_MAX, -1}) {
        Bytes block = files.block;
        sample::put_u16(block, 0, count);
        EXPECT_FALSE(coaster_data_parse(files.addresses, block)) << count;
    }
    EXPECT_FALSE(coaster_data_parse({}, files.block));
    EXPECT_FALSE(coaster_data_parse(files.addresses, ByteView(files.block).first(files.block.size() / 2)));
}

TEST(CoasterFiles, MayHoldAnythingWhereNothingIsUsed) {
    constexpr size_t MODEL_SIZE = 20;
    const SampleFiles tidy = sample_ride_files();
    SampleFiles files = tidy;
    std::mt19937 chance(1);
    for (int byte = 0; byte < 5000; byte++) files.block.push_back(uint8_t(chance()));
    sample::put_u16(files.block, (COASTER_MODELS - 1) * MODEL_SIZE, 0xCDCD);
    files.addresses.resize(4 * (XBIN_QUADS + 2));
    const uint32_t among_triangles = ByteReader(files.addresses, 4 * XBIN_TRIANGLES).u32() + 100;
    for (int table : {+XBIN_QUADS, XBIN_QUADS + 1}) sample::put_u32(files.addresses, 4 * table, among_triangles);

    const auto ride = [](const SampleFiles& files) {
        const CoasterData data = coaster_data_parse(files.addresses, files.block).value();
        LogCapture log;
        Rider rider(data);
        while (!coaster_is_over(rider.state) && rider.steps < 7000) rider.step(1, marksman_buttons(rider.state));
        return std::tuple(rider.steps, rider.state.score, log.take());
    };
    EXPECT_EQ(ride(files), ride(tidy));
}

// The sanitizers are the judge. VELMORA_SOAK asks for more rounds.
TEST(CoasterFiles, ChanceBytesAreRefusedOrRiddenSafely) {
    const SampleFiles files = sample_ride_files();
    const char* soak = std::getenv("VELMORA_SOAK");
    int ridden = 0;
    for (int round = 0; round < (soak ? std::atoi(soak) : 1) * 2 * XBIN_SPAWN_COUNTS; round++) {
        std::mt19937 chance(round);
        const int table = round % 2 ? XBIN_SPAWNS : 1 + round / 2 % XBIN_SPAWN_COUNTS;
        const size_t start = offset_of(files, table), size = offset_of(files, table + 1) - start;
        Bytes block = files.block;
        for (size_t count = 1 + size / 16; count > 0; count--) block[start + chance() % size] = uint8_t(chance());

        const std::optional<CoasterData> data = coaster_data_parse(files.addresses, block);
        if (!data) continue;
        ridden++;
        Rider rider(*data);
        while (rider.steps < 600 && !coaster_is_over(rider.state)) {
            if (std::abs(int64_t{rider.state.speed}) < 200000) rider.state.speed = 8 * COASTER_POINT;
            rider.step(1, chance() & ~BUTTON_PAUSE);
        }
    }
    EXPECT_GT(ridden, XBIN_SPAWN_COUNTS);
}

}  // namespace
