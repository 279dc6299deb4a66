// Encoder of LZSS files: {u32 length, groups of a flag byte and eight literals or copies}.
#pragma once

#include "sample/formats/bytes.h"

namespace sample {

Bytes encode_lzss(std::span<const uint8_t> data);

}  // namespace sample
