// Lays out a script package and the tables and locales of a packed content folder as a content server offers them.

#include "loopback/Release.h"

#include <fmt/format.h>

int main(int count, char** arguments) {
    try {
        if (count != 5) throw std::invalid_argument("publish VERSION CONTENT_FOLDER SCRIPT_PACKAGE SERVER_FOLDER");
        loopback::Publish(arguments[2], arguments[3], std::stoi(arguments[1]), arguments[4]);
        return 0;
    } catch (const std::exception& failure) {
        fmt::print(stderr, "{}\n", failure.what());
        return 1;
    }
}
