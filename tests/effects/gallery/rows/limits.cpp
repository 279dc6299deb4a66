// The limits of the characters 0, 1 and 3, and the spells of character 7's shapes.
#include "arena/action.h"
#include "effects/programs.h"
#include "tests/arena/fixture/battlefield.h"
#include "tests/effects/gallery/rows.h"

namespace {

constexpr int SOMETIME = -1;

constexpr GalleryAction limit(int id) { return {COMMAND_LIMIT, id}; }

// The gallery's attacker stands in row 1.
template <int CHARACTER>
void cast_by(BattlefieldSetup& setup) {
    setup.party = {4, CHARACTER, 2};
}

// The targets take turns in a list of that length.
template <size_t LENGTH>
void list_of(const Cast& cast) {
    btl_hit_results.clear();
    while (cast.targets && btl_hit_results.size() < LENGTH)
        for (int row : RowsOf{cast.targets})
            if (btl_hit_results.size() < LENGTH) btl_target_result_add({.row = row});
}

void all_defeated(const Cast& cast) { btl_ko_mask = cast.targets; }
void attacker_third_in_list(const Cast& cast) { btl_hit_results.assign(3, {.row = cast.attacker}); }

const std::vector<int> FIFTEEN = {75, 80, 86, 95, 101, 107, 115, 121, 126, 132, 141, 147, 153, 161, 243};
const std::vector<int> EIGHTEEN = {8, 10, 12, 14, 16, 18, 22, 24, 26, 28, 30, 32, 35, 37, 39, 41, 43, 45};

std::vector<Heard> with_each(std::vector<Heard> sounds, std::span<const int> frames, std::initializer_list<int> ids) {
    for (int frame : frames)
        for (int id : ids) sounds.push_back({frame, id});
    return sounds;
}

GalleryRows of_character_0() {
    return {
        {"glow_sweep", {26}, {{26, 27}}, 37, {26, 26, 26}, {11, 13, 15, 18, 20, 22, 25, 27, 28, 30, 32, 34}},
        {"three_slashes",
         {37},
         {{9, 18}, {19, 18}, {30, 27}, {37, 33}},
         47,
         {37, 37, 37},
         {6, 8, 12, 16, 20, 27, 32, 38, 40, 42, 44, 46}},
        {.name = "ricochet_cutter",
         .hits = {37},
         .sounds = {{29, 371}, {37, 27}},
         .runs = 41,
         .hits_on_three = {37},
         .sheet = {26, 30, 32, 34, 36, 38, 40, 43},
         .who = WhoIsHit::First,
         .differs = OUTLIVES},
        {.name = "ricochet_cutter.chips",
         .hits = {37},
         .sounds = {{29, 371}, {37, 27}},
         .sheet = {38, 40, 43, 47},
         .who = WhoIsHit::First,
         .differs = OUTLIVES,
         .prepare = attacker_third_in_list},
        {.name = "ricochet",
         .hits = {9},
         .sounds = {{0, 419}},
         .hits_on_three = {9, 9, 9},
         .sheet = {2, 5, 8, 11},
         .differs = SPARE_ENTRIES,
         .before = limit(2)},
        {"swept_trail", {79}, {{37, 18}, {59, 27}}, 80, {79, 79, 79}, {36, 39, 41, 57, 59, 61, 63, 66, 69, 72, 75, 78}},
        {.name = "fireballs",
         .hits = {51, 54, 57, 60},
         .sounds = {{1, 539}, {25, 48}, {28, 392}, {SOMETIME, 250}},
         .sheet = {6, 14, 27, 31, 38, 46, 49, 52, 55, 58, 62, 68},
         .who = WhoIsHit::Listed,
         .prepare = list_of<4>},
        {.name = "whirlwind",
         .hits = {96},
         .sounds = {{25, 304}, {54, 386}},
         .runs = 102,
         .hits_on_three = {96, 96, 96},
         .sheet = {28, 32, 44, 52, 58, 64, 70, 76, 82, 88, 94, 100},
         .differs = OUTLIVES},
        {.name = "whirlwind_fall",
         .hits = {14},
         .sounds = {{SOMETIME, 166}},
         .hits_on_three = {14, 14, 14},
         .sheet = {2, 6, 9, 11, 13, 15, 18, 22},
         .differs = SPARE_ENTRIES,
         .before = limit(5)},
        {.name = "dash_strikes",
         .hits = FIFTEEN,
         .sounds = with_each({{0, 654}, {20, 392}, {69, 26}, {171, 48}, {185, 577}, {219, 393}, {243, 645}, {243, 554}},
                             std::span(FIFTEEN).first(14), {316, 27}),
         .runs = 280,
         .sheet = {15, 23, 42, 71, 78, 98, 118, 144, 177, 205, 235, 248},
         .who = WhoIsHit::Listed,
         .differs = CHANGES_ACTORS,
         .prepare = list_of<15>},
    };
}

GalleryRows of_character_1() {
    return {
        {"charged_shot", {22}, {{0, 40}}, 45, {22, 22, 22}},
        {"blast", {65}, {{40, 250}}, 66, {65, 65, 65}, {40, 43, 46, 49, 52, 55, 58, 61}},
        {"swelling_emblem", {22}, {{0, 40}}, 45, {22, 22, 22}, {4, 9, 14, 19, 24, 26, 29, 33}},
        {"knock_back", {15}, {{15, 355}}, 61, {15, 15, 15}, {16, 18, 20, 22, 24, 26, 28, 30}},
        {.name = "knock_back.defeat",
         .sounds = {{15, 355}},
         .runs = 61,
         .sheet = {15, 16, 18, 20},
         .who = WhoIsHit::Nobody,
         .differs = CHANGES_ACTORS,
         .prepare = all_defeated},
        {"lock_on", {96}, {{18, 582}}, 136, {91, 96, 101}, {19, 22, 25, 27, 40, 80, 92, 98, 104, 110, 118, 128}},
        {.name = "volley",
         .hits = EIGHTEEN,
         .sounds = with_each({{8, 273}}, EIGHTEEN, {15}),
         .sheet = {8, 9, 14, 19, 24, 35, 45, 48},
         .who = WhoIsHit::Listed,
         .prepare = list_of<18>},
        {.name = "leaping_ray",
         .hits = {102, 111, 120, 129, 138, 147, 156, 165, 174, 183},
         .sounds = {{30, 396}, {83, 386}, {208, 56}},
         .runs = 219,
         .sheet = {5, 45, 58, 80, 87, 94, 105, 135, 165, 195, 205, 211},
         .who = WhoIsHit::Listed,
         .prepare = list_of<10>},
    };
}

GalleryRows of_character_3() {
    constexpr Aimed HELPS = Aimed::AtOwnSide;
    return {
        {"glitter_spirals", {81}, {{0, 34}}, 106, {81, 81, 81}, {}, HELPS},
        {"converging_rays", {15}, {{0, 577}, {25, 393}, {30, 393}}, 0, {15, 15, 15}, {2, 5, 9, 13, 17, 26, 28, 34}},
        {"twin_ribbons", {15}, {{0, 475}}, 52, {15, 15, 15}, {}, HELPS},
        {"triple_lightning", {85}, {{55, 314}, {75, 372}}, 97, {85, 85, 85}, {56, 58, 61, 68, 72, 79, 84, 89}},
        {"star_spirals", {70}, {{32, 125}}, 0, {70, 70, 70}, {28, 35, 42, 49, 56, 63, 73, 77}, HELPS},
        {"star_shower", {97}, {{5, 21}, {56, 286}}, 113, {97, 97, 97}, {60, 68, 76, 84, 92, 99, 103, 108}, HELPS},
        {"rain_and_sky",
         {150},
         {{0, 578}},
         166,
         {150, 150, 150},
         {8, 25, 36, 48, 70, 90, 108, 116, 128, 140, 148, 155},
         HELPS},
    };
}

// The second half of the relief starts in the show's frame 54.
GalleryRows of_character_7() {
    return {
        {"discharge", {75}, {{6, 387}, {38, 374}}, 83, {75, 75, 75}, {12, 30, 41, 45, 49, 53, 58, 66}},
        {.name = "vortex",
         .hits = {65},
         .sounds = {{21, 539}, {50, 362}, {60, 379}},
         .hits_on_three = {65},
         .sheet = {14, 26, 34, 42, 50, 56, 62, 68, 74, 80, 85, 90},
         .who = WhoIsHit::First},
        {.name = "rising_relief",
         .hits = {42, 98},
         .sounds = {{16, 332}, {36, 393}, {64, 331}, {79, 421}},
         .sheet = {10, 17, 21, 26, 32, 39, 41, 50},
         .who = WhoIsHit::AsItLikes,
         .differs = OUTLIVES},
        {.name = "relief_shots",
         .hits = {43},
         .sounds = {{9, 331}, {24, 421}, {95, 338}},
         .runs = 139,
         .hits_on_three = {43, 43, 43},
         .sheet = {8, 24, 34, 42, 50, 62, 78, 97, 101, 106, 112, 125},
         .before = limit(69)},
    };
}

}  // namespace

GalleryRows limit_rows() {
    GalleryRows all;
    for (auto [rows, set_up] : {std::pair(of_character_0(), &cast_by<0>),
                                {of_character_1(), &cast_by<1>},
                                {of_character_3(), &cast_by<3>},
                                {of_character_7(), &cast_by<7>}})
        for (GalleryRow& row : rows) {
            row.set_up = set_up;
            all.push_back(row);
        }
    return all;
}
