// Advancing an actor's animation, and telling its script when the last frame has been shown.
#pragma once

// Without `advance` the same frame comes again. An animation that the model lacks is over at once.
void btl_anim_step(int row, bool advance = true);
