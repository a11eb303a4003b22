// Lays out the scripts, tables and locales of a packed content folder as a content server offers them.

#include "loopback/Release.h"

int main(int count, char** arguments) {
    try {
        if (count != 4) throw std::invalid_argument("publish VERSION CONTENT_FOLDER SERVER_FOLDER");
        loopback::Publish(arguments[2], std::stoi(arguments[1]), arguments[3]);
        return 0;
    } catch (const std::exception& failure) {
        fmt::print(stderr, "{}\n", failure.what());
        return 1;
    }
}
