#pragma once

#include <filesystem>
#include <optional>
#include <span>
#include <string>

namespace play {

struct Failure;

struct Options {
    // Throws std::invalid_argument, with a text for the user.
    static Options Parse(std::span<char*> arguments);
    static std::string Help();

    std::filesystem::path content;
    std::filesystem::path data;
    std::optional<double> seconds;
    std::optional<int> frames;
    const Failure* failure = nullptr;
    bool offline = false;
    bool cutLink = false;
    bool help = false;
};

}  // namespace play
