#include "field/map_settings.h"

#include <algorithm>
#include <numeric>
#include <vector>

#include "engine/lgp.h"

namespace {

constexpr size_t SIZED_MAPS = 787;
constexpr size_t SIZE_MARGIN = 2'000'000;

std::array<uint32_t, SIZED_MAPS> file_sizes{};

enum Setting {
    NEAR_DISTANCE,
    Y_OFFSET,
    Z_OFFSET,
    HIDDEN,
    SCROLL_SETTING,
    TILE_SETTING,
    LOGIC_ONLY_MODEL,
    ANIMATION_HOLD,
    LINE_LOCK,
    CLEAR_BLUE,
    CLEAR_GREEN,
};

struct Exception {
    std::vector<int> maps;
    Setting setting;
    float value;
    std::vector<int> models = {};  // for the settings that each model has
};

std::vector<int> from_to(int first, int last) {
    std::vector<int> numbers(last - first + 1);
    std::iota(numbers.begin(), numbers.end(), first);
    return numbers;
}

const std::vector<int> ALL_MODELS = from_to(0, FIELD_MAX_MODELS - 1);

// clang-format off
const Exception EXCEPTIONS[] = {
    {{90},            CLEAR_BLUE,  0.09375f},
    {{90},            CLEAR_GREEN, 0.047f},

    {{466},           Y_OFFSET,  31, ALL_MODELS},
    {{466},           Z_OFFSET, -16, ALL_MODELS},
    {{154, 155},      Z_OFFSET,   9, {0}},
    {{154},           Z_OFFSET,   7, {1}},
    {{204},           Y_OFFSET,  11, {6, 7}},
    {{204},           Z_OFFSET, -34, {6, 7}},
    {{294},           Y_OFFSET, -10, {0, 1, 2, 3}},
    {{294},           Z_OFFSET,   4, {0, 1}},
    {{295},           Y_OFFSET, -10, {0, 2, 3}},
    {{295},           Y_OFFSET, -12, {1}},
    {{295},           Z_OFFSET,   8, {0}},
    {{295},           Z_OFFSET,   2, {1}},
    {{295},           Z_OFFSET,   4, {2}},
    {{322},           Z_OFFSET,  25, {4, 5}},
    {{141},           Y_OFFSET,  22, {1}},
    {{202},           Z_OFFSET,  11, ALL_MODELS},
    {{444},           Z_OFFSET,  10, ALL_MODELS},
    {{323, 324},      Z_OFFSET,  12, ALL_MODELS},
    {{258},           Z_OFFSET,  28, ALL_MODELS},
    {{704},           HIDDEN,     1, {1, 2}},

    {{466},             NEAR_DISTANCE,   1},
    {{138},             NEAR_DISTANCE,  16},
    {{139},             NEAR_DISTANCE,  30},
    {{253},             NEAR_DISTANCE,  56},
    {from_to(658, 684), NEAR_DISTANCE, 512},
    {{120, 148, 149, 154, 172, 173, 174, 177, 178, 195, 205, 214, 222, 230,
      323, 324, 330, 400, 443, 462, 464, 495, 548, 712, 713, 720, 727, 749}, NEAR_DISTANCE, 512},

    {{127, 160, 225, 517}, LOGIC_ONLY_MODEL,  5},
    {{267},                LOGIC_ONLY_MODEL, 11},
    {{360},                LOGIC_ONLY_MODEL, 10},
    {{370},                LOGIC_ONLY_MODEL, 13},
    {{442},                LOGIC_ONLY_MODEL,  2},
    {{510},                LOGIC_ONLY_MODEL,  9},

    {{253, 414, 697},           ANIMATION_HOLD, 1},
    {{470},                     SCROLL_SETTING, 2},
    {{694},                     TILE_SETTING,   4},
    {{169, 457, 487, 627, 762}, LINE_LOCK,      1},
};
// clang-format on

void apply(const Exception& exception, FieldMapPresentation& map) {
    int whole = static_cast<int>(exception.value);
    auto set_models = [&](auto& values) {
        for (int model : exception.models) values[model] = whole;
    };
    switch (exception.setting) {
    case NEAR_DISTANCE: map.near_distance = exception.value; break;
    case Y_OFFSET: set_models(map.model_y_offsets); break;
    case Z_OFFSET: set_models(map.model_z_offsets); break;
    case HIDDEN: set_models(map.model_hidden); break;
    case SCROLL_SETTING: map.scroll_setting = whole; break;
    case TILE_SETTING: map.tile_setting = whole; break;
    case LOGIC_ONLY_MODEL: map.logic_only_model = whole; break;
    case ANIMATION_HOLD: map.animation_hold = whole; break;
    case LINE_LOCK: map.line_lock = whole; break;
    case CLEAR_BLUE: map.clear_colour[0] = exception.value; break;
    case CLEAR_GREEN: map.clear_colour[1] = exception.value; break;
    }
}

}  // namespace

FieldMapPresentation fld_map_presentation(int map) {
    FieldMapPresentation presentation;
    for (const Exception& exception : EXCEPTIONS) {
        if (std::ranges::count(exception.maps, map)) apply(exception, presentation);
    }
    return presentation;
}

void fld_map_sizes_load() {
    Bytes list = lgp_load("flevel.siz", LGP_FIELD_MAPS).value_or(Bytes{});
    ByteReader in(list);
    for (uint32_t& size : file_sizes) size = in.u32();
}

size_t fld_map_file_capacity(int map) {
    return SIZE_MARGIN + (map >= 0 && map < std::ssize(file_sizes) ? file_sizes[map] : 0);
}
