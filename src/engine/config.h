// The installation's settings as the game reads them: folders, graphics mode, sound and MIDI choices.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>

inline constexpr const char* KEY_PRODUCT = "Software\\Orrindale\\Velmora";
inline constexpr const char* KEY_GRAPHICS = "Software\\Orrindale\\Velmora\\1.00\\Graphics";
inline constexpr const char* KEY_SOUND = "Software\\Orrindale\\Velmora\\1.00\\Sound";
inline constexpr const char* KEY_MIDI = "Software\\Orrindale\\Velmora\\1.00\\Midi";

struct AppPaths {
    // These end in a separator.
    std::string app_path, data_path, disc_data_path, movie_path;
    // These don't.
    std::string sound_path, music_path, midi_path;
    bool sound_enabled = false;
    bool midi_enabled = false;
};
extern AppPaths app_paths;

void app_paths_init();
std::string app_minigame_dir();

enum GraphicsMode : int {
    GRAPHICS_MODE_LOW = 0,      // 320x240
    GRAPHICS_MODE_CENTRED = 1,  // 320x240 in the middle of 640x480
    GRAPHICS_MODE_HIGH = 2,     // 640x480
};
int app_graphics_mode();  // cheap enough for every frame

using DeviceId = std::array<uint8_t, 16>;  // all zero: the default device

std::optional<uint32_t> app_reg_sound_options();
std::optional<DeviceId> app_reg_sound_guid();
std::optional<int32_t> app_reg_midi_device();
std::optional<uint32_t> app_reg_midi_options();
std::optional<std::string> app_reg_midi_data();

struct Volumes {
    int music;  // 0-100
    int effects;
};
std::optional<Volumes> app_read_volumes();
void app_save_volumes(Volumes volumes);
