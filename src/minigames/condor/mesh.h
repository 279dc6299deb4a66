// Which triangle of the walk mesh holds a place.
#pragma once

#include "minigames/condor/data.h"

bool condor_point_in_region(const CondorRegion& region, CondorPoint place);

// These answer CONDOR_NO_REGION off the mesh. The second tries the region's neighbours first.
int condor_mesh_find(const CondorData& data, CondorPoint place);
int condor_mesh_find_near(const CondorData& data, int region, CondorPoint place);
