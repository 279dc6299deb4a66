// AMP, the packed form of the battle's animations: a first frame of whole values, then differences of a few bits each.
// A stream has "entries": the root's rotation and then each bone's. Every frame also moves the root.
#pragma once

#include <limits>
#include <span>

#include "model/animation.h"

constexpr int AMP_ENTRIES_MAX = 50;

// The stream whose block lies there in `file`. Its last frame may end beyond the block, among whatever follows.
ByteView amp_stream(ByteView block, ByteView file);

// The stream ends at `frame_limit`, at its own length or with its last whole frame, whichever comes first.
// Null when it has not even one frame, or more entries than there can be.
std::unique_ptr<Animation> amp_animation_build(bool negate_y, int entries, ByteView stream,
                                               int frame_limit = std::numeric_limits<int>::max());

// The streams of stem.A00 into `out`, as far as both reach. What is missing or damaged stays null, and is logged.
void amp_file_load(bool negate_y, std::span<std::unique_ptr<Animation>> out, const FileOpenOptions& file,
                   std::string_view stem);
