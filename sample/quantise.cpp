#include "sample/quantise.h"

#include <algorithm>
#include <climits>
#include <span>
#include <tuple>
#include <unordered_map>

namespace sample {
namespace {

constexpr uint8_t Colour::*CHANNELS[] = {&Colour::r, &Colour::g, &Colour::b};
constexpr int DITHER[4][4] = {{0, 8, 2, 10}, {12, 4, 14, 6}, {3, 11, 1, 9}, {15, 7, 13, 5}};

bool is_clear(Colour colour) { return colour.a < 128; }
uint32_t key_of(Colour colour) { return colour.r << 16 | colour.g << 8 | colour.b; }

struct UsedColour {
    Colour colour;
    int pixels;
};

std::vector<UsedColour> used_colours(const Picture& picture) {
    std::vector<UsedColour> used;
    std::unordered_map<uint32_t, size_t> places;
    for (Colour colour : picture.pixels) {
        if (is_clear(colour)) continue;
        auto [place, is_new] = places.try_emplace(key_of(colour), used.size());
        if (is_new) used.push_back({rgb(key_of(colour)), 0});
        used[place->second].pixels++;
    }
    return used;
}

// A group of colours that will share one palette entry.
struct Box {
    std::span<UsedColour> colours;
    uint8_t Colour::*widest = &Colour::r;
    int extent = 0;
};

Box box_around(std::span<UsedColour> colours) {
    Box box{colours};
    for (auto channel : CHANNELS) {
        auto [low, high] =
            std::ranges::minmax(colours, {}, [&](const UsedColour& used) { return used.colour.*channel; });
        int extent = high.colour.*channel - low.colour.*channel;
        if (extent > box.extent) box = {colours, channel, extent};
    }
    return box;
}

Colour mean_colour(const Box& box) {
    Colour mean;
    for (auto channel : CHANNELS) {
        int64_t sum = 0, pixels = 0;
        for (const UsedColour& used : box.colours) {
            sum += int64_t{used.colour.*channel} * used.pixels;
            pixels += used.pixels;
        }
        mean.*channel = static_cast<uint8_t>((sum + pixels / 2) / pixels);
    }
    return mean;
}

// Halves the widest box again and again. There are more colours than `count`.
std::vector<Box> median_cut(std::span<UsedColour> colours, size_t count) {
    std::vector<Box> boxes = {box_around(colours)};
    while (boxes.size() < count) {
        Box& box = *std::ranges::max_element(boxes, {}, &Box::extent);
        std::span<UsedColour> both = box.colours;
        std::ranges::stable_sort(both, {}, [&](const UsedColour& used) { return used.colour.*box.widest; });
        box = box_around(both.first(both.size() / 2));
        boxes.push_back(box_around(both.subspan(both.size() / 2)));
    }
    return boxes;
}

uint8_t nearest_entry(Colour colour, const ColourRow& palette) {
    int best = 1, best_distance = INT_MAX;
    for (int entry = 1; entry < std::ssize(palette); entry++) {
        int distance = 0;
        for (auto channel : CHANNELS) {
            int difference = colour.*channel - palette[entry].*channel;
            distance += difference * difference;
        }
        if (distance < best_distance) std::tie(best, best_distance) = std::pair(entry, distance);
    }
    return static_cast<uint8_t>(best);
}

Colour dithered(Colour colour, int x, int y, int spread) {
    int offset = (2 * DITHER[y % 4][x % 4] - 15) * spread / 32;
    for (auto channel : CHANNELS) colour.*channel = static_cast<uint8_t>(std::clamp(colour.*channel + offset, 0, 255));
    return colour;
}

}  // namespace

Picture dither_to_bits(Picture picture, int green_bits) {
    for (int y = 0; y < picture.height; y++) {
        for (int x = 0; x < picture.width; x++) {
            Colour colour = picture.at(x, y);
            for (auto channel : CHANNELS) {
                int most = channel == &Colour::g ? (1 << green_bits) - 1 : 31;
                int level = (colour.*channel * most + DITHER[y % 4][x % 4] * 16 + 8) / 255;
                colour.*channel = static_cast<uint8_t>(level * 255 / most);
            }
            picture.set(x, y, colour);
        }
    }
    return picture;
}

IndexedPicture quantise(const Picture& picture, int colour_count, bool dither) {
    IndexedPicture out{picture.width, picture.height, {}, {CLEAR}};
    std::vector<UsedColour> used = used_colours(picture);
    int spread = 0;  // about the distance between neighbouring entries
    if (std::ssize(used) < colour_count) {
        for (const UsedColour& each : used) out.palette.push_back(each.colour);
    } else {
        for (const Box& box : median_cut(used, colour_count - 1)) {
            out.palette.push_back(mean_colour(box));
            spread += box.extent;
        }
        spread = dither ? spread / (colour_count - 1) : 0;
    }

    std::unordered_map<uint32_t, uint8_t> entries;
    for (int y = 0; y < picture.height; y++) {
        for (int x = 0; x < picture.width; x++) {
            Colour colour = dithered(picture.at(x, y), x, y, spread);
            auto [entry, is_new] = entries.try_emplace(key_of(colour));
            if (is_new) entry->second = nearest_entry(colour, out.palette);
            out.indices.push_back(is_clear(colour) ? 0 : entry->second);
        }
    }
    out.palette.resize(colour_count, BLACK);
    return out;
}

}  // namespace sample
