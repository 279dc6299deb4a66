#include "engine/memory.h"

#include <gtest/gtest.h>

#include "tests/support/log.h"

namespace {

struct Memory : testing::Test {
    LogCapture log;
    Memory() { mem_set_tracking(true); }
    ~Memory() override { mem_set_tracking(false); }
};

TEST_F(Memory, FindsOverrunsAndDoubleFrees) {
    const std::pair<int, const char*> cases[] = {{-1, "HEADER CORRUPTED 15 1 "}, {8, "FOOTER CORRUPTED 0 1 "}};
    for (auto [index, message] : cases) {
        auto* block = static_cast<char*>(mem_alloc(8));
        block[index] = 1;
        mem_free(block);
        EXPECT_TRUE(log.has(message));
        log.take();
        mem_free(block, {"other.c", 7});
        EXPECT_EQ(log.take(), eng_format("MEMORY ERROR: TRIED TO FREE UNALLOCATED MEMORY POINTER %p IN FILE other.c "
                                         "LINE 7 \n",
                                         static_cast<void*>(block)));
    }
}

TEST_F(Memory, ReportsLiveBlocksWithTheirCallers) {
    void* block = mem_alloc_counted(3, 4);
    char* text = mem_strdup("hello");
    EXPECT_STREQ(text, "hello");
    mem_report();
    EXPECT_TRUE(log.has("HEAP START \n  MEMORY BLOCK: FILE " __FILE__));
    EXPECT_TRUE(log.has("SIZE 1 * 6 \n  HEAP USAGE 18 \nHEAP END \n"));
    log.take();
    mem_free(text);
    mem_set_tracking(false);
    mem_free(block);
    EXPECT_EQ(log.take(), "");
}

TEST_F(Memory, RefusesASizeThatWraps) {
    EXPECT_EQ(mem_alloc_counted(SIZE_MAX / 2 + 2, 2), nullptr);
    EXPECT_EQ(mem_alloc(SIZE_MAX - 8), nullptr);
    EXPECT_TRUE(log.has("COULD NOT ALLOCATE MEMORY"));
}

}  // namespace
