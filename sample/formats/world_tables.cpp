#include "sample/formats/world_tables.h"

#include <numbers>
#include <stdexcept>

#include "sample/formats/text.h"

namespace sample {
namespace {

void put_pairs(Writer& out, std::vector<std::pair<int, int>> pairs, size_t count) {
    pairs.resize(count);
    for (auto [first, second] : pairs) out.u16(first).u16(second);
}

void put_battles(Writer& out, std::vector<WeightedBattle> battles, size_t count) {
    battles.resize(count);
    for (auto [battle, weight] : battles) out.u16(weight << 10 | battle);
}

}  // namespace

Bytes encode_arctangents() {
    Writer out;
    for (int i = 0; i < 512; i++) out.u16(std::lround(std::atan(i / 256.0) * 2048 / std::numbers::pi));
    return out.bytes;
}

Bytes encode_world_texts(const std::vector<std::string>& texts) {
    Writer out;
    out.u16(texts.size()).fill(2 * texts.size());
    for (size_t i = 0; i < texts.size(); i++) {
        put_u16(out.bytes, 2 + 2 * i, out.size());
        out.append(encode_text(texts[i]));
    }
    if (out.size() > 4096) throw std::invalid_argument("the world's texts are too long");
    return out.bytes;
}

Bytes encode_texture_animations(int frames, int ticks_per_frame) {
    constexpr int RUNS = 22;
    Writer out;
    out.u32(RUNS);
    for (int run = 0; run < RUNS; run++) out.u32(0).u16(0).u8(frames).u8(ticks_per_frame);
    return out.bytes;
}

Bytes encode_world_exits(const std::map<int, WorldExit>& locations) {
    Writer out;
    for (int row = 0; row < 128; row++) {
        const WorldExit exit = locations.contains(row / 2 + 1) ? locations.at(row / 2 + 1) : WorldExit{};
        out.u16(exit.x).u16(exit.y).u16(exit.triangle).u16(exit.map).u8(exit.direction).fill(3);
    }
    return out.bytes;
}

Bytes encode_world_encounters(const WorldEncounters& encounters) {
    Writer out;
    put_pairs(out, encounters.by_level, 8);
    put_pairs(out, encounters.lure_values, 32);
    for (int index = 0; index < 64; index++) {
        const auto found = encounters.sets.find({index / 4, index % 4});
        // A set without battles still adds to the danger, so it gets the highest divisor.
        const WorldEncounterSet set = found != encounters.sets.end() ? found->second : WorldEncounterSet{255};
        out.u8(set.on).u8(set.divisor);
        put_battles(out, set.normal, 6);
        put_battles(out, set.first_extra, 2);
        put_battles(out, {set.second_extra, set.third_extra}, 2);
        put_battles(out, set.lure, 5);
    }
    return out.bytes;
}

}  // namespace sample
