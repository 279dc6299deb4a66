// Writing the split files of a container that is being converted, into the current folder.
// A file that can't be written is logged, and the conversion goes on.
#pragma once

#include "arena/files/parts.h"

struct AmpRecord {
    int entries = 0, frames = 0;
    ByteView stream;  // empty: a place that is not used
};

void amp_file_save(std::span<const AmpRecord> records, std::string_view stem);
void b3d_desc_save(const B3dDesc& desc, std::string_view stem);
void b3d_data_save(ByteView block, std::string_view stem);
void b3d_textures_save(const B3dTextures& textures, std::string_view stem);
