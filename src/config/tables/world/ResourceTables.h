#pragma once

#include "config/constants/GameCurrencyEnum.h"
#include "config/records/MetaBase.h"
#include "config/records/loading/Footprint.h"

namespace game {

// A kind of resource point on the world map.
struct NewResRefreshMeta : MetaBase<NewResRefreshMeta>, Footprint {
    std::string name, des, npc, asset, smallAsset, icon_ui;
    int speedPerHour, resPerHour, level, round1, round2, round3, round4, round5, round6, volume;

    GameCurrencyEnum outputType;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(NewResRefreshMeta,
                (name, des, npc, asset, smallAsset, icon_ui, speedPerHour, resPerHour, level, round1, round2, round3,
                 round4, round5, round6, volume, size),
                (outputType, Size, grids))

// The older form of the resource point.
struct ResourceMeta : MetaBase<ResourceMeta> {
    std::string name, asset, smallAsset, des, speedPerHour, icon_ui;
    int level, volume;

    GameCurrencyEnum outputType;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(ResourceMeta, (name, asset, smallAsset, des, speedPerHour, icon_ui, level, volume), (outputType))

// The level of a parcel of the map.
struct ParcellevelMeta : MetaBase<ParcellevelMeta> {
    int level, cid;
};
DESCRIBE_RECORD(ParcellevelMeta, (level, cid), ())

// A resource and the groups of buildings that produce it. Its id is that of its currency.
template <class T>
struct ResInfoBase : MetaBase<T> {
    using Groups = std::optional<std::vector<std::string>>;

    float speed, resCarry;

    Groups produceBuilding;
    std::optional<std::vector<int>> techLimits;

    static const Groups& GetProduceBuildingGroup(int currency) {
        return MetaBase<T>::Indexes().groupsByCurrency[currency];
    }

    // The first that names the group, or -1.
    static int GetProduceCurrencyByBuildingGroup(std::string_view group) {
        return MetaBase<T>::Indexes().currencyByGroup.TryGetValue(group).value_or(-1);
    }

    struct Index {
        FirstWins<int, Groups> groupsByCurrency;
        FirstWins<std::string, int> currencyByGroup;
    };

protected:
    void ReadProducers(const MetaRow& row);
};

struct ResInfo_QRVMeta : ResInfoBase<ResInfo_QRVMeta> {
    std::string icon, harvestIcon, resName;
    int exchange, canHarvestTime, sn;
    int building;  // the cell of produceBuilding, which therefore can't hold more than one
    std::vector<int> techLimit;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(ResInfo_QRVMeta,
                (speed, resCarry, icon, harvestIcon, resName, exchange, canHarvestTime, sn, building, techLimit),
                (produceBuilding, techLimits, GetProduceBuildingGroup, GetProduceCurrencyByBuildingGroup))

// The older form. No table feeds it.
struct ResInfoMeta : ResInfoBase<ResInfoMeta> {
    double exchange;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(ResInfoMeta, (speed, resCarry, exchange),
                (produceBuilding, techLimits, GetProduceBuildingGroup, GetProduceCurrencyByBuildingGroup))

}  // namespace game
