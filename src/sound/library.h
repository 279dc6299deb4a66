// What the files of the sound library share among themselves. Modules use sound.h.
#pragma once

#include <string>

#include "platform/bytes.h"

struct FileHandle;

bool snd_running();

// Tells the listener that an effect is asked for; 0 is none.
void snd_announce_effect(int effect);

void snd_read_wave_music_option();

std::string snd_path(const std::string& folder, const std::string& name);

// As much of these bytes as the file has.
Bytes snd_file_part(FileHandle& file, uint64_t position, uint64_t count);
