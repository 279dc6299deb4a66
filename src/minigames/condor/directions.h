// Places on the map, steps and headings.
//
// A step is in 256ths of a map unit, and its larger part is 256. Heading 0 points down the map, 1024 to the left, 2048
// up and 3072 to the right. Steps and headings are converted on an eight-sided scale, not on a circle.
#pragma once

struct CondorPoint {
    int x = 0, y = 0;

    bool operator==(const CondorPoint&) const = default;
    constexpr CondorPoint operator+(CondorPoint other) const { return {x + other.x, y + other.y}; }
    constexpr CondorPoint operator-(CondorPoint other) const { return {x - other.x, y - other.y}; }
};

constexpr CondorPoint CONDOR_MAP_SIZE = {512, 1024};
constexpr int CONDOR_WHOLE_STEP = 256;
constexpr int CONDOR_HEADING_DOWN = 0, CONDOR_HEADING_UP = 2048;

constexpr int condor_wrap_heading(int heading) { return heading & 0xFFF; }

// Neither part is ever 0: without a distance it is 1.
CondorPoint condor_step_toward(CondorPoint from, CondorPoint to);
int condor_step_heading(CondorPoint step);
CondorPoint condor_heading_step(int heading);
CondorPoint condor_heading_vector(int heading, int length);  // this one is on a true circle

// Adds a step to one coordinate and its fraction.
void condor_add_step(int step, int& whole, int& fraction);
