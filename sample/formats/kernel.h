// Encoders of the files in "kernel/". The records inside "kernel.bin" are in kernel_records.h.
#pragma once

#include <array>
#include <map>
#include <string>

#include "sample/formats/bytes.h"

namespace sample {

struct KernelSection {
    int id;
    Bytes data;
};

// "kernel.bin" and "window.bin": a chain of gzip-packed sections.
Bytes encode_kernel_sections(const std::vector<KernelSection>& sections);

// Texts by index, written as for encode_text. The indexes that are left out share one empty text.
using TextBlock = std::map<int, std::string>;
using TextBlocks = std::array<TextBlock, 18>;

Bytes encode_text_block(const TextBlock& texts);
Bytes encode_kernel_texts(const TextBlocks& blocks);  // "kernel2.bin"

}  // namespace sample
