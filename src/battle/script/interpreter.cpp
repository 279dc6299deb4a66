#include "battle/script/interpreter.h"

#include "arena/files/model.h"
#include "arena/screen.h"
#include "battle/script/animation_step.h"
#include "battle/script/commands.h"
#include "battle/script/handlers.h"
#include "battle/show/show.h"
#include "engine/log.h"
#include "state/game_clock.h"

namespace {

constexpr int MOST_COMMANDS_A_FRAME = 1000;

Flow run_next_byte(ScriptRun& run) {
    ByteReader reader(run.code, run.command_position = run.actor.script.position);
    const uint8_t code = reader.u8();
    const ScriptCommand* command = bas_command(code);
    if (command)
        for (size_t n = 0; n < command->operands.size(); n++)
            run.args[n] = command->operands[n] == 'w' ? reader.s16() : reader.u8();
    if (!reader.ok()) return Flow::Broken;

    run.actor.script.position = uint8_t(reader.position());
    if (command) return command->run(run);
    run.play(code);
    return Flow::Animate;
}

Flow run_commands(ScriptRun& run) {
    run.actor.animation.next_frame = 0;
    for (int count = 0; count < MOST_COMMANDS_A_FRAME; count++)
        if (const Flow flow = run_next_byte(run); flow != Flow::Next) return flow;
    return Flow::Broken;
}

// The fight must go on, so the script counts as finished.
void give_up(ScriptRun& run) {
    ScriptWords& words = btl_show.scripts;
    if (!row_in(words.broken_logged, run.row))
        eng_log("[BATTLE] Script %d of row %d is missing or damaged\n", run.actor.script.index, run.row);
    words.broken |= row_bit(run.row);
    words.broken_logged |= row_bit(run.row);
    bas_halt(run);
}

void animate(int row, BattleActor& actor) {
    if (actor.animation.frozen) return;
    actor.animation.frames_played++;
    const IdleSpeed speed = actor.script.index == actor.script.idle_index ? actor.look.speed : IdleSpeed::Normal;
    if (speed == IdleSpeed::Half && btl_frame_tick % 2 == 0) return;
    btl_anim_step(row, speed != IdleSpeed::Frozen);
    if (speed == IdleSpeed::Double) btl_anim_step(row);
}

}  // namespace

void ScriptRun::select() {
    if (actor.script.index == SCRIPT_ENTER_FIELD) actor.flags.on_field = true;
    ByteView source = bas_built_in_script(actor.script.index);
    if (source.empty() && actor.model) source = b3d_script(actor.model->data, actor.script.index);
    source = source.first(actor.model ? std::min(source.size(), storage.size()) : 0);
    std::ranges::copy(source, storage.begin());
    code = ByteView(storage).first(source.size());
}

void ScriptRun::restart() {
    select();
    actor.script.resume = true;
    actor.script.position = actor.script.wait = 0;
    btl_show.scripts.broken &= ~row_bit(row);
}

void ScriptRun::repeat_command() { actor.script.position = command_position; }

Flow ScriptRun::skip_past(uint8_t marker) {
    const auto found = std::find(code.begin() + actor.script.position, code.end(), marker);
    actor.script.position = uint8_t(found - code.begin() + 1);
    return found == code.end() ? Flow::Broken : Flow::Next;
}

void ScriptRun::play(int animation) {
    actor.animation.number = animation;
    actor.animation.frames_played = 0;
}

void btl_anim_script_run(int row) {
    if (btl_paused) return;
    ScriptRun run = {row, btl_actor(row)};
    if (std::exchange(run.actor.requests.restart_script, false))
        run.restart();
    else
        run.select();

    Flow flow = Flow::Animate;
    if (row_in(btl_show.scripts.broken, row) || !run.actor.model)
        flow = Flow::Broken;
    else if (run.actor.script.resume)
        flow = run_commands(run);

    if (flow == Flow::Animate) animate(row, run.actor);
    if (flow == Flow::Broken) give_up(run);
}
