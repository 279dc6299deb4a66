// The folder in which this thread finds loose files, and what is in a folder. FolderScope (file.h) enters and leaves.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/path.h"

// `saved` gets the folder to come back to. An empty name changes nothing and answers false.
bool dir_change(std::string_view folder, std::string* saved = nullptr);

std::vector<std::string> dir_list(EntryKind kind, std::string_view pattern);
size_t dir_count(EntryKind kind, std::string_view pattern);

// Without regard to case.
void dir_list_sort(std::vector<std::string>& names);
