// .TEX files: a header of 236 bytes, the palette, the pixels, and a colour-key flag for each palette row.

#include <algorithm>
#include <array>
#include <bit>
#include <cstring>
#include <string>

#include "engine/log.h"
#include "graphics/texture.h"

namespace {

// A file with another version is refused without a log line, unlike a damaged one.
constexpr int32_t TEX_VERSION = 1;

using ChannelWords = std::array<uint32_t, 4>;  // red, green, blue, alpha

// Words called unused are written as 0 and ignored on reading.
struct TexHeader {
    int32_t version;
    uint32_t skip_range_search, color_key, semi_transparent;
    int32_t texture_page;
    int32_t min_color_bits, max_color_bits, min_alpha_bits, max_alpha_bits, min_bits_per_pixel, max_bits_per_pixel;
    uint32_t palette_flags;
    int32_t palette_count, entries_per_palette, source_depth;

    int32_t width, height, pitch;
    uint32_t unused_72;
    uint32_t paletted;
    int32_t palette_bits;
    uint32_t indexed_to_8;
    int32_t palette_entry_count, palette_row_length;
    uint32_t unused_96;
    int32_t bits_per_pixel, bytes_per_pixel;
    ChannelWords bit_counts, masks, shifts, reduce_shifts, maxima;  // only the masks are believed

    uint32_t key_flags_present, unused_192;
    int32_t blend_alpha;
    BlendMode blend_mode;
    // The padding bytes fill offsets 205 to 207, so that palette_index starts on the four-byte
    // boundary at 208.
    uint8_t keep_black, padding[3];
    int32_t palette_index;
    uint32_t unused_212, unused_216;
    int32_t palette_x, palette_y, image_x, image_y;
};
// The header goes to and from the file as raw memory, so the order and width of the members are
// the format itself. The assertion notices a changed size, but not two members that swap places.
static_assert(sizeof(TexHeader) == 236);

// The plain numbers, which are the same in the header and in the set.
void for_each_number(auto& header, auto& set, auto visit) {
    visit(header.skip_range_search, set.skip_range_search);
    visit(header.color_key, set.color_key);
    visit(header.semi_transparent, set.semi_transparent);
    visit(header.texture_page, set.texture_page);
    visit(header.min_color_bits, set.min_color_bits);
    visit(header.max_color_bits, set.max_color_bits);
    visit(header.min_alpha_bits, set.min_alpha_bits);
    visit(header.max_alpha_bits, set.max_alpha_bits);
    visit(header.min_bits_per_pixel, set.min_bits_per_pixel);
    visit(header.max_bits_per_pixel, set.max_bits_per_pixel);
    visit(header.palette_flags, set.palette_flags);
    visit(header.palette_count, set.palette_count);
    visit(header.entries_per_palette, set.entries_per_palette);
    visit(header.source_depth, set.source_depth);
    visit(header.width, set.format.width);
    visit(header.height, set.format.height);
    visit(header.pitch, set.format.pitch);
    visit(header.paletted, set.format.paletted);
    visit(header.palette_bits, set.format.palette_bits);
    visit(header.indexed_to_8, set.format.indexed_to_8);
    visit(header.palette_row_length, set.format.palette_row_length);
    visit(header.bits_per_pixel, set.format.bits_per_pixel);
    visit(header.bytes_per_pixel, set.format.bytes_per_pixel);
    visit(header.blend_alpha, set.blend_alpha);
    visit(header.blend_mode, set.blend_mode);
    visit(header.keep_black, set.keep_black);
    visit(header.palette_index, set.palette_index);
    visit(header.palette_x, set.palette_x);
    visit(header.palette_y, set.palette_y);
    visit(header.image_x, set.image_x);
    visit(header.image_y, set.image_y);
}

bool in_range(int32_t value, int32_t low, int32_t high) { return value >= low && value <= high; }

bool masks_sound(const TexHeader& header) {
    auto sound = [&](uint32_t mask) {
        // Zero is answered first because the sum below would come to 64 for it.
        if (mask == 0) return true;
        // Leading zeros, ones and trailing zeros fill all 32 bits only if the ones have no gap:
        // 0x07E0 gives 21 + 6 + 5 = 32, while binary 101 gives 29 + 2 + 0 = 31.
        bool unbroken = std::countl_zero(mask) + std::popcount(mask) + std::countr_zero(mask) == 32;
        // The mask must also fit into the pixel's bytes. For four bytes the shift is 32, which a
        // 32-bit value doesn't allow, hence the wider type.
        return unbroken && uint64_t{mask} >> 8 * header.bytes_per_pixel == 0;
    };
    // Alpha alone may be missing.
    return std::ranges::all_of(header.masks, sound) && header.masks[0] && header.masks[1] && header.masks[2];
}

// What is wrong with the header, or null.
const char* header_fault(const TexHeader& header) {
    // read_blocks multiplies these numbers into a byte count, so zero and negative sides have to
    // be gone by then.
    if (!in_range(header.width, 1, TEXTURE_MAX_SIDE) || !in_range(header.height, 1, TEXTURE_MAX_SIDE))
        return "IMPOSSIBLE SIZE";
    // A paletted pixel is exactly one byte, the index.
    if (!in_range(header.bytes_per_pixel, 1, header.paletted ? 1 : 4) || !in_range(header.bits_per_pixel, 0, 32)) {
        return "IMPOSSIBLE PIXEL SIZE";
    }
    if (header.palette_count < 0) return "IMPOSSIBLE PALETTE";
    if (!header.paletted) return masks_sound(header) ? nullptr : "IMPOSSIBLE COLOUR MASKS";

    // A row may be longer than a short palette, but not than both it and the reach of an index. The same
    // bound holds for the rows: a texture cut from an image counts all of its palettes, even if it keeps only one.
    int32_t longest_row = std::max(header.palette_entry_count, 256);
    // With 16 palette entries a row may still claim 256; with 1024 entries it may claim 1024. A
    // row length of 0 passes, since d3d_texset_convert_pixels replaces it with
    // entries_per_palette.
    bool palette_sound = header.palette_entry_count >= 1 && in_range(header.entries_per_palette, 1, longest_row) &&
                         in_range(header.palette_row_length, 0, longest_row) && header.palette_count <= longest_row;
    return palette_sound ? nullptr : "IMPOSSIBLE PALETTE";
}

// Answers what is wrong with the file, or null.
const char* read_blocks(const TexHeader& header, ByteReader& in, TextureSet& set) {
    // Everything below takes its sizes from the header, so nothing may be read or allocated before
    // this check.
    if (const char* fault = header_fault(header)) return fault;
    const ChannelWords& masks = header.masks;
    d3d_pixel_format_from_masks(header.bits_per_pixel, masks[0], masks[1], masks[2], masks[3], set.format);
    // This runs after the masks have been turned into a format, so the header's own numbers win
    // wherever both set the same member.
    for_each_number(header, set, [](auto word, auto& member) { member = word; });

    if (header.paletted) {
        // Asked before the resize, so that an entry count beyond the end of the file doesn't take
        // memory first.
        if (!in.has(header.palette_entry_count, 4)) return "CUT SHORT";
        set.format.palette.resize(header.palette_entry_count);
        for (uint32_t& colour : set.format.palette) colour = in.u32();
    }
    // The cast on the first factor makes the whole product a size_t: 256 by 256 pixels of 2 bytes
    // are 131072 bytes.
    ByteView pixels = in.bytes(static_cast<size_t>(header.width) * header.height * header.bytes_per_pixel);
    ByteView key_flags = in.bytes(header.key_flags_present ? header.palette_count : 0);
    set.pixels.assign(pixels.begin(), pixels.end());
    set.palette_key_flags.assign(key_flags.begin(), key_flags.end());
    // The two block reads above are not tested singly; the reader's state answers for both.
    return in.ok() ? nullptr : "CUT SHORT";
}

TexHeader header_of(const TextureSet& set) {
    // Naming only the version sets all other members to zero, which is what the unused words and
    // the padding rely on.
    TexHeader header{.version = TEX_VERSION};
    for_each_number(header, set, [](auto& word, auto member) { word = member; });
    header.palette_entry_count = static_cast<int32_t>(set.format.palette.size());
    header.key_flags_present = !set.palette_key_flags.empty();
    const PixelChannel channels[] = {set.format.red, set.format.green, set.format.blue, set.format.alpha};
    for (int i = 0; i < 4; i++) {
        header.bit_counts[i] = channels[i].bits;
        header.masks[i] = channels[i].mask;
        header.shifts[i] = channels[i].shift;
        header.reduce_shifts[i] = channels[i].reduce_shift;
        header.maxima[i] = channels[i].max;
    }
    return header;
}

// The blocks must follow each other just as read_blocks takes them: header, palette, pixels, key
// flags. The pixels are copied without a look at how many there are, so d3d_texset_has_pixels must
// hold for the set.
Bytes file_image(const TextureSet& set) {
    Bytes image;
    auto append = [&](const void* data, size_t size) {
        image.insert(image.end(), static_cast<const uint8_t*>(data), static_cast<const uint8_t*>(data) + size);
    };
    TexHeader header = header_of(set);
    append(&header, sizeof header);
    if (set.format.paletted) append(set.format.palette.data(), set.format.palette.size() * 4);
    append(set.pixels.data(), d3d_texset_pixel_bytes(set));
    if (header.key_flags_present) {
        Bytes key_flags = set.palette_key_flags;
        // The reader expects one flag for each palette row, so a shorter list is filled up with
        // zeros and a longer one is cut: three flags with a palette_count of 4 gain a fourth that
        // is 0.
        key_flags.resize(set.palette_count);
        append(key_flags.data(), key_flags.size());
    }
    return image;
}

}  // namespace

