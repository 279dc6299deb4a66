#include "engine/token.h"

#include <cstdlib>

#include "engine/log.h"

namespace {

constexpr std::string_view SEPARATORS{" \t\n\v\f\r\0", 7};

bool is_digit(char character) { return character >= '0' && character <= '9'; }

std::string_view without_leading_space(std::string_view text) {
    return text.substr(std::min(text.find_first_not_of(SEPARATORS), text.size()));
}

TokenList split(std::string_view text) {
    TokenList tokens;
    while (!(text = without_leading_space(text)).empty()) {
        tokens.emplace_back(text.substr(0, text.find_first_of(SEPARATORS)));
        text.remove_prefix(tokens.back().size());
    }
    return tokens;
}

}  // namespace

void token_commas_prepass(std::span<char> text) { std::ranges::replace(text, ',', '\0'); }

void token_commas_equals_prepass(std::span<char> text) {
    token_commas_prepass(text);
    std::ranges::replace(text, '=', '\0');
}

std::optional<TokenList> token_load(TokenPrepass prepass, const FileOpenOptions& options, std::string_view path) {
    std::optional<Bytes> bytes = file_load(options, path);
    if (!bytes) return std::nullopt;
    std::string text(bytes->begin(), bytes->end());
    if (prepass) prepass(text);
    return split(text);
}

std::optional<TokenList> token_load_file(TokenPrepass prepass, std::string_view path) {
    return token_load(prepass, {}, path);
}

std::string_view token_text(int64_t index, const TokenList& list) {
    return index >= 0 && index < std::ssize(list) ? std::string_view(list[index]) : "";
}

int32_t token_int(int64_t index, const TokenList& list) { return token_parse_int(token_text(index, list)); }

float token_float(int64_t index, const TokenList& list) { return token_parse_float(token_text(index, list)); }

int32_t token_parse_int(std::string_view text) {
    text = without_leading_space(text);
    bool negative = text.starts_with('-');
    if (negative || text.starts_with('+')) text.remove_prefix(1);
    uint32_t value = 0;
    for (size_t i = 0; i < text.size() && is_digit(text[i]); i++) value = value * 10 + (text[i] - '0');
    return negative ? -value : value;
}

double token_parse_float(std::string_view text) {
    // Only the decimal part, or a name such as "info" would be read as infinity.
    text = without_leading_space(text);
    std::string decimal(text.substr(0, text.find_first_not_of("0123456789+-.eE")));
    return std::strtod(decimal.c_str(), nullptr);
}

int32_t token_parse_hex(bool skip_prefix, std::string_view text) {
    if (skip_prefix) text.remove_prefix(std::min<size_t>(2, text.size()));
    uint32_t value = 0;
    for (char character : text) {
        char first_letter = character >= 'a' && character <= 'z' ? 'a' : 'A';
        value = value * 16 + (is_digit(character) ? character - '0' : character - first_letter + 10);
    }
    return value;
}

int token_count_char(char character, std::string_view text) { return std::ranges::count(text, character); }

int token_find_char(char character, std::string_view text) {
    size_t place = text.find(character);
    return place == text.npos ? -1 : static_cast<int>(place);
}

std::optional<Bytes> token_read_byte_list(TokenPrepass prepass, std::string_view path) {
    std::optional<TokenList> tokens = token_load_file(prepass, path);
    if (!tokens) return std::nullopt;
    std::optional<Bytes> bytes;  // once the list is open
    for (const std::string& token : *tokens) {
        if (!bytes) {
            if (token[0] == '{') bytes.emplace();
        } else if (token[0] == '}') {
            return bytes;
        } else if (token[0] != ',') {
            bytes->push_back(token_parse_hex(true, token));
        }
    }
    eng_log("ERROR: NO CLOSED BYTE LIST IN FILE %s \n", std::string(path).c_str());
    return std::nullopt;
}
