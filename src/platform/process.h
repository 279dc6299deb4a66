// This program and others: where it lies, how much memory is left, running another one.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

std::string process_program_folder();  // ends in a separator

// Available memory and free swap, in bytes; nothing where the system doesn't tell.
std::optional<uint64_t> process_free_memory();

// Runs exactly that file, without a shell or a search. Its exit code, or nothing when it can't start or is killed.
std::optional<int> process_run_and_wait(const std::string& file, const std::vector<std::string>& arguments = {});
