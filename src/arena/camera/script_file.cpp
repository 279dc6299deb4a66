// Where the camera scripts come from.
#include "arena/actor.h"
#include "arena/camera/commands.h"
#include "arena/camera/intros.h"
#include "arena/camera/scripts.h"
#include "arena/files/names.h"
#include "state/battle_formation.h"

namespace {

constexpr uint32_t BCAM_ADDRESS_BASE = 0x801A0000;  // is added to every offset in the file
constexpr size_t SCRIPT_BYTES_MAX = 255;
constexpr uint8_t bcam_stop_script[] = {BCAM_STOP};

// By BattleLayout.
constexpr std::array<const char*, LAYOUT_COUNT> FILE_NAMES = {"camdat0.bin", "camdat0.bin", "camdat1.bin",
                                                              "camdat2.bin", "camdat2.bin", "camdat2.bin",
                                                              "camdat2.bin", "camdat2.bin", "camdat0.bin"};

using TableOffsets = std::array<uint32_t, 4>;

// A table doesn't say how long it is: it ends where another one begins, or with the file. A word that is no address is
// a place that is not used, and others may follow.
std::vector<uint32_t> read_table(uint32_t start, const TableOffsets& tables, const Bytes& bytes) {
    std::vector<uint32_t> offsets;
    ByteReader in(bytes, start);
    do {
        offsets.push_back(in.u32() - BCAM_ADDRESS_BASE);
    } while (in.has(sizeof(uint32_t)) && std::ranges::count(tables, in.position()) == 0);
    return offsets;
}

ByteView script_at(const std::vector<uint32_t>& table, size_t entry) {
    if (entry >= table.size() || table[entry] >= btl_camera_script_data.bytes.size()) return {};
    const ByteView rest = ByteView(btl_camera_script_data.bytes).subspan(table[entry]);
    return rest.first(std::min(rest.size(), SCRIPT_BYTES_MAX));
}

}  // namespace

CameraScriptFile bcam_scripts_parse(Bytes bytes, std::string_view name) {
    CameraScriptFile file = {std::string(name), std::move(bytes)};
    ByteReader in(file.bytes);
    TableOffsets starts;
    for (uint32_t& start : starts) start = in.u32() - BCAM_ADDRESS_BASE;

    bool sound = true;
    for (int i = 0; auto* table : {&file.eye.actions, &file.focus.actions, &file.eye.victory, &file.focus.victory}) {
        *table = read_table(starts[i++], starts, file.bytes);
        sound &= table->size() >= BCAM_STREAM_COUNT;
    }
    if (!sound) b3d_log_unusable(name);
    return file;
}

void bcam_scripts_load(int layout) {
    const char* name = entry_or_first(FILE_NAMES, layout);
    btl_camera_script_data = bcam_scripts_parse(file_load_whole(b3d_battle_path(name)).value_or(Bytes{}), name);
}

ByteView bcam_script(CameraPoint kind, int stream, int selector) {
    const auto& tables = kind == CameraPoint::Eye ? btl_camera_script_data.eye : btl_camera_script_data.focus;
    if (selector >= 0) return script_at(tables.actions, size_t(selector) * BCAM_STREAM_COUNT + stream);
    if (selector == CAMERA_VICTORY) return script_at(tables.victory, stream);
    return selector == CAMERA_INTRO ? bcam_intro_script(kind, bcam_intro_id) : bcam_stop_script;
}
