// The opening's 29 groups of names. Nobody is named: each shows a part of the program and what it does.
#include <algorithm>
#include <sstream>

#include "sample/capitals.h"
#include "sample/content/opening/credits.h"
#include "sample/formats/tex.h"

namespace sample {
namespace {

// All in pixels of 640 x 480.
constexpr int STRIP_WIDTH = 256, STRIP_HEIGHT = 64, RIGHT_MARGIN = 626;
constexpr int LEFT = 32;

// A strip comes to rest at `x`. Those on the right hang over the screen's edge, so only their start can be used.
struct Strip {
    const char* text;
    int x = LEFT;
};

// From the top of the screen down. The groups go round: top right, bottom left, top left, bottom right.
struct Group {
    Strip heading, words;
};
constexpr Group GROUPS[] = {
    {{"Engine", 516}, {"One loop to turn the whole world", 374}},
    {{"The Window"}, {"Where all of it is seen"}},
    {{"Archives"}, {"A thousand files, kept in a few"}},
    {{"The Clock", 440}, {"Counts every hour played", 490}},
    {{"Input", 508}, {"Keys, mouse and pad as one", 430}},
    {{"Geometry"}, {"Turns and places all that stands"}},
    {{"Rasteriser"}, {"Fills each triangle, row by row"}},
    {{"Textures", 480}, {"Stone, cloth and leaf for bare shapes", 392}},
    {{"Palettes", 488}, {"Many colours from a single byte", 394}},
    {{"Light"}, {"Three lamps and the glow of the sky"}},
    {{"Skeletons"}, {"Bones that carry hero and beast"}},
    {{"Animation", 380}, {"Teaches them to walk and run", 448}},
    {{"Sound", 428}, {"Footsteps, bells and blades", 494}},
    {{"Music"}, {"A song for every road"}},
    {{"Movies"}, {"For what words alone can't tell"}},
    {{"The Field", 440}, {"Rooms and roads to wander", 448}},
    {{"Scripts", 448}, {"Give everyone a part to play", 400}},
    {{"Dialogue"}, {"One letter after another"}},
    {{"The Tools"}, {"Arcsmith packs"}},  // with TOOL_LINES below it
    {{"Menus", 408}, {"All that the party carries", 494}},
    {{"Saved Games"}, {"Remember where you left off"}},
    {{"Battle"}, {"Courage, and a little arithmetic"}},
    {{"Monsters", 400}, {"With minds of their own", 488}},
    {{"Magic", 448}, {"Fire, frost and falling stars", 480}},
    {{"World Map"}, {"From one shore to the other"}},
    {{"Games"}, {"Races, rides and a siege"}},
    {{"The Tests", 488}, {"Play it all before you do", 488}},
    {{"The Sample", 408}, {"Drawn and sung by code alone", 414}},
    {{"And You"}, {"Press any button to begin"}},
};
constexpr int TOOLS_GROUP = 18;
constexpr const char* TOOL_LINES[] = {"Quillon keeps watch", "Vmrconfig sets up"};

// Where a strip lies: on which picture, and in which rows.
struct Place {
    int sheet, top, height;
};

// Strips are counted in the order of the groups, upper before lower. Some have places of their own.
Place place_of(int strip, bool small) {
    struct Odd {
        int strip;
        Place large, small;
    };
    constexpr Odd ODD[] = {
        {37, {9, 64, 39}, {4, 160, 22}},  {38, {9, 102, 39}, {4, 186, 22}},  {39, {9, 141, 39}, {4, 220, 22}},
        {55, {14, 0, 64}, {7, 0, 38}},    {56, {14, 128, 54}, {7, 64, 26}},  {57, {14, 184, 72}, {7, 90, 44}},
        {58, {15, 64, 64}, {7, 160, 32}}, {59, {15, 128, 72}, {7, 192, 38}},
    };
    if (auto odd = std::ranges::find(ODD, strip, &Odd::strip); odd != std::end(ODD))
        return small ? odd->small : odd->large;
    const int height = STRIP_HEIGHT >> small, per_sheet = 256 / height;
    return {strip / per_sheet, strip % per_sheet * height, height};
}

struct Sheets {
    bool small;
    float scale = small ? 0.5f : 1;
    std::vector<Picture> pictures = std::vector(small ? 8 : 16, Picture(STRIP_WIDTH >> small, 256, BLACK));
    int strips_drawn = 0;

    float room(const Strip& strip) const { return float(std::min(RIGHT_MARGIN - strip.x, STRIP_WIDTH - 2)) * scale; }
    float start(const Strip& strip, float width) const { return strip.x == LEFT ? 1 : room(strip) - width; }
};

void draw_heading(const Strip& strip, Sheets& sheets) {
    const Place place = place_of(sheets.strips_drawn++, sheets.small);
    Picture& sheet = sheets.pictures[place.sheet];
    Lettering lettering = {26 * sheets.scale, rgb(0xFFF4D0), rgb(0xF0B060), 0.08f, 1, 1.15f};
    lettering.size *= std::min(sheets.room(strip) / capitals_width(strip.text, lettering), 1.0f);
    const float width = capitals_width(strip.text, lettering), left = sheets.start(strip, width);
    const int rule = place.top + place.height - int(6 * sheets.scale);
    draw_capitals(sheet, left, rule - 8 * sheets.scale, strip.text, lettering);
    for (int x = 0; x < width; x++) {
        const float from_edge = (strip.x == LEFT ? x : width - x) / width;
        blend_pixel(sheet, int(left) + x, rule, rgb(0xE0A868), 1 - from_edge * from_edge);
    }
}

// Broken into lines; at half size only capitals can still be read.
void draw_words(const Strip& strip, Sheets& sheets) {
    const Place place = place_of(sheets.strips_drawn++, sheets.small);
    const Lettering lettering = {
        sheets.small ? 7.0f : 13.0f, rgb(0xF4F4FF), rgb(0xC8D0F0), sheets.small ? 0.17f : 0.13f,
        sheets.small ? 0.92f : 1,    1.15f};
    std::vector<std::string> lines;
    std::istringstream words(strip.text);
    for (std::string word; words >> word;) {
        std::ranges::transform(word, word.begin(), [](char letter) { return char(std::toupper(letter)); });
        if (!lines.empty() && capitals_width(lines.back() + ' ' + word, lettering) <= sheets.room(strip))
            lines.back() += ' ' + word;
        else
            lines.push_back(word);
    }
    float baseline = place.top + 16 * sheets.scale;
    for (const std::string& line : lines) {
        if (baseline >= place.top + place.height) throw std::runtime_error(std::string("too long: ") + strip.text);
        draw_capitals(sheets.pictures[place.sheet], sheets.start(strip, capitals_width(line, lettering)), baseline,
                      line, lettering);
        baseline += 20 * sheets.scale;
    }
}

}  // namespace

void add_flying_names(Archive& archive) {
    for (bool small : {false, true}) {
        Sheets sheets{small};
        for (const Group& group : GROUPS) {
            draw_heading(group.heading, sheets);
            draw_words(group.words, sheets);
            if (&group != &GROUPS[TOOLS_GROUP]) continue;
            for (const char* line : TOOL_LINES) draw_words({line}, sheets);
        }
        for (size_t i = 0; i < sheets.pictures.size(); i++) {
            const std::string name = small ? std::to_string(i + 1) : std::to_string(i / 2 + 1) + (i % 2 ? "_b" : "_a");
            archive.push_back({"name" + name + ".tex", encode_tex(clear_black(sheets.pictures[i]))});
        }
    }
}

}  // namespace sample
