#include "sound/midi_setup.h"

#include <algorithm>

#include "engine/config.h"
#include "engine/lgp.h"
#include "engine/log.h"
#include "sound/errors.h"

namespace {

// The songs come arranged for four kinds of synthesizer.
struct DataSet {
    const char* setting;
    const char* archive;
    const char* title;
};
constexpr DataSet DATA_SETS[] = {
    {"GENERAL_MIDI", "\\midi.lgp", "GENERAL MIDI"},
    {"SOUNDFONT_MIDI", "\\awe.lgp", "AWE SOUNDFONT MIDI"},
    {"YAMAHA_XG", "\\xg.lgp", "YAMAHA XG MIDI"},
    {"YAMAHA_GM", "\\ygm.lgp", "YAMAHA GM"},
};
constexpr const DataSet* GENERAL_MIDI = &DATA_SETS[0];
constexpr const DataSet* YAMAHA_GM = &DATA_SETS[3];

void send_general_midi_on(int device_id) {
    constexpr uint8_t SYSTEM_ON[] = {0x7E, 0x7F, 0x09, 0x01, MIDI_SYSEX_END};
    if (MidiDevice* device = midi_device_find(device_id)) device->synth->sysex(SYSTEM_ON);
}

const DataSet* select_data_set(const MidiSetup& setup) {
    const DataSet* set = std::ranges::find(DATA_SETS, app_reg_midi_data().value_or(""), &DataSet::setting);
    if (set != GENERAL_MIDI && set != std::end(DATA_SETS)) return set;
    if (setup.device.name == "YAMAHA SXG70 Driver") return YAMAHA_GM;
    send_general_midi_on(setup.device_id);
    return GENERAL_MIDI;
}

}  // namespace

MidiSetup midi_setup_read() {
    std::optional<int32_t> setting = app_reg_midi_device();
    if (!setting) d3d_log_line("no registry entry... selecting MIDI_MAPPER\n");
    const int id = setting.value_or(MIDI_MAPPER);
    const bool volume_curve = app_reg_midi_options().value_or(0) & 1;

    const MidiDevice* found = midi_device_find(id);
    snd_mm_check(found ? MIDI_OK : MIDI_BAD_DEVICE_ID);
    MidiDevice device = found ? *found : MidiDevice{.maker = 0, .product = 0};
    eng_log("selecting device %d:%s, mid=%d, pid=%d,\n", id, device.name.c_str(), device.maker, device.product);
    return {id, device, volume_curve};
}

bool midi_setup_open_songs(const MidiSetup& setup, const std::string& folder) {
    const DataSet& set = *select_data_set(setup);
    std::string path = folder + set.archive;
    eng_log("midi data type: %s\n", set.title);
    eng_log("using midi data file: %s\n", path.c_str());
    if (lgp_open(path, LGP_MIDI)) return true;
    eng_log("Failed to load: %s\n", path.c_str());
    return false;
}
