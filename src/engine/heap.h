// A pool for records that live for a frame: taking one costs no allocation, and all are given back in one step.
// Elements never move. A new one is zeroed; one that is handed out again holds what it held.
#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <span>
#include <vector>

template <class Element>
struct HeapSegment {
    int number;
    size_t capacity;
    std::unique_ptr<Element[]> elements;
    size_t used = 0;            // those behind have not been handed out since the last reset
    std::vector<size_t> freed;  // the last one comes out first
};

template <class Element>
struct HeapPool {
    size_t segment_capacity = 0;
    int first_number = 0;
    std::function<void(HeapSegment<Element>&)> on_create;
    std::vector<HeapSegment<Element>> segments;
};

template <class Element>
HeapSegment<Element>& heap_add_segment(size_t capacity, HeapPool<Element>& pool) {
    int number = pool.first_number + static_cast<int>(pool.segments.size());
    pool.segments.push_back({number, capacity, std::make_unique<Element[]>(capacity)});
    if (pool.on_create) pool.on_create(pool.segments.back());
    return pool.segments.back();
}

// `count` elements to a segment. A pool whose segments hold none refuses every request.
template <class Element>
HeapPool<Element> heap_new_count(size_t count, int number = 0,
                                 std::function<void(HeapSegment<Element>&)> on_create = nullptr) {
    HeapPool<Element> pool{count, number, std::move(on_create)};
    if (count > 0) heap_add_segment(count, pool);
    return pool;
}

template <class Element>
HeapPool<Element> heap_new(size_t segment_bytes, int number = 0) {
    return heap_new_count<Element>(segment_bytes / sizeof(Element), number);
}

// Elements side by side, never freed ones. A run that is longer than a segment gets one of its own.
template <class Element>
Element* heap_alloc_run(size_t count, HeapPool<Element>& pool) {
    if (pool.segment_capacity == 0) return nullptr;
    auto take = [count](HeapSegment<Element>& segment) {
        segment.used += count;
        return segment.elements.get() + segment.used - count;
    };
    for (HeapSegment<Element>& segment : pool.segments) {
        if (count <= segment.capacity - segment.used) return take(segment);
    }
    return take(heap_add_segment(std::max(count, pool.segment_capacity), pool));
}

template <class Element>
Element* heap_alloc(HeapPool<Element>& pool) {
    for (HeapSegment<Element>& segment : pool.segments) {
        if (!segment.freed.empty()) {
            Element* element = &segment.elements[segment.freed.back()];
            segment.freed.pop_back();
            return element;
        }
        if (segment.used < segment.capacity) return &segment.elements[segment.used++];
    }
    return heap_alloc_run(1, pool);
}

// False for an element that isn't the pool's, or is free already.
template <class Element>
bool heap_free(const Element* element, HeapPool<Element>& pool) {
    std::less<const Element*> before;
    for (HeapSegment<Element>& segment : pool.segments) {
        const Element* first = segment.elements.get();
        if (before(element, first) || !before(element, first + segment.used)) continue;
        size_t index = element - first;
        if (std::ranges::find(segment.freed, index) != segment.freed.end()) return false;
        segment.freed.push_back(index);
        return true;
    }
    return false;
}

template <class Element>
void heap_reset(HeapPool<Element>& pool) {
    for (HeapSegment<Element>& segment : pool.segments) {
        segment.used = 0;
        segment.freed.clear();
    }
}

// Also lets go of all segments but the first.
template <class Element>
void heap_reset_trim(HeapPool<Element>& pool) {
    while (pool.segments.size() > 1) pool.segments.pop_back();
    heap_reset(pool);
}
