#include "sample/quantise.h"

#include <gtest/gtest.h>

namespace sample {
namespace {

TEST(Quantise, KeepsFewColoursExactlyAndEntry0ForWhatIsClear) {
    Picture picture(4, 1);
    picture.pixels = {BLACK, CLEAR, rgb(0x010203), BLACK};
    IndexedPicture indexed = quantise(picture, 3);
    EXPECT_EQ(indexed.indices, (std::vector<uint8_t>{1, 0, 2, 1}));
    EXPECT_EQ(indexed.palette, (ColourRow{CLEAR, BLACK, rgb(0x010203)}));
}

TEST(Quantise, TheDitherKeepsTheMeanOfEachPatch) {
    Picture picture(4, 1024);
    for (int grey = 0; grey < 256; grey++) fill_rect(picture, {0, 4 * grey, 4, 4}, rgb(grey * 0x010101));
    IndexedPicture indexed = quantise(picture, 9);
    for (int grey = 16; grey < 240; grey++) {
        int sum = 0;
        for (int i = 0; i < 16; i++) sum += indexed.palette[indexed.indices[16 * grey + i]].g;
        EXPECT_NEAR(sum / 16.0, grey, 3);
    }
}

}  // namespace
}  // namespace sample
