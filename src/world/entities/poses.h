// Each entity's animation, and its model's place in the view.
#pragma once

// Poses the entities whose ground is shown, with their trails and shadows.
void wm_models_update();
