// How many particles start in a frame, and which way they go. A rate counts 256ths of a particle.
#pragma once

#include "effects/kit/chance.h"

// What is left over counts for the next frame.
class Drip {
public:
    int due(int rate) {
        const int all = left_ + rate;
        left_ = all % 256;
        return all / 256;
    }

private:
    int left_ = 0;
};

// The same without a memory: as if the rate had always been this.
constexpr int eff_due_at_rate(int rate, int frame) { return (rate + rate * frame % 256) / 256; }

// Random angles, each at least a quarter turn from the one before.
class FarAngles {
public:
    int next() { return angle_ = (angle_ + rand_from(QUARTER_TURN, HALF_TURN)) % PSX_TURN; }

private:
    int angle_ = 0;
};
