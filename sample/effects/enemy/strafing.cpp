// The marks of the strafing fire are cut from the sheet of the hit marks.
#include "sample/effects/sheets.h"

namespace sample {

void strafing(EffectFolder& folder) {
    folder.sprites("STRAFE", hit_mark_tables().at(3));
    folder.sound(487, sfx::knock(72, 0.06));
    Notes rattle;
    for (int n = 0; n < 16; n++) rattle = rattle + later(0.13 * n, sfx::clang(70 + n * 5 % 9, 0.12));
    folder.sound(551, rattle);
}

}  // namespace sample
