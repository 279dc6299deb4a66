// Water covers the field, and a crest runs through it along z: from the attacker's side, or towards it.
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"

enum { FAR_SPLASH, NEAR_SPLASH, FADING_WATER, WATER };
EffectFiles flood_wave_files("SPECIAL/GESUI1", {sprites("BAKU1.TIM", "BAKU1.SPT"), sheet_sprites(3, "JO_C03.SPT"),
                                                packet_picture("1.TIM"), solid_packet_picture("1.TIM")});

namespace {

EffectFiles& files = flood_wave_files;

constexpr int COLUMNS = 16, FIRST_ROW = -4, LAST_ROW = 15, CELL = 1000, WATER_LEVEL = -200, CREST = 2500;

// The water flows on, ever more slowly, and its rows are numbered as they flow.
struct Surface {
    int frame, direction;
    int flowed = frame * (400 - 3 * frame) - CELL;

    // The crest is half a sine long, and lower towards both banks.
    Xyz point(int row, int column) const {
        const int phase = 160 * frame - 400 * row;
        const int crest = phase < 0 || phase > HALF_TURN ? 0 : eff_sin(phase, CREST);
        return {(column - COLUMNS / 2) * CELL, WATER_LEVEL - eff_sin(256 + 96 * column, crest),
                direction * (flowed + (row - 8) * CELL)};
    }
};

// The texture is four cells wide, and runs to and fro.
int texel_at(int edge) { return std::min(256 - 64 * std::abs((edge & 7) - 4), 255); }

// Within a cell u runs along z and v along x, though they count its column and its row.
void draw_water(const Surface& surface) {
    constexpr Ramp BRIGHTNESS = {{0, 0}, {4, FULL_TINT}, {43, FULL_TINT}, {51, 0}};
    const int brightness = BRIGHTNESS(surface.frame), passed = surface.flowed / CELL;
    const Pen pen(Placement{}, {.texture = files.texture(brightness == FULL_TINT ? WATER : FADING_WATER)});
    for (int row = FIRST_ROW - passed; row <= LAST_ROW - passed; row++) {
        for (int column = 0; column < COLUMNS; column++) {
            const auto corner = [&](int along, int across) {
                return Corner{surface.point(row + along, column + across), brightness, texel_at(column + along),
                              texel_at(row + across)};
            };
            pen.quad(corner(0, 0), corner(1, 0), corner(0, 1), corner(1, 1));
        }
    }
}

void splash_round(const Swarm<Puff>& splashes, Xyz heart) {
    splashes.add({.look = files.sprite(NEAR_SPLASH), .at = heart + rand_in_box(300), .scale = 10240});
    splashes.add({.look = files.sprite(FAR_SPLASH), .at = heart + rand_in_box(700), .scale = 6144});
}

// `sense` is 1 for a crest that runs towards the targets. Where they are level with the attacker, it runs to +z.
void start(int sense, const Cast& cast) {
    const int ahead = eff_targets_centre(cast.targets).z - eff_special_point(cast.attacker, SPECIAL_MUZZLE).z;
    const int direction = sense * ahead < 0 ? -1 : 1;
    eff_sound_play(306, btl_actor_pan(cast.attacker));
    eff_stage_fade(4096, 4, {});
    eff_timeline(60, [=, splashes = Swarm<Puff>()](Frame frame) {
        if (frame < 50) draw_water({frame, direction});
        if (frame.at(20)) eff_stage_fade(0, 8);
        if (frame.during(37, 43))
            for (int row : RowsOf{cast.targets}) splash_round(splashes, eff_hit_point(row));
        if (frame.at(40)) eff_hit_all(cast.targets);
    });
}

}  // namespace

void eff_enemy72_start(const Cast& cast) { start(1, cast); }
void eff_enemy73_start(const Cast& cast) { start(-1, cast); }
