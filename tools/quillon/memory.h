// Changes to the memory of this process. Each is made whole or, with the result false, not at all.
#pragma once

#include <cstdint>
#include <span>

// Makes the pages from `first` to `last`, both included, readable, writable and executable for good.
bool patch_unprotect_range(uintptr_t first, uintptr_t last);

// Whatever the pages' protection; each has its own again afterwards.
bool patch_write_memory(uintptr_t address, std::span<const uint8_t> bytes);
