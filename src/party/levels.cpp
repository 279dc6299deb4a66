/*
 * Turns experience into levels, and kills and limit uses into new limits. lvl_apply_exp adds the
 * gain and climbs one level at a time: lvl_exp_for_level sets the threshold, and gain_level raises
 * the base values along the curves of the kernel data. A joining character goes through the same
 * climb. Growth draws on btl_rand8, so equal gains can end in different stats. Limits are learned
 * apart from this, from counters in the character record.
 */
#include "party/levels.h"

#include <algorithm>

#include "state/battle_random.h"
#include "state/kernel.h"
#include "state/party_battle_record.h"
#include "state/save_vars.h"

namespace {

constexpr int MOST_BASE_STAT = 100;
// A threshold that teaches nothing, even when a counter has reached this same number.
constexpr uint16_t NEVER = 0xFFFF;

// Ten levels to a band up to level 60, then twenty.
const GrowthBand& band_of(int curve, int level) {
    // Levels 1 to 10 are band 0, 51 to 60 band 5, 61 to 80 band 6 and 81 to 100 band 7.
    int band = level <= 60 ? (level - 1) / 10 : (level - 61) / 20 + 6;
    return kernel_curve(curve)[std::clamp(band, 0, 7)];
}

// Whoever lags behind the curve tends to gain more.
int random_gain(const std::array<uint8_t, 12>& gains, int lag) {
    // The random part is 1 to 8. Without a lag that picks entries 1 to 8; from a lag of 10 up it
    // is always entry 11, and from 8 ahead always entry 0.
    return gains[std::clamp(lag + (btl_rand8() & 7) + 1, 0, 11)];
}

// `now` and `next` are the curve at this level and the next. The result is never 0, since the next level divides by it.
int grown_maximum(int maximum, int now, int next, const std::array<uint8_t, 12>& gains, int most) {
    // The lag is in percent of the present maximum. With a maximum of 200, `now` at 210 and `next`
    // at 230, the lag is 5; if the table then gives 50, the maximum grows by half of the 20, to
    // 210.
    int percent = random_gain(gains, now * 100 / maximum - 100);
    return std::clamp(maximum + (next - now) * percent / 100, 1, most);
}

void gain_level(CharacterRecord& record) {
    const BattleTables& tables = kernel_data.battle;
    const GrowthRecord& growth = kernel_growth(record.id);
    // `level` stays the old level. It picks the bands, while the targets are those of level + 1.
    int level = record.level++;

    for (int stat = 0; stat < STAT_COUNT; stat++) {
        const GrowthBand& band = band_of(growth.stat_curves[stat], level);
        // With a gradient of 150 and a base of 10, going from level 9 to 10 aims at 15 + 10 = 25.
        int target = band.gradient * (level + 1) / 100 + band.base;
        uint8_t& value = record.base_stats[stat];
        value = std::min(value + random_gain(tables.stat_gains, target - value), MOST_BASE_STAT);
    }

    const GrowthBand &hp = band_of(growth.hp_curve, level), &mp = band_of(growth.mp_curve, level);
    // Both ends use the same band, so the base cancels out of the step and matters only for the
    // lag.
    auto hp_at = [&](int at) { return hp.gradient * at + hp.base * 40; };
    auto mp_at = [&](int at) { return mp.gradient * at / 10 + mp.base * 2; };
    record.base_max_hp = grown_maximum(record.base_max_hp, hp_at(level), hp_at(level + 1), tables.hp_gains, MOST_HP);
    record.base_max_mp = grown_maximum(record.base_max_mp, mp_at(level), mp_at(level + 1), tables.mp_gains, MOST_MP);
}

// Must run before any level is gained: a joining character may start with maxima of 0, and
// grown_maximum divides by them.
void raise_zeros_to_one(CharacterRecord& record) {
    for (uint8_t& stat : record.base_stats) stat = std::max<int>(stat, 1);
    record.base_max_hp = std::max<int>(record.base_max_hp, 1);
    record.base_max_mp = std::max<int>(record.base_max_mp, 1);
}

// Rounded down, and without the character itself. If nobody else is available, its own level
// stands in.
int average_level_of_others(const CharacterRecord& record) {
    int sum = 0, count = 0;
    for (int index = 0; index < CHARACTER_COUNT; index++) {
        const CharacterRecord& other = save_record.characters[index];
        if (!(save_record.available_mask >> index & 1) || other.id == record.id) continue;
        sum += other.level;
        count++;
    }
    return count ? sum / count : record.level;
}

void count_up(uint16_t& count, int more) { count = std::clamp(count + more, 0, 0xFFFF); }

}  // namespace

