// What wading people stir up: a ring of foam with drops above it, in four moments.
#include <cmath>

#include "sample/content/content.h"
#include "sample/formats/tex.h"

namespace sample {
namespace {

constexpr int SIDE = 32, MIDDLE = SIDE / 2;
constexpr Colour FOAM = rgb(0xF0FAFF), SPRAY = rgb(0xA8D8F0);

Picture splash(int moment) {
    Picture picture(SIDE, SIDE);
    int reach = 8 + 2 * moment;
    fill_ellipse(picture, {MIDDLE - reach, MIDDLE - reach / 2, 2 * reach, reach}, FOAM);
    fill_ellipse(picture, {MIDDLE - reach + 2, MIDDLE - reach / 2 + 1, 2 * reach - 4, reach - 3}, CLEAR);
    for (int drop = -2; drop <= 2; drop++) {
        float angle = 0.55f * drop + 0.1f * (moment % 2);
        int x = MIDDLE + int(reach * std::sin(angle)), y = MIDDLE - 1 - int(reach * std::cos(angle));
        fill_ellipse(picture, {x - 1, y - 1, 3, 3}, drop % 2 ? SPRAY : FOAM);
    }
    return picture;
}

}  // namespace

void add_splashes(Game& game) {
    for (int moment = 0; moment < 4; moment++) {
        std::string name = "sibuki" + std::to_string(moment + 1) + ".tex";
        game.archives["data/field/flevel.lgp"].push_back({name, encode_tex(splash(moment))});
    }
}

}  // namespace sample