std::shared_ptr<TextureSet> d3d_texset_read(const FileOpenOptions& options, std::string_view path) {
    std::optional<Bytes> file = file_load(options, path);
    if (!file) return nullptr;

    auto set = d3d_texset_alloc();
    // This stands if the file is too short even for the header, in which case nothing is parsed.
    const char* fault = "CUT SHORT";
    if (file->size() >= sizeof(TexHeader)) {
        TexHeader header;
        // Copied out instead of cast in place, as the loaded bytes need not be aligned for the
        // header's words.
        std::memcpy(&header, file->data(), sizeof header);
        if (header.version != TEX_VERSION) return nullptr;
        ByteReader in(*file, sizeof header);
        fault = read_blocks(header, in, *set);
    }
    if (!fault) return set;
    eng_log("ERROR: TEXTURE DATA FILE %s IS DAMAGED: %s\n", std::string(path).c_str(), fault);
    return nullptr;
}

bool d3d_texset_save(std::string_view path, const TextureSet& set) {
    bool lacks_palette = set.format.paletted && set.format.palette.empty();
    // The order counts: the image is only built once palette and pixels are known to be there, and
    // all three failures end in the same log line.
    if (!lacks_palette && d3d_texset_has_pixels(set) && file_save(path, file_image(set))) return true;
    eng_log("ERROR: COULD NOT SAVE TEXTURE DATA TO FILE %s%s\n", std::string(path).c_str(),
            lacks_palette ? " NO PALETTE." : "");
    return false;
}
