// A game folder of a test's own, with just the battle files that the test gives it.
#pragma once

#include "sample/formats/battle_model.h"
#include "tests/arena/fixture/battlefield.h"

struct SmallGame {
    TempFolder folder;

    std::filesystem::path battle_folder() const { return folder.path() / "data/battle"; }

    void write_loose(const std::vector<sample::ArchiveMember>& files) const {
        for (const auto& [name, bytes] : files) write_file(battle_folder() / name, bytes);
    }

    // Split files by their full names. An archive can't be empty.
    void write_archives(std::vector<sample::ArchiveMember> battle,
                        std::vector<sample::ArchiveMember> magic = {}) const {
        battle = sample::with_archive_names(battle);
        for (auto* members : {&battle, &magic}) members->push_back({"filler", {0}});
        write_loose({{"battle.lgp", sample::encode_lgp(battle)}, {"magic.lgp", sample::encode_lgp(magic)}});
    }
};
