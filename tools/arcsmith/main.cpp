#include <algorithm>
#include <csignal>

#include "tools/arcsmith/operations.h"

int main(int argc, char** argv) {
    // A reader of our output that goes away must not stop the work half-way.
    std::signal(SIGPIPE, SIG_IGN);
    return arc_main({argv + std::min(argc, 1), argv + argc});
}
