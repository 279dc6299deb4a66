// A log of every file that is opened, for finding out what a scene needs. Off unless somebody starts it.
#pragma once

#include <string_view>

#include "engine/file.h"

// Empties the log file and switches the log on.
bool file_open_log_start(std::string_view log_path);
void file_open_log_stop();

bool file_open_log_enabled();
void file_open_log_set_enabled(bool on);

// Called by file_open.
void file_open_log_note(FileMode mode, std::string_view path);
