// The half of placement.h that says where everybody stands; placement_models.cpp has the models.
#include "arena/placement.h"

#include "arena/actor.h"
#include "state/battle_display.h"

namespace {

constexpr int BACK_ROW_DISTANCE = 516;
constexpr int FIRST_PULSE_PHASE = 31;
constexpr int SHADOWLESS_STAGE = 57;

struct Spot {
    int x, z, facing = 0;
};

struct PartySpots {
    std::array<Spot, 3> of_three;  // by row; also for one member, who stands at x = 0
    std::array<Spot, 2> of_two;    // by their order
};

constexpr PartySpots in_line(int z, int facing) {
    return {{{{-1600, z, facing}, {0, z, facing}, {1600, z, facing}}}, {{{-1000, z, facing}, {1000, z, facing}}}};
}

constexpr PartySpots on_both_sides(int z) {
    return {{{{-1000, z}, {0, -z, HALF_TURN}, {1000, z}}}, {{{0, z}, {0, -z, HALF_TURN}}}};
}

// By BattleLayout.
constexpr PartySpots PARTY_SPOTS[LAYOUT_COUNT] = {
    in_line(1700, 0),
    in_line(1700, 0),
    in_line(-1700, HALF_TURN),
    on_both_sides(2500),
    {{{{-1600, -200}, {0, 200, HALF_TURN}, {1600, -200}}}, {{{-1000, -200}, {1000, 200, HALF_TURN}}}},
    on_both_sides(3500),
    on_both_sides(4500),
    {{{{-1000, -2500, HALF_TURN}, {0, 2500}, {1000, -2500, HALF_TURN}}}, on_both_sides(2500).of_two},
    in_line(1700, 0),
};

void place_member(int row, int order, int party_size) {
    const PartySpots& spots = PARTY_SPOTS[btl_layout];
    Spot spot = party_size == 2 ? spots.of_two[order] : spots.of_three[row];
    if (party_size == 1) spot.x = 0;
    if (btl_displays[row].back_row) spot.z += spot.facing == 0 ? BACK_ROW_DISTANCE : -BACK_ROW_DISTANCE;
    if (party_size != 2 && btl_formation.battle_id == BATTLE_SILENTLY_SURROUNDED) spot.facing = 0;

    BattleActor& actor = btl_actor(row);
    actor.position = actor.home = psx_short(spot.x, 0, spot.z);
    actor.home_facing = spot.facing;
    actor.rotation = psx_short(0, btl_layout == LAYOUT_AMBUSH ? 0 : spot.facing, 0);
    actor.script.idle_index = btl_displays[row].idle_pose;
}

void btl_party_place() {
    std::vector<int> rows;
    for (int row : RowsOf{MEMBER_ROWS})
        if (btl_row_taken(row)) rows.push_back(row);
    for (int order = 0; int row : rows) {
        btl_actor(row).look.frog = false;
        btl_party_actor_setup(row);
        place_member(row, order++, int(rows.size()));
    }
}

// Enemies look to the middle of the field, unless they are the ones who are surrounded there.
int enemy_facing(int z) {
    const bool surrounded = layout_is_surrounding(btl_layout);
    return btl_layout == LAYOUT_FIRST_STRIKE || (z < 0) != surrounded ? HALF_TURN : 0;
}

bool stage_is_shadowless() { return btl_formation.setup.stage == SHADOWLESS_STAGE; }

}  // namespace

void btl_enemy_actors_setup() {
    for (int row : RowsOf{ENEMY_SIDE}) {
        BattleActor& actor = btl_actor(row) = {};  // nothing stays of the last fight's enemy
        btl_enemy_actor_setup(row);
        actor.script.idle_index = btl_displays[row].idle_pose;
        actor.home = btl_enemy_placement(row).position;
        actor.home_facing = enemy_facing(actor.home.z);
        actor.rotation = psx_short(0, btl_layout == LAYOUT_FIRST_STRIKE ? 0 : actor.home_facing, 0);
        actor.script.finished = true;
    }
}

void btl_enemy_place() {
    for (int row : RowsOf{ENEMY_SIDE}) btl_actor(row).position = btl_actor(row).home;
    btl_actors_reset(FIRST_ENEMY_ROW, BATTLE_ROWS);
}

void btl_enemy_bring_back(int row) {
    BattleActor& actor = btl_actor(row);
    actor.position = actor.home;
    actor.flags.no_shadow = stage_is_shadowless();
    actor.flags.no_turn_marker = false;

    // The spell and the camera aim at its parts, which are where it was last seen.
    const Vec3 way = psx_floats(actor.home) - actor.pose.positions[ROOT_PART];
    for (Vec3& part : actor.pose.positions) part = part + way;
}

void btl_party_actors_setup() {
    btl_party_place();
    btl_actors_reset(0, SPECIAL_ROW);
    if (!stage_is_shadowless()) return;
    for (BattleActor& actor : btl_actors) actor.flags.no_shadow = true;
}

void btl_actors_reset(int first, int end) {
    for (int row = first; row < end; row++) {
        BattleActor& actor = btl_actor(row);
        actor.flags = {.on_field = true, .blended = actor.flags.blended};
        if (row_is_enemy(row)) {
            actor.flags.on_field = btl_enemy_placement(row).on_field;
            actor.flags.hidden = !btl_enemy_placement(row).shown;
        }
        actor.requests = {.restart_script = true};
        actor.script.index = 0;
        actor.script.finished = true;
        actor.scale = PSX_ONE;
        actor.axis_scale = {PSX_ONE, PSX_ONE, PSX_ONE};
        actor.tint = {};
        actor.fade_level = 0;
        actor.look.pulse = FIRST_PULSE_PHASE;
        actor.look.speed = IdleSpeed::Normal;
    }
}
