#pragma once

#include "config/records/MetaBase.h"
#include "config/tables/parts/SmallRecords.h"
#include "config/tables/property/PropertyUtils.h"

namespace game {

// A reward step of the growth fund, for one test group.
struct GrowFundMeta : MetaBase<GrowFundMeta> {
    int level, abTest, reward;
};
DESCRIBE_RECORD(GrowFundMeta, (level, abTest, reward), ())

// The gift that buys the growth fund.
struct GrowthFundBuyMeta : MetaBase<GrowthFundBuyMeta> {
    std::string libaoId;
};
DESCRIBE_RECORD(GrowthFundBuyMeta, (libaoId), ())

// A tab with a free and a paid lucky wheel.
struct ZhuanPanTabMeta : MetaBase<ZhuanPanTabMeta> {
    std::string libaoId;
    int coolDown;

    std::string tmp_freeWheelCp, tmp_chargeWheelCp;
    std::vector<WelfareWheelPosMeta> freeWelfareMeta, chargeWelfareMeta;  // by position

    static int SortPos(const WelfareWheelPosMeta& a, const WelfareWheelPosMeta& b);

    void UpdatePropertyFrom(const MetaRow& row) override;
    void UpdatePropertyFromPost() override;
};
DESCRIBE_RECORD(ZhuanPanTabMeta, (libaoId, coolDown),
                (tmp_freeWheelCp, tmp_chargeWheelCp, freeWelfareMeta, chargeWelfareMeta, SortPos))

// An advert for gifts.
struct LiBaoAdvertMeta : MetaBase<LiBaoAdvertMeta> {
    int advertType;
    std::string libaoList, advertTypeParamNew;  // ids of gifts, and of groups, between commas

    int advertTypeParam, subAdvertTypeParam;

    std::optional<std::vector<std::string>> GetGiftList() const;

    // The `libaoList` of the first advert that named the group, in this load or an earlier one.
    static std::optional<std::string> GetLiBaoByGroupId(std::string_view groupId) {
        return Indexes().giftsOfGroup.TryGetValue(groupId);
    }

    struct Index {
        FirstWins<std::string, std::string> giftsOfGroup;
        void KeepFrom(const Index& earlier) { giftsOfGroup = earlier.giftsOfGroup; }
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(LiBaoAdvertMeta, (advertType, libaoList, advertTypeParamNew),
                (advertTypeParam, subAdvertTypeParam, GetGiftList, GetLiBaoByGroupId))

// A reward for watching a video.
struct VideoAdMeta : MetaBase<VideoAdMeta> {
    std::string desc, adConfigName, item;
    int videoAdLimit, rewardType, speedUpTime;
};
DESCRIBE_RECORD(VideoAdMeta, (desc, adConfigName, item, videoAdLimit, rewardType, speedUpTime), ())

// A reward for staying online.
struct OnlineRewardMeta : MetaBase<OnlineRewardMeta> {
    int time;  // milliseconds; the table has seconds
    std::string itemId;
    int itemNum;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(OnlineRewardMeta, (time, itemId, itemNum), ())

// A tab of the welfare screen, and when it shows.
struct FuliTabMeta : MetaBase<FuliTabMeta> {
    int conditionType, conditionValue, order;
};
DESCRIBE_RECORD(FuliTabMeta, (conditionType, conditionValue, order), ())

enum class GiftPage { Invalid = -1, Hot = 1, Develop, War, Tech, Food, MonthCard };
BOOST_DESCRIBE_ENUM(GiftPage, Invalid, Hot, Develop, War, Tech, Food, MonthCard)

// A tab of the gift shop. No table feeds it so far.
struct GiftTabMeta : MetaBase<GiftTabMeta> {
    std::string name;
    GiftPage page;
    bool ishot;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(GiftTabMeta, (name), (page, ishot))

// One level of a group of month cards.
struct MonthCardLevelMeta : MetaBase<MonthCardLevelMeta> {
    std::string group, baseDesc, monthDesc, reward;
    int level, gold, buffDisplay1, buffDisplay2;
    float sale;

    // The bonuses that the card grants, and their texts.
    const PropertyList& monthPropList() const;
    std::optional<std::vector<std::string>> monthPropStr() const;

    using MetaBase::GetMeta;
    static const MonthCardLevelMeta* GetMeta(std::string_view groupId, int cardLevel) {
        return Indexes().levelsOfGroup[groupId][cardLevel];
    }

    // In table order.
    static std::optional<std::vector<const MonthCardLevelMeta*>> GetMetaListByGroup(std::string_view groupId);
    static int GetMaxLevelBy(std::string_view groupId, int ifUnknown);
    static int GetMinLevelBy(std::string_view groupId, int ifUnknown);

    struct Index {
        ILDictionary<std::string, ILDictionary<int, const MonthCardLevelMeta*>> levelsOfGroup;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;

private:
    std::string _rawMonthProp;
    Lazy<PropertyList> _monthPropList;
};
DESCRIBE_RECORD(MonthCardLevelMeta, (group, baseDesc, monthDesc, reward, level, gold, buffDisplay1, buffDisplay2, sale),
                (monthPropList, monthPropStr, (const MonthCardLevelMeta*(std::string_view, int))GetMeta,
                 GetMetaListByGroup, GetMaxLevelBy, GetMinLevelBy))

}  // namespace game
