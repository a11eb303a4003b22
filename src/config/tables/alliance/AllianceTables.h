#pragma once

#include "config/records/MetaBase.h"

namespace game {

// The icons and languages that are suggested to the alliances of a country.
struct AllianceBeautyMeta : MetaBase<AllianceBeautyMeta> {
    std::string country;
    std::optional<std::vector<std::string>> icon, language;

    using Index = FirstWins<std::string, const AllianceBeautyMeta*>;
    static const Index& groupList() { return Indexes(); }  // by country

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(AllianceBeautyMeta, (country), (icon, language, groupList))

// A level of the alliance boss, with its drops by the grade of the result.
struct AllianceBoss_QRVMeta : MetaBase<AllianceBoss_QRVMeta> {
    int challengeOrder, star, difficultyInc, energy, battlefield, LevelDataId, specialDrop, specialDropShow, winDrop5,
        winDrop4, winDrop3, winDrop2, winDrop1, loseDrop4, loseDrop3, loseDrop2, loseDrop1, sn;
};
DESCRIBE_RECORD(AllianceBoss_QRVMeta,
                (challengeOrder, star, difficultyInc, energy, battlefield, LevelDataId, specialDrop, specialDropShow,
                 winDrop5, winDrop4, winDrop3, winDrop2, winDrop1, loseDrop4, loseDrop3, loseDrop2, loseDrop1, sn),
                ())

// A chest of the alliance boss.
struct AllianceBossDropMeta : MetaBase<AllianceBossDropMeta> {
    std::string dropId, icon, nameKey, metaId, bundleItemId, name;
    int color, type, giftExp, chestKeyNum;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(AllianceBossDropMeta, (dropId, icon, nameKey, metaId, bundleItemId, color, type, giftExp, chestKeyNum),
                (name))

// The gifts of one level, which is the id.
struct AllianceGiftMeta : MetaBase<AllianceGiftMeta> {
    std::string metaId;
    int giftExp, chestKeyNum;

    static int maxGiftLevel() { return Indexes().maxLevel; }

    struct Index {
        int maxLevel = 0;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(AllianceGiftMeta, (metaId, giftExp, chestKeyNum), (maxGiftLevel))

// A level of alliances, and the experience that it needs.
struct AllianceLevel_QRVMeta : MetaBase<AllianceLevel_QRVMeta> {
    int allianceLevel, exp, sn;

    static int maxAllianceLevel() { return Indexes().maxLevel; }

    struct Index {
        int maxLevel = 0;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(AllianceLevel_QRVMeta, (allianceLevel, exp, sn), (maxAllianceLevel))

// A mark that an alliance can put on the map.
struct AllianceMarkMeta : MetaBase<AllianceMarkMeta> {
    std::string name, image, effects;

    // The first answer holds for ever, also one from before the load.
    static const std::vector<std::string>& metaIdList();
};
DESCRIBE_RECORD(AllianceMarkMeta, (name, image, effects), (metaIdList))

// An officer's position.
struct AlliancePositionMeta : MetaBase<AlliancePositionMeta> {
    std::string name, image1, image2, des;
    int isTest;
};
DESCRIBE_RECORD(AlliancePositionMeta, (name, image1, image2, des, isTest), ())

// A right of members, and which of the five ranks hold it.
struct AllianceRankMeta : MetaBase<AllianceRankMeta> {
    std::string name;
    bool rank1, rank2, rank3, rank4, rank5;  // the cell is "true", not 1

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(AllianceRankMeta, (name), (rank1, rank2, rank3, rank4, rank5))

// An item of the alliance shop.
struct AllianceShopMeta : MetaBase<AllianceShopMeta> {
    std::string itemId, typeDes;
    int num, type, needIndividualPoints, needAlliancePoints, upperLimit, isSell, sort, unlockLevel;

    static const Grouped<int, const AllianceShopMeta*>& groupList() { return Indexes().byType; }
    static const Grouped<int, const AllianceShopMeta*>& unlockList() { return Indexes().byUnlockLevel; }
    static const std::vector<const AllianceShopMeta*>& GetAllianceShopMetaListByUnlockLevel(int level) {
        return unlockList()[level];
    }

    // All that are unlocked at the level, grouped by unlock level in the order in which the table first names those.
    static std::vector<const AllianceShopMeta*> GetAllianceShopMetaListByLevel(int level);

    struct Index {
        Grouped<int, const AllianceShopMeta*> byType, byUnlockLevel;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(AllianceShopMeta,
                (itemId, typeDes, num, type, needIndividualPoints, needAlliancePoints, upperLimit, isSell, sort,
                 unlockLevel),
                (groupList, unlockList, GetAllianceShopMetaListByUnlockLevel, GetAllianceShopMetaListByLevel))

// A time slot of the alliance war.
struct AllianceWarMeta : MetaBase<AllianceWarMeta> {
    int time;
};
DESCRIBE_RECORD(AllianceWarMeta, (time), ())

// A step of the recovery of energy in the alliance war.
struct AllianceWarEnergy_QRVMeta : MetaBase<AllianceWarEnergy_QRVMeta> {
    int recovery, sn;
};
DESCRIBE_RECORD(AllianceWarEnergy_QRVMeta, (recovery, sn), ())

// A skill of the alliance war.
struct AllianceWarSkill_QRVMeta : MetaBase<AllianceWarSkill_QRVMeta> {
    std::string skillImage, ruleDesc, ruleDesc2;
    int triggertype, sn;
};
DESCRIBE_RECORD(AllianceWarSkill_QRVMeta, (skillImage, ruleDesc, ruleDesc2, triggertype, sn), ())

// A language that an alliance can declare. `keyUse` is its name as Language spells it.
struct LanguageAllianceMeta : MetaBase<LanguageAllianceMeta> {
    std::string key, keyUse, name;

    static std::span<const LanguageAllianceMeta* const> GetLanguageList() { return array(); }
    static const LanguageAllianceMeta* TryGetMeta(std::string_view language) { return Indexes()[language]; }

    // Stands for all languages. It is named in the language of the first call.
    static const LanguageAllianceMeta* allLanguageFakeMeta();

    using Index = ILDictionary<std::string, const LanguageAllianceMeta*>;
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(LanguageAllianceMeta, (key, keyUse), (name, GetLanguageList, TryGetMeta, allLanguageFakeMeta))

}  // namespace game
