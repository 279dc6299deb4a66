// Reports of failed calls to the sound devices, with the place of the call.
#pragma once

#include <cstdint>
#include <source_location>

constexpr uint32_t SND_DS_NO_DRIVER = 0x88780078;
constexpr uint32_t SND_DS_INVALID_PARAMETER = 0x80070057;
constexpr uint32_t SND_MM_NOT_POSSIBLE = 512;

// Both are true for result 0. The first is for sound buffers, the second for MIDI and the decoder.
bool snd_ds_check(uint32_t result, std::source_location where = std::source_location::current());
bool snd_mm_check(uint32_t result, std::source_location where = std::source_location::current());

const char* snd_ds_error_text(uint32_t result);
const char* snd_mm_error_text(uint32_t result);
