// The band that a limb sweeps: white on its outer edge and blue on its inner one, and dark at its old end.
#pragma once

#include "effects/kit/trail.h"

namespace seven_strikes {

class Sweep {
public:
    void add(const Trail::Edge& edge) { edges_.push_back(edge); }
    // ... and enough edges before it that the band goes round `centre` in steps of about that angle.
    void add_round(Xyz centre, const Trail::Edge& edge, int step);

    void draw() const;
    bool shorten(int by);  // from its old end; false once nothing would be left

private:
    std::vector<Trail::Edge> edges_;
    std::optional<Trail::Edge> last_;
    int first_ = 0;
};

}  // namespace seven_strikes
