// The animation scripts of all who fight. The rules choose among them by number.
#pragma once

#include "sample/formats/bytes.h"

namespace sample {

constexpr int HAS_CHANGED_SHAPE = 16, FIRST_LIMIT_SCRIPT = 60;

enum class Approach { None, Run, Hop };

// What a figure's scripts must know of it.
struct Manner {
    Approach approach = Approach::Run;
    int reach = 300;     // how far from its victim's edge it strikes
    int hand = 0;        // a part that can hold a person; 0: none
    int trail_part = 0;  // a part whose -z the blade follows; 0: no trail
    int trail_length = 0;
    int sound = 0;            // of the blow, before it lands
    bool pulls_face = false;  // by blend list 0
    bool giant = false;
    bool changed_shape = false;  // it turns back into its member when it falls
};

// Its limits are cast like spells, until limits/acts.h gives them scripts of their own.
std::vector<Bytes> party_scripts(const Manner& manner);
std::vector<Bytes> enemy_scripts(const Manner& manner);

// Party members and enemies alike become frogs, so its scripts serve both.
std::vector<Bytes> frog_scripts(const Manner& manner);

}  // namespace sample
