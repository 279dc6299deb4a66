#include "sample/formats/kernel.h"

#include <stdexcept>

#include "sample/formats/gzip.h"
#include "sample/formats/lzss.h"
#include "sample/formats/text.h"

namespace sample {
namespace {

constexpr int TEXTS_IN_BLOCK = 256;
constexpr size_t MAX_TEXT_BYTES = 27648;

}  // namespace

Bytes encode_kernel_sections(const std::vector<KernelSection>& sections) {
    Writer out;
    for (const KernelSection& section : sections) {
        Bytes member = encode_gzip(section.data);
        out.u16(member.size()).u16(section.data.size()).u16(section.id).append(member);
    }
    return out.u16(0).bytes;
}

Bytes encode_text_block(const TextBlock& texts) {
    Writer out;
    for (int index = 0; index < TEXTS_IN_BLOCK; index++) out.u16(2 * TEXTS_IN_BLOCK);
    out.append(encode_text(""));
    for (const auto& [index, text] : texts) {
        if (index < 0 || index >= TEXTS_IN_BLOCK) throw std::invalid_argument("no such text index: " + text);
        put_u16(out.bytes, 2 * index, out.size());
        out.append(encode_text(text));
    }
    return out.bytes;
}

Bytes encode_kernel_texts(const TextBlocks& blocks) {
    Writer out;
    for (const TextBlock& texts : blocks) {
        Bytes block = encode_text_block(texts);
        out.u32(block.size()).append(block);
    }
    if (out.size() > MAX_TEXT_BYTES) throw std::length_error("the kernel's texts are too long");
    return encode_lzss(out.bytes);
}

}  // namespace sample
