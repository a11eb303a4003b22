#include "platform/ZPlatformUtils.h"

#include "collections/Singleton.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/device/Application.h"
#include "engine/device/Device.h"
#include "engine/device/Prefs.h"
#include "engine/device/Screen.h"
#include "engine/text/Text.h"
#include "engine/time/Clock.h"
#include "foundation/text/NumberText.h"

#include <cmath>
#include <ranges>

namespace game {

using engine::Application;
using engine::Clock;
using engine::Rect;
using engine::screen;

namespace {

constexpr std::pair<std::string_view, std::string_view> langMap[] = {
    {"zhs", "CHS"}, {"zh", "CH"}, {"en", "EN"}, {"de", "DE"}, {"fr", "FR"}, {"it", "IT"}, {"ja", "JP"}, {"ko", "KR"},
    {"es", "ES"},   {"ru", "RU"}, {"th", "TH"}, {"pt", "PT"}, {"in", "IN"}, {"id", "IN"}, {"nl", "DU"}, {"tr", "TR"},
};

struct TheUtils : ZPlatformUtilsEditor, Singleton<TheUtils> {
    TheUtils() { engine::Log::Info("platform utils android"); }
};

// Mail programs don't read "+" as a blank.
std::string EscapeForMail(std::string_view text) {
    return engine::ReplaceAll(Application::EscapeUrl(text), "+", "%20");
}

}  // namespace

ZPlatformUtils& ZPlatformUtils::Instance() {
    return Singleton<TheUtils>::Instance();
}

std::string ZPlatformUtils::SystemLangToLanguageCode(Text sysLang) {
    for (const auto& [language, code] : langMap) {
        if (language == sysLang) return std::string(code);
    }
    return std::string(DefaultLanguage);
}

std::string ZPlatformUtils::GenUUID(int len) {
    std::string letters;
    while (std::ssize(letters) < len) letters += static_cast<char>(engine::Random::Int('a', 'z' + 1));
    return letters;
}

std::string ZPlatformUtils::GetIpAddress() {
    for (const std::string& address : engine::device.addresses | std::views::reverse) {
        if (address.find(':') == std::string::npos) return address;
    }
    return "?";
}

int64_t ZPlatformUtils::GetBootUpTime() {
    return GetSystemUpTime() - static_cast<uint32_t>(Clock::TickCount());
}

std::string ZPlatformUtils::GetTimeZone() {
    const auto offset = duration_cast<std::chrono::hours>(Clock::ZoneOffset(Clock::Wall()));
    return "UTC" + FormatNumber(offset.count(), "+#;-#;+0");
}

Rect ZPlatformUtils::GetSafeArea() {
    return {0, 0, static_cast<float>(screen.width), static_cast<float>(screen.height)};
}

void ZPlatformUtils::NeverSleep() {
    screen.sleepTimeout = engine::Screen::neverSleep;
}

std::string ZPlatformUtilsEditor::GetUUID() {
    constexpr std::string_view key = "udid";
    if (engine::Prefs::GetText(key).empty()) engine::Prefs::SetText(key, GenUUID(4));
    return engine::Prefs::GetText(key);
}

std::string ZPlatformUtilsEditor::GetSystemLanguage() {
    using enum engine::Language;
    constexpr std::pair<engine::Language, const char*> codes[] = {
        {Chinese, "CH"}, {ChineseSimplified, "CH"}, {ChineseTraditional, "CH"}, {French, "FR"},
        {German, "DE"},  {Italian, "IT"},           {Japanese, "JP"},           {Korean, "KR"},
    };
    for (const auto& [language, code] : codes) {
        if (language == Application::language) return code;
    }
    return std::string(DefaultLanguage);
}

std::string ZPlatformUtilsEditor::GetDeviceName() {
    return std::string(engine::EnumName(Application::platform));
}

int64_t ZPlatformUtilsEditor::GetFileSystemFreeSize() {
    for (const engine::Drive& drive : engine::device.drives) {
        if (drive.path == "/") return static_cast<int64_t>(std::ceil(static_cast<float>(drive.freeBytes) / 1024));
    }
    return 0;
}

int64_t ZPlatformUtilsEditor::GetSystemUpTime() {
    return duration_cast<std::chrono::milliseconds>(Clock::Wall().time_since_epoch()).count();
}

// The one screen that is known to have a notch.
Rect ZPlatformUtilsEditor::GetSafeArea() {
    constexpr int longSide = 2436, shortSide = 1125, margin = 100;
    if (screen.width == longSide && screen.height == shortSide) return {margin, 0, longSide - 2 * margin, shortSide};
    if (screen.width == shortSide && screen.height == longSide) return {0, margin, shortSide, longSide - 2 * margin};
    return ZPlatformUtils::GetSafeArea();
}

void ZPlatformUtilsEditor::SendEmail(Text title, Text body, Text address) {
    Application::OpenUrl("mailto:" + std::string(address) + "?subject=" + EscapeForMail(title) +
                         "&body=" + EscapeForMail(body));
}

void ZPlatformUtilsEditor::RateApp(Text url) {
    Application::OpenUrl(url);
}

}  // namespace game
