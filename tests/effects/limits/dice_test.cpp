#include "effects/limits/dice.h"

#include <gtest/gtest.h>

#include "engine/random.h"
#include "state/battle_display.h"
#include "tests/effects/gallery/studio.h"

namespace {

int face_on_top(const Die& die) {
    for (int face = 0; face < std::ssize(DIE_FACE_NORMALS); face++)
        if (eff_rotate(die_matrix(die), DIE_FACE_NORMALS[face]).y < -4080) return face;
    return -1;
}

TEST(Dice, LieOnTheFacesThatWereThrownBeforeTheyFade) {
    const struct {
        std::array<uint8_t, 4> thrown;
        std::vector<int> faces;
    } throws[] = {{{0x10, 0x32, 0x54, 0x00}, {0, 1, 2, 3, 4, 5}},
                  {{0x55, 0xFF, 0xF2, 0xFF}, {5, 5, 2}},
                  {{0xFF, 0xFF, 0xFF, 0xFF}, {}}};
    const Studio studio;  // for the pan of their sounds
    for (const auto& [thrown, faces] : throws) {
        for (uint32_t seed = 0; seed < 500; seed++) {
            eng_srand(seed);
            btl_dice_faces = thrown;
            std::vector<Die> dice = dice_throw({0, -int(seed % 9) * 120, 0}, int(seed) * 37);
            for (int age = 0; age < 42; age++) dice_move(dice, age);
            std::vector<int> shown;
            for (const Die& die : dice) shown.push_back(die.at.y == -100 ? face_on_top(die) : -1);
            ASSERT_EQ(shown, faces) << "seed " << seed;
        }
    }
}

}  // namespace
