// The band that a limb sweeps: white on its outer edge and blue on its inner one, and dark at its old end.
#pragma once

#include "effects/kit/timeline.h"
#include "effects/kit/trail.h"

namespace seven_strikes {

class LimbBand {
public:
    void add(const Trail::Edge& edge) { band_.add(edge.a, edge.b); }
    // ... and enough edges before it that the band goes round `centre` in steps of about that angle.
    void add_round(Xyz centre, const Trail::Edge& edge, int step);

    void draw() const;
    bool shorten(int by);  // from its old end; false once nothing would be left

private:
    Trail band_{ENDLESS};
    std::optional<Trail::Edge> last_;
};

}  // namespace seven_strikes
