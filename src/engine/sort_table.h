// Orders a frame's items for drawing: by bucket, and within a bucket by ascending key. Never allocates once it is made.
#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

constexpr int32_t SORT_NO_ITEM = -1;

template <class Value>
struct SortItem {
    int32_t next;
    int32_t key;
    Value value;
};

template <class Value>
struct SortTable {
    std::vector<int32_t> heads;  // each bucket's first item
    std::vector<SortItem<Value>> items;
    size_t item_count = 0;
};

template <class Value>
SortTable<Value> sort_create(size_t bucket_count, size_t item_capacity) {
    return {std::vector<int32_t>(bucket_count, SORT_NO_ITEM), std::vector<SortItem<Value>>(item_capacity)};
}

template <class Value>
void sort_clear(SortTable<Value>& table) {
    std::ranges::fill(table.heads, SORT_NO_ITEM);
    table.item_count = 0;
}

// The item goes before those with the same key. False when the table is full or has no such bucket.
template <class Value>
bool sort_add(SortTable<Value>& table, int32_t key, int bucket, const std::type_identity_t<Value>& value) {
    if (table.item_count == table.items.size() || bucket < 0 || bucket >= std::ssize(table.heads)) return false;
    int32_t* link = &table.heads[bucket];
    while (*link != SORT_NO_ITEM && table.items[*link].key < key) link = &table.items[*link].next;
    table.items[table.item_count] = {*link, key, value};
    *link = table.item_count++;
    return true;
}

template <class Value, class Visit>
void sort_visit(const SortTable<Value>& table, Visit&& visit) {
    for (int32_t head : table.heads) {
        for (int32_t item = head; item != SORT_NO_ITEM; item = table.items[item].next) visit(table.items[item].value);
    }
}
