#include "config/device/CountryManager.h"

#include "collections/Singleton.h"
#include "foundation/MacroDefinition.h"

#include <map>

namespace game {
namespace {

constexpr std::string_view europe[] = {"DE", "FR", "IT", "CZ", "DK", "EE", "ES", "FI", "FO",
                                       "GR", "HU", "PL", "PT", "RO", "SK", "SI", "SE"};

struct Countries : Singleton<Countries> {
    using enum engine::Language;

    // clang-format off
    std::map<engine::Language, std::string> codes = {
        {Afrikaans, "ZA"}, {Arabic, "SA"}, {Basque, "ES"}, {Belarusian, "BY"},
        {Bulgarian, "BG"}, {Catalan, "ES"}, {Chinese, "CN"}, {Czech, "CZ"},
        {Danish, "DK"}, {Dutch, "NL"}, {English, "US"}, {Estonian, "EE"},
        {Faroese, "FO"}, {Finnish, "FI"}, {French, "FR"}, {German, "DE"},
        {Greek, "GR"}, {Hebrew, "IL"}, {Hungarian, "HU"}, {Icelandic, "IS"},
        {Indonesian, "ID"}, {Italian, "IT"}, {Japanese, "JP"}, {Korean, "KR"},
        {Latvian, "LV"}, {Lithuanian, "LT"}, {Norwegian, "NO"}, {Polish, "PL"},
        {Portuguese, "PT"}, {Romanian, "RO"}, {Russian, "RU"}, {SerboCroatian, "RS"},
        {Slovak, "SK"}, {Slovenian, "SI"}, {Spanish, "ES"}, {Swedish, "SE"},
        {Thai, "TH"}, {Turkish, "TR"}, {Ukrainian, "UA"}, {Vietnamese, "VN"},
        {ChineseSimplified, "CN"}, {ChineseTraditional, "HK"}, {Unknown, "US"},
    };
    // clang-format on
    std::vector<std::string> flags = {"AE", "AR", "AT", "AU", "BE", "BR", "CA", "CH", "CL", "CN", "CZ", "DE",
                                      "DK", "ES", "FI", "FR", "GB", "HU", "ID", "IE", "IN", "IR", "IT", "JP",
                                      "KR", "KZ", "MA", "MX", "MY", "NL", "NO", "NZ", "PH", "PL", "PT", "RU",
                                      "SA", "SE", "SG", "TR", "UA", "UN", "US", "VN", "ZA"};
    std::string ofSystem;
};

}  // namespace

std::string CountryManager::systemCountry() {
    std::string& known = Countries::Instance().ofSystem;
    if (known.empty()) known = GetDefaultCountry();
    return known;
}

std::string CountryManager::GetDefaultCountry() {
    if (!MacroDefinition::ENGINE_ANDROID() && MacroDefinition::ENGINE_IOS()) return "US";
    const std::string code = ToCountryCode(engine::Application::language);
    return code.empty() || code == "TW" ? "UN" : code;
}

std::string CountryManager::ToCountryCode(engine::Language language) {
    const auto& codes = Countries::Instance().codes;
    return codes.at(codes.contains(language) ? language : engine::Language::Unknown);
}

void CountryManager::AddCountryflag(engine::Language language, std::string code) {
    if (Countries::Instance().codes.try_emplace(language, std::move(code)).second) return;
    throw std::invalid_argument("the language " + std::string(engine::EnumName(language)) + " has a country already");
}

std::vector<std::string>& CountryManager::GetNationFlagList() {
    return Countries::Instance().flags;
}

void CountryManager::AddNationFlag(std::string code) {
    GetNationFlagList().push_back(std::move(code));
}

bool CountryManager::IsContainsFlag(std::string_view code) {
    return std::ranges::count(GetNationFlagList(), code) > 0;
}

bool CountryManager::IsEurope() {
    return std::ranges::count(europe, geoIpcCountry) > 0;
}

}  // namespace game
