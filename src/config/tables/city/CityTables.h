/*
 * Declares the records of the city's work queues, citizens, treatment stages, skin icons and crowd
 * models. Plain columns are filled by name, and the overrides of UpdatePropertyFrom add what needs
 * more work: renamed columns, split cells and entries in each record's Index. The static look-ups
 * only read those indexes, so they give results only after the load. Work queues also have a
 * second step, UpdatePropertyFromPost, which settles their buildings.
 */
#pragma once

#include "config/records/MetaBase.h"

namespace game {

// The numbers matter, because the look-ups by type take them as plain ints. A name without a
// number is one more than the name before it, so Cure is 12 and Train_vehicle is 17; a name put in
// the middle of a run shifts the rest of that run. None is 0, which is also what GetTypeByID gives
// for an unknown queue.
enum class CityWorkType : int32_t {
    None,
    Build1,
    Build2,
    Build3,
    Build4,
    Build5,
    Build6,
    Build7,
    Build8,
    Tech = 11,
    Cure,
    Train_Infantry,
    Train_Archer,
    Train_Cavalry,
    Upgrade_Soldier,
    Train_vehicle,
    TradingCenter = 20,
    FoodWorker,
    WaterWorker,
    OilWorker,
    ElectricityWorker,
    WoodWorker,
    IronWorker,
    GoldWorker,
    Explore1 = 31,
    Explore2,
    Explore3,
    Explore4,
    Explore5,
    Explore6,
    Explore7,
    Explore8,
    Explore9,
    Explore10,
    AllianceCure,
    Truck1 = 50,
    Truck2,
    Truck3,
    Truck4,
    Truck5
};
// Reflection knows just the names listed here, so a new enumerator has to be added to both lists.
BOOST_DESCRIBE_ENUM(CityWorkType, None, Build1, Build2, Build3, Build4, Build5, Build6, Build7, Build8, Tech, Cure,
                    Train_Infantry, Train_Archer, Train_Cavalry, Upgrade_Soldier, Train_vehicle, TradingCenter,
                    FoodWorker, WaterWorker, OilWorker, ElectricityWorker, WoodWorker, IronWorker, GoldWorker, Explore1,
                    Explore2, Explore3, Explore4, Explore5, Explore6, Explore7, Explore8, Explore9, Explore10,
                    AllianceCure, Truck1, Truck2, Truck3, Truck4, Truck5)

// A queue of the city's work, and the building that it belongs to.
struct CityWorkQueueMeta : MetaBase<CityWorkQueueMeta> {
    using enum CityWorkType;
    static constexpr std::array BUILD_TYPES = {Build1, Build2, Build3, Build4, Build5, Build6, Build7, Build8};
    // Not a range of numbers: Upgrade_Soldier is 16 and lies between Train_Cavalry, 15, and
    // Train_vehicle, 17, but is left out.
    static constexpr std::array TRAIN_TYPES = {Train_Infantry, Train_Archer, Train_Cavalry, Train_vehicle};
    // Decides which conditions are indexed: a queue of the type Explore4 or above gets no entry in
    // exploreConditions.
    static constexpr std::array EXPLORE_TYPES = {Explore1, Explore2, Explore3};
    static constexpr std::array TRUCK_TYPS = {Truck1, Truck2, Truck3, Truck4, Truck5};

    std::string libao, queueIcon;
    bool isFree;
    CityWorkType type;

    // The last building that the condition names, turned into its group when it is a long row id.
    // It is set by UpdatePropertyFromPost and stays empty when the condition names no building.
    std::string groupID;

