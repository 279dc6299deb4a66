#include "sound/midi_banks.h"

#include <cctype>

#include "engine/log.h"
#include "sound/soundfont.h"

namespace {

constexpr uint32_t MEGABYTE = 0x100000;
constexpr uint32_t SONG_BANK_MEMORY = 2 * MEGABYTE;
constexpr int SONG_WITH_BANK = 81;

constexpr struct {
    uint32_t memory;
    const char* file;
} DEFAULT_BANKS[] = {
    {4 * MEGABYTE, "\\sf2\\vmr.sf2"},
    {2 * MEGABYTE, "\\sf2\\vmrm.sf2"},
    {MEGABYTE / 2, "\\sf2\\vmrs.sf2"},
};

std::string song_bank_file(std::string stem) {
    for (char& letter : stem) letter = static_cast<char>(std::tolower(letter));
    return stem + ".sf2";
}

bool load_logged(const std::string& path) {
    eng_log("loading soundfont %s\n", path.c_str());
    return sfont_load_bank(path);
}

}  // namespace

MidiBanks midi_banks_open(int device_id, const std::string& folder) {
    uint32_t memory = sfont_open(device_id);
    MidiBanks banks{.in_use = memory != 0, .memory = memory, .folder = folder};
    for (const auto& bank : DEFAULT_BANKS) {
        if (memory < bank.memory) continue;
        banks.default_path = folder + bank.file;
        break;
    }
    if (sfont_load_bank(banks.default_path)) {
        eng_log("total sound memory: %d MB (%d bytes)\n", memory / MEGABYTE, memory);
        eng_log("loading soundfont %s\n", banks.default_path.c_str());
    }
    return banks;
}

void midi_banks_close(MidiBanks& banks) {
    if (banks.in_use) sfont_close();
    banks = {};
}

void midi_banks_select(int song, const std::string& stem, MidiBanks& banks) {
    if (!banks.in_use || banks.memory < SONG_BANK_MEMORY) return;
    if (song == SONG_WITH_BANK) {
        if (load_logged(banks.folder + "\\sf2\\" + song_bank_file(stem)))
            banks.song_bank_loaded = true;
        else
            eng_log("could not load %s", song_bank_file(stem).c_str());
    } else if (banks.song_bank_loaded && load_logged(banks.default_path)) {
        banks.song_bank_loaded = false;
    }
}

bool midi_banks_want_variant(int song, const MidiBanks& banks) {
    return banks.song_bank_loaded && song == SONG_WITH_BANK;
}
