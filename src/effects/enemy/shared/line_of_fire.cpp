#include "effects/enemy/shared/line_of_fire.h"

#include "effects/draw.h"

bool BallOnLine::run(int frame) const {
    const Xyz at = aim.at(frame, flight);
    const Placement place = {.angles = TIPPED_FORWARD, .scale = 8192, .in = eff_line_of_fire(at, aim.to - aim.from)};
    for (int n = 0; n < 3; n++)
        eff_draw_model({{first_model.files, first_model.entry + n}, Brightness{16 * level(frame)}}, place);
    eff_draw_sprite({glare, frame % 2, 20 * level(frame)}, eff_point_matrix(at, 12288));
    return frame + 1 < life;
}
