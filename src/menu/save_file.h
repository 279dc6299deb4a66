// Saved games: ten files "save/saveNN.vmr" of 15 slots each, of which one file at a time is held in memory.
// A save that fails changes nothing that is held, and leaves a whole file: the old one, or the new one when only the
// folder's flush failed, so that a power cut might still undo it. A load that fails leaves the live game alone.
#pragma once

#include <memory>

#include "state/save_record.h"

constexpr int SAVE_FILE_COUNT = 10;
constexpr int SAVE_SLOT_COUNT = 15;
constexpr int SAVE_LIST_ROWS = 3;  // slots shown at a time

struct SaveSlot {
    uint32_t check_word;
    SaveRecord record;
};
static_assert(sizeof(SaveSlot) == 4340);

// What the slot lists draw from. Its ids can be anything, and its texts may lack their end marks.
struct SlotHead {
    SlotPreview preview{};
    WindowColours window_colours{};
};

struct SlotListPosition {
    int first_row = 0;   // 0-12
    int cursor_row = 0;  // 0-2
};

// The contents of a file.
struct SaveBuffer {
    int file = 0;
    std::array<SaveSlot, SAVE_SLOT_COUNT> slots{};
};

enum class SavePresence { None, Exists, OfferedAsNew };

// For the screens to read.
struct SaveFileState {
    std::array<SavePresence, SAVE_FILE_COUNT> presence{};
    std::unique_ptr<SaveBuffer> buffer;
    uint16_t used_mask = 0;
    SlotListPosition position;  // at the file's last save
    std::array<SlotHead, SAVE_SLOT_COUNT> heads;
};
inline SaveFileState save_files;

// Makes the folder if need be and finds the files' presence. True when any has one.
bool save_files_scan(bool mark_missing);

// For saving, a missing or empty file is read as 15 free slots, and a file of the wrong size is invalid.
enum class SavePurpose { Load, Save };
enum class SaveReadResult { Read, NoFile, NoMemory, Invalid };
SaveReadResult save_file_read(SavePurpose purpose, int file);
void save_buffer_free();

bool save_slot_used(int slot);
void save_slot_preview_copy(int slot);  // from the buffer into the heads

// Saves the live game into the file that was read last; its other slots stay as they are on the disk by now. After true
// the game is on the disk, and buffer, mask and heads are those of the new file.
bool save_file_write(int file, int slot, SlotListPosition position);

// Makes the slot the live game, with its window colours. False when it is damaged.
bool save_slot_restore(int slot);

uint16_t save_crc16(ByteView data);
