#include "battle/entrance.h"

#include <span>

#include "arena/actor.h"
#include "arena/overlays.h"
#include "arena/placement.h"
#include "arena/scene.h"
#include "arena/stage_motion.h"
#include "battle/menu/menu.h"
#include "battle/show/deaths.h"
#include "battle/show/scene_step.h"
#include "battle/show/show.h"
#include "effects/dispatch.h"
#include "state/battle_display.h"
#include "state/battle_random.h"
#include "state/modes.h"

namespace {

constexpr int ENTRANCE_FRAMES = 61, FOLLOW_ON_FRAMES = 30;
constexpr int FOLLOW_ON_INTRO = 84;
constexpr int STAGGER_FRAMES = 4;

void build_scene() {
    BattleSceneObject& scene = *btl_scene_create();
    bmenu_scene_textures_load(scene.window_batches, btl_scene_window_options(scene).instance_pool,
                              btl_scene_pool(scene));
    btl_camera_stage_load();
    btl_scene_parents_init(btl_rand16);
    btl_scene_step_reset();
    eff_battle_begin();
    bcam_restart(CAMERA_INTRO);
    eff_curtain_task_add();
}

void open_menu_and_load_enemies() {
    bmenu_start();
    app_transition_code = TRANSITION_BATTLE_MENU;
    btl_show.countdown = ENTRANCE_FRAMES;
    btl_enemy_models_load();
}

void load_party_and_set_up_enemies() {
    btl_party_models_load();
    btl_enemy_actors_setup();
}

// So that enemies of a kind don't breathe in step.
void btl_enemy_idle_stagger() {
    if (btl_formation.setup.flags & SETUP_IN_STEP) return;
    for (int row : RowsOf{ENEMY_SIDE}) {
        if (!btl_row_taken(row)) continue;
        for (int frame = 0; frame < STAGGER_FRAMES * (row - FIRST_ENEMY_ROW); frame++) btl_actor_anim_script_start(row);
    }
}

// So that whoever is down already isn't seen to fall.
void let_the_fallen_lie() {
    constexpr int LONGEST_FALL = 30;
    for (int row : RowsOf{MEMBER_ROWS}) {
        if (!btl_row_taken(row) || btl_displays[row].idle_pose != POSE_LYING) continue;
        btl_actor(row).script.index = POSE_LYING;
        for (int frame = 0; frame < LONGEST_FALL; frame++) btl_actor_anim_script_start(row);
    }
}

void fade_in(RowMask rows) {
    for (int row : RowsOf{rows})
        if (btl_row_taken(row)) btl_actor(row).requests.fade_in = true;
}

void enemies_enter() {
    btl_enemy_place();
    btl_enemy_idle_stagger();
    fade_in(ENEMY_SIDE);
}

void first_enemies_enter() {
    enemies_enter();
    btl_show.stage = ShowStage::EnemiesShown;
}

void party_enters() {
    btl_party_actors_setup();
    let_the_fallen_lie();
    fade_in(MEMBER_ROWS);
    btl_show.stage = ShowStage::Entrance;
}

void clear_the_field() {
    btl_show.stage = ShowStage::Ending;
    btl_show.ending = {};
    for (int row : RowsOf{ENEMY_SIDE}) {
        btl_actor(row).flags.no_script = true;
        btl_actor(row).flags.on_field = false;
    }
    bmenu_unpause();
    btl_formation_read();
    bcam_intro_id = FOLLOW_ON_INTRO;
    bcam_restart(CAMERA_INTRO);
}

void load_next_enemies() {
    for (int row : RowsOf{ENEMY_SIDE}) btl_actor_pose_reset(row);
    btl_show.stage = ShowStage::Entrance;
    btl_show.countdown = FOLLOW_ON_FRAMES;
    btl_enemy_models_load();
}

// A step is done once, and then its frames' work until its condition holds: one frame, if it has none.
struct EntranceStep {
    void (*act)() = nullptr;
    bool (*until)() = nullptr;
};

bool countdown_over() { return btl_show.countdown == 0; }

constexpr EntranceStep FIRST_BATTLE[] = {
    {build_scene},
    {},
    {open_menu_and_load_enemies},
    {},
    {load_party_and_set_up_enemies},
    {first_enemies_enter},
    {party_enters, countdown_over},
};

constexpr EntranceStep FOLLOW_ON_BATTLE[] = {
    {clear_the_field, [] { return !btl_deaths_running(); }},
    {load_next_enemies},
    {},
    {btl_enemy_actors_setup},
    {enemies_enter, countdown_over},
};

}  // namespace

bool btl_load_step(bool follow_on) {
    using Steps = std::span<const EntranceStep>;
    const Steps steps = follow_on ? Steps(FOLLOW_ON_BATTLE) : Steps(FIRST_BATTLE);
    ShowProgress& progress = btl_show.entrance;
    const EntranceStep& step = steps[progress.index];

    if (!std::exchange(progress.started, true) && step.act) step.act();
    btl_frame_work();
    if (step.until && !step.until()) return false;

    progress = {.index = progress.index + 1};
    if (progress.index < std::ssize(steps)) return false;
    progress = {};
    btl_show.stage = ShowStage::Running;
    return true;
}
