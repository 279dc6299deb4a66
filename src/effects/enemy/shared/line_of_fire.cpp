/*
 * Each run draws the ball turned along its aim, for `life` frames.
 */
#include "effects/enemy/shared/line_of_fire.h"

bool BallOnLine::run(int frame) const {
    const Xyz at = aim.at(frame, flight);
    ball.draw(at, eff_line_of_fire(at, aim.to - aim.from), frame, level(frame));
    return frame + 1 < life;
}
