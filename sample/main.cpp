// make-sample: writes the sample game into a folder and prints the path of its settings file.
#include <cstdio>

#include "sample/game.h"

int main(int argc, char** argv) {
    if (argc != 2 || argv[1][0] == '-' || argv[1][0] == '\0') {
        std::fputs("Usage: make-sample <folder>\n", stderr);
        return 2;
    }
    try {
        std::puts(sample::write_game(sample::make_game(), argv[1]).c_str());
    } catch (const std::exception& error) {
        std::fprintf(stderr, "make-sample: %s\n", error.what());
        return 1;
    }
    return 0;
}
