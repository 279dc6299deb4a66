#include "sample/content/kernel/kernel.h"

#include <stdexcept>

#include "sample/content/battle/enemies.h"
#include "sample/content/content.h"
#include "sample/font.h"

namespace sample {
namespace {

constexpr int NAME_BLOCKS = 8;
constexpr int GLYPH_WIDTHS_SECTION = 1;

// The advances leave a gap after the glyph at each of the sizes in which the menus draw the font.
Bytes glyph_widths() {
    constexpr uint8_t ADVANCE_OF_DOTS[FONT_MAX_WIDTH + 1] = {8, 3, 4, 5, 7, 8};
    Bytes widths(1348, ADVANCE_OF_DOTS[0]);
    for (int code = 0; code < 256; code++) widths[code] = ADVANCE_OF_DOTS[font_glyph(code).width];
    return widths;
}

}  // namespace

void add_text(Kernel& kernel, int block, int id, const std::string& text) {
    if (kernel.texts.at(block).emplace(id, text).second) return;
    throw std::invalid_argument("text " + std::to_string(id) + " of block " + std::to_string(block) +
                                " is given twice");
}

void describe(Kernel& kernel, Block block, int id, const std::string& name, const std::string& description) {
    add_text(kernel, block + NAME_BLOCKS, id, name);
    add_text(kernel, block, id, description);
}

Kernel make_kernel() {
    Kernel kernel;
    add_commands(kernel);
    add_spells(kernel);
    add_limits(kernel);
    add_items(kernel);
    add_equipment(kernel);
    add_orbs(kernel);
    add_party(kernel);
    add_battle_texts(kernel);
    return kernel;
}

void add_kernel(Game& game) {
    Kernel kernel = make_kernel();
    SceneFile scenes = make_scene_file();
    kernel.first_scene_of_block = scenes.first_scene_of_block;
    game.files["data/battle/scene.bin"] = scenes.bytes;
    game.files["data/kernel/window.bin"] = encode_kernel_sections({{GLYPH_WIDTHS_SECTION, glyph_widths()}});
    game.files["data/kernel/kernel.bin"] = encode_kernel_sections(kernel_sections(kernel));
    game.files["data/kernel/kernel2.bin"] = encode_kernel_texts(kernel.texts);
}

}  // namespace sample
