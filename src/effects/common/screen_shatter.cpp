// The picture of the battle ripples, breaks into tiles and flies at the eye. It hits nobody, and leaves the view empty.
#include "arena/stage_motion.h"
#include "effects/kit/flying_tiles.h"
#include "effects/kit/kit.h"

namespace {

constexpr int SIDE = FlyingTile::SIDE;
constexpr Xyz CENTRE = {160, 120, 0};

void launch(FlyingTile& tile, int column, int row) {
    tile.velocity = {rand_from(2 * column - 42, 4), rand_from(2 * row - 32, 4), rand_from(-128, 128)};
    tile.spin = rand_in_box(512);
}

Xyz rippled(int x, int y, int frame) {
    const Xyz from_centre = Xyz(x, y, 0) - CENTRE;
    const int amplitude = 24 * (frame + 1);
    return CENTRE +
           from_centre.scaled(PSX_ONE + amplitude + eff_sin(100 * eff_length(from_centre) - 500 * frame, amplitude));
}

void draw_rippled(const ScreenPicture& picture, const FlyingTile& tile, int frame) {
    const ScreenPicture::Tile part = picture.tile(tile.x, tile.y, SIDE, SIDE);
    const auto corner = [&](int right, int down) { return rippled(tile.x + right, tile.y + down, frame); };
    part.draw(Pen::on_screen(part.paint), {corner(0, 0), corner(SIDE, 0), corner(0, SIDE), corner(SIDE, SIDE)});
}

void fly(const ScreenPicture& picture, FlyingTile& tile) {
    tile.move(4);
    tile.draw(picture);
}

void hide_the_battle() {
    btl_stage_flags |= STAGE_HIDE_ALL_BUT_GROUND | STAGE_HIDE_GROUND | STAGE_HIDE_BACKDROP;
    for (BattleActor& actor : btl_actors) {
        actor.flags.suspended = actor.flags.hidden = true;
        actor.flags.on_field = false;
    }
}

}  // namespace

void eff_magic25_start(const Cast&) {
    eff_timeline(96, [picture = ScreenPicture(), tiles = eff_cut_tiles(launch)](Frame frame) mutable {
        if (frame.at(1)) hide_the_battle();
        for (FlyingTile& tile : tiles) {
            if (frame.during(0, 29)) draw_rippled(picture, tile, frame);
            if (frame.during(30, 59)) fly(picture, tile);
        }
    });
    eff_sound_play(93);
}
