// A clock grows in front of the target, with a dial and a hand on either side. The hands sweep up to twelve and stop;
// then all of it spins and shrinks away.
#include "effects/kit/apparitions.h"
#include "effects/kit/kit.h"

enum { HAND, FACE, DIAL };
EffectFiles stopped_clock_files("MAGIC/STOP",
                                {solid_model("HAND.RSD", 100).two_sided(), solid_model("FACE.RSD", 100).two_sided(),
                                 glow_model("DIAL.RSD", 100).two_sided()});

void eff_stop_start(const Cast& cast) {
    EffectFiles& files = stopped_clock_files;
    const ClockLook look = {.face = files.model(FACE),
                            .ring = files.model(DIAL),
                            .hand = files.model(HAND),
                            .afterimage = files.model(HAND)};
    eff_fan_out(cast.targets, 1, [=](int row) { eff_stop_clock(look, row); });
    eff_sound_play(87, eff_sound_pan_targets(cast.targets));
}
