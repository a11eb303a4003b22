#include "engine/device/Application.h"

#include "engine/core/Log.h"
#include "engine/device/Prefs.h"

#include <fmt/format.h>
#include <charconv>
#include <cstdio>
#include <cstdlib>

namespace engine {
namespace {

bool isPaused = false;
bool isFocused = true;
std::atomic<bool> isQuitting = false;

bool NeedsNoEscape(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
           std::string_view("-_.~").find(c) != std::string_view::npos;
}

// The byte that a leading %xx stands for.
std::optional<char> EscapedByte(std::string_view text) {
    if (text.size() < 3 || text[0] != '%') return std::nullopt;
    uint8_t byte = 0;
    if (std::from_chars(text.data() + 1, text.data() + 3, byte, 16).ptr != text.data() + 3) return std::nullopt;
    return static_cast<char>(byte);
}

}  // namespace

void Application::OpenUrl(std::string_view url) {
    onOpenUrl.Raise(url);
}

void Application::Pause(bool paused) {
    if (std::exchange(isPaused, paused) == paused) return;
    Guarded([paused] { onPause.Raise(paused); });
    if (paused) Guarded(Prefs::Save);
}

void Application::Focus(bool focused) {
    if (std::exchange(isFocused, focused) == focused) return;
    Guarded([focused] { onFocus.Raise(focused); });
}

bool Application::IsPaused() {
    return isPaused;
}

void Application::Quit() {
    isQuitting = true;
}

bool Application::IsQuitting() {
    return isQuitting;
}

void Application::Kill() {
    std::fflush(nullptr);
    std::_Exit(EXIT_SUCCESS);
}

std::string Application::EscapeUrl(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        if (NeedsNoEscape(c)) {
            escaped += c;
        } else {
            escaped += c == ' ' ? "+" : fmt::format("%{:02x}", static_cast<uint8_t>(c));
        }
    }
    return escaped;
}

std::string Application::UnescapeUrl(std::string_view text) {
    std::string plain;
    while (!text.empty()) {
        const std::optional<char> escaped = EscapedByte(text);
        plain += escaped.value_or(text[0] == '+' ? ' ' : text[0]);
        text.remove_prefix(escaped ? 3 : 1);
    }
    return plain;
}

void Application::Reset() {
    isPaused = false;
    isFocused = true;
    isQuitting = false;
    eagerFrames = false;
}

}  // namespace engine
