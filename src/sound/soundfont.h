// Borrows a SoundFont device for the game: its user's banks are put aside at the start and put back at the end.
#pragma once

#include <cstdint>
#include <string>

// Answers the sound memory in bytes; 0 when the MIDI device has no SoundFont device that can be used.
uint32_t sfont_open(int midi_device_id);
bool sfont_load_bank(const std::string& path);  // in place of the game's last bank, which is gone even on failure
void sfont_close();

std::string sfman_error_text(int code);
