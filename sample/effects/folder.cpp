#include "sample/effects/folder.h"

#include <cctype>

#include "sample/formats/battle_header.h"
#include "sample/formats/battle_script.h"
#include "sample/formats/rsd.h"

namespace sample {
namespace {

constexpr const char* ARCHIVE_FOLDER = "VMR/DATA/BATTLE/";

std::string lower_case(std::string name) {
    for (char& letter : name) letter = char(std::tolower(uint8_t(letter)));
    return name;
}

}  // namespace

SpritePiece piece(Rect texels, Anchor anchor, int page, int palette_row) {
    constexpr int QUARTERS_ABOVE[] = {2, 3, 4, 0, 2};
    const int left = anchor == Anchor::Left ? 0 : -texels.width / 2;
    const int top = -texels.height * QUARTERS_ABOVE[int(anchor)] / 4;
    return {{left, top}, texels, page, FIRST_PALETTE_ROW + palette_row};
}

EffectFolder::EffectFolder(const std::string& path) : path_(ARCHIVE_FOLDER + path + "/") {}

void EffectFolder::sprites(const std::string& table, const std::vector<std::string>& pages, const Art& look) {
    std::vector<std::vector<SpritePiece>> frames;
    for (int frame = 0; frame < look.style.frames; frame++) {
        const int number = frame * int(pages.size()) / look.style.frames;
        frames.push_back({place(pages[number], look, frame, number)});
    }
    sprites(table, frames);
}

void EffectFolder::variants(const std::string& table, const std::string& page_name, const std::vector<Art>& looks) {
    std::vector<std::vector<SpritePiece>> frames;
    for (const Art& look : looks) frames.push_back({place(page_name, look)});
    sprites(table, frames);
}

SpritePiece EffectFolder::place(const std::string& page_name, const Art& look, int frame, int number) {
    const ArtStyle& style = look.style;
    const Point at = page(page_name).find_room(style.texels, style.rows());
    page(page_name).paint(at, look, frame);
    return piece({at.x, at.y, style.texels, style.rows()}, style.anchor, number);
}

void EffectFolder::cluster(const std::string& table, const std::string& page_name, const Art& look,
                           const std::vector<Point>& offsets) {
    std::vector<std::vector<SpritePiece>> frames;
    for (Rect cell : page(page_name).paint_frames(look)) {
        std::vector<SpritePiece>& copies = frames.emplace_back();
        for (int n = 0; Point offset : offsets) {
            SpritePiece& copy = copies.emplace_back(piece(cell, look.style.anchor));
            copy.offset = {copy.offset.x + offset.x, copy.offset.y + offset.y};
            copy.mirror_x = n & 1;
            copy.mirror_y = n++ & 2;
        }
    }
    sprites(table, frames);
}

// The frames are painted as one picture, so that they share their colours.
void EffectFolder::sprites(const std::string& table, const std::string& page_name, const std::vector<Picture>& frames,
                           Anchor anchor) {
    const int width = frames.at(0).width, height = frames[0].height, count = int(frames.size());
    const int columns = std::min(count, PAGE_SIDE / width);
    Picture all(columns * width, (count + columns - 1) / columns * height);
    const Point corner = page(page_name).find_room(all.width, all.height);
    std::vector<std::vector<SpritePiece>> pieces;
    for (int frame = 0; frame < count; frame++) {
        const Point at = {frame % columns * width, frame / columns * height};
        draw_picture(all, at, frames[frame]);
        pieces.push_back({piece({corner.x + at.x, corner.y + at.y, width, height}, anchor)});
    }
    page(page_name).paint(corner, all);
    sprites(table, pieces);
}

void EffectFolder::sprites(const std::string& table, const std::vector<std::vector<SpritePiece>>& frames) {
    file(table + ".s", encode_sprites(frames));
}

Page& EffectFolder::page(const std::string& name) { return pages_[lower_case(name)]; }

void EffectFolder::model(const std::string& name, int scale, const Form& shape) {
    std::vector<std::string> textures;
    for (const std::string& texture : shape.textures) textures.push_back(lower_case(texture) + ".tim");
    const float factor = 1 / float(scale);
    file(name + ".rsd", encode_rsd(lower_case(name), textures));
    file(name + ".p", encode_polygons(stretched(shape, {factor, factor, factor}).mesh));
}

void EffectFolder::file(const std::string& name_with_extension, Bytes data) {
    files_.push_back({path_ + lower_case(name_with_extension), std::move(data)});
}

void EffectFolder::creature(const std::string& name, BattleModel model) {
    const int last = int(model.animations.size()) - 1;
    BattleScript script;
    for (int animation = 0; animation < last; animation++) script.play(animation);
    if (model.data.empty()) model.data = encode_creature_data({script.repeat(last)});
    for (ArchiveMember& member : split_files(name, model)) file(member.path, std::move(member.data));
}

void EffectFolder::sound(int id, const Notes& notes) {
    if (!sounds_.try_emplace(id, notes).second)
        throw std::invalid_argument("sound " + std::to_string(id) + " is given twice");
}

std::vector<ArchiveMember> EffectFolder::members() const {
    std::vector<ArchiveMember> all = files_;
    for (const auto& [name, page] : pages_) all.push_back({path_ + name + ".tex", page.encode()});
    return all;
}

}  // namespace sample
