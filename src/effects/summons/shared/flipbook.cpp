#include "effects/summons/shared/flipbook.h"

std::vector<FolderEntry> with_dust_entries(std::vector<FolderEntry> before, std::vector<FolderEntry> after) {
    constexpr const char* TABLES[DUST_FRAMES] = {"SMOKE_X1.SPT", "SMOKE_X2.SPT", "SMOKE_X3.SPT", "SMOKE_X4.SPT",
                                                 "SMOKE_X5.SPT", "SMOKE_X6.SPT", "SMOKE_X7.SPT", "SMOKE_X8.SPT",
                                                 "SMOKE_X9.SPT", "SMOKE_10.SPT", "SMOKE_11.SPT", "SMOKE_12.SPT",
                                                 "SMOKE_13.SPT", "SMOKE_14.SPT", "SMOKE_15.SPT", "SMOKE_16.SPT"};
    for (const char* table : TABLES) before.push_back(sprites("DUST.TIM", table));
    before.insert(before.end(), after.begin(), after.end());
    return before;
}
