// Reference counting for the objects of the video layer, which all live on the window's thread.
#pragma once

#include <cstddef>
#include <cstdint>
#include <utility>

class RefCounted {
public:
    RefCounted() = default;
    RefCounted(const RefCounted&) = delete;
    RefCounted& operator=(const RefCounted&) = delete;

protected:
    virtual ~RefCounted() = default;

private:
    template <class T>
    friend class Ref;
    uint32_t references_ = 0;
};

// Holds one reference; the object goes with the last one. Converts to and from a plain pointer, which holds none.
// T may be incomplete wherever a Ref is only declared, copied or destroyed.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object_(object), counted_(object) { hold(); }
    Ref(const Ref& other) : object_(other.object_), counted_(other.counted_) { hold(); }
    Ref& operator=(Ref other) {
        std::swap(object_, other.object_);
        std::swap(counted_, other.counted_);
        return *this;
    }
    ~Ref() { Release(); }

    // Empties the holder. Answers how many references remain.
    uint32_t Release() {
        object_ = nullptr;
        RefCounted* counted = std::exchange(counted_, nullptr);
        return counted ? drop(counted) : 0;
    }

    T* get() const { return object_; }
    T* operator->() const { return object_; }
    operator T*() const { return object_; }

private:
    void hold() {
        if (counted_) counted_->references_++;
    }
    // Out of line, or the compiler takes the release of a second reference for a use after free.
    [[gnu::noinline]] static uint32_t drop(RefCounted* counted) {
        uint32_t remaining = --counted->references_;
        if (remaining == 0) delete counted;
        return remaining;
    }

    T* object_ = nullptr;
    RefCounted* counted_ = nullptr;
};
