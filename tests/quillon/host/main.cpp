// A host to patch. It shows its two texts and their protection, after doing what its argument says:
// "environment" shows LD_PRELOAD instead, "threads" starts two threads, and anything else is a library to load.
#include <dlfcn.h>

#include <cstdlib>
#include <thread>

#include "../protection.h"

extern "C" {
char host_variable[] = "variable";
extern const char host_constant[] = "constant";
}

namespace {

void show(const char* text) {
    const char* volatile in_memory = text;  // or the compiler may print the constant that it knows
    std::printf("%s %s\n", in_memory, protection_at(text).c_str());
}

}  // namespace

int main(int argc, char** argv) {
    std::string argument = argc > 1 ? argv[1] : "";
    if (argument == "environment") {
        const char* preload = std::getenv("LD_PRELOAD");
        std::puts(preload ? preload : "unset");
        return 0;
    }
    if (argument == "threads") {
        for (int i = 0; i < 2; i++) std::thread([] {}).join();
    } else if (!argument.empty() && !dlopen(argument.c_str(), RTLD_NOW)) {
        return 1;
    }
    show(host_variable);
    show(host_constant);
}
