// The threads that help to draw. They start when first needed and sleep between jobs.
#pragma once

#include <functional>

// Runs task(0) to task(count - 1), on this thread and as many helpers as are useful, and returns when all are done.
void workers_run(int count, int useful_helpers, const std::function<void(int)>& task);
