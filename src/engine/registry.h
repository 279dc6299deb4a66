// Lists and registries. A list is simply a std::vector or std::list, of unique_ptr where it owns its elements; only
// what those lack is here.
#pragma once

#include <algorithm>
#include <memory>
#include <vector>

// Before the first element that isn't less than the new one.
template <class List, class Less>
void list_insert_sorted(Less less, typename List::value_type element, List& list) {
    auto place = std::ranges::find_if_not(list, [&](const auto& other) { return less(other, element); });
    list.insert(place, std::move(element));
}

// Owns objects that never move. They end from the last to the first, so a later one may rely on an earlier one.
template <class Object>
struct Registry {
    std::vector<std::unique_ptr<Object>> objects;

    Registry() = default;
    Registry(Registry&&) = default;
    ~Registry() {
        while (!objects.empty()) reg_remove(objects.back().get(), *this);
    }
};

template <class Object>
Object& reg_add(std::unique_ptr<Object> object, Registry<Object>& registry) {
    return *registry.objects.emplace_back(std::move(object));
}

// The object has left the registry by the time it ends, so its end may remove others.
template <class Object>
void reg_remove(const Object* object, Registry<Object>& registry) {
    auto place = std::find_if(registry.objects.rbegin(), registry.objects.rend(),
                              [&](const auto& owned) { return owned.get() == object; });
    if (place == registry.objects.rend()) return;
    std::unique_ptr<Object> leaving = std::move(*place);
    registry.objects.erase(std::prev(place.base()));
}

// The first object that `matches`, or null.
template <class Object, class Predicate>
Object* reg_find(Predicate matches, const Registry<Object>& registry) {
    for (const std::unique_ptr<Object>& object : registry.objects) {
        if (matches(*object)) return object.get();
    }
    return nullptr;
}

// Goes on while `visit` answers true.
template <class Object, class Visit>
void reg_foreach(Visit visit, const Registry<Object>& registry) {
    reg_find([&](Object& object) { return !visit(object); }, registry);
}
