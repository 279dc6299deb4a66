#include "sample/content/kernel/kernel.h"

#include <stdexcept>

#include "sample/content/battle/enemies.h"
#include "sample/content/content.h"
#include "sample/content/window_text.h"

namespace sample {
namespace {

constexpr int NAME_BLOCKS = 8;
constexpr int GLYPH_WIDTHS_SECTION = 1;

Bytes glyph_widths() {
    constexpr uint8_t NO_GLYPH = 0xFF;
    Bytes widths(1348, glyph_advance(NO_GLYPH));
    for (int code = 0; code < 256; code++) widths[code] = glyph_advance(code);
    return widths;
}

}  // namespace

void add_text(Kernel& kernel, int block, int id, const std::string& text) {
    const auto [place, is_new] = kernel.texts.at(block).emplace(id, text);
    if (!is_new)
        throw std::invalid_argument("text " + std::to_string(id) + " of block " + std::to_string(block) +
                                    " is given twice: \"" + place->second + "\" and \"" + text + "\"");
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
