// The items that have programs of their own.
#include "effects/programs.h"

EffectPrograms eff_item_programs() {
    using namespace action_ids;
    return {
        // name, actions, start, files, creature
    };
}
