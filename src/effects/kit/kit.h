// What nearly every program needs. The other parts of the kit are included by those that use them.
#pragma once

#include "effects/draw.h"
#include "effects/events.h"
#include "effects/fades.h"
#include "effects/kit/actors.h"
#include "effects/kit/chance.h"
#include "effects/kit/particles.h"
#include "effects/kit/stage_tint.h"
#include "effects/kit/swarm.h"
#include "effects/kit/timeline.h"
