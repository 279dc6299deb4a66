// An archive in memory: which entries it has and where their bytes lie. It holds no file open.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

struct ArcEntry {
    std::string source;  // the archive that was read, or a loose file that was added
    uint64_t offset = 0;
    uint32_t size = 0;
};

// By entry path. An archive stores folders only for names that occur more than once, so a path read from one is
// "name" for a unique name and "folder/name" otherwise, which is "/name" at the top.
using ArcTable = std::map<std::string, ArcEntry>;

ArcTable arc_read(const std::string& path);

// Afterwards `path` is the complete new archive or, when this throws, whatever it was before.
void arc_write(const ArcTable& table, const std::string& path);

// The lookup cell of a lower-case name. Throws std::out_of_range for a name that has none.
size_t arc_bucket(std::string_view name);
