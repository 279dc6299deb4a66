#include "sound/soundfont.h"

#include <algorithm>
#include <map>
#include <optional>
#include <vector>

#include "engine/log.h"
#include "platform/audio/midi_device.h"
#include "platform/audio/soundfont_manager.h"

namespace {

constexpr uint16_t GAME_BANK = 1;

struct SoundFontBankRecord {
    uint16_t bank = 0;
    std::string file;
};

struct Binding {
    const SoundFontManager* manager = nullptr;
    uint16_t device = 0;
    bool device_open = false;
    uint16_t saved_mode = 0;
    std::vector<SoundFontBankRecord> saved_banks;
} sfman;

void log_result(int result) { eng_log("%s\n", sfman_error_text(result).c_str()); }

bool sfman_bind() {
    sfman = {.manager = soundfont_manager};
    return sfman.manager;
}

void sfman_unbind() { sfman = {}; }

uint16_t sfman_device_count() {
    uint16_t count = 0;
    sfman.manager->device_count(count);
    return count;
}

bool sfman_device_open(uint16_t device) { return sfman.manager->open(device) == SFMAN_OK; }
void sfman_device_close(uint16_t device) { sfman.manager->close(device); }

uint32_t sfman_memory(uint16_t device) {
    uint32_t total = 0, available = 0;
    sfman.manager->memory(device, total, available);
    return total;
}

std::optional<int> sfman_device_midi_id(uint16_t device) {
    SfmanCaps caps;
    if (sfman.manager->device_caps(device, caps) != SFMAN_OK) return {};
    auto found = std::ranges::find(midi_devices(), caps.name, &MidiDevice::name);
    if (found == midi_devices().end()) return {};
    return static_cast<int>(found - midi_devices().begin());
}

int sfman_device_score(uint16_t device) {
    SfmanCaps caps;
    sfman.manager->device_caps(device, caps);
    if (caps.flags & SFMAN_TAKES_NO_BANKS) return 0;
    if (caps.flags & SFMAN_USES_MAIN_MEMORY) return 128;
    if (!sfman_device_open(device)) return 0;
    int half_megabytes = static_cast<int>(sfman_memory(device) / 0x80000 % 256);
    sfman_device_close(device);
    return half_megabytes == 0 ? 0 : 64 + half_megabytes;
}

std::optional<uint16_t> sfman_choose_device() {
    std::vector<int> scores(sfman_device_count());
    for (size_t device = 0; device < scores.size(); device++)
        scores[device] = sfman_device_score(static_cast<uint16_t>(device));

    for (size_t round = 0; round < scores.size(); round++) {
        auto best = static_cast<uint16_t>(std::ranges::max_element(scores) - scores.begin());
        if (sfman_device_open(best)) {
            sfman_device_close(best);
            return best;
        }
        scores[best] = 0;
    }
    return {};
}

std::optional<uint16_t> sfman_device_of(int midi_device_id) {
    if (midi_device_id == MIDI_MAPPER) return sfman_choose_device();
    std::optional<uint16_t> found;
    for (uint16_t device = 0, count = sfman_device_count(); device < count; device++)
        if (sfman_device_midi_id(device) == midi_device_id) found = device;
    return found;
}

std::string sfman_bank_file_name(uint16_t bank) {
    std::string file;
    log_result(sfman.manager->bank_file(sfman.device, bank, file));
    return file;
}

void sfman_save_banks() {
    for (uint16_t bank = 1; bank < SFMAN_BANKS; bank++) {
        uint16_t answer = bank;
        if (sfman.manager->bank_in_use(sfman.device, answer) != SFMAN_FAILED && answer == bank)
            sfman.saved_banks.push_back({bank, sfman_bank_file_name(bank)});
    }
}

int sfman_load_bank_file(uint16_t bank, const std::string& file) {
    return sfman.manager->load_bank(sfman.device, bank, file);
}

void sfman_restore_banks() {
    for (const SoundFontBankRecord& saved : sfman.saved_banks)
        if (sfman_load_bank_file(saved.bank, saved.file) != SFMAN_OK) return;
}

void sfman_clear_banks() {
    for (uint16_t bank = 0; bank < SFMAN_BANKS; bank++)
        if (sfman.manager->clear_bank(sfman.device, bank) != SFMAN_OK) return;
}

void sfman_mode_save() { sfman.manager->get_mode(sfman.device, sfman.saved_mode); }
void sfman_mode_restore() { sfman.manager->set_mode(sfman.device, sfman.saved_mode); }

// Each hundred is a class, whose first text stands for its codes that have none.
const std::map<int, const char*> ERROR_TEXTS = {
    {100, "Unknown Invalid Error"},
    {101, "Unknown"},
    {102, "Invalid User ID"},
    {103, "Unknown"},
    {104, "Unknown"},
    {105, "Invalid Synthesizer Emulation Index"},
    {106, "Invalid Bank Index"},
    {107, "File not found"},
    {108, "Bad file format"},
    {109, "Invalid preset index"},
    {110, "Invalid message"},
    {111, "Access denied"},
    {112, "Invalid version"},
    {113, "Invalid SoundFont device"},
    {114, "Feature not supported by SoundFont device"},
    {115, "Wrong sound ROM"},
    {116, "Synthesizer does not support static memory"},
    {200, "Unknown Contention Error"},
    {201, "Manager DLL is busy"},
    {202, "MIDI Output Driver is busy"},
    {203, "Insufficient resources"},
    {204, "Insufficient system memory"},
    {205, "Insufficient sound memory"},
    {400, "Unknown"},
    {401, "Error loading the SoundFont Master Manager"},
    {402, "Error receiving the SF Master Manager entry point"},
    {403, "No SoundFont Compatible Device with the given index."},
    {404, "This version of the SFMan API is not supported."},
};

std::string sfman_error_unknown(int code) {
    auto first = ERROR_TEXTS.find(code / 100 * 100);
    const char* text = first != ERROR_TEXTS.end() ? first->second : "Unknown Misc Error";
    return eng_format("%s (%u)", text, static_cast<unsigned>(code));
}

}  // namespace

uint32_t sfont_open(int midi_device_id) {
    sfont_close();
    if (!sfman_bind()) return 0;
    std::optional<uint16_t> device = sfman_device_of(midi_device_id);
    if (!device || !sfman_device_open(*device)) {
        sfman_unbind();
        return 0;
    }
    sfman.device = *device;
    sfman.device_open = true;
    sfman_save_banks();
    sfman_mode_save();
    sfman_clear_banks();

    uint32_t memory = sfman_memory(*device);
    if (memory == 0) sfont_close();  // the caller won't, and the user's banks would be lost
    return memory;
}

bool sfont_load_bank(const std::string& path) {
    if (!sfman.device_open || path.empty()) return false;
    sfman_clear_banks();
    int result = sfman_load_bank_file(GAME_BANK, path);
    if (result != SFMAN_OK) log_result(result);
    return result == SFMAN_OK;
}

void sfont_close() {
    if (!sfman.device_open) return;
    sfman_clear_banks();
    sfman_mode_restore();
    sfman_restore_banks();
    sfman_device_close(sfman.device);
    sfman_unbind();
}

std::string sfman_error_text(int code) {
    if (code / 100 == 0) return "Success";
    auto known = ERROR_TEXTS.find(code);
    return known != ERROR_TEXTS.end() ? known->second : sfman_error_unknown(code);
}
