// What the loaders of this folder share.
#pragma once

#include <functional>
#include <optional>

#include "engine/token.h"

// Without a folder nothing changes, not even at the end of the scope.
std::optional<FolderScope> folder_enter(const FileOpenOptions& options, std::string_view folder);

// The keywords of hierarchies and text animations.
enum class HrcKeyword {
    None,
    HeaderBlock,
    Script,
    Skeleton,
    Frames,
    Channels,
    RotationOrder,
    RotateResolution,
    Bones,
    RootCoordinate,
    TX,
    TY,
    TZ,
    RX,
    RY,
    RZ,
};
HrcKeyword plyp_keyword_index(std::string_view token);

// Takes tokens one after the other. Past the end it gives "" and 0.
struct TokenReader {
    const TokenList& tokens;
    int64_t position = 0;

    // Whether `count` records of `size` tokens are still there. Ask before a count from a file sizes anything.
    bool has(int64_t count, int size = 1) const { return count * size <= std::ssize(tokens) - position; }
    std::string_view peek() const { return token_text(position, tokens); }
    std::string_view text() { return token_text(position++, tokens); }
    int32_t integer() { return token_int(position++, tokens); }
    float number() { return token_float(position++, tokens); }
};

// Finds the header block and reads up to its end. False when there is none.
bool hrc_header_read(TokenReader& in, const std::function<void(HrcKeyword, std::string_view value)>& item);
