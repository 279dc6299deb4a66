// The manager through which banks get into a SoundFont device: a table of entries that answer 0 or a result code.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

constexpr int SFMAN_BANKS = 128;

enum SfmanResult : int {
    SFMAN_FAILED = -1,
    SFMAN_OK = 0,
    SFMAN_BAD_BANK = 106,
    SFMAN_FILE_NOT_FOUND = 107,
    SFMAN_BAD_FILE = 108,
    SFMAN_BAD_DEVICE = 113,
};

enum SfmanFlags : uint32_t { SFMAN_TAKES_NO_BANKS = 1u << 30, SFMAN_USES_MAIN_MEMORY = 1u << 31 };

struct SfmanCaps {
    uint32_t flags = 0;
    std::string name;  // that of its MIDI device
};

struct SoundFontManager {
    std::function<int(uint16_t& count)> device_count;
    std::function<int(uint16_t device, SfmanCaps& caps)> device_caps;
    std::function<int(uint16_t device)> open;
    std::function<int(uint16_t device)> close;
    std::function<int(uint16_t device, uint16_t& bank)> bank_in_use;  // leaves the number of a bank in use as it is
    std::function<int(uint16_t device, uint32_t& total, uint32_t& available)> memory;
    std::function<int(uint16_t device, uint16_t& mode)> get_mode;
    std::function<int(uint16_t device, uint16_t mode)> set_mode;
    std::function<int(uint16_t device, uint16_t bank, const std::string& path)> load_bank;
    std::function<int(uint16_t device, uint16_t bank, std::string& path)> bank_file;
    std::function<int(uint16_t device, uint16_t bank)> clear_bank;
};

// The manager of the MIDI devices whose maker is MIDI_MAKER_SOUNDFONT.
const SoundFontManager& soundfont_manager_builtin();

// The manager that is installed. Tests put their own here, or none.
inline const SoundFontManager* soundfont_manager = &soundfont_manager_builtin();
