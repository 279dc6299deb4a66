// What the result codes of the display and the 3D device mean.
#include <algorithm>

#include "engine/log.h"

namespace {

struct ResultText {
    uint32_t first;
    uint32_t last;
    const char* text;
};

constexpr const char* DISPLAY_REFUSED = "The display could not carry out the request.";

constexpr ResultText RESULT_TEXTS[] = {
    {0, 0, "No error."},
    {0x80004001, 0x80004001, "Action not supported."},
    {0x80004005, 0x80004005, "Generic failure."},
    {0x8007000E, 0x8007000E, "DirectDraw does not have enough memory to perform the operation."},
    {0x80070057, 0x80070057, "One or more of the parameters passed to the function are incorrect."},
    {0x887601C2, 0x887601C2, "Access to this surface is being refused because the surface memory is gone."},
    {0x8876021C, 0x8876021C,
     "Informs DirectDraw that the previous Blt which is transfering information to or from this Surface is "
     "incomplete."},
    {0x88760230, 0x8876024D, DISPLAY_REFUSED},
    {0x887602BC, 0x887602BC, "D3DERR_BADMAJORVERSION"},
    {0x887602BD, 0x887602BD, "D3DERR_BADMINORVERSION"},
    {0x887602C6, 0x887602CD, "An execute buffer could not be used."},
    {0x887602D0, 0x887602D0, "D3DERR_TEXTURE_NO_SUPPORT"},
    {0x887602D1, 0x887602D4, "A texture could not be used."},
    {0x887602D5, 0x887602D5, "D3DERR_TEXTURE_LOAD_FAILED"},
    {0x887602D7, 0x887602D7, "D3DERR_TEXTURELOCKED"},
    {0x887602D8, 0x887602D8, "D3DERR_TEXTURE_NOT_LOCKED"},
    {0x887602DA, 0x887602DC, "A matrix could not be used."},
    {0x887602DE, 0x887602DE, "D3DERR_SETVIEWPORTDATA_FAILED"},
    {0x887602E4, 0x887602E6, "An object of the 3D device could not be made, changed or destroyed."},
    {0x887602EE, 0x887602EE, "D3DERR_LIGHT_SET_FAILED"},
};

// The display's other results share one sentence; a report gives the number beside it.
constexpr uint32_t DISPLAY_FACILITY = 0x88760000;
constexpr uint32_t OTHER_DISPLAY_RESULTS[] = {
    0x005, 0x00A, 0x014, 0x028, 0x037, 0x05A, 0x05F, 0x064, 0x06E, 0x078, 0x082, 0x091, 0x096, 0x0A0,
    0x0AA, 0x0B4, 0x0CD, 0x0D2, 0x0D4, 0x0D7, 0x0DC, 0x0E1, 0x0E6, 0x0F0, 0x0FA, 0x0FF, 0x104, 0x118,
    0x122, 0x136, 0x13C, 0x13D, 0x140, 0x14A, 0x14F, 0x154, 0x15E, 0x168, 0x17C, 0x17E, 0x180, 0x183,
    0x190, 0x19A, 0x1A4, 0x1AE, 0x1B8, 0x1CC, 0x1D6, 0x1E0, 0x1EA, 0x1FE, 0x208, 0x219,
};

}  // namespace

const char* d3d_error_text(uint32_t result) {
    for (const ResultText& row : RESULT_TEXTS) {
        if (result >= row.first && result <= row.last) return row.text;
    }
    if (std::ranges::binary_search(OTHER_DISPLAY_RESULTS, result - DISPLAY_FACILITY)) return DISPLAY_REFUSED;
    return "Unrecognized error value.";
}
