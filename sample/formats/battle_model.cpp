#include "sample/formats/battle_model.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "sample/formats/tex.h"

namespace sample {
namespace {

enum Kind { ENEMY, STAGE, PLAYER };

constexpr int FIRST_STAGE = 370, FIRST_NAMED = 460;
constexpr std::string_view NAMED_STEMS[] = {"FROG",  "PC00",  "PC02", "PC03",  "PC04",  "PC05",  "PC06",
                                            "PC08",  "PC10",  "PC01", "PC01B", "PC01C", "PC01D", "PC07",
                                            "PC07B", "PC07C", "PC16", "FRM0",  "FRM1",  "FRM2",  "FRM3"};

struct Description {
    Kind kind;
    bool has_data;
    size_t bones = 0, parts = 0, textures = 0, animations = 0, weapons = 0, weapon_animations = 0;
};

Writer encode_description(const Description& counts) {
    Writer out;
    out.u32(counts.kind).u32(counts.has_data).u32(counts.kind != STAGE).u32(counts.bones).u32(0).u32(counts.parts);
    out.u32(counts.textures).u32(counts.animations).u32(counts.kind == STAGE ? 0 : counts.animations + 2);
    return out.u32(counts.weapons).u32(counts.weapon_animations).fill(8);
}

std::string digits(size_t number, size_t width) {
    const std::string text = std::to_string(number);
    return std::string(width - std::min(width, text.size()), '0') + text;
}

std::string numbered(const std::string& stem, char letter, size_t number) {
    return stem + '.' + letter + digits(number, 2);
}

void add_part(std::vector<ArchiveMember>& files, const std::string& name, Mesh mesh) {
    mesh.normals = false;  // the battle has no lights
    if (!mesh.groups.empty()) files.push_back({name, encode_polygons(mesh)});
}

void add_textures(std::vector<ArchiveMember>& files, const std::string& stem, const std::vector<Picture>& textures) {
    for (size_t i = 0; i < textures.size(); i++) files.push_back({numbered(stem, 'T', i), encode_tex(textures[i])});
}

int number_of_stem(const std::string& stem) {
    if (stem.starts_with("ENEMY")) return std::stoi(stem.substr(5));
    if (stem.starts_with("STAGE")) return FIRST_STAGE + std::stoi(stem.substr(5));
    auto named = std::ranges::find(NAMED_STEMS, stem);
    if (named == std::end(NAMED_STEMS)) throw std::invalid_argument("the battle's archive has no place for " + stem);
    return FIRST_NAMED + int(named - NAMED_STEMS);
}

int code_of_extension(const std::string& extension) {
    static const std::map<char, int> FIRST_CODES = {{'D', 0}, {'B', 1}, {'T', 2}, {'P', 12}, {'W', 62}, {'A', 78}};
    return FIRST_CODES.at(extension[0]) + (extension.size() > 1 ? std::stoi(extension.substr(1)) : 0);
}

std::string two_letters(int number) { return {char('a' + number / 26), char('a' + number % 26)}; }

}  // namespace

Bytes encode_stage_data(const BattleStage& stage) {
    return Writer().u8(stage.kind).u8(stage.ground_parts_end).fill(2).bytes;
}

std::vector<ArchiveMember> split_files(const std::string& stem, const BattleModel& model) {
    if (model.bones.size() > MOST_BONES) throw std::invalid_argument(stem + " has too many bones");
    Writer description =
        encode_description({.kind = model.party ? PLAYER : ENEMY,
                            .has_data = !model.data.empty(),
                            .bones = model.bones.size(),
                            .textures = model.textures.size(),
                            .animations = model.animations.size(),
                            .weapons = model.party && !model.weapons.empty() ? PARTY_WEAPONS : model.weapons.size(),
                            .weapon_animations = model.weapon_animations.size()});
    for (const BattleBone& bone : model.bones)
        description.u32(bone.parent).f32(-bone.length).u32(!bone.mesh.groups.empty());

    std::vector<Keyframes> clips = model.animations;
    clips.insert(clips.end(), model.weapon_animations.begin(), model.weapon_animations.end());

    std::vector<ArchiveMember> files = {{stem + ".D", description.bytes}, {stem + ".A00", encode_amp_file(clips)}};
    if (!model.data.empty()) files.push_back({stem + ".B", model.data});
    add_textures(files, stem, model.textures);
    for (size_t i = 0; i < model.bones.size(); i++) add_part(files, numbered(stem, 'P', i), model.bones[i].mesh);
    for (size_t i = 0; i < model.weapons.size(); i++) add_part(files, numbered(stem, 'W', i), model.weapons[i]);
    return files;
}

std::vector<ArchiveMember> split_files(const std::string& stem, const BattleStage& stage) {
    const Description counts = {
        .kind = STAGE, .has_data = true, .parts = stage.parts.size(), .textures = stage.textures.size()};
    std::vector<ArchiveMember> files = {{stem + ".D", encode_description(counts).bytes},
                                        {stem + ".B", encode_stage_data(stage)}};
    add_textures(files, stem, stage.textures);
    for (size_t i = 0; i < stage.parts.size(); i++) add_part(files, numbered(stem, 'P', i), stage.parts[i]);
    return files;
}

Bytes encode_limit_animations(std::vector<Keyframes> body, std::vector<Keyframes> weapon) {
    const Keyframes still_body = {body.at(0).at(0)}, still_weapon = {weapon.at(0).at(0)};
    body.resize(LIMIT_ANIMATIONS, still_body);
    weapon.resize(LIMIT_ANIMATIONS, still_weapon);
    body.insert(body.end(), weapon.begin(), weapon.end());
    return encode_amp_file(body);
}

std::string enemy_stem(int number) { return "ENEMY" + digits(number, 3); }
std::string stage_stem(int number) { return "STAGE" + digits(number, 2); }

std::vector<ArchiveMember> with_archive_names(std::vector<ArchiveMember> files) {
    for (ArchiveMember& file : files) {
        const size_t dot = file.path.rfind('.');
        file.path = two_letters(number_of_stem(file.path.substr(0, dot))) +
                    two_letters(code_of_extension(file.path.substr(dot + 1)));
    }
    return files;
}

}  // namespace sample
