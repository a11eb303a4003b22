#include "play/Console.h"

#include <fmt/format.h>
#include <unistd.h>

namespace play {
namespace {

constexpr std::string_view inkCodes[] = {"0", "2", "1", "32", "33", "31", "36"};
constexpr std::string_view eraseLine = "\r\033[K";
constexpr std::string_view wrapOff = "\033[?7l", wrapOn = "\033[?7h";  // a wrapped line couldn't be erased

bool IsTerminal() {
    const char* kind = std::getenv("TERM");
    return isatty(STDOUT_FILENO) && !(kind && kind == std::string_view("dumb"));
}

}  // namespace

Console::Console() : _terminal(IsTerminal()), _colours(_terminal && !std::getenv("NO_COLOR")) {}

Console::~Console() {
    SetStatus({});
}

std::string Console::Paint(Ink ink, std::string_view text) const {
    return _colours ? fmt::format("\033[{}m{}\033[0m", inkCodes[static_cast<int>(ink)], text) : std::string(text);
}

void Console::Print(std::string_view line) {
    const std::lock_guard lock(_mutex);
    Write(std::string(line.substr(0, line.find_last_not_of(' ') + 1)) + '\n');
}

void Console::SetStatus(std::string line) {
    const std::lock_guard lock(_mutex);
    if (!_terminal || line == _status) return;
    _status = std::move(line);
    Write({});
}

void Console::Write(std::string_view lines) {
    const std::string text =
        _terminal ? fmt::format("{}{}{}{}{}", eraseLine, lines, wrapOff, _status, wrapOn) : std::string(lines);
    std::fwrite(text.data(), 1, text.size(), stdout);
    std::fflush(stdout);
}

}  // namespace play
