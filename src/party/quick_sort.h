// The sort of the menus. It is not stable, and the order in which it leaves equal things shows and is saved, so no
// other sort can take its place.
#pragma once

#include <array>
#include <functional>

// Both take places in the list. The comparison is positive when the first belongs after the second.
// False when it has given up with the list partly sorted, for which no list of the game is long enough.
bool menu_qsort(int count, const std::function<int(int, int)>& compare, const std::function<void(int, int)>& swap);

// Lower keys come first.
template <class Entry, size_t COUNT, class Key>
void menu_sort_by(std::array<Entry, COUNT>& list, Key key) {
    menu_qsort(
        COUNT, [&](int a, int b) { return (key(list[a]) > key(list[b])) - (key(list[a]) < key(list[b])); },
        [&](int a, int b) { std::swap(list[a], list[b]); });
}
