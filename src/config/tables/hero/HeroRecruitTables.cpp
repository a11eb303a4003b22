/*
 * Turns rows of the recruit card table and the hero purchase table into ready records.
 * UpdatePropertyFrom runs on one row and unpacks its packed text cells into typed fields.
 * CityBuyHeroMeta instead keeps its price and level cells as text and parses them through Lazy
 * members on request, while its rows also enter a shared index by city level.
 */
#include "config/tables/hero/HeroRecruitTables.h"

#include "config/records/BindTables.h"

namespace game {
namespace {

// The number is the suffix of the column names, so "1" reads backgroundPicture1, heroSize1,
// heroPos1 and so on.
CardTypeMeta::ExhibitItemData ReadExhibit(const MetaRow& row, const std::string& number) {
    CardTypeMeta::ExhibitItemData exhibit;
    ReadCell(row, "backgroundPicture" + number, exhibit.bgName);
    ReadCell(row, "backgroundHero" + number, exhibit.heroIcon);
    ReadCell(row, "backgroundEffect" + number, exhibit.animType);
    ReadCell(row, "heroSize" + number, exhibit.scale);
    // "120|-40" gives x 120 and y -40. With fewer than two parts the offset keeps its default.
    if (const auto place = Split(row.ReadString("heroPos" + number), '|'); place.size() >= 2) {
        exhibit.offsetPos.x = static_cast<float>(Parse<int>(place[0]));
        exhibit.offsetPos.y = static_cast<float>(Parse<int>(place[1]));
    }
    return exhibit;
}

// An empty cell gives no map, "1:500|2:30" a map of two, and "1:500" a map of one. In the list
// form a repeated currency keeps its last amount.
std::optional<ILDictionary<int, int>> ParsePrice(std::string_view text) {
    if (text.empty()) return std::nullopt;
    if (text.find('|') != text.npos) return ParsePairs<ILDictionary<int, int>>(text, '|', ':', RepeatedKey::LastWins);
    // A lone pair that lacks its amount is an error, not a free hero.
    return ILDictionary<int, int>{ParseCell<std::pair<int, int>>(text, ":")};
}

}  // namespace

void BindHeroRecruitTables(TableRegistry& tables) {
    tables.Add<CardTypeMeta, CardTypeMeta::ExhibitItemData, CityBuyHeroMeta>();
}

void CardTypeMeta::UpdatePropertyFrom(const MetaRow& row) {
    Translate(name);
    // Without a leading pair resourceType keeps its -1, which marks a card with no such cost.
    if (const auto cost = ParseLeadingPair<int>(needResource, '|')) std::tie(resourceType, resourceValue) = *cost;
    if (const auto cost = ParseLeadingPair<int>(multiNeedResource, '|')) {
        std::tie(multiResourceType, multiResourceValue) = *cost;
    }
    if (Parts(multiNeedItem, '|').Count() >= 2) {
        std::tie(multiNeedItemId, multiNeedItemCount) = ParseIdAndAmount<int>(multiNeedItem);
    }
    ReadCell(row, "heroPreview", heroPreviewList);
    ReadCell(row, "heroSpecialPreview", heroSpecialPreviewList);
    ReadCell(row, "probabilityViewName", probabilityNames);
    ReadCell(row, "probabilityViewValue", probabilityValues);
    ReadCell(row, "guaranteeDesc", guaranteeDescs);
    ReadCell(row, "recruitInsuranceCount", recruitInsuranceCounts);
    listExhibitDatas = {ReadExhibit(row, "1"), ReadExhibit(row, "2")};
    ReadCell(row, "wordColor", listgradientColor);
    if (listgradientColor.size() == 1) listgradientColor.clear();
}

void CityBuyHeroMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "cityLevel", cityLevelStr);
    ReadCell(row, "needResource", needResourceStr);
    const std::vector<std::string> condition = Split(cityLevelStr, '|');
    // "100|8" is filed under level 8, and a cell without a second part under level 0.
    Indexes().byCityLevel.Add(condition.size() < 2 ? 0 : Parse<int>(condition[1]), this);
}

const std::optional<ILDictionary<int, int>>& CityBuyHeroMeta::needResourceMap() const {
    return _price.Get([&] { return ParsePrice(needResourceStr); });
}

const ILDictionary<std::string, int>& CityBuyHeroMeta::levelUnlockMap() const {
    return _levels.Get([&] { return ParsePairs<ILDictionary<std::string, int>>(cityLevelStr, ',', '|'); });
}

int CityBuyHeroMeta::GetResCountByCurrency(GameCurrencyEnum currency) const {
    // IsMade has to be tested first, because needResourceMap would itself parse the cell. An empty
    // price cell also ends here with 0.
    if (!_price.IsMade() || !needResourceMap()) return 0;
    return (*needResourceMap())[static_cast<int>(currency)];
}

}  // namespace game
