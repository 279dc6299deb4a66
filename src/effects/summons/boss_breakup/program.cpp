// The last boss throbs with light while rays break out of it. Then its body peels away into the distance, and the
// screen turns white. Nobody is hit, and all stays as it ends: white, with boss and party hidden, until the fight is
// over.
#include "arena/action.h"
#include "arena/overlays.h"
#include "effects/kit/camera_path.h"
#include "effects/kit/eased.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "effects/kit/mesh_files.h"
#include "effects/kit/spawning.h"
#include "effects/summons/boss_breakup/peeling.h"

enum { SPOT, RAY, SKIN };
EffectFiles boss_breakup_files("SUMMON/LASTBOSS",
                               {glow_model("CIRCLE1.RSD", 200).two_sided(), glow_model("LINE.RSD", 200).two_sided(),
                                solid_packet_picture("ENEMY331.TIM")},
                               {{730, 731}});

namespace {

using namespace camera_tracks;

EffectFiles& files = boss_breakup_files;

constexpr int BOSS = FIRST_ENEMY_ROW;
constexpr const char* BOSS_CONTAINER = "ENEMY331.DAT";
constexpr uint16_t DISPLAY_BOSS_THROBS = 0x02;
constexpr int BREAKS_UP = 200, LAST_FRAME = 710;
constexpr int FLASHES[] = {0, 10, 40, 100, 105, 130, 180, 200, 267, 287, 292, 327, 349, 362, 432, 482};

// clang-format off
const CameraPath PATH = {
    focus.set({0, -300, 0}),    eye.set({0, -300, 3000}),            focus.wait(40),  eye.wait(40),
    focus.move(199, {0, 0, 0}), eye.move(199, {-1000, -1000, 5000}), focus.wait(510), eye.wait(510)};
// clang-format on

// The last ones go along with the body.
void add_ray(Xyz heart, int start, int angle) {
    eff_show(45, [=, width = rand_from(1024, 1024), gap = rand_from(100, 200)](Frame age) {
        constexpr Ramp FADE = {{0, 4096}, {20, 0}, {25, 0}, {45, 4096}};
        const Xyz at = heart + Peeling::drift(std::max(start + age - BREAKS_UP, 0));
        eff_draw_model({files.model(RAY), Fade{FADE(age)}}, {.at = {0, -gap, 0},
                                                             .scale = {width, PSX_ONE, PSX_ONE},
                                                             .in = inside(eff_point_matrix(at, {}, 0, {0, 0, angle}))});
    });
}

void add_spot(Xyz heart) {
    const Eased size = {{0, 0}, {2, rand_below(2048), 511}, {4, 0, -511}};
    eff_show(4, [=, at = heart + rand_in_box(800)](Frame age) {
        eff_draw_model({files.model(SPOT)}, eff_point_matrix(at, size(age)));
    });
}

void white_out() {
    const auto draw = [](Frame frame) {
        const int grey = std::min<int>(frame, 60) * 255 / 60;
        eff_screen_flash(grey, grey, grey);
    };
    eff_timeline(ENDLESS, draw, eff_second_pool);
}

void put_out_of_sight(RowMask rows, bool suspended) {
    for (int row : RowsOf{rows}) {
        btl_actor(row).flags.hidden = true;
        btl_actor(row).flags.suspended = suspended;
    }
}

struct Breakup {
    Xyz heart = eff_hit_point(BOSS);
    std::vector<EffectMesh> parts = eff_bone_meshes_load(BOSS_CONTAINER);
    std::optional<Peeling> body = {};
    Held held = {};
    Drip rays = {}, spots = {};
    FarAngles angles = {};

    bool run(int number) {
        const Frame frame = {number};
        if (frame.at(0)) eff_stage_fade(1024, 10, {});
        if (frame < BREAKS_UP) throb(frame);
        if (frame.during(BREAKS_UP, LAST_FRAME - 1)) body->run(frame - BREAKS_UP);
        for (int flash : FLASHES) {
            if (frame.at(flash)) eff_flash_fade_start(2);
            if (frame.at(flash + 2)) eff_flash_fade_back(6);
        }
        if (frame.at(650)) white_out();
        if (frame.at(LAST_FRAME)) {
            put_out_of_sight(MEMBER_ROWS | row_bit(BOSS), false);
            eff_sound_release_list(0);
        }
        return frame < LAST_FRAME;
    }

    void throb(Frame frame) {
        BattleActor& boss = btl_actor(BOSS);
        boss.tint = {255, 255, 255};
        boss.fade_level = 1024 - eff_cos(frame * 3 * PSX_TURN / BREAKS_UP, 1024);
        btl_display_flags |= DISPLAY_BOSS_THROBS;
        if (frame >= 60 && rays.due(160)) add_ray(heart, frame, angles.next());
        if (frame >= 60 && spots.due(128)) add_spot(heart);
        if (!frame.at(BREAKS_UP - 1)) return;

        body.emplace(BOSS, parts, files.texture(SKIN));
        put_out_of_sight(row_bit(BOSS), true);
        btl_display_flags &= ~DISPLAY_BOSS_THROBS;
    }
};

}  // namespace

void eff_lastboss_start(const Cast&) {
    const Breakup* breakup = eff_task_add_essential(Breakup{});
    breakup->held.take_screen();
    put_out_of_sight(MEMBER_ROWS, true);
    eff_camscript_start(PATH, {.frame = eff_matrix({}, breakup->heart), .anchored = true});
    eff_sound_play_list(0);
}

void eff_boss_summon_start(const Cast& cast) {
    for (int row : RowsOf{MEMBER_ROWS}) btl_actor(row).flags.on_field = true;
    eff_lastboss_start(cast);
    eff_after(2, btl_music_fade_out, eff_second_pool);
}
