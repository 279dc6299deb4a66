#include "arena/files/conversion.h"

#include "graphics/texture.h"

namespace {

void put_words(std::initializer_list<int32_t> words, Bytes& out) {
    for (int32_t word : words)
        for (uint8_t byte : std::bit_cast<std::array<uint8_t, sizeof word>>(word)) out.push_back(byte);
}

}  // namespace

void amp_file_save(std::span<const AmpRecord> records, std::string_view stem) {
    Bytes out;
    put_words({int32_t(records.size())}, out);
    for (const auto& [entries, frames, stream] : records) {
        put_words({entries, frames, int32_t(stream.size())}, out);
        out.insert(out.end(), stream.begin(), stream.end());
    }
    file_save(b3d_anim_file_name(stem), out);
}

void b3d_desc_save(const B3dDesc& desc, std::string_view stem) {
    Bytes out;
    put_words({desc.kind, desc.has_data, desc.has_skeleton, int32_t(desc.bones.size()), 0, desc.part_count,
               desc.texture_count, desc.body_animations, desc.first_weapon_blob, desc.weapon_count,
               desc.weapon_animations, 0, 0},
              out);
    for (const B3dBone& bone : desc.bones)
        put_words({bone.parent, std::bit_cast<int32_t>(bone.length), bone.has_part}, out);
    file_save(b3d_desc_name(stem), out);
}

void b3d_data_save(ByteView block, std::string_view stem) { file_save(b3d_data_name(stem), block); }

void b3d_textures_save(const B3dTextures& textures, std::string_view stem) {
    for (int i = 0; i < std::ssize(textures); i++)
        if (textures[i]) d3d_texset_save(b3d_texture_name(i, stem), *textures[i]);
}
