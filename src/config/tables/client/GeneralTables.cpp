/*
 * Registers the general tables and, as rows are read, completes them and enters some in indexes,
 * which the static look-ups in the header read. How a duplicate key is settled depends on the
 * index.
 */
#include "config/tables/client/GeneralTables.h"

#include "config/ClientConfig.h"
#include "config/records/BindTables.h"

namespace game {

void BindGeneralTables(TableRegistry& tables) {
    tables.Add<Limit_QRVMeta, MessageNoticeSwitchMeta, EmailClassifyMeta, LanguageMeta, ConstantsMeta, ChatTitleMeta,
               JumpInfoMeta, DetailedListMeta>();
}

void MessageNoticeSwitchMeta::UpdatePropertyFrom(const MetaRow&) {
    Indexes().idsByType.Add(switchType, id);
}

void EmailClassifyMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "emailType", _emailTypeList, ",");
    // A row with id 3 and emailType "1,5" maps both 1 and 5 to 3; a later row that lists 5 takes
    // it over.
    for (const int type : SplitAs<int>(emailType, ',')) Indexes().categoryByType.Add(type, Parse<int>(id));
}

void LanguageMeta::UpdatePropertyFrom(const MetaRow&) {
    // Copied first, because Translate works in place and key must stay a text key.
    name = key;
    Translate(name);
    Indexes().byCode.Add(keyUse, this);
}

void ConstantsMeta::UpdatePropertyFrom(const MetaRow&) {
    sn = id;
}

const JumpInfoMeta* JumpInfoMeta::Make(std::string name, std::string icon, std::string des, int dropType,
                                       std::string parameter1, std::string parameter2) {
    const auto target = std::make_shared<JumpInfoMeta>();
    target->name = std::move(name);
    target->icon = std::move(icon);
    target->des = std::move(des);
    target->dropType = dropType;
    target->parameter1 = std::move(parameter1);
    target->parameter2 = std::move(parameter2);
    // Keeps the raw pointer returned below valid after target goes out of scope.
    KeepForever(target);
    return target.get();
}

void JumpInfoMeta::UpdatePropertyFrom(const MetaRow&) {
    Translate(name, des);
}

void DetailedListMeta::UpdatePropertyFrom(const MetaRow&) {
    std::vector<int> widths;
    for (const std::string_view part : Parts(width, ',')) widths.push_back(ParseOrZero<int>(part));
    // No group is stored with an empty list.
    if (widths.empty()) widths.push_back(0);

    for (const std::string& group : Split(groupId, ',')) {
        // The first row to name a group wins.
        if (Indexes().widths.ContainsKey(group)) {
            ClientConfig::addMetaError(fmt::format("尝试为{0}保存列宽，但是发现重复了~,忽视！", group));
        } else {
            Indexes().widths.Set(group, widths);
        }
    }
}

}  // namespace game
