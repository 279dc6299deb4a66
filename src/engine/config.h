// The installation's settings as the game reads them: folders, graphics mode, sound and MIDI choices.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "engine/context.h"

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

// False when the configuration program has to run first.
bool app_settings_present();

enum GraphicsMode : int {
    GRAPHICS_MODE_LOW = 0,      // 320x240
    GRAPHICS_MODE_CENTRED = 1,  // 320x240 in the middle of 640x480
    GRAPHICS_MODE_HIGH = 2,     // 640x480
};
int app_graphics_mode();  // cheap enough for every frame

// The part of the display that the graphics mode uses.
struct PictureArea {
    int x = 0, y = 0, width = 0, height = 0;
    bool operator==(const PictureArea&) const = default;
};
PictureArea app_picture_area();

using DeviceId = std::array<uint8_t, 16>;  // all zero: the default device

inline constexpr std::array DRIVER_OF_SETTING = {DriverType::Software, DriverType::Direct3D, DriverType::OpenGL,
                                                 DriverType::Library};

struct GraphicsSettings {
    DeviceId dd_guid{};
    DriverType driver = DriverType::Software;
    std::string driver_path;
    int mode = GRAPHICS_MODE_HIGH;
    uint32_t options = 0;
};
std::optional<GraphicsSettings> app_read_graphics_settings();  // nothing unless all values are there
bool app_apply_graphics_settings(EngineContext& ctx);          // false: the context keeps its defaults

// The log is on when the setting KVT_DEBUG repeats the setting DebugWord.
bool app_read_debug_switch();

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
