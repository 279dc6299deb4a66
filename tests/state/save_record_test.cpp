#include <gtest/gtest.h>

#include "state/save_vars.h"

namespace {

TEST(SaveRecord, LookUpsCheckWhatALoadedGameSays) {
    SaveRecord record{.party = {10, NO_CHARACTER, 11}};
    EXPECT_EQ(save_party_member(0, record), &record.characters[7]);
    for (int row : {-1, 1, 2, 3}) EXPECT_EQ(save_party_member(row, record), nullptr) << row;
    EXPECT_EQ(save_character(9, record), &record.characters[6]);
    EXPECT_EQ(inventory_slot(128, 6), 0x0C80);
    EXPECT_TRUE(orb_slot_mastered(0xFFFFFF05));
    EXPECT_FALSE(orb_slot_mastered(ORB_SLOT_EMPTY));
}

TEST(SaveRecord, VariablesLieAtTheirOffsets) {
    SaveRecord record{};
    save_var_set(VAR_AP_TOTAL, 0x11223344, record);
    EXPECT_EQ(ByteReader(save_record_bytes(record), 0xEA2).u32(), 0x11223344u);
    save_var_bytes(VAR_AP_TOTAL, record).back() = 0;
    EXPECT_EQ(save_var(VAR_AP_TOTAL, record), 0x223344u);
}

}  // namespace
