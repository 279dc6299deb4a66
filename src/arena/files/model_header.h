// A model's data block: a header with its measures, then its animation scripts and blend lists.
#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "model/fixed.h"
#include "platform/bytes.h"

constexpr int SPECIAL_PART_COUNT = 16;
constexpr int BLEND_LIST_COUNT = 8;
constexpr int CAMERA_SCALE_ONE = 256;
constexpr int SHADOW_UNDER_ROOT = -1;

struct ShadowShape {
    int width = 0, depth = 0;  // 4096: the shadow mesh as it is
    int offset = 0;            // along the actor's z axis, or SHADOW_UNDER_ROOT
};

struct CameraOffsets {
    PsxSVector eye = {}, focus = {};
};

// How the camera scripts frame a model.
struct ModelFraming {
    PsxVector scale = {CAMERA_SCALE_ONE, CAMERA_SCALE_ONE, CAMERA_SCALE_ONE};  // of their offsets from it
    std::array<CameraOffsets, 2> offsets = {};                                 // two shots of its own
    int focus_height = 0;                                                      // added when they look at it
};

struct ModelHeader {
    int number = 0;  // of a party model; for an enemy, any but 0 means that it doesn't turn when hit
    bool has_attachment = false;
    bool never_turns = false;
    int death_type = 0;
    int size = 0;
    ShadowShape shadow;
    int icon_height = 0, marker_height = 0;
    std::array<uint8_t, SPECIAL_PART_COUNT> special_parts = {};
    ModelFraming framing;
};

// A member's block has 74 scripts and an enemy's 32. A creature's has no header, only eight script offsets.
enum class DataBlockKind { Party, Enemy, Creature };

struct ModelData {
    ModelHeader header;
    Bytes block;
    std::vector<uint32_t> script_offsets;
    std::array<uint32_t, BLEND_LIST_COUNT> blend_list_offsets = {};
};

// A block that is too short for its header is logged under `name`, and reads like a missing one: all zeros.
ModelData b3d_data_parse(Bytes block, DataBlockKind kind, std::string_view name);

// From its first byte on, as far as an 8-bit position or the block reaches. Empty when there is no such script.
ByteView b3d_script(const ModelData& data, int index);
ByteView b3d_blend_list(const ModelData& data, int index);  // an index outside the eight is 0
