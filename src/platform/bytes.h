// The one bounds-checked reader through which bytes from files are parsed. Everything is little-endian.
#pragma once

#include <algorithm>
#include <bit>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

static_assert(std::endian::native == std::endian::little, "records that mirror files assume a little-endian host");

using Bytes = std::vector<uint8_t>;
using ByteView = std::span<const uint8_t>;

// A read past the end gives zeros and spoils the reader for good, so a parser reads a whole record and asks ok() once.
class ByteReader {
public:
    ByteReader() = default;
    explicit ByteReader(ByteView data, size_t position = 0) : data_(data) { seek(position); }

    bool ok() const { return ok_; }
    size_t position() const { return position_; }
    size_t remaining() const { return data_.size() - position_; }

    // Whether `count` records of `size` bytes are still there. Ask before a count from a file sizes anything.
    bool has(uint64_t count, size_t size = 1) const { return size == 0 || count <= remaining() / size; }

    void seek(size_t position) {
        if (position > data_.size()) return fail();
        if (ok_) position_ = position;
    }
    void skip(size_t count) { bytes(count); }
    void fail() {
        ok_ = false;
        position_ = data_.size();
    }

    // Empty when fewer are left.
    ByteView bytes(size_t count) {
        if (!has(count)) {
            fail();
            return {};
        }
        position_ += count;
        return data_.subspan(position_ - count, count);
    }

    // A field of `width` bytes, up to its first NUL.
    std::string text(size_t width) {
        ByteView field = bytes(width);
        return {field.begin(), std::find(field.begin(), field.end(), 0)};
    }

    uint8_t u8() { return static_cast<uint8_t>(number(1)); }
    uint16_t u16() { return static_cast<uint16_t>(number(2)); }
    uint32_t u32() { return number(4); }
    int8_t s8() { return static_cast<int8_t>(u8()); }
    int16_t s16() { return static_cast<int16_t>(u16()); }
    int32_t s32() { return static_cast<int32_t>(u32()); }
    float f32() { return std::bit_cast<float>(u32()); }

private:
    uint32_t number(size_t width) {
        uint32_t value = 0;
        int shift = 0;
        for (uint8_t byte : bytes(width)) {
            value |= uint32_t{byte} << shift;
            shift += 8;
        }
        return value;
    }

    ByteView data_;
    size_t position_ = 0;
    bool ok_ = true;
};
