/*
 * Plays a cast on a test battlefield frame by frame and notes what comes of it: sounds, hits,
 * creature events, pictures and the length of the run. The constructor hooks into the field's
 * frame and keeps a copy of the actors and the camera before any cast; cast() sets up the action
 * and steps until the effect ends, reset() puts the actors back, and changes() compares the battle
 * with the copy. The hooks and the loop share now, the current frame, which is below 0 in a
 * summon's lead-in.
 */
#include "tests/effects/gallery/studio.h"

#include "arena/action.h"
#include "arena/actor_draw.h"
#include "arena/hooks.h"
#include "arena/placement.h"
#include "arena/scene.h"
#include "arena/screen.h"
#include "arena/stage_motion.h"
#include "effects/creature.h"
#include "effects/dispatch.h"
#include "effects/kit/kit.h"
#include "effects/overhead.h"
#include "effects/status_looks.h"
#include "engine/random.h"
#include "model/geometry_state.h"
#include "model/packet.h"
#include "sound/sound.h"
#include "state/game_clock.h"

namespace {

constexpr int LONGEST_RUN = 2500, LONGEST_AFTERMATH = 60;
constexpr int SUMMON_LEAD_IN = 15, PAUSE_FRAMES = 3;
constexpr uint32_t SEED = 7;

// An animation stays on its last frame. The creature goes on to its next, and repeats its last.
void run_script(int row) {
    ActorAnimation& playing = btl_actor(row).animation;
    const B3dModel* model = btl_actor(row).model;
    const Animation* animation = b3d_animation(playing.limit, playing.number, model);
    if (!animation || playing.frozen || (row != SPECIAL_ROW && !playing.limit && playing.number == 0)) return;
    playing.index = playing.number;
    // next_frame counts on past the end while frame is held: with 10 frames, frame stops at 9. In
    // the creature's row next_frame goes back to 0 once it reaches 10, and the number moves on if
    // the model has a next animation.
    playing.frame = std::min(playing.next_frame++, animation->frame_count() - 1);
    if (row != SPECIAL_ROW || playing.next_frame < animation->frame_count()) return;
    playing.next_frame = 0;
    if (b3d_animation(false, playing.number + 1, model)) playing.number++;
}

void set_action(const Shot& shot, int results) {
    const Cast& cast = shot.cast;
    btl_hit_results.clear();
    // Goes through the targets once per result, so 13 results on 3 targets make 39 entries.
    for (int n = 0; n < results; n++)
        for (int row : RowsOf{cast.targets}) btl_target_result_add({.row = row, .number = 100});
    btl_action_aim_at(eff_mask_count(cast.targets) == 1 ? cast.first_target() : SEVERAL_TARGETS);
    btl_attacker_row = cast.attacker;
    btl_multi_target = shot.several_results;
    btl_target_mask = cast.targets;
    btl_reflect_mask = shot.reflecting;
    // Both start empty, so a row that needs targets connected or knocked out sets them in prepare,
    // which runs later.
    btl_connected_mask = btl_ko_mask = 0;
    btl_actor(cast.attacker).command_kind = cast.kind == KIND_MAGIC_ON_SEVERAL ? COMMAND_MAGIC : cast.kind;
    btl_actor(cast.attacker).action_id = cast.id;
}

void start(const Cast& cast, const GalleryRow& row) {
    if (row.start) return row.start(cast);
    if (cast.kind == KIND_LIMIT_STAGE) return eff_start_limit_stage(cast.id);
    eff_start_action(cast.attacker);
    eff_start_item_action(cast.attacker);
    if (cast.kind == COMMAND_LIMIT && !eff_limit_animations_name(cast.id).empty())
        btl_actor(cast.attacker).animation = {.limit = true};
}

}  // namespace

BattlefieldSetup studio_setup() {
    return {
        .mode = GRAPHICS_MODE_LOW,
        .foes =
            {{0, 1900, -1800}, {2, 0, -1700}, {4, -1700, -1900}, {0, -1400, -3900}, {2, 400, -3900}, {0, 2200, -3400}},
        .view = {{10400, -3700, 4200}, {200, -200, -400}}};
}

std::vector<int> Outcome::hit_frames() const {
    std::vector<int> frames;
    for (const Posted& hit : hits) frames.push_back(hit.frame);
    return frames;
}

