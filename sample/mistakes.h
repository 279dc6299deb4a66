// How make-sample says where a mistake is.
#pragma once

#include <stdexcept>
#include <string>

namespace sample {

// Answers make(). What it throws is thrown on with its place in front: "hushwood: there is no floor at 10, 20".
auto made_for(const std::string& place, auto make) {
    try {
        return make();
    } catch (const std::exception& error) {
        throw std::runtime_error(place + ": " + error.what());
    }
}

// For a number that has an owner already. The free one that it names is no lower than `from`.
[[noreturn]] void refuse_taken(const std::string& what, int number, int from, auto is_taken) {
    while (is_taken(from)) from++;
    throw std::invalid_argument(what + " " + std::to_string(number) + " is given twice; " + std::to_string(from) +
                                " is free");
}

}  // namespace sample
