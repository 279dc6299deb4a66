/*
 * Moves the live key map between memory and the config file, and remembers whether the file holds
 * a custom one.
 */
#include "menu/input_config.h"

#include <cstring>

#include "engine/config.h"
#include "engine/file.h"
#include "menu/service.h"
#include "platform/disk.h"
#include "state/save_record.h"

namespace {

// The file is this byte and then the map.
constexpr uint8_t MODE_CUSTOM = 1;
constexpr size_t FILE_SIZE = 1 + sizeof(ButtonMap);
static_assert(FILE_SIZE == 301);

bool file_has_custom_map = false;

std::string config_path() { return app_paths.app_path + "vmrinput.cfg"; }

}  // namespace

void input_config_read() {
    Bytes file = disk_load(config_path(), 2 * FILE_SIZE).bytes;
    // The length is tested first, so an empty file is never indexed.
    file_has_custom_map = file.size() >= FILE_SIZE && file[0] == MODE_CUSTOM;
    if (file_has_custom_map)
        std::memcpy(&input_button_map(), &file[1], sizeof(ButtonMap));
    else
        input_bind_keypad();
    keymap_backup = input_button_map();
}

void input_config_write() {
    std::array<uint8_t, FILE_SIZE> file;
    // The mask and division bring the mode down to 0 to 3; 0x0004 becomes 1.
    file[0] = (save_record.options & OPTIONS_CONTROLLER_BITS) / OPTIONS_CONTROLLER_CUSTOM;
    std::memcpy(&file[1], &input_button_map(), sizeof(ButtonMap));
    // After a failed write the old file still counts.
    if (file_replace(config_path(), file)) file_has_custom_map = file[0] == MODE_CUSTOM;
}

void options_controller_from_file() {
    // Both mode bits are cleared first, so no earlier mode mixes in.
    save_record.options &= ~OPTIONS_CONTROLLER_BITS;
    if (file_has_custom_map) save_record.options |= OPTIONS_CONTROLLER_CUSTOM;
}
