/*
 * Builds the text of an RSD description with CRLF line ends: three file names derived from `mesh`,
 * then the count of textures and a numbered entry for each.
 */
#include "sample/formats/rsd.h"

namespace sample {

Bytes encode_rsd(const std::string& mesh, const std::vector<std::string>& textures) {
    std::string text = "MODEL\r\n# made for the sample game\r\n";
    text += "POLYGONS=" + mesh + ".ply\r\nSURFACES=" + mesh + ".sur\r\nEXTRA=" + mesh + ".ext\r\n";
    text += "TEXTURES=" + std::to_string(textures.size()) + "\r\n";
    for (size_t i = 0; i < textures.size(); i++) text += "T[" + std::to_string(i) + "]=" + textures[i] + "\r\n";
    return bytes_of(text);
}

}  // namespace sample
