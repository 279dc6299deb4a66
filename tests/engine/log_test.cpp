#include "tests/support/log.h"

#include <gtest/gtest.h>

#include "engine/context.h"
#include "engine/file.h"
#include "platform/path.h"
#include "tests/support/files.h"

namespace {

struct Log : testing::Test {
    TempFolder folder;
    FolderScope scope{{}, folder / ""};
    EngineContext& ctx = *eng_context_create();
    ~Log() override { eng_context_destroy(); }
};

TEST_F(Log, SwitchesChooseTheChannels) {
    for (bool to_file : {false, true}) {
        for (bool to_debugger : {false, true}) {
            ctx.log_to_file = to_file;
            ctx.log_to_debugger = to_debugger;
            ASSERT_TRUE(d3d_log_open("test.log"));
            testing::internal::CaptureStderr();
            d3d_log_line("100%s\n");
            EXPECT_EQ(testing::internal::GetCapturedStderr(), to_debugger ? "100%s\n" : "");
            EXPECT_EQ(read_text(folder / "test.log"), to_file ? "100%s\n" : "");
        }
    }
}

TEST_F(Log, LongLinesReachTheFileFromAnotherFolder) {
    ctx.log_to_debugger = false;
    path_make_folder("elsewhere");
    FolderScope elsewhere({}, "elsewhere");
    std::string line(5000, 'x');
    eng_log("%s", line.c_str());
    EXPECT_EQ(read_text(folder / "APP.LOG"), line);
}

TEST_F(Log, WithoutItsFileFallsBackOnTheDebugger) {
    ctx.log_to_debugger = false;
    EXPECT_FALSE(d3d_log_open("no/such/folder.log"));
    testing::internal::CaptureStderr();
    d3d_log_line("line\n");
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "line\n");
}

TEST_F(Log, FailureReachesStderrOnceWhateverTheSwitches) {
    clock_use_virtual();  // no message box
    for (bool on : {false, true}) {
        eng_set_log_enabled(on, ctx);
        testing::internal::CaptureStderr();
        eng_report_failure("No luck.");
        EXPECT_EQ(testing::internal::GetCapturedStderr(), "No luck.\n");
    }
    EXPECT_TRUE(eng_failure_reported());
}

TEST_F(Log, ReportsResultCodes) {
    eng_set_log_enabled(false, ctx);
    LogCapture log;
    EXPECT_TRUE(d3d_report_error(0));
    EXPECT_EQ(log.take(), "");
    EXPECT_FALSE(d3d_report_error(0x80004005));
    EXPECT_TRUE(log.has("DD ERROR\n  ERROR: 80004005 Generic failure. in FILE " __FILE__ " LINE "));
    EXPECT_STRNE(d3d_error_text(0x88760005), "Unrecognized error value.");
    EXPECT_STREQ(d3d_error_text(0x88760006), "Unrecognized error value.");
}

}  // namespace