uint32_t lvl_exp_for_level(int character, int level) {
    // The gradient of this level's band counts for every step from 1, not just for those inside
    // the band. A gradient of 70 at level 3 gives 7 + 28 + 63 = 98, and level 0 gives 0.
    uint32_t gradient = band_of(kernel_growth(character).exp_curve, level).gradient;
    uint32_t sum = 0;
    for (int step = 1; step <= level; step++) sum += gradient * step * step / 10;
    return sum;
}

int lvl_exp_bar(uint32_t exp, uint32_t from, uint32_t to) {
    if (to <= from) return 0;
    // An exp of 150 between 100 and 200 gives 50 * 61 / 100 = 30. The product is taken in 64 bits,
    // as it could overflow 32.
    return static_cast<int>(uint64_t{std::clamp(exp, from, to) - from} * FULL_EXP_BAR / (to - from));
}

ExpGain lvl_apply_exp(CharacterRecord& record, uint32_t gain) {
    ExpGain way{.start_level = record.level, .from = record.exp};
    // Added in 64 bits so that a huge gain meets the cap instead of wrapping.
    way.to = record.exp = std::min<uint64_t>(uint64_t{record.exp} + gain, MOST_EXP);
    raise_zeros_to_one(record);

    uint32_t level_start = way.marks[0] = lvl_exp_for_level(record.id, record.level - 1);
    for (size_t mark = 1; record.level < TOP_LEVEL; mark++) {
        uint32_t threshold = lvl_exp_for_level(record.id, record.level);
        // Once the marks are full, levels still rise but are no longer noted.
        if (mark < way.marks.size()) way.marks[mark] = threshold;
        // Meeting a threshold exactly is enough to gain the level.
        if (threshold > record.exp) {
            record.exp_to_next = threshold - record.exp;
            record.exp_bar = lvl_exp_bar(record.exp, level_start, threshold);
            return way;
        }
        gain_level(record);
        level_start = threshold;
    }
    record.exp_to_next = 0;
    record.exp_bar = FULL_EXP_BAR;
    return way;
}

void btl_member_join_level(CharacterRecord& record) {
    // An odd rule means the level set by the story. An even one is twice the number of levels to
    // add to the average: 4 means two above it.
    int rule = kernel_growth(record.id).join_rule;
    bool fixed_level = rule & 1;
    int level = std::max(fixed_level ? save_var(VAR_JOIN_LEVEL) : average_level_of_others(record) + rule / 2, 1);
    // Cleared so that the whole growth is rolled anew from level 1.
    if (fixed_level) {
        record.level = 1;
        record.exp = 0;
        record.base_stats = {};
        record.base_max_hp = record.base_max_mp = 0;
    }
    lvl_apply_exp(record, lvl_exp_for_level(record.id, level - 1));
}

// The kills count for any record, but one whose id is beyond the characters has no growth and
// learns nothing.
uint16_t lvl_limit_progress(CharacterRecord& record, int kills, int uses) {
    count_up(record.kill_count, kills);
    if (record.id >= CHARACTER_COUNT) return 0;

    const GrowthRecord& growth = kernel_growth(record.id);
    uint16_t known = record.learned_limits;
    auto learn = [&](int level, int slot, uint16_t threshold, uint16_t count) {
        if (threshold != NEVER && threshold <= count) record.learned_limits |= 1 << (LIMITS_OF_A_LEVEL * level + slot);
    };
    // Levels count from 0 here. Kills teach the first limit of the second and third level; the one
    // of the first level has no threshold.
    for (int level : {1, 2}) learn(level, 0, growth.kill_thresholds[level - 1], record.kill_count);

    // limit_level counts from 1. A level without a use counter is passed over.
    int level = (record.limit_level - 1) & 3;
    if (level < std::ssize(record.limit_uses)) {
        count_up(record.limit_uses[level], uses);
        for (int slot : {1, 2}) learn(level, slot, growth.use_thresholds[level][slot - 1], record.limit_uses[level]);
    }
    // Only the bits that were not known before this call.
    return record.learned_limits & ~known;
}

int btl_char_limit_of(int character, int slot) {
    if (character < 0 || character >= CHARACTER_COUNT || slot < 0 || slot >= LIMIT_SLOTS) return NO_LIMIT;
    // Ids are stored 128 higher, so 130 means limit 2; the cast wraps the difference to a byte.
    return static_cast<uint8_t>(kernel_growth(character).limit_ids[slot] - 128);
}
