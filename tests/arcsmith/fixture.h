// What the tests of arcsmith share: folders and archives described as path => contents.
#pragma once

#include <gtest/gtest.h>

#include <map>

#include "sample/formats/lgp.h"
#include "tests/support/files.h"
#include "tests/support/shell.h"

using Files = std::map<std::string, std::string>;

inline const std::string BANNER = "arcsmith.exe v0.7.0\n";
constexpr int FAILED = 255;

// By the sample's encoder, which shares no code with the tool.
inline sample::Bytes archive_of(const Files& files) {
    std::vector<sample::ArchiveMember> members;
    for (const auto& [path, text] : files) members.push_back({path, sample::bytes_of(text)});
    return sample::encode_lgp(members);
}

inline void write_files(const std::filesystem::path& folder, const Files& files) {
    for (const auto& [path, text] : files) write_file(folder / path, text);
}

inline Files files_in(const std::filesystem::path& folder) {
    Files files;
    if (!exists(folder)) return files;
    for (const auto& item : std::filesystem::recursive_directory_iterator(folder)) {
        if (item.is_regular_file()) files[item.path().lexically_relative(folder)] = read_text(item.path());
    }
    return files;
}

// `output` is what follows the banner.
inline void expect_run(const TempFolder& folder, const std::string& script, const std::string& output, int status = 0) {
    ShellResult result = run_shell(folder.path(), script);
    EXPECT_EQ(result.output, BANNER + output) << script;
    EXPECT_EQ(result.status, status) << script;
}
