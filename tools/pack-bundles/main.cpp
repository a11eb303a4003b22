// Packs assets into bundles, and writes the lists that name them. See docs/bundles.md.

#include "resources/bundles/BundlePacker.h"

#include <fmt/format.h>

int main(int count, char** arguments) {
    try {
        if (count != 3) throw std::invalid_argument("pack-bundles SOURCE_FOLDER CONTENT_FOLDER");
        game::PackBundles(arguments[1], arguments[2]);
        return 0;
    } catch (const std::exception& failure) {
        fmt::print(stderr, "{}\n", failure.what());
        return 1;
    }
}
