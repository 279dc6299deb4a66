// The engine's text formats, read as a row of tokens with white space between them.
#pragma once

#include <vector>

#include "engine/file.h"

using TokenList = std::vector<std::string>;

// May change the text before it is split; a zero byte separates tokens as white space does.
using TokenPrepass = void (*)(std::span<char> text);
void token_commas_prepass(std::span<char> text);
void token_commas_equals_prepass(std::span<char> text);

// Nothing for a file that is missing or empty. The pre-pass may be null.
std::optional<TokenList> token_load(TokenPrepass prepass, const FileOpenOptions& options, std::string_view path);
std::optional<TokenList> token_load_file(TokenPrepass prepass, std::string_view path);

// Outside the list: "", 0 and 0.
std::string_view token_text(int64_t index, const TokenList& list);
int32_t token_int(int64_t index, const TokenList& list);
float token_float(int64_t index, const TokenList& list);

// The decimal number that the text begins with, or 0. Integers keep their low 32 bits.
int32_t token_parse_int(std::string_view text);
double token_parse_float(std::string_view text);

// `skip_prefix` passes over two characters, such as "0x". Letters beyond F go on counting.
int32_t token_parse_hex(bool skip_prefix, std::string_view text);

int token_count_char(char character, std::string_view text);
int token_find_char(char character, std::string_view text);  // or -1

// The bytes of "{ 0x10 0x20 }". A value that touches a brace is lost in the brace's token.
std::optional<Bytes> token_read_byte_list(TokenPrepass prepass, std::string_view path);
