// The timeline, and what becomes of stage and actors meanwhile.
#include "arena/placement.h"
#include "arena/scene.h"
#include "effects/enemy/swelling_sun/scenes.h"
#include "effects/kit/held.h"

namespace swelling_sun {
namespace {

// Frames of the scene. The field comes back 20 frames after the white pulse of 1357, when all is
// white. LAST_FRAME is the last of the nova's 70 frames, 1647 + 69, and must move with them.
constexpr int INTO_SPACE = 20, BACK_ON_THE_FIELD = 1377, NOVA = 1647, LAST_FRAME = 1716;

// Stands in the channel column for a sound that is played without a channel.
constexpr int PLAIN = 0;
struct Sound {
    int frame, channel, id;
};
// Sounds of the same frame start in the order given here, so at NOVA channel 2 gets 0 before 688.
constexpr Sound SOUNDS[] = {{1, 1, 41},        {20, 3, 740},   {20, 1, 503},  {20, 2, 676},       {110, 1, 724},
                            {160, 1, 680},     {235, 2, 306},  {325, 3, 652}, {340, 1, 306},      {440, 1, 304},
                            {480, PLAIN, 741}, {510, 1, 437},  {530, 1, 657}, {565, 1, 111},      {655, 1, 437},
                            {685, 1, 250},     {690, 1, 250},  {695, 1, 250}, {710, 1, 279},      {710, 2, 115},
                            {780, 3, 163},     {810, 1, 130},  {870, 1, 572}, {960, 1, 393},      {990, 1, 383},
                            {1020, 1, 386},    {1020, 2, 743}, {NOVA, 2, 0},  {NOVA, PLAIN, 742}, {NOVA, 2, 688}};

// The parameter's type lets a cue write a comet as a bare list. The flights are matched to other
// cues by hand: from 12000 at 240 a frame, the one of 480 needs 50 frames, and in 530 the icy
// planet breaks and the impact flash starts.
void add(const Comet& comet) { eff_task_add(comet); }

// The start is a plain function pointer, so a lambda in the table can't capture anything and has
// to hold its numbers itself.
struct Cue {
    int frame;
    void (*start)();
};
// clang-format off
constexpr Cue CUES[] = {
    {INTO_SPACE, shatter_sky},
    {INTO_SPACE, [] { show_stars(BACK_ON_THE_FIELD + 1 - INTO_SPACE); }},
    {110, show_chart},
    {160, show_sliding_lines},
    {210, show_listed_lines},
    {235, [] { show_formula(FIRST_FORMULA, {-700, -400, 4000}); }},
    {235, [] { add({{0, -5000, -10000}, {-1, 27, -54}, 90, {4096, 4096, 0}, 4096}); }},
    {265, [] { show_formula(SECOND_FORMULA, {0, 100, 4000}); }},
    {325, show_galaxy},
    {325, [] { add({{-150, -2550, -14900}, {-1, 27, -54}, 90, 4096, 0}); }},
    {440, [] { white_pulse(60); }},

    {480, shatter_icy_planet},
    {480, [] { add({{0, 0, 12000}, {0, 0, -240}, 85, 16128, 0}); }},
    {500, [] { show_caption(0); }},
    {530, [] { show_impact_flash(30, 12288, true); }},
    {565, show_ringed_planet},
    {565, [] { show_caption(1); }},
    {615, show_ice_field},
    {710, show_giant},
    {710, [] { add({{0, 0, 25000}, {0, 0, -357}, 100, {4096, 4096, 8192}, {4096, 4096, 8192}}); }},
    {715, [] { show_caption(2); }},
    {830, [] { show_impact_flash(20, 32512, false); }},
    {849, [] { white_flash(40); }},

    {870, show_inner_system},
    {870, [] { add({{400, 800, 20000}, {-5, -10, -344}, 60, {12288, 12288, 24576}, 0}); }},
    {960, show_lens_flare},
    {960, [] { white_flash(20); }},
    {990, show_bulging_sun},
    {1012, show_swelling_sun},
    {1020, show_ignition},
    {1077, [] { show_caption(3); }},
    {1077, shatter_scorched_planet},
    {1167, [] { show_caption(4); }},
    {1167, shatter_veiled_planet},
    {1257, show_home},
    {1357, [] { white_pulse(60); }},

    {1397, show_sun_over_the_party},
    {1617, [] { white_pulse(50); }},
    {NOVA, show_nova},
    {NOVA, [] { eff_stage_fade(4096, 1, {}); }},
};
// clang-format on

void play(Frame frame) {
    // Cues of the same frame start in the order of the table.
    for (const Cue& cue : CUES)
        if (frame.at(cue.frame)) cue.start();
    // Not a cue, since a cue starts once and this adds a streak again and again.
    if (frame.during(810, 839)) add_streak();
    for (const Sound& sound : SOUNDS) {
        if (!frame.at(sound.frame)) continue;
        sound.channel == PLAIN ? eff_sound_play(sound.id) : eff_sound_play_on(sound.channel, sound.id);
    }
}

// It has to be asked before the attack hides anyone, because direct uses it to fade in only those
// who stood there before.
RowMask those_who_are_seen() {
    RowMask seen = 0;
    for (int row : RowsOf{MEMBER_ROWS | ENEMY_SIDE}) {
        const ActorFlags& flags = btl_actor(row).flags;
        // Members count without the on_field flag, but enemies need it.
        if (btl_row_taken(row) && !flags.hidden && !flags.suspended && (row_is_member(row) || flags.on_field))
            seen |= row_bit(row);
    }
    return seen;
}

// They tremble as they are pushed back.
void shake_party(const Held& held, int frame) {
    // FIRST is when the rocks begin to blow, 140 frames into the scene of 1397. LAST lies a frame
    // before the pulse of 1617 is fully white, which covers the jump back to their places.
    constexpr int FIRST = 1537, LAST = 1636;
    if (frame == LAST) held.give_back(MEMBER_ROWS, HOLD_PLACE);
    if (frame < FIRST || frame >= LAST) return;
    for (int row : RowsOf{MEMBER_ROWS}) {
        BattleActor& actor = held.actor(row, HOLD_PLACE);
        // Reckoned from the held place each time, so the trembling doesn't add up. In frame 1547
        // row 0 stands at 50 - 10 = 40 from its place, and row 1 at 60. In the next frame the
        // signs change over.
        actor.position.z = int16_t(held.place(row).z + 5 * (frame - FIRST) + ((frame + row) % 2 ? -10 : 10));
    }
}

// The last frame's models and sprites are still queued, so the files go a frame later.
void finish() {
    // Takes back the stage fade of 4096 that was set at NOVA.
    eff_stage_fade(0, 30);
    eff_after(1, [] {
        btl_effect_instances_clear();
        btl_seffect_textures_reload(eff_battle_scene);
    });
}

// The camera is a frame ahead, so that each cut is in its matrix when the scene begins.
void direct(const Cast& cast, const Held& held, RowMask seen) {
    eff_camscript_start(CAMERA, {.frame = psx_matrix_identity(), .actor = cast.attacker});
    // The two extra runs are the one before frame 0 and LAST_FRAME itself. The first run has frame
    // -1, which no cue matches, and only the camera gets under way in it.
    eff_timeline(LAST_FRAME + 2, [=](Frame run) {
        const Frame frame = {run - 1};
        if (frame.at(0)) btl_actor(cast.attacker).requests.fade_out = true;
        if (frame.at(INTO_SPACE - 1)) held.hide_stage(STAGE_HIDE_SCENERY);
        if (frame.at(99)) held.suspend(ALL_ROWS);
        // The flags held since the start, and changed by the suspension in frame 99, go back
        // before the fades are asked for.
        if (frame.at(BACK_ON_THE_FIELD)) {
            held.give_back(ALL_ROWS, HOLD_FLAGS);
            for (int row : RowsOf{seen}) btl_actor(row).requests.fade_in = true;
        }
        play(frame);
        shake_party(held, frame);
        if (frame.at(1677)) eff_hit_all(cast.targets);
        if (frame.at(LAST_FRAME)) finish();
    });
}

// On its own stage it doesn't begin while the three wheels are all within a sixteenth of a turn.
bool wheels_are_aligned() {
    if (btl_stage_kind() != StageKind::Wheels) return false;
    // Adding 256 moves the allowed range of -256 to 256 up to 0 to 512, and the mask wraps it
    // round the turn. For 10 and 4000 it gives 362, so they are near, being 106 apart.
    const auto near = [](int a, int b) { return ((a - b + 256) & (PSX_TURN - 1)) <= 512; };
    const int a = btl_stage_objects[1].angles.z, b = btl_stage_objects[2].angles.z,
              c = btl_stage_objects[SKY_WHEEL].angles.x;
    // All three pairs are needed: two wheels can each be 200 from the first, on opposite sides,
    // and 400 from each other.
    return near(a, b) && near(a, c) && near(b, c);
}

}  // namespace
}  // namespace swelling_sun

// The shared sheets come back at its end, but the stage's two parts don't.
void eff_enemy143_make_room() {
    if (!eff_battle_scene) return;
    // finish loads these again, a frame after the end.
    btl_seffect_textures_free(eff_battle_scene);
    for (int part : {6, 7}) b3d_model_set_remove(part, eff_battle_scene->stage.get());
}

void eff_enemy143_start(const Cast& cast) {
    using namespace swelling_sun;
    // The closures copy it, so it is still there for direct's timeline after this function has
    // returned.
    const Held held;
    held.take_screen();
    held.actors(ALL_ROWS, HOLD_FLAGS);
    // Returning true waits another frame. The first frame in which the wheels aren't aligned
    // starts the attack and ends the waiting, so direct runs once.
    eff_timeline(ENDLESS, [=, seen = those_who_are_seen()](Frame) {
        if (wheels_are_aligned()) return true;
        direct(cast, held, seen);
        return false;
    });
}
