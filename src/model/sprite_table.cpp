#include "model/sprite_table.h"

#include "engine/log.h"
#include "model/loading.h"

namespace {

constexpr uint8_t FILE_TYPE = 0x23, FIRST_VERSION = 0x10, SECOND_VERSION = 0x20;
constexpr size_t PART_SIZE = 20;

Sprite read_sprite(ByteReader& in) {
    in.skip(2);
    uint16_t part_count = in.u16();
    if (!in.has(part_count, PART_SIZE)) in.fail();
    Sprite sprite(in.ok() ? part_count : 0);
    for (SpritePart& part : sprite)
        part = {in.u32(), in.s16(), in.s16(), in.s16(), in.s16(), in.s16(), in.s16(), in.s16(), in.s16()};
    return sprite;
}

void note_page(int page, const std::string& path, std::vector<int>& pages) {
    if (std::ranges::find(pages, page) != pages.end()) return;
    if (pages.size() < SPRITE_PAGES_MAX)
        pages.push_back(page);
    else
        eng_log("SPT ERROR: FILE %s, MAXIMUM TEXTURE PAGES EXCEEDED \n", path.c_str());
}

}  // namespace

std::unique_ptr<SpriteTable> shp_spt_load(std::string_view path, const RsdLoadOptions& options) {
    auto folder = folder_enter(options.file, options.folder.value_or(""));
    if (options.build_mode) shp_compile(path);
    std::optional<Bytes> file = file_load(options.file, file_name_with_ext("S", path));
    if (!file) return nullptr;

    ByteReader in(*file);
    uint8_t type = in.u8(), version = in.u8();
    if (type != FILE_TYPE || (version != FIRST_VERSION && version != SECOND_VERSION)) {
        eng_log("SPT ERROR: FILE %s, INCORRECT FILE TYPE OR VERSION \n", std::string(path).c_str());
        return nullptr;
    }
    in.skip(2);

    auto table = std::make_unique<SpriteTable>();
    for (uint32_t left = in.u32(); left > 0; left--) {
        Sprite sprite = read_sprite(in);
        if (!in.ok()) break;
        table->sprites.push_back(std::move(sprite));
    }
    if (table->sprites.empty()) return nullptr;
    if (!in.ok()) eng_log("SPT ERROR: FILE %s IS CUT SHORT \n", std::string(path).c_str());
    for (const Sprite& sprite : table->sprites)
        for (const SpritePart& part : sprite) note_page(part.page, std::string(path), table->pages);
    return table;
}

bool shp_compile(std::string_view path) {
    std::optional<Bytes> bytes = token_read_byte_list(token_commas_prepass, path);
    return bytes && !bytes->empty() && file_save(file_name_with_ext("S", path), *bytes);
}
