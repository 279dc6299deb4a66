#include "engine/config.h"

#include <algorithm>

#include "engine/context.h"
#include "engine/file.h"
#include "engine/log.h"
#include "platform/path.h"
#include "platform/settings.h"

AppPaths app_paths;

namespace {

enum : uint32_t { OPTION_SYSTEM_MEMORY = 1, OPTION_TEXTURE_CACHE = 2, OPTION_HALF_TEXEL = 0x10 };

bool switch_is_on(const char* name) { return settings_text(KEY_PRODUCT, name).value_or("ON") == "ON"; }

// Who writes the settings by hand may forget the last separator.
std::string folder_setting(const char* name, const char* otherwise) {
    std::string folder = settings_text(KEY_PRODUCT, name).value_or(otherwise);
    if (!folder.empty() && !path_is_separator(folder.back())) folder += '/';
    return folder;
}

std::optional<DeviceId> read_device_id(const char* key, const char* name) {
    std::optional<Bytes> bytes = settings_bytes(key, name);
    DeviceId id{};
    if (!bytes || bytes->empty() || bytes->size() > id.size()) return std::nullopt;
    std::ranges::copy(*bytes, id.begin());
    return id;
}

std::optional<int> read_volume(const char* key, const char* name) {
    std::optional<uint32_t> volume = settings_number(key, name);
    if (!volume) return std::nullopt;
    return std::clamp(static_cast<int32_t>(*volume), 0, 100);
}

}  // namespace

void app_paths_init() {
    AppPaths& paths = app_paths;
    paths.sound_enabled = switch_is_on("Sound");
    paths.midi_enabled = switch_is_on("Midi");
    paths.app_path = folder_setting("AppPath", "/vmr/");
    paths.data_path = folder_setting("DataPath", "/vmr/data/");
    paths.movie_path = folder_setting("MoviePath", "/vmr/data/movies/");

    std::string drive = folder_setting("DataDrive", "");
    bool full_install = settings_number(KEY_PRODUCT, "FullInstall").value_or(0) != 0;
    paths.disc_data_path = full_install || drive.empty() ? paths.data_path : drive + "vmr/";

    paths.sound_path = paths.data_path + "sound";
    paths.music_path = paths.data_path + "music";
    paths.midi_path = paths.data_path + "midi";
}

std::string app_minigame_dir() { return app_paths.disc_data_path + "minigame/"; }

bool app_settings_present() {
    auto is_empty = [](const char* key, const char* name) { return settings_bytes(key, name) == Bytes{}; };
    return settings_key_exists(KEY_GRAPHICS) && !is_empty(KEY_GRAPHICS, "DD_GUID") &&  //
           settings_key_exists(KEY_MIDI) && app_reg_midi_device() != -1 &&             //
           settings_key_exists(KEY_SOUND) && !is_empty(KEY_SOUND, "Sound_GUID");
}

int app_graphics_mode() { return static_cast<int>(settings_number(KEY_GRAPHICS, "Mode").value_or(GRAPHICS_MODE_HIGH)); }

std::optional<GraphicsSettings> app_read_graphics_settings() {
    std::optional<DeviceId> device = read_device_id(KEY_GRAPHICS, "DD_GUID");
    std::optional<uint32_t> driver = settings_number(KEY_GRAPHICS, "Driver");
    std::optional<uint32_t> mode = settings_number(KEY_GRAPHICS, "Mode");
    std::optional<uint32_t> options = settings_number(KEY_GRAPHICS, "Options");
    if (!device || !driver || !mode || !options) return std::nullopt;

    GraphicsSettings settings{.dd_guid = *device, .mode = static_cast<int>(*mode), .options = *options};
    if (*driver < DRIVER_OF_SETTING.size()) settings.driver = DRIVER_OF_SETTING[*driver];
    if (settings.driver == DriverType::Library) {
        std::optional<std::string> path = settings_text(KEY_GRAPHICS, "DriverPath");
        if (!path) return std::nullopt;
        settings.driver_path = *path;
    }
    return settings;
}

bool app_apply_graphics_settings(EngineContext& ctx) {
    // Also without settings: there is no emulated device, and execute buffers can't show the game.
    ctx.use_emulated_device = false;
    ctx.use_draw_primitive = true;

    std::optional<GraphicsSettings> settings = app_read_graphics_settings();
    if (!settings) return false;

    if (settings->mode >= GRAPHICS_MODE_LOW && settings->mode <= GRAPHICS_MODE_HIGH) {
        bool low = settings->mode == GRAPHICS_MODE_LOW;
        ctx.display_width = low ? 320 : 640;
        ctx.display_height = low ? 240 : 480;
    }
    ctx.use_primary_display = settings->dd_guid == DeviceId{};
    ctx.system_memory_surfaces = settings->options & OPTION_SYSTEM_MEMORY;
    ctx.texture_cache_enabled = settings->options & OPTION_TEXTURE_CACHE;
    // The software and OpenGL drivers meet the middle of a texel by themselves.
    const bool may_miss_texels = settings->driver == DriverType::Direct3D || settings->driver == DriverType::Library;
    if (ctx.texture_cache_enabled && may_miss_texels && (settings->options & OPTION_HALF_TEXEL))
        ctx.sprite_half_texel = true;
    ctx.fullscreen = true;
    ctx.verbose_caps = false;
    ctx.driver_type = settings->driver;
    ctx.driver_path = settings->driver_path;
    ctx.log_to_file = ctx.log_to_debugger = app_read_debug_switch();
    ctx.software_lock = true;
    return true;
}

bool app_read_debug_switch() {
    std::optional<std::string> given = settings_text(KEY_PRODUCT, "KVT_DEBUG");
    std::optional<std::string> word = settings_text(KEY_PRODUCT, "DebugWord");
    return given && word && !word->empty() && names_equal(*given, *word);
}

std::optional<uint32_t> app_reg_sound_options() { return settings_number(KEY_SOUND, "Options"); }
std::optional<DeviceId> app_reg_sound_guid() { return read_device_id(KEY_SOUND, "Sound_GUID"); }
std::optional<int32_t> app_reg_midi_device() { return settings_number(KEY_MIDI, "MIDI_DeviceID"); }
std::optional<uint32_t> app_reg_midi_options() { return settings_number(KEY_MIDI, "Options"); }
std::optional<std::string> app_reg_midi_data() { return settings_text(KEY_MIDI, "MIDI_data"); }

std::optional<Volumes> app_read_volumes() {
    std::optional<int> music = read_volume(KEY_MIDI, "MusicVolume");
    std::optional<int> effects = read_volume(KEY_SOUND, "SFXVolume");
    if (!music || !effects) return std::nullopt;
    return Volumes{*music, *effects};
}

void app_save_volumes(Volumes volumes) {
    if (!settings_set_number(KEY_MIDI, "MusicVolume", volumes.music) ||
        !settings_set_number(KEY_SOUND, "SFXVolume", volumes.effects))
        eng_log("Could not save the volumes in %s\n", settings_path().c_str());
}

PictureArea app_picture_area() {
    if (app_graphics_mode() == GRAPHICS_MODE_LOW) return {0, 0, 320, 240};
    if (app_graphics_mode() == GRAPHICS_MODE_CENTRED) return {160, 120, 320, 240};
    return {0, 0, 640, 480};
}
