// One program and its sheet: build/tests/bin/effects_tests --gtest_filter='*/flames'
#include "tests/effects/gallery/gallery.h"

#include <gtest/gtest.h>

namespace {

using Program = testing::TestWithParam<size_t>;

TEST_P(Program, Shows) {
    for (const std::string& fault : gallery_faults(gallery_rows()[GetParam()])) ADD_FAILURE() << fault;
}

std::string name_of(const testing::TestParamInfo<size_t>& row) {
    std::string name = gallery_rows()[row.param].name;
    std::ranges::replace(name, '.', '_');
    return name;
}

INSTANTIATE_TEST_SUITE_P(Gallery, Program, testing::Range(size_t{0}, gallery_rows().size()), name_of);

}  // namespace
