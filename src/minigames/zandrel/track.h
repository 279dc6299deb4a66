// Going along the track, for the birds and the camera alike.
#pragma once

#include "minigames/zandrel/state.h"

int zan_angle_between(const PsxSVector& from, const PsxSVector& to);  // a heading, 0-4095

// On its lane at that point, and bound for the next.
void zan_mover_place(int point, const ZanCourse& course, ZanMover& mover);
// It has reached its next line. The one after that is the first of these that it is still short of.
void zan_mover_pass_line(int first_tried, int count, const ZanCourse& course, ZanMover& mover);
void zan_mover_aim(const ZanCourse& course, ZanMover& mover);

// A frame's turn, by one `inertia`th of what is missing, and its way.
void zan_mover_advance(int speed, int inertia, ZanMover& mover);

// Under the mover, of a plane as steep as the track is there that goes through the left edge of point `through`.
std::optional<int> zan_track_height(int through, const ZanCourse& course, const ZanMover& mover);

void zan_object_trigger(int trigger, ZanState& race);
