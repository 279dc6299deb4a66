// Which SoundFont bank the MIDI player needs: one to suit the card's memory, and another for one song.
#pragma once

#include <cstdint>
#include <string>

struct MidiBanks {
    bool in_use = false;
    uint32_t memory = 0;  // bytes
    std::string folder;
    std::string default_path;
    bool song_bank_loaded = false;
};

MidiBanks midi_banks_open(int device_id, const std::string& folder);
void midi_banks_close(MidiBanks& banks);

// Before a song starts. One song has a bank of its own, with its file's stem, and a variant, which is played while that
// bank is loaded.
void midi_banks_select(int song, const std::string& stem, MidiBanks& banks);
bool midi_banks_want_variant(int song, const MidiBanks& banks);
