/*
 * Checks how names in any case, with backslashes or a drive letter, are matched to real files, and
 * how files are then listed, loaded and replaced. Each test works in a temporary folder that the
 * fixture makes the current one for its thread. The twin test needs a file system that tells upper
 * from lower case.
 */
#include "platform/path.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>

#include <thread>

#include "platform/disk.h"
#include "tests/support/files.h"

namespace {

namespace fs = std::filesystem;
using Names = std::vector<std::string>;
using sample::bytes_of;

// Works inside a folder of its own.
struct Paths : testing::Test {
    TempFolder folder;
    std::string before = path_folder();
    void SetUp() override { ASSERT_TRUE(path_set_folder(folder / "")); }
    // Runs before the temporary folder is destroyed, so the thread isn't left in a folder that is
    // gone.
    void TearDown() override { path_set_folder(before); }
};

TEST_F(Paths, ResolveFindsAnySpelling) {
    write_file(folder / "Data/Kernel/Window.BIN", "x");
    std::string root = path_folder();
    for (std::string name : {"data/kernel/window.bin", "DATA\\kernel\\WINDOW.bin", "c:data/KERNEL/window.bin"}) {
        EXPECT_EQ(path_resolve(name), root + "/Data/Kernel/Window.BIN") << name;
    }
    // Parts that exist take the disk's spelling, and the missing rest keeps the one given.
    EXPECT_EQ(path_resolve("D:" + root + "\\data\\New\\File"), root + "/Data/New/File");

    write_file(folder / "twin", "x");
    write_file(folder / "TWIN", "x");
    EXPECT_EQ(path_resolve("twin"), root + "/twin");
}

TEST_F(Paths, FolderBelongsToTheThread) {
    std::string root = path_folder();
    ASSERT_TRUE(path_make_folder("One\\Two"));
    std::thread([&] {
        // A new thread starts in the process's folder, not in that of the thread that made it.
        EXPECT_EQ(path_folder(), fs::current_path());
        EXPECT_TRUE(path_set_folder(root + "/one/two/.."));
        EXPECT_EQ(path_folder(), root + "/One");
    }).join();
    EXPECT_FALSE(path_set_folder("nowhere"));
    EXPECT_EQ(path_folder(), root);
}

TEST_F(Paths, ListsByPatternAndKind) {
    for (const char* name : {"in/a.TIM", "in/b[1].tim", "in/plain", "in/sub.tim/x"}) write_file(folder / name, "x");
    EXPECT_EQ(path_list("IN\\*.tim", EntryKind::Files), (Names{"a.TIM", "b[1].tim"}));
    EXPECT_EQ(path_list("in/*.tim", EntryKind::Folders), Names{"sub.tim"});
    // Only the question mark is a wildcard here; the brackets stand for themselves.
    EXPECT_EQ(path_list("in/b[?].*", EntryKind::Both), Names{"b[1].tim"});
    // The pattern with a dot also matches "plain", which has none.
    EXPECT_EQ(path_list("in/*.*", EntryKind::Both).size(), 4u);
    EXPECT_EQ(path_list("*", EntryKind::Both), Names{"in"});
    EXPECT_EQ(path_list("nowhere/*", EntryKind::Both), Names{});
}

TEST_F(Paths, LoadTellsMissingFromUnreadable) {
    write_file(folder / "empty", "");
    fs::create_directory(folder / "folder");
    // The link's target doesn't exist, but the name does, so this counts as unreadable rather than
    // missing.
    fs::create_symlink("unplugged/file", folder / "link");
    write_file(folder / "long", "four");
    // Opening a pipe for reading normally blocks until a writer comes, so a plain open would hang
    // the test.
    ASSERT_EQ(mkfifo((folder / "pipe").c_str(), 0600), 0);
    EXPECT_EQ(disk_load("long", 3).status, DiskStatus::Unreadable);
    EXPECT_EQ(disk_load("pipe", 3).status, DiskStatus::Unreadable);
    EXPECT_EQ(disk_load("empty", 3).status, DiskStatus::Read);
    EXPECT_EQ(disk_load("nothing", 3).status, DiskStatus::Missing);
    EXPECT_EQ(disk_load("folder", 3).status, DiskStatus::Unreadable);
    EXPECT_EQ(disk_load("link", 3).status, DiskStatus::Unreadable);
}

TEST_F(Paths, ReplaceTakesTheNameOnTheDisk) {
    write_file(folder / "SAVE00.VMR", "old");
    write_file(folder / "SAVE00.VMR.tmp", "left by a crash");
    EXPECT_TRUE(disk_replace("save00.vmr", bytes_of("new")));
    EXPECT_EQ(path_list("*", EntryKind::Both), Names{"SAVE00.VMR"});
    EXPECT_EQ(read_text(folder / "SAVE00.VMR"), "new");
}

TEST_F(Paths, FailedReplaceLeavesTheOldFile) {
    write_file(folder / "save", "old");
    rlimit usual;
    getrlimit(RLIMIT_FSIZE, &usual);
    rlimit small = {100, usual.rlim_max};
    // A write past 100 bytes now fails, and raises SIGXFSZ, which ends the process unless handled
    // or ignored. The limit covers the whole process, so it is put back before anything is
    // reported.
    setrlimit(RLIMIT_FSIZE, &small);
    bool fitted = disk_replace("save", Bytes(1000));
    setrlimit(RLIMIT_FSIZE, &usual);
    EXPECT_FALSE(fitted);

    // A rename needs rights on the folder, not on the file it replaces, so it alone wouldn't
    // respect this.
    fs::permissions(folder / "save", fs::perms::owner_read);
    EXPECT_FALSE(disk_replace("save", bytes_of("new")));
    EXPECT_EQ(read_text(folder / "save"), "old");
    EXPECT_EQ(path_list("*", EntryKind::Both), Names{"save"});
}

}  // namespace
