// Puts an archive into one of the game's slots.
#pragma once

#include <gtest/gtest.h>

#include "engine/lgp.h"
#include "tests/support/files.h"

inline void open_archive(const TempFolder& folder, LgpSlot slot, const sample::Bytes& archive) {
    std::string path = folder / ("slot" + std::to_string(slot) + ".lgp");
    lgp_close(slot);
    write_file(path, archive);
    ASSERT_TRUE(lgp_open(path, slot));
}
