// The three things arcsmith does. They print what they skip and throw what ends the run.
#pragma once

#include <string>
#include <vector>

struct ArcCommand {
    std::string archive;
    std::string folder;              // ends in '/'
    std::vector<std::string> files;  // as typed; none means all
};

// Ends a run that has already told what it could not do.
struct Incomplete {};

void arc_dump(const ArcCommand& command);
void arc_encode(const ArcCommand& command);
void arc_rewrite(const ArcCommand& command);

// `arguments` come without the program's name. Returns the exit status.
int arc_main(const std::vector<std::string>& arguments);
