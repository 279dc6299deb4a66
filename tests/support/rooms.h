// Cheap rooms for tests: a floor, the sample's camera, any scripts, and neither picture nor people.
#pragma once

#include <map>

#include "sample/content/rooms/room_pictures.h"
#include "sample/content/rooms/rooms.h"
#include "sample/formats/field_script.h"

inline sample::FieldMap without_picture(sample::FieldMap map) {
    map.pictures = sample::blank_sections();
    return map;
}

inline sample::FieldMap bare_room(const sample::ScriptBlock& block = {.entities = {{}}}) {
    return without_picture({.scripts = sample::encode_scripts(block),
                            .camera = sample::ROOM_CAMERA,
                            .floor = sample::floor_of(-150, 150, {"...", ".S.", "..."})});
}

// A "flevel.lgp" with these field files, by map number, and whatever else is given.
inline sample::Bytes field_archive(const std::map<int, sample::Bytes>& files,
                                   std::vector<sample::ArchiveMember> members = sample::map_lists()) {
    for (const auto& [map, file] : files) members.push_back({sample::map_name(map), file});
    return sample::encode_lgp(members);
}
