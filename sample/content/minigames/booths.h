// The fairground's booths.
#pragma once

#include "sample/content/rooms/fair.h"

namespace sample {

Booth zandrel_booth();
Booth condor_booth();
Booth coaster_booth();
Booth submarine_booth();

}  // namespace sample
