#include "sample/content/kernel/kernel.h"

#include "sample/content/content.h"
#include "sample/font.h"

namespace sample {
namespace {

constexpr int NAME_BLOCKS = 8;
constexpr int GLYPH_WIDTHS_SECTION = 1;

TextBlock battle_texts() {
    return {
        // The rewards screen
        {9, "EXP"},
        {16, "What the battle taught"},
        {19, "EXP"},
        {20, "AP"},
        {21, "Choose what to take along"},
        {22, "What the battle left behind"},
        {24, "WON"},
        {25, "MONEY"},
        {26, "TAKE ALL"},
        {27, "DONE"},
        {28, "TAKEN"},
        {29, "NO ITEMS"},
        {36, "LEARNED"},
        {37, "NEW ORB"},
        {43, "LV"},
        {44, "NEXT LEVEL"},
        // What follows an enemy's name
        {113, " (back row)"},
        {114, "HP {EC FF FF}/{EC FF FF}"},
        {127, "  "},
        // The first digit and the first letter
        {126, "0A"},
    };
}

// The advances leave a gap after the glyph at each of the sizes in which the menus draw the font.
Bytes glyph_widths() {
    constexpr uint8_t ADVANCE_OF_DOTS[FONT_MAX_WIDTH + 1] = {8, 3, 4, 5, 7, 8};
    Bytes widths(1348, ADVANCE_OF_DOTS[0]);
    for (int code = 0; code < 256; code++) widths[code] = ADVANCE_OF_DOTS[font_glyph(code).width];
    return widths;
}

}  // namespace

void describe(Kernel& kernel, Block block, int id, const std::string& name, const std::string& description) {
    kernel.texts[block + NAME_BLOCKS][id] = name;
    kernel.texts[block][id] = description;
}

Kernel make_kernel() {
    Kernel kernel;
    add_things(kernel);
    add_party(kernel);
    kernel.texts[BATTLE_TEXTS] = battle_texts();
    return kernel;
}

void add_kernel(Game& game) {
    Kernel kernel = make_kernel();
    game.files["data/kernel/window.bin"] = encode_kernel_sections({{GLYPH_WIDTHS_SECTION, glyph_widths()}});
    game.files["data/kernel/kernel.bin"] = encode_kernel_sections(kernel_sections(kernel));
    game.files["data/kernel/kernel2.bin"] = encode_kernel_texts(kernel.texts);
}

}  // namespace sample
