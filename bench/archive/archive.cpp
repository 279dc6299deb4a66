// Opening an archive of 10,000 files and finding each of them should take well under 10 ms.
#include <filesystem>

#include "bench/timing.h"
#include "engine/file.h"
#include "engine/lgp.h"
#include "engine/log.h"
#include "engine/unpack.h"
#include "sample/formats/lgp.h"
#include "sample/formats/lzss.h"

// Both measurements share one archive. The 50 passes of the first open it in slot 0, and the loads
// of the second use what the last of those passes left open, so their order matters.
int main() {
    std::vector<sample::ArchiveMember> members;
    for (int i = 0; i < 10'000; i++) {
        // The number alone makes each name unique, and the two letters spread the names over the
        // alphabet: 27 gives "bb0027.dat".
        members.push_back({eng_format("%c%c%04d.dat", 'a' + i % 26, 'a' + i / 26 % 26, i), Bytes(100, i)});
    }
    Bytes archive = sample::encode_lgp(members);
    const std::string path = "archive.lgp";
    if (!file_save(path, archive)) return 1;

    bool all_well = true;
    bench_print("open, find 10,000 files", bench_time(50, [&] {
                    // &= doesn't stop at a failure as && would, so a failed pass still does its
                    // full work.
                    all_well &= lgp_open(path, 0);
                    for (const auto& member : members) all_well &= lgp_find(member.path, 0) != 0;
                }));
    bench_print("load 10,000 files", bench_time(10, [&] {
                    for (const auto& member : members) all_well &= lgp_load(member.path, 0).has_value();
                }));
    Bytes packed = sample::encode_lzss(archive);
    bench_print("unpack 1.5 MB of LZSS",
                bench_time(20, [&] { all_well &= lzss_decode(packed, archive.size()).has_value(); }));
    std::filesystem::remove(path);
    return all_well ? 0 : 1;
}
