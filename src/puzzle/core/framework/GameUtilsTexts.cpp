#include "collections/Singleton.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/core/io/Files.h"
#include "engine/text/Text.h"
#include "engine/web/WebRequest.h"
#include "foundation/events/ZEventManager.h"
#include "foundation/io/Stream.h"
#include "foundation/text/Format.h"
#include "foundation/text/Split.h"
#include "puzzle/core/framework/GameUtils.h"
#include "puzzle/core/framework/ZLocalizationManager.h"
#include "puzzle/core/framework/ZPath.h"
#include "puzzle/core/framework/ZTimeUtils.h"
#include "puzzle/events/PromptEvents.h"

#include <execinfo.h>
#include <fmt/format.h>

#include <numeric>

namespace game::ZGame {
namespace {

constexpr int secondsPerDay = ZTimeUtils::One_Day_Second;

std::string PuzzleLanguage() {
    return engine::ToLower(ZLocalizationManager::Instance()._currentLang);
}

std::string TranslateWith(std::string_view code, std::initializer_list<Value> parameters) {
    return ZLocalizationManager::Instance().Translate(code, MakeRef<engine::List>(std::vector(parameters)));
}

std::string ClockText(int hours, int minutes, int seconds) {
    return Format("{0:D2}:{1:D2}:{2:D2}", hours, minutes, seconds);
}

struct PackagedNames : Singleton<PackagedNames> {
    std::vector<std::string> names;
};

std::string_view BelowPackagedFolder(std::string_view path) {
    const std::string folder = engine::Assets::PackagedFolder() + "/";
    return path.starts_with(folder) ? path.substr(folder.size()) : path;
}

}  // namespace

void GameUtils::SplitStringToIds(std::vector<int>& ids, Text text, char separator) {
    ids.clear();
    for (const Text part : Parts(text, separator)) {
        if (const std::optional<int> id = TryParse<int>(part)) ids.push_back(*id);
    }
}

void GameUtils::SplitStringToIdArrays(std::vector<std::vector<int>>& lists, Text text, char separator, char left,
                                      char right) {
    const std::string compact = engine::ReplaceAll(text, " ", "");
    lists.clear();
    for (Text part : Parts(compact, left)) {
        part = engine::Trim(part);
        while (part.ends_with(right) || part.ends_with(separator)) part.remove_suffix(1);
        SplitStringToIds(lists.emplace_back(), part, separator);
        if (lists.back().empty()) lists.pop_back();
    }
}

std::string GameUtils::JoinIdsToString(const std::vector<int>& ids, char separator) {
    return fmt::to_string(fmt::join(ids, Text(&separator, 1)));
}

int GameUtils::CountChar(Text text, char16_t character) {
    return int(std::ranges::count(engine::ToUtf16(text), character));
}

std::string GameUtils::CarveEndNum(Text text) {
    std::u16string units = engine::ToUtf16(text);
    while (!units.empty() && engine::IsDigit(units.back())) units.pop_back();
    return engine::FromUtf16(units);
}

bool GameUtils::IsConfigStringNull(Text text) {
    return engine::Trim(text).empty() || engine::Trim(text) == "_null";
}

void GameUtils::ParseHost(Text host, std::string& address, int& port) {
    const std::vector<std::string> parts = Split(host, ':');
    if (parts.size() < 2) throw FormatError(fmt::format("\"{}\" has no port", host));
    address = parts[0];
    port = Parse<int>(parts[1]);
}

int64_t GameUtils::GetUnixTimeStamp() {
    return DateTime::UtcNow().EpochSeconds();
}

DateTime GameUtils::GetTimeStamp(int laterBySeconds) {
    return ZTimeUtils::TimeStampToUtcDateTime(ZTimeUtils::GetLocalStableTime()).AddSeconds(laterBySeconds);
}

std::string GameUtils::GetFormattedTime(int seconds) {
    const auto twoDigits = [](int number) { return FormatNumber(number, "D2"); };
    const int minutes = seconds / ONE_MINUTE;
    if (seconds >= ONE_HOUR) return Format(Localization("TID_CODE_HOUR_MIN"), minutes / 60, twoDigits(minutes % 60));
    return Format(Localization("TID_CODE_MIN_SECOND"), twoDigits(minutes), twoDigits(seconds % 60));
}

std::string GameUtils::GetLocalizedTime(int hour, int minute, int second) {
    if (PuzzleLanguage() != "en") return ClockText(hour, minute, second);
    return ClockText(hour > 12 ? hour - 12 : hour, minute, second) + (hour < 12 ? " am" : " pm");
}

std::string GameUtils::DurationToHMS(int seconds) {
    if (seconds < ONE_HOUR) return Format("{0:D2}:{1:D2}", seconds / 60 % 60, seconds % 60);
    return ClockText(seconds / ONE_HOUR, seconds / 60 % 60, seconds % 60);
}

std::string GameUtils::DurationToHMSWithDay(int seconds) {
    const std::string clock = ClockText(seconds / ONE_HOUR % 24, seconds / 60 % 60, seconds % 60);
    return seconds < secondsPerDay ? clock : TranslateWith("TID_CODE_TIME_MANY_DAYS", {seconds / secondsPerDay, clock});
}

std::string GameUtils::DurationToHMSOrDay(int seconds) {
    const int days = seconds / secondsPerDay;
    return days < 1 ? DurationToHMS(seconds) : TranslateWith("TID_CODE_TIME_MORE_THAN_ONE_DAY", {days});
}

std::string GameUtils::DurationToHMSOrDayHourIfDayLessThan(int seconds, int days, Text dayHourKey, Text dayKey) {
    const int wholeDays = seconds / secondsPerDay, hours = seconds / ONE_HOUR % 24;
    if (wholeDays < days) return DurationToHMS(seconds);
    return hours == 0 ? TranslateWith(dayKey, {wholeDays}) : TranslateWith(dayHourKey, {wholeDays, hours});
}

std::string GameUtils::DurationToHMSOrDayUnified(int seconds) {
    const int days = seconds / secondsPerDay;
    return days < 2 ? DurationToHMS(seconds) : TranslateWith("TID_CODE_X_DAYS", {days});
}

std::string GameUtils::ToLocalizedString(const Value& number, Text pattern) {
    if (const auto* whole = number.If<int32_t>()) return FormatNumber(*whole, pattern);
    if (const auto* whole = number.If<int64_t>()) return FormatNumber(*whole, pattern);
    if (const auto* real = number.If<float>()) return FormatNumber(*real, pattern);
    return FormatNumber(number.As<double>(), pattern);
}

std::string GameUtils::Localization(Text code) {
    return ZLocalizationManager::Instance().Translate(code);
}

std::string GameUtils::ColorText(Text text, Colour colour) {
    const engine::Colour32 bytes = ToColour32(colour);
    return fmt::format("<color=#{:02X}{:02X}{:02X}>{}</color>", bytes.r, bytes.g, bytes.b, text);
}

std::string GameUtils::ColorSize(Text text, int size) {
    return fmt::format("<size={}>{}</size>", size, text);
}

void GameUtils::Prompt(Text text) {
    const std::string shown = text.starts_with("TID_") ? Localization(text) : std::string(text);
    ZEventManager::Instance().Send(GameEvents::PromptShowTip::Create(shown));
}

std::string GameUtils::CheckRichTextComplete(Text text) {
    const auto opened = std::ranges::count(text, '<');
    if (std::ranges::count(text, '>') < opened && opened % 2 == 1) return std::string(text.substr(0, text.rfind('<')));

    const size_t lastColour = text.rfind("<color");
    if (lastColour == Text::npos || text.find("</color>", lastColour) != Text::npos) return std::string(text);
    // What there is of the closing tag goes first.
    if (constexpr size_t tail = 7; text.size() >= tail) {
        text = text.substr(0, text.ends_with('<') ? text.size() - 1 : text.find("</", text.size() - tail));
    }
    return std::string(text) + "</color>";
}

int GameUtils::ConvertExtraToOffByLanguage(int extraInPercent) {
    const float price = 1 / (float(extraInPercent) / 100 + 1);
    const std::string language = PuzzleLanguage();
    return engine::Truncate(language == "ch" || language == "chs" ? price * 10 : (1 - price) * 100);
}

bool GameUtils::SameCharForBadWord(char16_t a, char16_t b) {
    const auto plain = [](char32_t character) {
        const char32_t lower = engine::ToLower(character);
        return lower == U'0' ? U'o' : lower == U'l' || lower == U'1' ? U'i' : lower;
    };
    return plain(a) == plain(b);
}

void GameUtils::LongestPrefixSuffix(Text pattern, std::vector<int>& lengths) {
    const std::u16string units = engine::ToUtf16(pattern);
    lengths.assign(units.size(), 0);
    for (int i = 1, length = 0; i < std::ssize(units); ++i) {
        while (length > 0 && units[i] != units[length]) length = lengths[length - 1];
        lengths[i] = length += units[i] == units[length];
    }
}

std::vector<int> GameUtils::KMPSearch(Text text, Text pattern) {
    if (text == pattern) return {0};
    const std::u16string hay = engine::ToUtf16(text), needle = engine::ToUtf16(pattern);
    std::vector<int> fallback, starts;
    LongestPrefixSuffix(pattern, fallback);
    for (int i = 0, matched = 0; i < std::ssize(hay) && !needle.empty(); ++i) {
        while (matched > 0 && !SameCharForBadWord(hay[i], needle[matched])) matched = fallback[matched - 1];
        matched += SameCharForBadWord(hay[i], needle[matched]);
        if (matched < std::ssize(needle)) continue;
        starts.push_back(i + 1 - matched);
        matched = fallback.back();
    }
    return starts;
}

uint32_t GameUtils::HashString(Text text) {
    const std::u16string units = engine::ToUtf16(text);
    return std::accumulate(units.rbegin(), units.rend(), 5381u,
                           [](uint32_t hash, char16_t unit) { return hash * 33 ^ unit; });
}

int GameUtils::GroupByString(Text text, int groupCount) {
    constexpr int64_t slotsPerGroup = 25;
    const uint32_t hash = HashString(text);
    return int((groupCount == 0 ? int32_t(hash) : hash % (slotsPerGroup * groupCount)) / slotsPerGroup);
}

std::string GameUtils::StackTrace() {
    std::array<void*, 64> frames;
    const int count = backtrace(frames.data(), int(frames.size()));
    const std::unique_ptr<char*[], decltype(&std::free)> names(backtrace_symbols(frames.data(), count), std::free);
    std::string trace;
    for (int i = 0; names && i < count; ++i) {
        const Text frame = names[i];  // "file(function+offset) [address]"
        const size_t bracket = std::min(frame.find('('), frame.size());
        trace += fmt::format("\r\n FileName: {} FullName:  Function: {} Line: 0", frame.substr(0, bracket),
                             frame.substr(bracket));
    }
    return trace;
}

std::string GameUtils::GetRoomRawImgPathByOriginalPath(Text path) {
    constexpr std::array<Text, 4> kinds = {"art_res", "fur_light_res", "fur_pic_res", "icon"};
    const auto kind = std::ranges::find_if(kinds, [path](Text word) { return path.find(word) != Text::npos; });
    if (constexpr Text root = "Assets/Resources/"; path.starts_with(root)) path.remove_prefix(root.size());
    const std::filesystem::path file = path;
    return fmt::format("{}/{}{}", file.parent_path().string(), file.stem().string(),
                       kind == kinds.end() ? "" : "_" + std::string(*kind));
}

void GameUtils::CopyToDst(Stream& source, Stream& destination, int bufferLength) {
    Bytes buffer(std::max(bufferLength, 1));
    while (const size_t count = source.Read(buffer)) destination.Write(ByteSpan(buffer).first(count));
}

void GameUtils::GetStreamingAssetNames(Text folder) {
    const Text below = BelowPackagedFolder(folder);
    engine::Log::Info(fmt::format("ZResourceManager GetStreamingAssetNames searchPath:{}", below));
    std::vector<std::string> names;
    std::error_code noFolder;
    for (const auto& entry :
         std::filesystem::directory_iterator(engine::SafeJoin(engine::Assets::PackagedFolder(), below), noFolder)) {
        names.push_back(entry.path().filename());
        engine::Log::Info("ZResourceManager GetStreamingAssetNames assteName:" + names.back());
    }
    engine::Log::Info(fmt::format("ZResourceManager GetStreamingAssetNames count:{}", names.size()));
    PackagedNames::Instance().names = std::move(names);
}

bool GameUtils::IsFileExistInStreamingAssetsPath(Text file) {
    const std::filesystem::path below = BelowPackagedFolder(file);
    const std::string name = below.filename();
    const bool isListed = std::ranges::count(PackagedNames::Instance().names, name) > 0;
    engine::Log::Info(fmt::format("ZResourceManager searchPath:{} fileName:{}", below.parent_path().string(), name));
    engine::Log::Info(fmt::format("ZResourceManager searchPath fileName {}found :{}", isListed ? "" : "not ", name));
    return isListed;
}

Bytes GameUtils::ReadFileFromStreamingAssetsPath(Text file) {
    const Ref<engine::WebRequest> request = engine::WebRequest::Get(ZPath::GetRemotePath({std::string(file)}));
    request->Wait();
    if (request->Result() != engine::WebResult::Success)
        throw engine::FileError(fmt::format("{}: {}", file, request->Error()));
    return engine::ToBytes(request->Body());
}

}  // namespace game::ZGame
