#include "party/quick_sort.h"

#include <vector>

namespace {

constexpr size_t MOST_RANGES = 64;

struct Range {
    int first, last;
    int length() const { return last - first; }
};

}  // namespace

bool menu_qsort(int count, const std::function<int(int, int)>& compare, const std::function<void(int, int)>& swap) {
    if (count < 2) return true;
    std::vector<Range> ranges = {{0, count - 1}};
    while (!ranges.empty()) {
        const auto [pivot, end] = ranges.back();
        ranges.pop_back();

        int low = pivot + 1, high = end;
        while (low < high) {
            while (low < high && compare(low, pivot) <= 0) low++;
            while (low <= high && compare(pivot, high) <= 0) high--;
            if (low < high) swap(low++, high--);
        }
        if (compare(pivot, high) > 0) swap(pivot, high);
        if (high > pivot) high--;

        // The shorter one is taken next.
        Range before = {pivot, high}, after = {low, end};
        if (before.length() > 0 && before.length() < after.length()) std::swap(before, after);
        for (Range range : {before, after})
            if (range.length() > 0) ranges.push_back(range);
        if (ranges.size() >= MOST_RANGES) return false;
    }
    return true;
}
