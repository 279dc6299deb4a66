// The grammar of a batch line: +offset, [first:last], address=bytes, address=byte:count, {comment}.
#pragma once

#include "tools/quillon/run.h"

// Carries out one of the run's lines, or logs why not and changes nothing.
void patch_apply_line(PatchRun& run, size_t index);
