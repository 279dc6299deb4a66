#include "platform/video/handles.h"

#include <gtest/gtest.h>
#include <malloc.h>

TEST(Handles, AStaleOneIsRefusedAndTakesNoMemory) {
    HandleTable<int> table;
    int object = 0;
    const D3DHandle stale = table.add(&object);
    table.remove(stale);
    const size_t used = mallinfo2().uordblks + mallinfo2().hblkhd;
    for (int round = 0; round < 10'000; round++) table.remove(table.add(&object));
    EXPECT_LT(mallinfo2().uordblks + mallinfo2().hblkhd, used + 1000);
    EXPECT_EQ(table.find(table.add(&object)), &object);
    EXPECT_EQ(table.find(stale), nullptr);
}
