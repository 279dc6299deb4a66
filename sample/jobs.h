// Work that is spread over the cores.
#pragma once

#include <cstddef>
#include <functional>

namespace sample {

// Runs job(0) to job(count - 1) in any order, and comes back when all are done. A job may split itself again.
// If jobs throw, the exception of the lowest number is thrown on.
void in_parallel(size_t count, const std::function<void(size_t)>& job);

}  // namespace sample
