#include "effects/dispatch.h"

#include "arena/action.h"
#include "arena/actor.h"
#include "arena/scene.h"
#include "arena/stage_motion.h"
#include "arena/tasks.h"
#include "effects/common/casting_glow.h"
#include "effects/common/hit_marks.h"
#include "effects/creature.h"
#include "effects/events.h"
#include "effects/kit/morph.h"
#include "effects/programs.h"
#include "effects/summon.h"
#include "engine/log.h"
#include "engine/thread.h"

namespace {

constexpr int MAGIC_SCREEN_SHATTER = 25;
constexpr int LAST_PLAIN_LIMIT = 55, SECOND_HALVES_WITH_ANIMATIONS[] = {77, 79};

std::unique_ptr<Thread> loader_thread;
const EffectProgram* preloaded = nullptr;  // until it is started

// Releases the cast's sounds when its last task has gone, or the pools are reset.
struct SoundKeeper {
    std::shared_ptr<void> on_end{nullptr, [](void*) { eff_sounds_release(); }};
    bool run(int) { return eff_main_pool.live > 0; }
};
TaskHandle<SoundKeeper> sound_keeper;

bool is_thrown(int kind) { return kind == COMMAND_ITEM || kind == COMMAND_SCATTER || kind == COMMAND_HURL; }

void load(const EffectProgram& program) {
    if (!program.files) return;
    if (program.make_room && !program.files->list) program.make_room();
    eff_files_load(*program.files);
    if (!program.files->sounds.empty()) eff_sounds_preload(program.files->sounds);
}

void prepare(const EffectProgram& program) {
    const bool is_ready = std::exchange(preloaded, nullptr) == &program && program.files && program.files->list;
    if (!is_ready) load(program);
    eff_start_count++;
    eff_morphs_undo(program.files);
    if (eff_stage_fade_level == 0) eff_stage_fade_colour = {};
    if (eff_sounds_preloaded() && !sound_keeper) sound_keeper = eff_task_add_essential(SoundKeeper{}, eff_second_pool);
}

void start(int kind, int id) {
    const EffectProgram* program = eff_program_find(kind, id, btl_multi_target);
    if (!program) return;
    prepare(*program);
    const Cast cast = {btl_target_mask, btl_attacker_row, kind, id};
    if (kind == COMMAND_SUMMON) return eff_summon_sequencer_start(*program, cast);
    if (program->creature.name) return eff_start_model_action(*program, cast);
    program->start(cast);
}

}  // namespace

void eff_battle_begin() {
    eff_loader_thread_wait();
    eff_preload_is_summon = false;
    preloaded = nullptr;
    eff_events_clear();
    eff_sounds_release();
    eff_magic_limit_load();
    eff_hitmark_load();
}

void eff_preload_action(int row) {
    const BattleActor& actor = btl_actor(row);
    eff_preload_row = row;
    eff_preload_is_summon = actor.command_kind == COMMAND_SUMMON;
    const EffectProgram* program = eff_program_find(actor.command_kind, actor.action_id, btl_multi_target);
    if (!program || !program->files) return;
    eff_loader_run([program] {
        load(*program);
        preloaded = program;
    });
}

// The loader touches the scene and the driver, so it runs at once on this thread.
void eff_loader_run(std::function<void()> loader) {
    if (!loader) return;
    if (loader_thread) return eng_log("ERROR: MAGIC THREAD ALREADY IN USE \n");
    btl_effect_instances_clear();
    loader_thread = thread_new({.entry = std::move(loader), .name = "effect loader", .run_inline = true});
    eff_loader_busy = true;
    if (!thread_create(*loader_thread)) eng_log("ERROR: COULD NOT START MAGIC THREAD \n");
    eff_loader_thread_poll();
}

void eff_loader_thread_poll() {
    if (loader_thread && thread_state(*loader_thread) == ThreadState::Finished) eff_loader_thread_wait();
}

void eff_loader_thread_wait() {
    loader_thread.reset();
    eff_loader_busy = false;
}

void eff_start_action(int row) {
    btl_hit_no_digits = false;
    const BattleActor& actor = btl_actor(row);
    const int kind = actor.command_kind, id = actor.action_id;
    if (is_thrown(kind)) return;

    // The party and whoever casts it vanish with the picture, and would never finish.
    if (kind == COMMAND_MAGIC && id == MAGIC_SCREEN_SHATTER)
        for (int vanishing : RowsOf{MEMBER_ROWS | row_bit(row)}) btl_actor(vanishing).script.finished = true;
    if (const std::string name = eff_limit_animations_name(id); kind == COMMAND_LIMIT && !name.empty())
        b3d_limit_model_load(false, actor.model, name);
    start(kind, id);
}

void eff_start_item_action(int row) {
    btl_hit_no_digits = false;
    const BattleActor& actor = btl_actor(row);
    if (is_thrown(actor.command_kind)) start(actor.command_kind, actor.action_id);
}

void eff_start_limit_stage(int stage) { start(KIND_LIMIT_STAGE, stage); }

std::string eff_limit_animations_name(int id) {
    const bool has_some =
        (id >= 0 && id <= LAST_PLAIN_LIMIT) || std::ranges::count(SECOND_HALVES_WITH_ANIMATIONS, id) > 0;
    return has_some ? eng_format("LB%02d", id) : "";
}
