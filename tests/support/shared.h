// A value that a test shares with the processes it forks.
#pragma once

#include <sys/mman.h>

#include <new>
#include <type_traits>

template <class Value>
class Shared {
    static_assert(std::is_trivially_copyable_v<Value>, "what it points to would not be shared");

public:
    Shared() {
        void* memory = mmap(nullptr, sizeof(Value), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
        if (memory == MAP_FAILED) throw std::bad_alloc();
        value_ = new (memory) Value{};
    }
    Shared(const Shared&) = delete;
    ~Shared() { munmap(value_, sizeof(Value)); }

    Value& operator*() const { return *value_; }
    Value* operator->() const { return value_; }

private:
    Value* value_;
};
