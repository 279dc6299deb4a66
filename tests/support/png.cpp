#include "tests/support/png.h"

#include <zlib.h>

#include "tests/support/files.h"

namespace {

void write_big_endian(sample::Writer& out, uint32_t value) {
    for (int shift : {24, 16, 8, 0}) out.u8(value >> shift & 0xFF);
}

void write_chunk(sample::Writer& out, std::string_view kind, const sample::Bytes& data) {
    sample::Writer body;
    body.text(kind).append(data);
    write_big_endian(out, data.size());
    out.append(body.bytes);
    write_big_endian(out, crc32(0, body.bytes.data(), body.size()));
}

}  // namespace

std::filesystem::path save_picture(std::string_view name, int width, int height, std::span<const uint16_t> pixels) {
    sample::Bytes rows(height * (1 + 3 * width));
    uint8_t* next = rows.data();
    for (int y = 0; y < height; y++) {
        *next++ = 0;  // no filter
        for (uint16_t pixel : pixels.subspan(y * width, width)) {
            *next++ = (pixel >> 11) * 255 / 31;
            *next++ = (pixel >> 5 & 63) * 255 / 63;
            *next++ = (pixel & 31) * 255 / 31;
        }
    }
    uLongf packed_size = compressBound(rows.size());
    sample::Bytes packed(packed_size);
    compress2(packed.data(), &packed_size, rows.data(), rows.size(), Z_BEST_SPEED);
    packed.resize(packed_size);

    sample::Writer header;
    write_big_endian(header, width);
    write_big_endian(header, height);
    header.u8(8).u8(2).fill(3);  // eight bits each of red, green and blue

    sample::Writer out;
    out.text("\x89PNG\r\n\x1A\n");
    write_chunk(out, "IHDR", header.bytes);
    write_chunk(out, "IDAT", packed);
    write_chunk(out, "IEND", {});

    auto path = build_path("pictures") / (std::string(name) + ".png");
    write_file(path, out.bytes);
    return path;
}
