// Between the target and the eye a casket turns in a ball of light, and four clasps appear round it. The view flashes,
// the casket bursts, and the clasps whirl away.
#include "arena/camera/view.h"
#include "effects/kit/aim.h"
#include "effects/kit/kit.h"
#include "effects/kit/shapes.h"
#include "effects/kit/shards.h"

enum { SKIN, CLASP, CASKET, LIGHT };
EffectFiles casket_files("MAGIC/UNDO", {packet_picture("CASKET.TIM"), glow_model("CLASP.RSD", 75),
                                        glow_model("CASKET.RSD", 100), glow_model("LIGHT.RSD")});

namespace {

EffectFiles& files = casket_files;

constexpr int BURSTS = 33, HIT = 44, CLASPS_GONE = 50, FRAMES = 53;

// A cube with a point above and below. It has two skins: one flies outwards, and the other through the middle.
const EffectMesh ONE_SKIN =
    textured(mesh_lathe({{0, -1141}, {629, -445}, {629, 445}, {0, 1141}}, 4), {0, 0, 127, 127}, 0x7800);
const EffectMesh PIECES = joined(ONE_SKIN, ONE_SKIN);

void fly_apart(Shard& shard) {
    shard.velocity = shard.normal.scaled(shard.number < std::ssize(ONE_SKIN.faces) ? 384 : -384);
}

void draw_clasp(int number, int frame, const Space& front) {
    const int start = 12 + 4 * number, whirled = std::max(frame - BURSTS, 0);
    if (frame < start || frame > CLASPS_GONE) return;
    const Ramp brightness = {{start, 0}, {start + 8, FULL_TINT}, {CLASPS_GONE - 8, FULL_TINT}, {CLASPS_GONE, 0}};
    const Xyz angles = {0, 0, 1024 * number + 128 * whirled};
    eff_draw_model(
        {files.model(CLASP), Brightness{brightness(frame)}},
        {.at = eff_turned({0, -375 - 62 * whirled, 0}, angles), .angles = angles, .scale = 1077, .in = front});
}

void undo(int row) {
    constexpr Ramp CASKET_BRIGHTNESS = {{0, 0}, {8, FULL_TINT}}, LIGHT_FADE = {{0, 4096}, {8, 0}, {43, 0}, {51, 4096}};
    const Xyz heart = eff_hit_point(row);
    const int distance = eff_capped_size(row, 224, 1266);
    Shards pieces(PIECES,
                  {.life = FRAMES - BURSTS, .fade = fading_out(4, 13), .draw = {.texture = files.texture(SKIN)}}, {},
                  fly_apart);
    eff_timeline(FRAMES, [=](Frame frame) mutable {
        const Xyz to_eye = {0, Aim{heart, bcam_eye}.facing(), 0}, at = heart + eff_turned({0, 0, -distance}, to_eye);
        pieces.placement = {at, to_eye + Xyz(0, 48 * frame, 0), 1024};
        if (frame < BURSTS)
            eff_draw_model({files.model(CASKET), Brightness{CASKET_BRIGHTNESS(frame)}}, pieces.placement);
        else
            pieces.run(frame - BURSTS);
        eff_draw_model({files.model(LIGHT), Fade{LIGHT_FADE(frame)}}, eff_point_matrix(at, 3034));
        for (int number = 0; number < 4; number++) draw_clasp(number, frame, inside({at, to_eye}));

        if (frame.at(31)) eff_flash_fade_start(1);
        if (frame.at(32)) eff_flash_fade_back(4);
        if (frame.at(HIT)) eff_hit_post(row);
    });
    eff_sound_play(134, heart);
}

}  // namespace

void eff_magic23_start(const Cast& cast) { eff_fan_out(cast.targets, 6, undo); }
