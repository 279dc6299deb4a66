#include "sound/media_names.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

namespace {

TEST(MediaNames, EachDiscHasItsOwnMoviesAfterTheSharedOnes) {
    std::set<std::string> names;
    for (auto [disc, last] : {std::pair{1, 53}, {2, 60}, {3, 29}}) {
        for (int id = 0; id <= last; id++) names.insert(movie_file_name(id, disc).value());
        EXPECT_FALSE(movie_file_name(last + 1, disc));
        EXPECT_FALSE(movie_camera_name(-1, disc));
    }
    EXPECT_EQ(names.size(), 105u);
    EXPECT_EQ(std::ranges::count_if(names, movie_is_async), 24);
    EXPECT_FALSE(movie_file_name(20, 0));
    EXPECT_FALSE(movie_file_name(20, 4));
    EXPECT_EQ(movie_camera_name(20, 2), "voyage.cam");
}

}  // namespace
