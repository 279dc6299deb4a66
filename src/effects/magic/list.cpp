// The spells.
#include "effects/programs.h"

EffectStart eff_magic22_start;
EffectStart eff_magic27_start;
EffectStart eff_magic47_start;
extern EffectFiles breaking_shell_files;
extern EffectFiles flames_files;
extern EffectFiles ice_block_files;

EffectPrograms eff_magic_programs() {
    using namespace action_ids;
    return {
        // name, actions, start, files, creature
        {"breaking_shell", {magic(22)}, eff_magic22_start, &breaking_shell_files},
        {"flames", {magic(27), item(53), enemy(30, 41, 45)}, eff_magic27_start, &flames_files},
        {"ice_block", {magic(47)}, eff_magic47_start, &ice_block_files},
    };
}
