// Makes pictures from an .art list, or near-equal files from a .family. See docs/content.md.

#include "ArtList.h"
#include "Family.h"

#include <fmt/format.h>

int main(int count, char** arguments) {
    try {
        if (count != 4) throw std::invalid_argument("make-assets LIST TARGET_FOLDER FOLDER_IN_THE_STORE");
        const std::filesystem::path list = arguments[1];
        if (list.extension() == ".art") {
            assets::MakeArt(list, arguments[2], arguments[3]);
        } else {
            assets::MakeFamily(list, arguments[2]);
        }
        return 0;
    } catch (const std::exception& failure) {
        fmt::print(stderr, "{}\n", failure.what());
        return 1;
    }
}
