#include "tools/quillon/line.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/mman.h>

#include "tests/quillon/protection.h"
#include "tests/support/files.h"
#include "tools/quillon/text.h"

namespace {

constexpr size_t PAGE = 0x1000;
const std::vector<std::string> FIRST_PROTECTIONS = {"rw-", "r--", "r-x", "---", "r--", "", "rw-", "r--"};

// Eight pages of zeros stand for the host. Page 5 is a hole, and page 7 can never be made writable.
struct Host {
    TempFolder folder;
    char* memory = static_cast<char*>(mmap(nullptr, 8 * PAGE, PROT_READ, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0));

    Host() {
        for (size_t page : {0, 6}) mprotect(memory + page * PAGE, PAGE, PROT_READ | PROT_WRITE);
        mprotect(memory + 2 * PAGE, PAGE, PROT_READ | PROT_EXEC);
        mprotect(memory + 3 * PAGE, PAGE, PROT_NONE);
        write_file(folder / "page", std::string(PAGE, '\0'));
        int file = open((folder / "page").c_str(), O_RDONLY);
        mmap(memory + 7 * PAGE, PAGE, PROT_READ, MAP_SHARED | MAP_FIXED, file, 0);
        close(file);
        munmap(memory + 5 * PAGE, PAGE);
    }
    ~Host() {
        munmap(memory, 5 * PAGE);
        munmap(memory + 6 * PAGE, 2 * PAGE);
    }

    // Returns the log.
    std::string apply(std::string_view batch) {
        PatchRun run{reinterpret_cast<uintptr_t>(memory), folder / "log", "fix.txt", patch_split_lines(batch)};
        for (size_t index = 0; index < run.lines.size(); index++) patch_apply_line(run, index);
        return read_text(run.log_path);
    }

    std::vector<std::string> protections() const {
        std::vector<std::string> all;
        for (size_t page = 0; page < 8; page++) all.push_back(protection_at(memory + page * PAGE));
        return all;
    }

    // Of the first five pages, all but `bytes` at `address` must still be zeros.
    bool holds_only(size_t address, const std::string& bytes) {
        mprotect(memory, 5 * PAGE, PROT_READ);
        return std::string(memory, 5 * PAGE) == std::string(5 * PAGE, '\0').replace(address, bytes.size(), bytes);
    }
};

TEST(Line, WritesBytesAndLeavesEachPageItsProtection) {
    struct Case {
        std::string batch;
        size_t address;
        std::string bytes;
    };
    const Case cases[] = {
        {"0x2000 = 90 90", 0x2000, "\x90\x90"},
        {"\xEF\xBB\xBF#$0X10=0xaB,0xCd", 0x10, "\xAB\xCD"},
        {"00xx10=41", 0x10, "A"},
        {"00000FFF=4142", 0xFFF, "AB"},
        {"2000=CC:16", 0x2000, std::string(16, '\xCC')},
        {"800=41:0016000", 0x800, std::string(16000, 'A')},
        {"4FFF=41", 0x4FFF, "A"},
        {"+1000\n10=41", 0x1010, "A"},
        {"-10\n20=41", 0x10, "A"},
        {"+-10\n20=41", 0x30, "A"},
        {"12-34\n1240=41", 0xC, "A"},
        {"+500\n+100\n0=41", 0x100, "A"},
        {"+FFFFFFFF\n11=41", 0x10, "A"},
        {"-80000000\n80000010=41", 0x10, "A"},
        {" ,\xEF\xBB\xBF\n\n10=41 {not today}\n{+10\n20=42", 0x20, "B"},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.batch);
        Host host;
        EXPECT_EQ(host.apply(each.batch), "");
        EXPECT_EQ(host.protections(), FIRST_PROTECTIONS);
        EXPECT_TRUE(host.holds_only(each.address, each.bytes));
    }
}

