// Encoder of RSD model descriptions.
#pragma once

#include <string>

#include "sample/formats/bytes.h"

namespace sample {

// The game reads the mesh from "<mesh>.p", and a texture named "x.tim" from "x.tex".
Bytes encode_rsd(const std::string& mesh, const std::vector<std::string>& textures = {});

}  // namespace sample
