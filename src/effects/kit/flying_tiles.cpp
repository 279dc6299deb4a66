#include "effects/kit/flying_tiles.h"

#include "arena/screen.h"

void FlyingTile::draw(const ScreenPicture& picture) const {
    constexpr Xyz CENTRE = {160, 120, 0};
    constexpr int HALF = ZOOM * SIDE / 2;
    const Xyz start = (Xyz(x + SIDE / 2, y + SIDE / 2, btl_projection_distance) - CENTRE) * ZOOM;
    const ScreenPicture::Tile part = picture.tile(x, y, SIDE, SIDE);
    part.draw(Pen({.at = start + offset, .angles = angles, .in = in_camera()}, part.paint),
              {Xyz(-HALF, -HALF, 0), {HALF, -HALF, 0}, {-HALF, HALF, 0}, {HALF, HALF, 0}});
}

void FlyingTile::move(int gravity) {
    offset += velocity;
    velocity += {0, gravity, -(velocity.z >> 4)};
    angles += spin;
}

std::vector<FlyingTile> eff_cut_tiles(const std::function<void(FlyingTile&, int, int)>& launch) {
    std::vector<FlyingTile> tiles;
    for (int row = 0; row < ScreenPicture::HEIGHT / FlyingTile::SIDE; row++) {
        for (int column = 0; column < ScreenPicture::WIDTH / FlyingTile::SIDE; column++) {
            tiles.push_back({FlyingTile::SIDE * column, FlyingTile::SIDE * row});
            launch(tiles.back(), column, row);
        }
    }
    return tiles;
}