Studio::Studio(const BattlefieldSetup& setup) : field(setup) {
    btl_hooks = {run_script, eff_actor_overhead_draw};
    eff_battle_begin();
    snd_effect_listen([this](int id) {
        if (id != 0 && now >= 0) outcome.sounds.push_back({now, id});
    });
    field.before_actors = [this] {
        if (script_step_ && btl_effects_run) script_step_();
        for (int row : RowsOf{MEMBER_ROWS | ENEMY_SIDE}) eff_actor_status_look_update(row);
    };
    field.after_actors = [this] {
        // These were popped in after_pools and have waited for this hook. The list is emptied
        // before they are read.
        for (const EffectEvent& event : std::exchange(creature_events_, {})) eff_creature_event_read(event);
        gpu_set_enabled(drawing_ != Drawing::Off);
    };
    field.after_pools = [this] {
        while (const std::optional<EffectEvent> event = eff_event_pop()) {
            if (event->kind == EFF_EVENT_CREATURE_SHOW || event->kind == EFF_EVENT_CREATURE_HIDE) {
                creature_events_.push_back(*event);
                outcome.creature.push_back({now, *event});
            } else if (event->kind != EFF_EVENT_LOADER_POLL) {
                outcome.hits.push_back({now, *event});
            }
        }
        if (capture_is_due()) outcome.captures.insert(now);
        if (on_queued) on_queued();
    };
    for (int n = 0; n < 2; n++) frame(Drawing::Posed, false);
    // Taken once two frames have run. reset() restores the actors from here, and changes()
    // measures against all three.
    actors_ = btl_actors;
    eye_ = bcam_eye;
    focus_ = bcam_focus;
}

// The listener holds this, so it must not outlive the Studio.
Studio::~Studio() { snd_effect_listen(nullptr); }

// Posed has the GPU on from the start of the frame, and Off keeps it off until the end; with any
// other value, after_actors turns it on partway.
void Studio::frame(Drawing drawing, bool shown) {
    drawing_ = drawing;
    gpu_set_enabled(drawing == Drawing::Posed);
    field.draws_queues = shown || timed_frame;
    field.show_scenery(field.draws_queues || capture_is_due());
    field.present = shown;
    timed_frame ? timed_frame() : field.frame();
    gpu_set_enabled(true);
}

VideoPicture Studio::view() {
    frame(Drawing::Posed, true);
    return view_of(field.screen.picture());
}

void Studio::reset() {
    eff_tasks_reset();
    eff_events_clear();
    eff_sounds_release();
    creature_events_.clear();
    btl_scene_extra_model_free(eff_battle_scene);
    btl_draw_requests_reset();
    btl_actors = actors_;
    btl_action_reset();
    btl_stage_flags = eff_stage_fade_level = 0;
    btl_projection_distance = BTL_PROJECTION_DISTANCE;
    bcam_reset();
    frame(Drawing::Posed, false);
}

void Studio::play(const Shot& shot, const GalleryRow& row) {
    const Cast& cast = shot.cast;
    // A fixed seed gives a shot the same random numbers each time. set_action comes before
    // prepare, which may change the masks that it clears.
    eng_srand(SEED);
    set_action(shot, row.results);
    if (row.prepare) row.prepare(cast);
    if (!row.start) eff_preload_action(cast.attacker);
    // It may capture the frame before.
    frame(Drawing::Posed, shot.pictures.contains(-1));
    if (shot.pictures.contains(-1)) outcome.pictures[-1] = view_of(field.screen.picture());

    const int first = cast.kind == COMMAND_SUMMON ? -SUMMON_LEAD_IN : 0;
    // Asks for as many idle tasks as the main pool has places, so that the effect starts in a
    // crowd. In a summon they last 15 frames longer, to make up for the lead-in.
    for (int n = 0; shot.crowded_for > 0 && n < int(eff_main_pool.size); n++)
        eff_show(shot.crowded_for - first, [](Frame) {});
    // Holds variables of this call by reference, so it must be cleared before play() returns. The
    // effect starts inside the first frame, from before_actors.
    script_step_ = [&] {
        if (now == first) start(cast, row);
        if (row.each_frame) row.each_frame(cast, now);
    };
    // The first frame needs no live task, as the effect starts within it. After that the loop
    // lasts while the main pool has tasks, a creature event waits, or a picture is due at now or
    // later: with the effect over at 25 and a picture asked for at 40, it goes on through 40.
    for (now = first; now == first || eff_main_pool.live > 0 || !creature_events_.empty() ||
                      shot.pictures.upper_bound(now - 1) != shot.pictures.end();
         now++) {
        if (now == shot.stop_at || now == LONGEST_RUN) break;
        // Paused frames leave now as it is, so they don't shift the frames after them. The last of
        // their pictures is kept.
        if (now == shot.pause_at) {
            btl_paused = true;
            for (int n = 0; n < PAUSE_FRAMES; n++) outcome.paused_picture = view();
            btl_paused = false;
        }
        // was_running is read before the frame, in which the last task may end. If tasks are live
        // going into frame 30 but not into 31, runs is 31; frames added just for pictures don't
        // count.
        const bool shown = now >= 0 && shot.pictures.contains(now),
                   was_running = now == first || eff_main_pool.live > 0;
        frame(shown ? Drawing::Posed : shot.drawing, shown);
        if (shown) outcome.pictures[now] = view_of(field.screen.picture());
        if (was_running) outcome.runs = now + 1;
    }
    if (now == LONGEST_RUN) outcome.runs = -1;
    if (now == shot.stop_at) eff_tasks_reset();
    script_step_ = nullptr;
}

