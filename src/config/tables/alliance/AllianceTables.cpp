/*
 * Registers the alliance tables and, as rows load, fills the indexes and highest levels that the
 * static getters answer from. Names are looked up in Language at that time and stored as text, so
 * they don't follow a later change of language by themselves. The list of mark ids and the entry
 * for all languages are made at first use instead.
 */
#include "config/tables/alliance/AllianceTables.h"

#include "config/Language.h"
#include "config/records/BindTables.h"

namespace game {

void BindAllianceTables(TableRegistry& tables) {
    tables.Add<AllianceBeautyMeta, AllianceBoss_QRVMeta, AllianceBossDropMeta, AllianceGiftMeta, AllianceLevel_QRVMeta,
               AllianceMarkMeta, AlliancePositionMeta, AllianceRankMeta, AllianceShopMeta, AllianceWarMeta,
               AllianceWarEnergy_QRVMeta, AllianceWarSkill_QRVMeta, LanguageAllianceMeta>();
}

void AllianceBeautyMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "icon", icon, ",");
    ReadCell(row, "language", language, ",");
    Indexes().Add(country, this);
}

void AllianceBossDropMeta::UpdatePropertyFrom(const MetaRow&) {
    name = Language::GetContent(nameKey);
}

void AllianceGiftMeta::UpdatePropertyFrom(const MetaRow&) {
    // The id is text and is compared as a number, so level "10" beats "9".
    Indexes().maxLevel = std::max(Indexes().maxLevel, Parse<int>(id));
}

void AllianceLevel_QRVMeta::UpdatePropertyFrom(const MetaRow&) {
    Indexes().maxLevel = std::max(Indexes().maxLevel, allianceLevel);
}

const std::vector<std::string>& AllianceMarkMeta::metaIdList() {
    static const std::vector<std::string> ids = [] {
        std::vector<std::string> found;
        for (const AllianceMarkMeta* mark : array()) found.push_back(mark->id);
        return found;
    }();
    return ids;
}

void AllianceRankMeta::UpdatePropertyFrom(const MetaRow& row) {
    // A cell that can't be read as a bool counts as false, so the rank doesn't hold the right.
    const auto holds = [&](std::string_view rank) { return TryParse<bool>(row.ReadString(rank)).value_or(false); };
    rank1 = holds("rank1");
    rank2 = holds("rank2");
    rank3 = holds("rank3");
    rank4 = holds("rank4");
    rank5 = holds("rank5");
}

std::vector<const AllianceShopMeta*> AllianceShopMeta::GetAllianceShopMetaListByLevel(int level) {
    std::vector<const AllianceShopMeta*> unlocked;
    for (const auto& [needed, items] : unlockList()) {
        // With unlock levels 1, 3 and 5 in the table, level 3 gets the items of 1 and 3. The
        // groups aren't sorted by level, so the loop can't stop early.
        if (needed <= level) unlocked.insert(unlocked.end(), items.begin(), items.end());
    }
    return unlocked;
}

void AllianceShopMeta::UpdatePropertyFrom(const MetaRow&) {
    Translate(typeDes);
    Indexes().byType.Add(type, this);
    Indexes().byUnlockLevel.Add(unlockLevel, this);
}

const LanguageAllianceMeta* LanguageAllianceMeta::allLanguageFakeMeta() {
    static const LanguageAllianceMeta* const all = [] {
        // Made by hand and kept for the life of the program. It isn't put in the index, so
        // TryGetMeta doesn't find it.
        auto* made = new LanguageAllianceMeta();
        made->key = "public2071";
        made->name = Language::GetContent(made->key);
        return made;
    }();
    return all;
}

void LanguageAllianceMeta::UpdatePropertyFrom(const MetaRow&) {
    name = Language::GetContent(key);
    Indexes().Add(keyUse, this);
    // The "Chinese" row also answers to "ChineseSimplified", unless an earlier row has already
    // taken that name.
    if (keyUse == "Chinese" && !Indexes().ContainsKey("ChineseSimplified")) Indexes().Add("ChineseSimplified", this);
}

}  // namespace game
