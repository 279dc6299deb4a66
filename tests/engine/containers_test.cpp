#include <gtest/gtest.h>

#include "engine/heap.h"
#include "engine/registry.h"
#include "engine/sort_table.h"
#include "engine/stack.h"
#include "tests/support/log.h"

namespace {

TEST(HeapPool, GrowsReusesAndTrims) {
    std::vector<int> made;
    auto pool = heap_new_count<int>(2, 7, [&](HeapSegment<int>& segment) { made.push_back(segment.number); });
    int* first = heap_alloc(pool);
    int* second = heap_alloc(pool);
    int* third = heap_alloc(pool);
    EXPECT_EQ(made, (std::vector{7, 8}));

    int stranger = 0;
    EXPECT_FALSE(heap_free(&stranger, pool));
    EXPECT_TRUE(heap_free(second, pool));
    EXPECT_TRUE(heap_free(third, pool));
    EXPECT_FALSE(heap_free(third, pool));
    EXPECT_EQ(heap_alloc(pool), second);
    EXPECT_EQ(heap_alloc(pool), third);

    std::fill_n(heap_alloc_run(5, pool), 5, 1);
    EXPECT_EQ(heap_alloc_run(1, pool), third + 1);
    heap_reset_trim(pool);
    EXPECT_EQ(pool.segments.size(), 1u);
    EXPECT_EQ(heap_alloc(pool), first);
}

TEST(HeapPool, RefusesElementsLargerThanASegment) {
    auto pool = heap_new<double>(4);
    EXPECT_EQ(heap_alloc(pool), nullptr);
}

TEST(Stack, KeepsItsSlotsAndItsBounds) {
    LogCapture log;
    auto stack = stack_new<int>(2);
    for (int value : {1, 2, 3}) stack_push(value, stack);
    EXPECT_EQ(log.take(), "ERROR: STACK OVERFLOW \n");
    EXPECT_EQ(stack_pop(stack), 2);
    stack_advance(stack);
    for (int value : {2, 1, 0}) EXPECT_EQ(stack_pop(stack), value);
    EXPECT_EQ(log.take(), "ERROR: STACK UNDERFLOW \n");
    EXPECT_EQ(stack_top(stack), nullptr);
}

TEST(SortTable, OrdersByBucketThenKeyAndTheLatestFirst) {
    auto table = sort_create<char>(3, 5);
    sort_add(table, 0, 2, 'x');
    sort_clear(table);
    EXPECT_FALSE(sort_add(table, 0, 3, 'x'));
    EXPECT_FALSE(sort_add(table, 0, -1, 'x'));
    sort_add(table, 5, 1, 'd');
    sort_add(table, 7, 1, 'e');
    sort_add(table, -3, 1, 'b');
    sort_add(table, 5, 1, 'c');
    sort_add(table, 99, 0, 'a');
    EXPECT_FALSE(sort_add(table, 0, 0, 'x'));
    std::string order;
    sort_visit(table, [&](char value) { order += value; });
    EXPECT_EQ(order, "abcde");
}

TEST(List, SortedInsertGoesBeforeItsEquals) {
    std::vector<int> list;
    for (int value : {20, 40, 21, 10}) list_insert_sorted([](int a, int b) { return a / 10 < b / 10; }, value, list);
    EXPECT_EQ(list, (std::vector{10, 21, 20, 40}));
}

TEST(Registry, EndsItsObjectsFromTheLast) {
    struct Noted {
        char name;
        std::string& ended;
        ~Noted() { ended += name; }
    };
    std::string visited, ended;
    {
        Registry<Noted> registry;
        for (char name : {'a', 'b', 'c', 'd'}) reg_add(std::make_unique<Noted>(name, ended), registry);
        reg_remove(reg_find([](const Noted& noted) { return noted.name == 'b'; }, registry), registry);
        reg_foreach([&](const Noted& noted) { return (visited += noted.name).size() < 2; }, registry);
    }
    EXPECT_EQ(visited, "ac");
    EXPECT_EQ(ended, "bdca");
}

}  // namespace
