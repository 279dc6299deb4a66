#include "effects/kit/actors.h"

#include <algorithm>

Xyz eff_position(int row) { return btl_actor(row).position; }
int eff_facing(int row) { return btl_actor(row).rotation.y; }
Xyz eff_special_point(int row, int special) { return eff_part_point(row, btl_actor_special_part(row, special)); }
Xyz eff_hit_point(int row) { return eff_special_point(row, SPECIAL_ANCHOR); }
Xyz eff_top_point(int row) { return eff_special_point(row, SPECIAL_TOP); }
Xyz eff_part_point(int row, int part) { return eff_actor_part_position(row, part); }
int eff_part_count(int row) { return std::max(btl_actor(row).bone_count, 1); }

int eff_size(int row) { return btl_actor(row).size; }
int eff_capped_size(int row, int more, int most) { return std::min(eff_size(row) + more, most); }
int eff_actor_scaled_size(int row) { return int(int64_t{eff_size(row)} * 16 * btl_actor(row).scale >> 12); }

Xyz eff_ahead(int row, int distance) { return -eff_on_ring(eff_facing(row), distance); }
Xyz eff_in_front(int row, int distance) { return eff_hit_point(row) + eff_ahead(row, distance); }
