// Encoder of a battle model's data block: what the battle must know of the figure, and its animation scripts.
#pragma once

#include <array>

#include "sample/formats/polygons.h"

namespace sample {

constexpr int PARTY_SCRIPTS = 74, ENEMY_SCRIPTS = 32, CREATURE_SCRIPTS = 8;

// The places on a figure that cameras and effects ask for.
enum SpecialPart {
    PART_CHEST = 0,
    PART_WEAPON_HAND = 6,
    PART_FREE_HAND = 7,
    PART_MOUTH = 8,
    PART_SOURCE = 9,  // where its attacks come from
    PART_TOP = 10,
    PART_RIGHT_FOOT = 11,
    PART_LEFT_FOOT = 12,
    PART_BREATH = 15,
};

struct CameraOffsets {
    Point3 eye, focus;
};

struct ModelHeader {
    int number = 0;      // of a party model. An enemy with any other than 0 doesn't turn to its attacker.
    bool armed = false;  // with a weapon or a second model
    int death_type = 0;
    int size = 300;  // how far from its middle an attacker stops
    int shadow_width = 4096, shadow_depth = 4096, shadow_offset = -1;
    int icon_height = -1200, marker_height = -1500;
    std::array<uint8_t, 16> special_parts{};  // 0 is the root, n + 1 the joint of bone n
    int camera_scale = 256;
    std::array<CameraOffsets, 2> camera_offsets{};
    int focus_height = 0;                 // added to a part that the camera looks at
    std::vector<Bytes> blend_lists = {};  // up to 8
    std::vector<Bytes> scripts = {};      // PARTY_SCRIPTS or ENEMY_SCRIPTS of them; equal ones are stored once
};

Bytes encode_model_header(const ModelHeader& header);

// A creature that an effect brings has no header, only its scripts. The first stands in for those not given.
Bytes encode_creature_data(std::vector<Bytes> scripts);

}  // namespace sample
