#include "sample/formats/battle_container.h"

#include <cmath>

#include "sample/formats/lmd.h"
#include "sample/formats/tim.h"
#include "sample/quantise.h"

namespace sample {
namespace {

constexpr int PAGE_SIDE = 256, PALETTE_Y = 480;
constexpr int PAGE_8_BITS = 0x80, PAGE_STEP = 2;  // a page word counts 64 words of memory: half a page of 8 bits
constexpr uint32_t PART_SEMI_TRANSPARENT = 0x80000000;

struct Atlas {
    std::vector<TexturePlace> places;
    Bytes tim;
};

uint16_t console_colour(Colour colour) {
    constexpr uint16_t OPAQUE_BLACK = 0x8000;
    if (colour.a == 0) return 0;
    const uint16_t packed = tim_colour(colour);
    return packed ? packed : OPAQUE_BLACK;
}

// Each texture lies below the last, or at the top of the next page, and has a palette of its own.
Atlas atlas_of(const std::vector<Picture>& textures) {
    Atlas atlas;
    int page = 0, top = 0;
    for (const Picture& texture : textures) {
        if (top + texture.height > PAGE_SIDE) page++, top = 0;
        const int palette = (PALETTE_Y + int(atlas.places.size())) << 6;
        atlas.places.push_back({PAGE_8_BITS | PAGE_STEP * page, palette, {0, top, texture.width, texture.height}});
        top += texture.height;
    }

    Tim tim = {.bits_per_pixel = 8, .width = (page + 1) * PAGE_SIDE, .palette_origin = {0, PALETTE_Y}};
    tim.pixels.resize(tim.width * PAGE_SIDE);
    for (size_t i = 0; i < textures.size(); i++) {
        const IndexedPicture picture = quantise(textures[i]);
        const TexturePlace& place = atlas.places[i];
        const int first = place.texels.y * tim.width + (place.page & ~PAGE_8_BITS) / PAGE_STEP * PAGE_SIDE;
        for (int at = 0; at < std::ssize(picture.indices); at++)
            tim.pixels[first + at / picture.width * tim.width + at % picture.width] = picture.indices[at];
        for (Colour colour : picture.palette) tim.palettes.push_back(console_colour(colour));
    }
    if (textures.empty()) tim.palettes.resize(256);
    atlas.tim = encode_tim(tim);
    return atlas;
}

// A record for the root and for each bone, and then their meshes.
Bytes encode_skeleton(const Mesh& root, const std::vector<BattleBone>& bones, const Atlas& atlas) {
    constexpr size_t RECORD_SIZE = 8;
    Writer records, meshes;
    auto add = [&](const BattleBone& bone) {
        const bool shaped = !bone.mesh.groups.empty();
        records.u16(bone.parent + 1).u16(-std::lround(bone.length));
        records.u32(shaped ? 4 + RECORD_SIZE * (bones.size() + 1) + meshes.size() : 0);
        if (shaped) meshes.append(encode_lmd(lmd_of(bone.mesh, atlas.places)));
    };
    records.u32(bones.size());
    add({.mesh = root});
    for (const BattleBone& bone : bones) add(bone);
    return records.append(meshes.bytes).bytes;
}

void add_streams(std::vector<Bytes>& blobs, const std::vector<Keyframes>& clips) {
    for (const Keyframes& clip : clips) blobs.push_back(encode_amp(clip));
}

}  // namespace

Bytes encode_blobs(const std::vector<Bytes>& blobs, bool word_offsets) {
    Writer out;
    out.u32(blobs.size()).fill(4 * blobs.size());
    for (size_t i = 0; i < blobs.size(); i++) {
        out.fill(-out.size() % 4);
        put_u32(out.bytes, 4 + 4 * i, word_offsets ? out.size() / 4 : out.size());
        out.append(blobs[i]);
    }
    return out.bytes;
}

Bytes encode_container(const BattleModel& model) {
    const Atlas atlas = atlas_of(model.textures);
    std::vector<Bytes> blobs = {encode_skeleton({}, model.bones, atlas), model.data};
    add_streams(blobs, model.animations);
    add_streams(blobs, model.weapon_animations);

    // A party member's weapons come behind the image, and no place among them can stay empty.
    if (model.party) blobs.push_back(atlas.tim);
    for (size_t i = 0; i < (model.party ? PARTY_WEAPONS : model.weapons.size()); i++)
        blobs.push_back(encode_skeleton(model.weapons.at(i < model.weapons.size() ? i : 0), {}, atlas));
    if (!model.party) blobs.push_back(atlas.tim);
    return encode_blobs(blobs);
}

Bytes encode_container(const BattleStage& stage, std::optional<size_t> first_semi_transparent_part) {
    const Atlas atlas = atlas_of(stage.textures);
    std::vector<Bytes> blobs = {encode_stage_data(stage)};
    for (const Mesh& part : stage.parts) blobs.push_back(encode_lmd(lmd_of(part, atlas.places)));
    blobs.push_back(atlas.tim);

    Bytes file = encode_blobs(blobs);
    // The mark is the top bit of the part's offset.
    if (first_semi_transparent_part) file.at(8 + 4 * *first_semi_transparent_part + 3) |= PART_SEMI_TRANSPARENT >> 24;
    return file;
}

Bytes encode_effect_container(const BattleModel& model) {
    return encode_blobs({encode_skeleton({}, model.bones, {}), encode_amp(model.animations.at(0))}, true);
}

Bytes encode_limit_container(const std::vector<Keyframes>& body, const std::vector<Keyframes>& weapon) {
    std::vector<Bytes> blobs;
    add_streams(blobs, body);
    add_streams(blobs, weapon);
    return encode_blobs(blobs);
}

}  // namespace sample
