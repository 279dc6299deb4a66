// Entities that touch each other.
#pragma once

#include "world/entities/pool.h"

// Notes whom the entity touches, and answers whether it has walked into that one. Finding nobody changes nothing.
bool wm_entity_contact(WmEntity& entity);
