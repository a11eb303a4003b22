#pragma once

#include "config/ClientConfig.h"
#include "engine/device/Application.h"

namespace game {

// The player's country, as a two-letter code: by the system's language, and by the network address. Codes are compared
// exactly. Main thread only.
class CountryManager {
public:
    // GetDefaultCountry, as it was at the first asking.
    static std::string systemCountry();
    static std::string GetDefaultCountry();  // "UN" in place of "TW" or no code

    // A language without an entry has that of Unknown.
    static std::string ToCountryCode(engine::Language language);
    static void AddCountryflag(engine::Language language, std::string code);  // std::invalid_argument if it has one

    // The countries that have a flag picture.
    static std::vector<std::string>& GetNationFlagList();
    static void AddNationFlag(std::string code);
    static bool IsContainsFlag(std::string_view code);

    // By the network address; empty until that was looked up.
    static constexpr std::string& geoIpcCountry = ClientConfig::geoIpcCountry;
    static bool IsEurope();
    static bool IsAmerica() { return geoIpcCountry == "US"; }

    BOOST_DESCRIBE_CLASS(CountryManager, (),
                         (systemCountry, GetDefaultCountry, ToCountryCode, AddCountryflag, GetNationFlagList,
                          AddNationFlag, IsContainsFlag, geoIpcCountry, IsEurope, IsAmerica),
                         (), ())
};

}  // namespace game
