#include "model/loading.h"

namespace {

// In the order of HrcKeyword, from its second value on.
constexpr std::string_view HRC_KEYWORDS[] = {
    ":HEADER_BLOCK",
    ":SCRIPT",
    ":SKELETON",
    ":FRAMES",
    ":CHANNELS",
    ":ROTATION_ORDER",
    ":ROTATE_RESOLUTION",
    ":BONES",
    "root_coordinate",
    ":TX",
    ":TY",
    ":TZ",
    ":RX",
    ":RY",
    ":RZ",
};

}  // namespace

std::optional<FolderScope> folder_enter(const FileOpenOptions& options, std::string_view folder) {
    if (folder.empty()) return std::nullopt;
    return std::optional<FolderScope>(std::in_place, options, folder);
}

HrcKeyword plyp_keyword_index(std::string_view token) {
    auto found = std::ranges::find(HRC_KEYWORDS, token);
    return found == std::end(HRC_KEYWORDS) ? HrcKeyword::None : HrcKeyword(found - HRC_KEYWORDS + 1);
}

bool hrc_header_read(TokenReader& in, const std::function<void(HrcKeyword, std::string_view value)>& item) {
    while (plyp_keyword_index(in.text()) != HrcKeyword::HeaderBlock) {
        if (!in.has(1)) return false;
    }
    int32_t count = in.integer();
    for (int32_t i = 0; i < count && in.has(1); i++) {
        HrcKeyword keyword = plyp_keyword_index(in.text());
        if (keyword == HrcKeyword::HeaderBlock)
            count = in.integer();
        else
            item(keyword, in.text());
    }
    return true;
}
