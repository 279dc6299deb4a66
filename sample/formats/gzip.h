// Encoder of gzip members without a name or a time, as kernel and scene files hold them.
#pragma once

#include "sample/formats/bytes.h"

namespace sample {

Bytes encode_gzip(std::span<const uint8_t> data);

}  // namespace sample