TEST(Line, ARangeStaysOpen) {
    const std::pair<std::string, std::vector<size_t>> cases[] = {
        {"[2000:2FFF]", {2}},
        {"[FFF:1000]", {0, 1}},
        {"+1000\n[2000:2000", {3}},
        {"+10\n[FFFFFFF0:0]", {0}},
    };
    for (const auto& [batch, pages] : cases) {
        Host host;
        std::vector<std::string> expected = FIRST_PROTECTIONS;
        for (size_t page : pages) expected[page] = "rwx";
        EXPECT_EQ(host.apply(batch), "") << batch;
        EXPECT_EQ(host.protections(), expected) << batch;
    }
}

TEST(Line, ABadLineIsLoggedAndChangesNothing) {
    const std::pair<std::string, std::string> cases[] = {
        {"2000", " (fix.txt): Incorrect format."},
        {"2000=90=90", " (fix.txt): Incorrect format."},
        {"[2000]", " (fix.txt): Incorrect format."},
        {"[1:2:3]", " (fix.txt): Incorrect format."},
        {"[1=:2=]", " (fix.txt): Incorrect format."},
        {"2000=90:1:1", " (fix.txt): Incorrect format."},
        {"2000=-5", " (fix.txt): Value contains an illegal character."},
        {"+", " (fix.txt): Value not detected."},
        {"+123456789", " (fix.txt): Value is too long."},
        {"[12345678g:]", " (fix.txt): Address 1 contains an illegal character."},
        {"[123456789:]", " (fix.txt): Address 1 is too big."},
        {"[:g]", "(fix.txt): Address 1 is missing."},
        {"[1:2=3]", " (fix.txt): Address 2 contains an illegal character."},
        {"[1:123456789]", " (fix.txt): Address 2 is too big."},
        {"[1:]", "(fix.txt): Address 2 is missing."},
        {"[3000:2000]", "(fix.txt): Address 1 is greater than address 2."},
        {"[0:80000000]", "(fix.txt): Address 1 is greater than address 2."},
        {"[FFFFFFFF:0]", " (fix.txt): Could not change permissions."},
        {"[4000:6000]", " (fix.txt): Could not change permissions."},
        {"[6000:7000]", " (fix.txt): Could not change permissions."},
        {"2000\t=90", " (fix.txt): Address contains an illegal character."},
        {"20:00=90", " (fix.txt): Address contains an illegal character."},
        {"000002000=90", " (fix.txt): Address is too big."},
        {"=", "(fix.txt): Address is missing."},
        {"2000=", " (fix.txt): Value is missing."},
        {"2000=90#nop", " (fix.txt): Value contains an illegal character."},
        {"2000=ABC", " (fix.txt): Value has an uneven byte count."},
        {"2000=G:", " (fix.txt): Value contains an illegal character."},
        {"2000=C:", " (fix.txt): Bytes-to-repeat value is missing."},
        {"2000=CC:1234567A", " (fix.txt): Bytes-to-repeat value is too big."},
        {"2000=CC:1A", " (fix.txt): Bytes-to-repeat value contains an illegal character."},
        {"2000=C:0", " (fix.txt): Bytes-to-repeat value is zero."},
        {"2000=CCC:2", " (fix.txt): Value is not 1 byte."},
        {"2000=:2", " (fix.txt): Value is not 1 byte."},
        {"4FFF=4142", " (fix.txt): Could not write to memory."},
        {"5000=41:1", " (fix.txt): Could not write to memory."},
        {"6FFF=4142", " (fix.txt): Could not write to memory."},
    };
    for (const auto& [line, complaint] : cases) {
        SCOPED_TRACE(line);
        Host host;
        // The line after it shows that the run goes on with the same offset.
        EXPECT_EQ(host.apply(line + "\n10=41"), "Line 1" + complaint + "\r\n");
        EXPECT_EQ(host.protections(), FIRST_PROTECTIONS);
        EXPECT_EQ(host.memory[0x6FFF], 0);
        EXPECT_TRUE(host.holds_only(0x10, "A"));
    }
}

}  // namespace
