#include "play/Options.h"

#include "foundation/text/Parse.h"
#include "play/Failures.h"

#include <fmt/format.h>

namespace play {
namespace {

constexpr const char* usage = R"(Plays the game against servers on this machine, until Ctrl-C.

  --seconds N     quit after N seconds
  --frames N      quit after N frames
  --data DIR      where downloads, preferences and logs are kept ({0}/data)
  --content DIR   the packed content; the content server offers DIR/online ({0}/content)
  --offline       without the content server: launch from what an earlier run has cached
  --cut-link      the game server cuts the link before its first answer, so that the scripts reconnect
  --fail STEP     let a step of the launch fail, after forgetting what was downloaded
{1}  --help

The exit code is 0 when the scripts were entered, else 1.
)";

template <class T>
T Positive(std::string_view option, std::string_view text) {
    const std::optional<T> number = game::TryParse<T>(text);
    if (!number || *number <= 0) throw std::invalid_argument(fmt::format("{} needs a number above 0", option));
    return *number;
}

const Failure* FindFailure(std::string_view step) {
    for (const Failure& failure : Failure::All()) {
        if (failure.step == step) return &failure;
    }
    throw std::invalid_argument(fmt::format("there is no step \"{}\" that can fail", step));
}

}  // namespace

Options Options::Parse(std::span<char*> arguments) {
    Options options;
    options.content = BUILD_FOLDER "/content";
    options.data = BUILD_FOLDER "/data";
    for (auto next = arguments.begin(); next != arguments.end();) {
        const std::string_view option = *next++;
        const auto value = [&]() -> std::string_view {
            if (next == arguments.end() || !**next)
                throw std::invalid_argument(fmt::format("{} needs a value", option));
            return *next++;
        };
        if (option == "--seconds") {
            options.seconds = Positive<double>(option, value());
        } else if (option == "--frames") {
            options.frames = Positive<int>(option, value());
        } else if (option == "--data") {
            options.data = value();
        } else if (option == "--content") {
            options.content = value();
        } else if (option == "--fail") {
            options.failure = FindFailure(value());
        } else if (option == "--cut-link") {
            options.cutLink = true;
        } else if (option == "--offline") {
            options.offline = true;
        } else if (option == "--help" || option == "-h") {
            options.help = true;
        } else {
            throw std::invalid_argument(fmt::format("there is no option {}", option));
        }
    }
    return options;
}

std::string Options::Help() {
    std::string steps;
    for (const Failure& failure : Failure::All())
        steps += fmt::format("      {:<10}  {}\n", failure.step, failure.effect);
    return fmt::format(usage, BUILD_FOLDER, steps);
}

}  // namespace play
