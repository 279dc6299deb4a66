// Encoder of LGP archives.
#pragma once

#include <string>

#include "sample/formats/bytes.h"

namespace sample {

struct ArchiveMember {
    std::string path;  // "name.ext" or "folder/name.ext"; the folder is stored only for names that occur twice
    Bytes data;
};

Bytes encode_lgp(std::vector<ArchiveMember> members);

}  // namespace sample
