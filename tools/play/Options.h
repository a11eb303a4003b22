#pragma once

#include "engine/core/math/Vector.h"
#include "engine/device/Application.h"

#include <filesystem>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

namespace play {

struct Failure;

// The user has asked for what can't be done. Its text is one line that says why.
class UsageError : public std::invalid_argument {
public:
    using invalid_argument::invalid_argument;
};

// One that the program doesn't know, and that the view may.
struct ViewOption {
    std::string name;  // without the two hyphens
    std::optional<std::string> value;
};

struct Options {
    // Throws UsageError.
    static Options Parse(std::span<char*> arguments);
    static std::string Help();
    static std::filesystem::path Sources();  // of the game
    static std::string Views();              // what --show knows, by name; empty where the sources are gone

    std::filesystem::path content;
    std::filesystem::path data;
    std::optional<double> seconds;
    std::optional<int> frames;
    std::string view;
    std::vector<ViewOption> viewOptions;
    std::filesystem::path picture;  // with a tour, a folder
    std::optional<int> tours;
    std::optional<int> wanderSeed;  // with one tour
    engine::Vector2Int size{540, 960};
    int notch = 0;
    engine::Language language = engine::Language::English;
    bool noWindow = false;
    bool fast = false;
    std::optional<int> joinedPort;
    std::optional<int> player;
    const Failure* failure = nullptr;
    bool offline = false;
    bool cutLink = false;
    std::optional<std::string> api;  // the word to look for, if any
    bool help = false;
};

}  // namespace play
