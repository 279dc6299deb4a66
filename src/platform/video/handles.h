// Gives objects the 32-bit handles by which states name them.
#pragma once

#include <unordered_map>

#include "platform/video/types.h"

// Numbers aren't reused, so a handle that outlives its object can't come to name another.
template <class T>
class HandleTable {
public:
    // Never destroyed: global holders may release their objects as late as they like.
    static HandleTable& instance() {
        static HandleTable& table = *new HandleTable;
        return table;
    }

    D3DHandle add(T* object) {
        objects_[++last_] = object;
        return last_;
    }
    void remove(D3DHandle handle) { objects_.erase(handle); }
    T* find(D3DHandle handle) const {
        const auto found = objects_.find(handle);
        return found == objects_.end() ? nullptr : found->second;
    }

private:
    std::unordered_map<D3DHandle, T*> objects_;
    D3DHandle last_ = 0;
};