    // The first row wins; a miss is 0 or empty. Where a condition names a building's row, the "group" of these
    // look-ups is that row's id, unlike groupID.
    static int GetTypeByID(std::string_view queueId) {
        return HasMeta(queueId) ? static_cast<int>(Get(queueId)->type) : 0;
    }
    static const std::string& GetIDByType(int type) { return Indexes().idByType[type]; }
    static const std::string& GetQueueIconByType(int type) { return Indexes().iconByType[type]; }
    static const std::string& GetGroupIdByType(int type) { return Indexes().groupByType[type]; }
    static int GetTypeByGroupId(std::string_view group) {
        // Goes from the group to a queue's id and from there to its type. When a queue of type 13
        // and a later one of type 14 both name the group, the answer is 13.
        return group.empty() ? 0 : GetTypeByID(GetIdByGroupId(group));
    }
    static const std::string& GetIdByGroupId(std::string_view group) { return Indexes().idByGroup[group]; }
    static const std::string& GetExploreCondition(CityWorkType type) { return exploreList()[type]; }
    static const ILDictionary<CityWorkType, std::string>& exploreList() { return Indexes().exploreConditions; }
    static const FirstWins<int, std::string>& TypeIDMap() { return Indexes().idByType; }

    // Filled in two steps: idByType, iconByType and exploreConditions by UpdatePropertyFrom, then
    // groupByType and idByGroup by UpdatePropertyFromPost, once the buildings are known.
    struct Index {
        FirstWins<int, std::string> idByType, iconByType, groupByType;
        FirstWins<std::string, std::string> idByGroup;
        ILDictionary<CityWorkType, std::string> exploreConditions;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
    void UpdatePropertyFromPost() override;

private:
    // Kept as raw text between the two steps, since it can't be resolved until the building table
    // is there.
    std::string _condition;
};
DESCRIBE_RECORD(CityWorkQueueMeta, (libao, queueIcon, isFree, type),
                (groupID, BUILD_TYPES, TRAIN_TYPES, EXPLORE_TYPES, TRUCK_TYPS, GetTypeByID, GetIDByType,
                 GetQueueIconByType, GetGroupIdByType, GetTypeByGroupId, GetIdByGroupId, GetExploreCondition,
                 exploreList, TypeIDMap))

// Somebody who walks about in the city.
struct CitizenMeta : MetaBase<CitizenMeta> {
    std::string name, image, model;

    // One of those whose role is 1, or null.
    static const CitizenMeta* GetRandomMeta();

    struct Index {
        // Points into the loaded records, so they must stay at their addresses for as long as this
        // index is used.
        std::vector<const CitizenMeta*> randomPool;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(CitizenMeta, (name, image), (model, GetRandomMeta))

// A stage of the treatment centre.
struct Treatmentcenter_QRVMeta : MetaBase<Treatmentcenter_QRVMeta> {
    // `word` may join several words with a colon: "a:b" also fills listWord with a and b, and
    // `word` itself keeps the whole text.
    std::string profab, word;
    int lv, stage, sn;
    std::vector<std::vector<int>> pic;

    ILDictionary<std::string, std::string> dicNeedItemInfo;  // `pic` as pairs
    std::vector<std::string> listWord;                       // empty for a single word

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(Treatmentcenter_QRVMeta, (profab, word, lv, stage, sn, pic), (dicNeedItemInfo, listWord))

// The small icon of a city's skin.
struct CityFashionIconMeta : MetaBase<CityFashionIconMeta> {
    std::string bigPicture, smallPicture;

    static std::string GetSmallIcon(std::string_view cityHallSprite, std::string_view defaultIcon);

    struct Index {
        // Keyed by bigPicture; rows without one are left out, and a later row replaces an earlier
        // one with the same picture.
        LastWins<std::string, std::string> smallByBig;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(CityFashionIconMeta, (bigPicture, smallPicture), (GetSmallIcon))

// The asset of a model for the crowd renderer.
struct GIRAssetsMeta : MetaBase<GIRAssetsMeta> {
    std::string modelName, assetPath;
};
DESCRIBE_RECORD(GIRAssetsMeta, (modelName, assetPath), ())

// The instanced form and the custom skin of a template.
struct GIRTemplateConvertMeta : MetaBase<GIRTemplateConvertMeta> {
    // templateName comes from the column prefabName, so UpdatePropertyFrom has to fill it by hand.
    std::string gIRPath, cSRPath, templateName;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(GIRTemplateConvertMeta, (gIRPath, cSRPath), (templateName))

}  // namespace game