Outcome Studio::cast(const Shot& shot, const GalleryRow& row) {
    if (row.before.kind != COMMAND_NOTHING) {
        // The earlier action has the same attacker and targets. Its outcome is cleared below, so
        // only what it did to the battle carries over.
        Shot earlier = {shot.cast, shot.several_results, 0, shot.drawing};
        earlier.cast.kind = row.before.kind;
        earlier.cast.id = row.before.id;
        play(earlier, row);
    }
    outcome = {};
    play(shot, row);
    // At least two frames follow, then more while the other pools are busy or the camera is on its
    // way home, 60 at most. now goes on counting, so late sounds and hits keep their true frame.
    for (int n = 0;
         n < LONGEST_AFTERMATH && (n < 2 || eff_second_pool.live + eff_small_pool.live > 0 || bcam_home_return);
         n++, now++)
        frame(Drawing::Posed, false);
    return std::exchange(outcome, {});
}

std::vector<std::string> Studio::changes(int differs) const {
    std::vector<std::string> found;
    const auto check = [&](bool as_it_was, const std::string& what) {
        if (!as_it_was) found.push_back(what);
    };
    check(psx_geom.stack.depth == 0, "the matrix stack");
    if (differs & OUTLIVES) return found;

    check(eff_second_pool.live + eff_small_pool.live == 0, "a task that doesn't end");
    check(!eff_sounds_preloaded(), "preloaded sounds");
    for (const OffscreenSlot& slot : eff_battle_scene->stage_copies)
        check(slot.state == OffscreenState::Free, "a capture slot");
    if (!(differs & CHANGES_STAGE)) {
        check(btl_stage_flags == 0, "the stage's flags");
        check(eff_stage_fade_level == 0, "the stage's fade");
        check(!btl_effect_sequence, "the effect sequence");
        check(btl_projection_distance == BTL_PROJECTION_DISTANCE, "the projection");
        check(btl_shake_offset == PsxPoint{} && btl_camera_angles == PsxSVector{}, "the view's shake or roll");
        check(eff_length(bcam_eye - eye_) + eff_length(bcam_focus - focus_) < 5, "the camera");
    }
    for (int row : RowsOf{differs & CHANGES_ACTORS ? 0u : MEMBER_ROWS | ENEMY_SIDE}) {
        const BattleActor &is = btl_actors[row], &was = actors_[row];
        const std::string actor = "actor " + std::to_string(row) + "'s ";
        check(is.position == was.position, actor + "place");
        check(is.rotation == was.rotation, actor + "angles");
        check(is.scale == was.scale && is.axis_scale == was.axis_scale, actor + "scale");
        check(is.flags == was.flags, actor + "flags");
        // A tint left over at fade level 0 passes; it's compared only while the level isn't 0.
        check(is.fade_level == was.fade_level && (is.fade_level == 0 || is.tint == was.tint), actor + "tint");
        check(is.look.frozen == was.look.frozen && is.animation.frozen == was.animation.frozen, actor + "pace");
    }
    return found;
}

// Gives the share of pixels that differ, from 0 to 1. b needs at least as many pixels as a, or
// at() throws, and a must have some, as their number divides.
double difference(const VideoPicture& a, const VideoPicture& b) {
    int different = 0;
    for (size_t i = 0; i < a.pixels.size(); i++) {
        const auto apart = [&](int shift) {
            return std::abs((a.pixels[i] >> shift & 31) - (b.pixels.at(i) >> shift & 31));
        };
        // Takes five bits of each colour, leaving out green's lowest, and lets a sum of up to 3
        // pass: channels 1, 1 and 1 apart count as equal, 2, 1 and 1 as different.
        different += apart(0) + apart(6) + apart(11) > 3;
    }
    return double(different) / double(a.pixels.size());
}
