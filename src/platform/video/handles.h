// Gives objects the 32-bit handles by which states name them.
#pragma once

#include <vector>

#include "platform/video/types.h"

// Slots aren't reused, so a handle that outlives its object can't come to name another.
template <class T>
class HandleTable {
public:
    // Never destroyed: global holders may release their objects as late as they like.
    static HandleTable& instance() {
        static HandleTable& table = *new HandleTable;
        return table;
    }

    D3DHandle add(T* object) {
        slots_.push_back(object);
        return D3DHandle(slots_.size() - 1);
    }
    void remove(D3DHandle handle) { slots_[handle] = nullptr; }
    T* find(D3DHandle handle) const { return handle < slots_.size() ? slots_[handle] : nullptr; }

private:
    std::vector<T*> slots_{nullptr};
};
