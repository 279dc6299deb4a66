// vmrconfig: gives every setting that is missing, empty or -1 its default, and leaves the usable ones alone.
// The game runs it when its settings are incomplete.
#include <cstdio>
#include <cstdlib>

#include "engine/config.h"
#include "platform/settings.h"
#include "platform/window.h"

namespace {

constexpr uint32_t NOT_CONFIGURED = 0xFFFFFFFF;
constexpr uint32_t DRIVER_DIRECT3D = 1, FULL_VOLUME = 100;

bool fill_number(const char* key, const char* name, uint32_t number) {
    return settings_number(key, name).value_or(NOT_CONFIGURED) != NOT_CONFIGURED ||
           settings_set_number(key, name, number);
}

bool fill_text(const char* key, const char* name, const char* text) {
    return !settings_text(key, name).value_or("").empty() || settings_set_text(key, name, text);
}

bool fill_device(const char* key, const char* name) {
    return !settings_bytes(key, name).value_or(Bytes{}).empty() || settings_set_bytes(key, name, DeviceId{});
}

bool fill_settings() {
    return fill_text(KEY_PRODUCT, "DebugWord", "QUILTRAVENDUSKY") &&  //
           fill_device(KEY_GRAPHICS, "DD_GUID") &&                    //
           fill_number(KEY_GRAPHICS, "Driver", DRIVER_DIRECT3D) &&    //
           fill_number(KEY_GRAPHICS, "Mode", GRAPHICS_MODE_HIGH) &&   //
           fill_number(KEY_GRAPHICS, "Options", 0) &&                 //
           fill_device(KEY_SOUND, "Sound_GUID") &&                    //
           fill_number(KEY_SOUND, "Options", 0) &&                    //
           fill_number(KEY_SOUND, "SFXVolume", FULL_VOLUME) &&        //
           fill_number(KEY_MIDI, "MIDI_DeviceID", 0) &&               //
           fill_text(KEY_MIDI, "MIDI_data", "GENERAL_MIDI") &&        //
           fill_number(KEY_MIDI, "Options", 0) &&                     //
           fill_number(KEY_MIDI, "MusicVolume", FULL_VOLUME) &&       //
           fill_text(KEY_WINDOW, "Display", "window");
}

}  // namespace

int main() {
    if (fill_settings()) return EXIT_SUCCESS;
    std::fprintf(stderr, "vmrconfig: can't write %s\n", settings_path().c_str());
    return EXIT_FAILURE;
}
