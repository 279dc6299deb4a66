#include "platform/audio/soundfont_manager.h"

#include <map>
#include <vector>

#include "platform/audio/midi_device.h"
#include "platform/path.h"

namespace {

constexpr uint32_t SOUND_MEMORY = 32 << 20;

struct Card {
    std::map<uint16_t, std::string> bank_files;
    uint16_t mode = 0;
};
std::map<uint16_t, Card> cards;  // by device

std::vector<const MidiDevice*> soundfont_devices() {
    std::vector<const MidiDevice*> found;
    for (const MidiDevice& device : midi_devices())
        if (device.maker == MIDI_MAKER_SOUNDFONT) found.push_back(&device);
    return found;
}

int device_count(uint16_t& count) {
    count = static_cast<uint16_t>(soundfont_devices().size());
    return SFMAN_OK;
}

int check_device(uint16_t device) { return device < soundfont_devices().size() ? SFMAN_OK : SFMAN_BAD_DEVICE; }

int check_bank(uint16_t device, uint16_t bank) { return bank < SFMAN_BANKS ? check_device(device) : SFMAN_BAD_BANK; }

int device_caps(uint16_t device, SfmanCaps& caps) {
    if (int result = check_device(device)) return result;
    caps = {.flags = SFMAN_USES_MAIN_MEMORY, .name = soundfont_devices()[device]->name};
    return SFMAN_OK;
}

int bank_in_use(uint16_t device, uint16_t& bank) {
    return cards[device].bank_files.contains(bank) ? SFMAN_OK : SFMAN_FAILED;
}

int memory(uint16_t device, uint32_t& total, uint32_t& available) {
    total = available = SOUND_MEMORY;
    return check_device(device);
}

int get_mode(uint16_t device, uint16_t& mode) {
    mode = cards[device].mode;
    return check_device(device);
}

int set_mode(uint16_t device, uint16_t mode) {
    cards[device].mode = mode;
    return check_device(device);
}

int load_bank(uint16_t device, uint16_t bank, const std::string& path) {
    if (int result = check_bank(device, bank)) return result;
    if (!path_is_file(path)) return SFMAN_FILE_NOT_FOUND;
    if (!soundfont_devices()[device]->synth->load_bank(bank, path_resolve(path))) return SFMAN_BAD_FILE;
    cards[device].bank_files[bank] = path;
    return SFMAN_OK;
}

int bank_file(uint16_t device, uint16_t bank, std::string& path) {
    if (bank_in_use(device, bank) != SFMAN_OK) return SFMAN_BAD_BANK;
    path = cards[device].bank_files[bank];
    return SFMAN_OK;
}

int clear_bank(uint16_t device, uint16_t bank) {
    if (int result = check_bank(device, bank)) return result;
    if (cards[device].bank_files.erase(bank)) soundfont_devices()[device]->synth->clear_bank(bank);
    return SFMAN_OK;
}

}  // namespace

const SoundFontManager& soundfont_manager_builtin() {
    static const SoundFontManager manager{
        .device_count = device_count,
        .device_caps = device_caps,
        .open = check_device,  // nobody else can want the device
        .close = check_device,
        .bank_in_use = bank_in_use,
        .memory = memory,
        .get_mode = get_mode,
        .set_mode = set_mode,
        .load_bank = load_bank,
        .bank_file = bank_file,
        .clear_bank = clear_bank,
    };
    return manager;
}
