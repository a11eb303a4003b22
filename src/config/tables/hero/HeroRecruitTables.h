#pragma once

#include "config/constants/GameCurrencyEnum.h"
#include "config/records/MetaBase.h"

namespace game {

// A kind of card on the recruit screen: what a draw costs, what it may give, and how the card looks.
struct CardTypeMeta : MetaBase<CardTypeMeta> {
    // A hero's picture in front of its background.
    struct ExhibitItemData {
        std::string bgName, heroIcon;
        int animType = 0;
        float scale = 0;
        Vector3 offsetPos;
    };

    std::string name, needItem, multiNeedItem, needResource, multiNeedResource, resource, dropGroup, startConditionPara,
        heroPreview, heroSpecialPreview, img, firstDropGroup, probabilityViewName, probabilityViewValue,
        recruitInsuranceCount, guaranteeDesc, pageName;
    int multiRecruitTimes, freeRecruit, freeCd, startCondition, order, type, recruitInsuranceSwitch, cardType;

    int resourceType = -1, resourceValue, multiResourceType = -1, multiResourceValue, multiNeedItemCount;
    std::string multiNeedItemId;
    std::vector<std::string> heroPreviewList, heroSpecialPreviewList;
    std::optional<std::vector<std::string>> probabilityNames, probabilityValues, guaranteeDescs;
    std::optional<std::vector<int>> recruitInsuranceCounts;
    std::vector<ExhibitItemData> listExhibitDatas;  // always two
    std::vector<std::string> listgradientColor;     // a single colour is no gradient, and is left out

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(CardTypeMeta,
                (name, needItem, multiNeedItem, needResource, multiNeedResource, resource, dropGroup,
                 startConditionPara, heroPreview, heroSpecialPreview, img, firstDropGroup, probabilityViewName,
                 probabilityViewValue, recruitInsuranceCount, guaranteeDesc, pageName, multiRecruitTimes, freeRecruit,
                 freeCd, startCondition, order, type, recruitInsuranceSwitch, cardType),
                (resourceType, resourceValue, multiResourceType, multiResourceValue, multiNeedItemCount,
                 multiNeedItemId, heroPreviewList, heroSpecialPreviewList, probabilityNames, probabilityValues,
                 guaranteeDescs, recruitInsuranceCounts, listExhibitDatas, listgradientColor))
BOOST_DESCRIBE_STRUCT(CardTypeMeta::ExhibitItemData, (), (bgName, heroIcon, animType, scale, offsetPos))

// A hero who can be bought for resources once the city has reached a level.
struct CityBuyHeroMeta : MetaBase<CityBuyHeroMeta> {
    std::string heroID, unlockHero;
    int64_t cooldown;
    int needPower;

    std::string cityLevelStr, needResourceStr;

    // Currency to amount, and building group to level. A bad cell throws here, not during the load.
    const std::optional<ILDictionary<int, int>>& needResourceMap() const;
    const ILDictionary<std::string, int>& levelUnlockMap() const;

    // 0 for every currency until needResourceMap was asked for.
    int GetResCountByCurrency(GameCurrencyEnum currency) const;

    static const Grouped<int, const CityBuyHeroMeta*>& cityLevelMap() { return Indexes().byCityLevel; }
    static OptionalList<const CityBuyHeroMeta*> GetCityBuyHeroMetaByLevel(int level) {
        return cityLevelMap().Group(level);
    }

    struct Index {
        Grouped<int, const CityBuyHeroMeta*> byCityLevel;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;

private:
    Lazy<std::optional<ILDictionary<int, int>>> _price;
    Lazy<ILDictionary<std::string, int>> _levels;
};
DESCRIBE_RECORD(CityBuyHeroMeta, (heroID, unlockHero, cooldown, needPower),
                (cityLevelStr, needResourceStr, needResourceMap, levelUnlockMap, GetResCountByCurrency, cityLevelMap,
                 GetCityBuyHeroMetaByLevel))

}  // namespace game
