#include "play/Options.h"

#include "engine/core/io/Files.h"
#include "foundation/text/Parse.h"
#include "play/Failures.h"

#include <fmt/format.h>

#include <set>

namespace play {
namespace {

constexpr const char* usage = R"(Plays the game against servers on this machine, until its window is closed or Ctrl-C.

  --show VIEW     after the launch, open this view of the sample; each may have options of its own
                  {2}
  --picture FILE  no window: save the last frame as a PNG and quit, without --frames when the view has settled
  --tour [N]      walk through the game's views by touches, N times, and quit; with --picture FOLDER a picture of each
  --wander SEED   play all views at random by touches, until something goes wrong or --frames are over
  --size WxH      of the window or picture (540x960)
  --notch N       the top N pixels lie outside the safe area
  --language NAME that of the phone, such as German; without texts of its own the game is English
  --no-window     only the console
  --fast          after the launch, frames of 1/60 s without waiting for the clock
  --seconds N     quit after N seconds
  --frames N      quit after N frames; with a view, counted from its opening
  --data DIR      where downloads, preferences and logs are kept ({0}/data)
  --content DIR   the packed content; the content server offers DIR/online ({0}/content)
  --offline       without the content server: launch from what an earlier run has cached
  --cut-link      the game server cuts the link before its first answer, so that the scripts reconnect
  --player ID     play as this account, with data of its own; from 2000 on without an alliance
  --join PORT     with --player: use the account, game and chat servers of a game that is running
  --fail STEP     let a step of the launch fail, after forgetting what was downloaded
{1}  --api [WORD]    don't play: print what scripts can use, or only the types and members whose names hold the word
  --help

The exit code is 0 when the scripts were entered, the view opened and the tour found nothing wrong, 2 for a fault in the options, else 1.
)";

template <class T>
T Positive(std::string_view option, std::string_view text) {
    const std::optional<T> number = game::TryParse<T>(text);
    if (!number || *number <= 0) throw UsageError(fmt::format("{} needs a number above 0", option));
    return *number;
}

engine::Vector2Int ParseSize(std::string_view text) {
    constexpr int least = 16, most = 4096;
    const size_t cross = std::min(text.find('x'), text.size());
    const int width = game::TryParse<int>(text.substr(0, cross)).value_or(0);
    const int height = game::TryParse<int>(text.substr(std::min(cross + 1, text.size()))).value_or(0);
    if (std::min(width, height) >= least && std::max(width, height) <= most) return {width, height};
    throw UsageError(fmt::format("--size needs WxH with sides from {} to {}, not \"{}\"", least, most, text));
}

engine::Language ParseLanguage(std::string_view name) {
    if (const auto language = engine::EnumValue<engine::Language>(name, true)) return *language;
    throw UsageError(fmt::format("no phone speaks \"{}\"", name));
}

// What only shows when all are known.
void CheckTogether(const Options& options) {
    if (options.view.empty() && !options.viewOptions.empty()) {
        throw UsageError(fmt::format("there is no option --{}", options.viewOptions.front().name));
    }
    if (options.notch >= options.size.y) throw UsageError("--notch must leave some of the screen");

    if (options.tours) {
        if (!options.view.empty()) throw UsageError("--tour chooses its views itself");
        if (!options.picture.empty()) std::filesystem::create_directories(options.picture);
        return;
    }

    // A picture is written beside its file and renamed, which would replace a device.
    std::error_code missing;
    const auto kind = std::filesystem::status(options.picture, missing);
    if (exists(kind) && !is_regular_file(kind)) {
        throw UsageError(fmt::format("{} can't be written: it is no plain file", options.picture.string()));
    }
}

const Failure* FindFailure(std::string_view step) {
    for (const Failure& failure : Failure::All()) {
        if (failure.step == step) return &failure;
    }
    throw UsageError(fmt::format("there is no step \"{}\" that can fail", step));
}

}  // namespace

Options Options::Parse(std::span<char*> arguments) {
    Options options;
    options.content = BUILD_FOLDER "/content";
    options.data = BUILD_FOLDER "/data";
    for (auto next = arguments.begin(); next != arguments.end();) {
        const std::string_view option = *next++;
        const auto value = [&]() -> std::string_view {
            if (next == arguments.end() || !**next || std::string_view(*next).starts_with("--"))
                throw UsageError(fmt::format("{} needs a value", option));
            return *next++;
        };
        if (option == "--seconds") {
            options.seconds = Positive<double>(option, value());
        } else if (option == "--frames") {
            options.frames = Positive<int>(option, value());
        } else if (option == "--show") {
            options.view = value();
        } else if (option == "--picture") {
            options.picture = value();
        } else if (option == "--tour") {
            options.tours = next != arguments.end() && !std::string_view(*next).starts_with("--")
                                ? Positive<int>(option, *next++)
                                : 1;
        } else if (option == "--wander") {
            options.wanderSeed = Positive<int>(option, value());
            options.tours = 1;
        } else if (option == "--size") {
            options.size = ParseSize(value());
        } else if (option == "--notch") {
            options.notch = Positive<int>(option, value());
        } else if (option == "--language") {
            options.language = ParseLanguage(value());
        } else if (option == "--no-window") {
            options.noWindow = true;
        } else if (option == "--fast") {
            options.fast = true;
        } else if (option == "--data") {
            options.data = value();
        } else if (option == "--content") {
            options.content = value();
        } else if (option == "--fail") {
            options.failure = FindFailure(value());
        } else if (option == "--player") {
            options.player = Positive<int>(option, value());
        } else if (option == "--join") {
            options.joinedPort = Positive<uint16_t>(option, value());
        } else if (option == "--cut-link") {
            options.cutLink = true;
        } else if (option == "--offline") {
            options.offline = true;
        } else if (option == "--api") {
            options.api = next != arguments.end() && !std::string_view(*next).starts_with("--") ? *next++ : "";
        } else if (option == "--help" || option == "-h") {
            options.help = true;
        } else if (option.starts_with("--")) {
            ViewOption& own = options.viewOptions.emplace_back(ViewOption{std::string(option.substr(2))});
            if (next != arguments.end() && !std::string_view(*next).starts_with("--")) own.value = *next++;
        } else {
            throw UsageError(fmt::format("there is no option {}", option));
        }
    }
    CheckTogether(options);
    if (options.joinedPort && !options.player) throw UsageError("--join needs --player");
    if (options.player) options.data /= fmt::format("player-{}", *options.player);
    return options;
}

std::filesystem::path Options::Sources() {
    return SOURCE_FOLDER;
}

std::string Options::Help() {
    std::string steps;
    for (const Failure& failure : Failure::All())
        steps += fmt::format("      {:<10}  {}\n", failure.step, failure.effect);
    return fmt::format(usage, BUILD_FOLDER, steps, Views());
}

// A view is a folder of scripts with a namespace of that name.
std::string Options::Views() {
    std::set<std::string> names;
    std::error_code missing;
    for (const auto& file :
         std::filesystem::recursive_directory_iterator(SOURCE_FOLDER "/../content/scripts", missing)) {
        const std::string folder = file.path().parent_path().filename();
        const auto text = file.is_regular_file() ? engine::ReadTextFile(file.path()) : std::nullopt;
        if (text && text->find(fmt::format("namespace Views::{} {{", folder)) != std::string::npos)
            names.insert(folder);
    }
    return fmt::format("{}", fmt::join(names, ", "));
}

}  // namespace play
