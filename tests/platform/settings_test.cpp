#include "platform/settings.h"

#include <gtest/gtest.h>

#include "tests/support/files.h"

TEST(Settings, ReadsEachTypeAndTellsEmptyFromMissing) {
    TempFolder folder;
    write_file(folder / "s.ini",
               "[A\\B]\r\n  Path = \"C:\\a \"b\" = c\"\r\nminus=-1\nhex = 0xFFFFFFF0\nhuge = 4294967296\n"
               "id = hex 00 1f\nbad = hex 100\nbare = /my games/ \nopen = \"a\nempty =\n# gone = 1\n[Bare]\n");
    settings_use_file(folder / "s.ini");
    EXPECT_EQ(settings_text("a\\b", "PATH"), "C:\\a \"b\" = c");
    EXPECT_EQ(settings_text("A\\B", "bare"), "/my games/");
    EXPECT_FALSE(settings_text("A\\B", "open"));
    EXPECT_EQ(settings_number("A\\B", "minus"), 0xFFFFFFFF);
    EXPECT_EQ(settings_number("A\\B", "hex"), 0xFFFFFFF0);
    EXPECT_EQ(settings_bytes("A\\B", "id"), (Bytes{0, 0x1F}));
    EXPECT_EQ(settings_bytes("A\\B", "empty"), Bytes{});
    EXPECT_EQ(settings_text("A\\B", "empty"), "");
    for (const char* name : {"huge", "empty", "gone", "Path"}) EXPECT_FALSE(settings_number("A\\B", name)) << name;
    for (const char* name : {"bad", "minus", "absent"}) EXPECT_FALSE(settings_bytes("A\\B", name)) << name;
    EXPECT_FALSE(settings_number("Bare", "minus"));
    EXPECT_TRUE(settings_key_exists("Bare"));
    EXPECT_FALSE(settings_key_exists("A"));
}

TEST(Settings, WritingKeepsWhatThePlayerWroteMeanwhile) {
    TempFolder folder;
    std::string path = folder / "new folder/s.ini";
    settings_use_file(path);
    ASSERT_TRUE(settings_set_number("A", "x", 1));
    ASSERT_EQ(settings_number("A", "x"), 1u);
    write_file(path, read_text(path) + "# mine\n\n[B]\ny = 2\n");

    EXPECT_TRUE(settings_set_number("A", "x", -1));
    EXPECT_TRUE(settings_set_text("A", "t", "hi"));
    EXPECT_TRUE(settings_set_bytes("C", "b", Bytes{0xA0, 1}));
    EXPECT_EQ(read_text(path), "[A]\nx = -1\n# mine\nt = \"hi\"\n\n[B]\ny = 2\n\n[C]\nb = hex a0 01\n");

    settings_use_file(path + "/below a file");
    EXPECT_FALSE(settings_set_number("A", "x", 1));
}
