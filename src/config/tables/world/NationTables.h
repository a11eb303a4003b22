#pragma once

#include "config/records/MetaBase.h"

namespace game {

// A nation that a new player can choose.
struct NationSelectMeta : MetaBase<NationSelectMeta> {
    std::string campID, nationName, hero, heroGetDesc, buffName, buffDesc, commanderDesc, heroPreview, troopsGetTitle,
        troopsGetIcon, troopsGetNum, nationIcon, mainBack, bottomBg, flag;
    std::optional<std::vector<std::string>> voice;

    // The first nation of the camp, or null.
    static const NationSelectMeta* GetByCamp(std::string_view campId) { return Indexes().byCamp[campId]; }

    struct Index {
        ILDictionary<std::string, const NationSelectMeta*> byCamp;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(NationSelectMeta,
                (campID, nationName, hero, heroGetDesc, buffName, buffDesc, commanderDesc, heroPreview, troopsGetTitle,
                 troopsGetIcon, troopsGetNum, nationIcon, mainBack, bottomBg, flag, voice),
                (GetByCamp))

// A faction, with the hero and the troops that it gives.
struct CampMeta : MetaBase<CampMeta> {
    std::string camp, campIcon, buffName, buffDesc, troopsGetID;
    int hero, troopsGetNum;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(CampMeta, (camp, campIcon, buffName, buffDesc, troopsGetID, hero, troopsGetNum), ())

// The user quality of a country.
struct CountryQualityMeta : MetaBase<CountryQualityMeta> {
    std::string countryName, countryCode;
    int userQuality;

    static const FirstWins<std::string, const CountryQualityMeta*>& countryCodeDic() { return Indexes().byCode; }

    struct Index {
        FirstWins<std::string, const CountryQualityMeta*> byCode;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(CountryQualityMeta, (countryName, countryCode, userQuality), (countryCodeDic))

// An offer of the courier station.
struct CourierStationMeta : MetaBase<CourierStationMeta> {
    std::string itemId;
    int level, group, currency, number;
    float cutOff;
};
DESCRIBE_RECORD(CourierStationMeta, (itemId, level, group, currency, number, cutOff), ())

}  // namespace game
