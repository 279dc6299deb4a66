// Reading TIM files: two words, perhaps a block of palettes, and the block of pixels.
#include "model/tim.h"

#include "engine/log.h"

namespace {

constexpr uint8_t IDENTIFIER = 0x10;
constexpr uint32_t MODE_MASK = 0x7, HAS_PALETTES = 0x8;
constexpr int BITS_OF_MODE[] = {4, 8, 16, 24};
constexpr size_t BLOCK_HEAD_SIZE = 12;
constexpr int PAGE_SIDE = 256, VIDEO_MEMORY_WORDS = 1024;

TimBlock read_block(ByteReader& in) {
    size_t length = in.u32();
    TimBlock block = {in.u16(), in.u16(), in.u16(), in.u16(), {}};
    ByteView data = in.bytes(std::max(length, BLOCK_HEAD_SIZE) - BLOCK_HEAD_SIZE);
    block.data.assign(data.begin(), data.end());
    return block;
}

int texture_page_of(const TimBlock& block, int bits_per_pixel) {
    if (bits_per_pixel == 24) return 0;
    int page_words = PAGE_SIDE * bits_per_pixel / 16;
    return int16_t(block.x) / page_words + int16_t(block.y) / PAGE_SIDE * (VIDEO_MEMORY_WORDS / page_words);
}

}  // namespace

std::unique_ptr<TimImage> tim_load(const FileOpenOptions& options, std::string_view path) {
    std::optional<Bytes> file = file_load(options, path);
    if (!file) return nullptr;

    ByteReader in(*file);
    uint8_t identifier = in.u8(), version = in.u8();
    in.skip(2);
    uint32_t flags = in.u32();
    if (!in.ok()) return nullptr;
    if (identifier != IDENTIFIER) {
        eng_log("ERROR: FILE %s IS NOT A TIM FILE \n", std::string(path).c_str());
        return nullptr;
    }
    if (version != 0) {
        eng_log("ERROR: INCORRECT TIM VERSION FOR FILE %s \n", std::string(path).c_str());
        return nullptr;
    }
    if ((flags & MODE_MASK) >= std::size(BITS_OF_MODE)) return nullptr;
    const int bits = BITS_OF_MODE[flags & MODE_MASK];

    auto tim = std::make_unique<TimImage>();
    if (flags & HAS_PALETTES) {
        tim->palettes = read_block(in);
        if (tim->palettes->data.empty()) return nullptr;
        if (bits <= 8) tim->palette_count = int(tim->palettes->data.size() / (sizeof(uint16_t) << bits));
    }
    const TimBlock& block = tim->image = read_block(in);
    if (!in.ok()) return nullptr;
    if (block.data.empty()) return tim;
    if (block.data.size() < sizeof(uint16_t) * block.width * block.height) return nullptr;

    tim->bits_per_pixel = bits;
    tim->width = block.width * 16 / bits;
    tim->height = block.height;
    tim->padded_width = int(std::bit_ceil(unsigned(tim->width)));
    tim->padded_height = int(std::bit_ceil(unsigned(tim->height)));
    tim->texture_page = texture_page_of(block, bits);
    return tim;
}

std::unique_ptr<TimImage> tim_load_file(std::string_view path) { return tim_load({}, path); }
