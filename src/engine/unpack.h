// The two kinds of packed data in the game's files: LZSS and gzip. Neither reads or writes outside what it is given.
#pragma once

#include <optional>

#include "platform/bytes.h"

// Field files count one byte at their end that is no part of the packed data.
enum class LzssEnd { AtLength, OneByteEarlier };

// Unpacks an LZSS file, {u32 length, packed data}. Nothing when it is cut short or unpacks to more than `capacity`.
std::optional<Bytes> lzss_decode(ByteView file, size_t capacity, LzssEnd end = LzssEnd::AtLength);

// Unpacks one gzip member without header flags and answers the length; its check sum is not looked at.
// Nothing when it is damaged or doesn't fit, and `out` may then be partly written.
std::optional<size_t> gz_unpack_member(ByteView member, std::span<uint8_t> out);

// Unpacks {u32 size, u32 extra, gzip member} and clears `extra` bytes behind it; both count in whole words there.
bool gz_unpack_record(ByteView record, std::span<uint8_t> out);
