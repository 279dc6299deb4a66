// The race's files have names of two letters, and a row of related ones follows the alphabet: "AY", "AZ", "BA".
#pragma once

#include <string>

inline std::string zan_file_name(std::string_view first, int places_on, std::string_view extension) {
    const int number = (first[0] - 'A') * 26 + (first[1] - 'A') + places_on;
    return std::string{char('A' + number / 26), char('A' + number % 26)}.append(extension);
}
