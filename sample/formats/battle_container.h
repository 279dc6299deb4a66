// Encoder of the containers from which the game's conversion mode makes split files. The sample has three, for effects
// that read their meshes: the root's, the Winged King's and the sky stage's.
//
// A container has one image, of 256 lines. Its textures are stacked in pages there, and a mesh must keep to one page.
#pragma once

#include <optional>

#include "sample/formats/battle_model.h"

namespace sample {

// A count, the blobs' offsets in bytes or in words of four, and the blobs.
Bytes encode_blobs(const std::vector<Bytes>& blobs, bool word_offsets = false);

// In the layout of a party member, of an enemy with a second model, or of a plain enemy.
Bytes encode_container(const BattleModel& model);
Bytes encode_container(const BattleStage& stage, std::optional<size_t> first_semi_transparent_part = {});

// A built-in effect's model: only the skeleton and the first animation.
Bytes encode_effect_container(const BattleModel& model);
Bytes encode_limit_container(const std::vector<Keyframes>& body,
                             const std::vector<Keyframes>& weapon);  // eight of each

}  // namespace sample
