// Encoder of AMP streams, the packed animations of the battle, and of the .A00 file that holds a model's streams.
#pragma once

#include "sample/formats/animation.h"

namespace sample {

using Keyframes = std::vector<Keyframe>;  // at least one frame, all with the same number of bones

// Rotations keep 12 - `shift` bits. The stream's y points down, so it is the keyframes' negated.
Bytes encode_amp(const Keyframes& clip, int shift = 0);

Bytes encode_amp_file(const std::vector<Keyframes>& clips);

}  // namespace sample
