// Reports of failed calls to the sound devices, with the place of the call.
#pragma once

#include <cstdint>
#include <source_location>

// Both are true for result 0. The first is for sound buffers, the second for MIDI and the decoder.
bool snd_ds_check(uint32_t result, std::source_location where = std::source_location::current());
bool snd_mm_check(uint32_t result, std::source_location where = std::source_location::current());

const char* snd_ds_error_text(uint32_t result);
const char* snd_mm_error_text(uint32_t result);
