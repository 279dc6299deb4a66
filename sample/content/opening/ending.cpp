// The ending: its list, its fonts and the closing picture.
#include <algorithm>

#include "sample/capitals.h"
#include "sample/content/opening/credits.h"
#include "sample/formats/people.h"
#include "sample/formats/tex.h"

namespace sample {
namespace {

// Headings, which begin with '*', are in the fonts' second colour.
constexpr std::string_view TEXTS[] = {
    "*VELMORA",
    "A SAMPLE JOURNEY",
    "",  //
    "*THE STAGE",
    "ENGINE AND WINDOW",
    "ARCHIVES",
    "INPUT AND CLOCK",
    "",  //
    "*THE PICTURES",
    "GEOMETRY",
    "RASTERISER",
    "TEXTURES, LIGHT",
    "SKELETONS",
    "",  //
    "*THE VOICES",
    "SOUND",
    "MUSIC",
    "MOVIES",
    "",  //
    "*THE STORY",
    "FIELD AND SCRIPTS",
    "DIALOGUE",
    "MENUS",
    "WORLD MAP",
    "",  //
    "*THE DANGERS",
    "BATTLE",
    "MONSTERS",
    "MAGIC",
    "",  //
    "*THE TOOLS",
    "ARCSMITH",
    "QUILLON",
    "VMRCONFIG",
    "",  //
    "*AND YOU",
};

// How far the game moves the pen after each of CREDITS_GLYPHS.
constexpr int ADVANCES[] = {30, 26, 27, 28, 25, 24, 29, 27, 11, 17, 28, 22, 32, 27, 32, 28,
                            32, 27, 26, 26, 28, 29, 32, 30, 29, 28, 16, 21, 10, 10, 10};

Bytes people() {
    std::vector<PeopleLine> lines(11, {.height = 36});  // the screen starts empty
    for (std::string_view text : TEXTS) {
        const bool heading = text.starts_with('*');
        lines.push_back({std::string(text.substr(heading)), heading, 40});
    }
    // The list is longer, and each line takes a frame at least. Meanwhile the last words stand at the top.
    lines.resize(PEOPLE_LINES, {.text = "THANK YOU FOR PLAYING."});
    return encode_people(lines);
}

// Eight cells to a row, each 32 x 40 halved `shift` times.
void draw_font(Picture& sheet, Point corner, int shift, bool underlined) {
    const float scale = 1.0f / (1 << shift);
    for (size_t code = 0; code < CREDITS_GLYPHS.size(); code++) {
        const std::string_view letter = CREDITS_GLYPHS.substr(code, 1);
        const int advance = ADVANCES[code] >> shift;
        const int left = corner.x + int(code % 8) * (32 >> shift), top = corner.y + int(code / 8) * (40 >> shift);
        Lettering lettering = {.size = 24 * scale, .weight = 1.1f};
        lettering.stretch = std::min((advance - 3.5f * scale) / capitals_width(letter, lettering), 1.3f);
        draw_capitals_centred(sheet, left + advance / 2.0f, top + 30 * scale, letter, lettering);
        if (underlined) fill_rect(sheet, {left, top + (36 >> shift), advance, 1}, WHITE);
    }
}

Bytes encode_font(const Picture& sheet) {
    return encode_tex_rows(quantise(clear_black(sheet)), 2, [](Colour white, int row) {
        return row == 0 ? white : mix(BLACK, rgb(0xFFC870), white.g / 255.0f);
    });
}

void add_fonts(Archive& archive) {
    for (std::string name : {"font", "font_ua", "font_ub"}) {
        Picture sheet(256, 256, BLACK);
        draw_font(sheet, {0, 0}, 0, name != "font");
        archive.push_back({name + ".tex", encode_font(sheet)});
    }
    Picture sheet(256, 256, BLACK);
    for (Point corner : {Point{0, 0}, {0, 128}, {128, 0}}) draw_font(sheet, corner, 1, corner.x + corner.y != 0);
    for (Point corner : {Point{128, 128}, {128, 192}, {192, 128}})
        draw_font(sheet, corner, 2, corner.x + corner.y != 256);
    archive.push_back({"font_s.tex", encode_font(sheet)});
}

// Each size is cut into two pieces, which overlap a little on the screen.
Bytes closing_picture() {
    Picture line(380, 32, BLACK), sheet(256, 128, BLACK);
    draw_capitals_centred(line, 189, 30, "THE END", {28, rgb(0xFFF4D0), rgb(0xE09840), 0.7f, 1.1f});
    draw_picture(sheet, {0, 0}, crop(line, {0, 0, 200, 32}));
    draw_picture(sheet, {0, 32}, crop(line, {193, 0, 187, 32}));
    const Picture small = halve(line);
    draw_picture(sheet, {0, 64}, crop(small, {0, 0, 100, 16}));
    draw_picture(sheet, {0, 80}, crop(small, {95, 0, 94, 16}));
    return encode_tex(clear_black(sheet));
}

}  // namespace

void add_ending(Archive& archive) {
    archive.push_back({"people.bin", people()});
    archive.push_back({"after_1.tex", closing_picture()});
    add_fonts(archive);
}

}  // namespace sample
