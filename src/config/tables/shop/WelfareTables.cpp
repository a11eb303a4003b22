#include "config/tables/shop/WelfareTables.h"

#include "config/records/BindTables.h"
#include "config/tables/property/PropertyTables.h"
#include "engine/core/math/Scalar.h"

namespace game {
namespace {

using OptionalTexts = std::optional<std::vector<std::string>>;

// Slots that haven't exactly four parts are skipped.
std::vector<WelfareWheelPosMeta> ParseWheel(std::string_view cell) {
    std::vector<WelfareWheelPosMeta> slots;
    for (const std::string_view slot : Parts(cell, ',')) {
        if (Parts(slot, '|').Count() == 4) slots.push_back(ParseCell<WelfareWheelPosMeta>(slot));
    }
    std::ranges::stable_sort(slots, {}, &WelfareWheelPosMeta::Position);
    return slots;
}

}  // namespace

void BindWelfareTables(TableRegistry& tables) {
    tables.Add<GrowFundMeta, GrowthFundBuyMeta, ZhuanPanTabMeta, LiBaoAdvertMeta, VideoAdMeta, OnlineRewardMeta,
               FuliTabMeta, GiftPage, GiftTabMeta, MonthCardLevelMeta>();
}

int ZhuanPanTabMeta::SortPos(const WelfareWheelPosMeta& a, const WelfareWheelPosMeta& b) {
    return engine::Truncate(static_cast<double>(a.Position) - b.Position);
}

void ZhuanPanTabMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "freeWheelCp", tmp_freeWheelCp);
    ReadCell(row, "chargeWheelCp", tmp_chargeWheelCp);
}

void ZhuanPanTabMeta::UpdatePropertyFromPost() {
    freeWelfareMeta = ParseWheel(tmp_freeWheelCp);
    chargeWelfareMeta = ParseWheel(tmp_chargeWheelCp);
}

OptionalTexts LiBaoAdvertMeta::GetGiftList() const {
    return ParseCell<OptionalTexts>(libaoList, ",");
}

void LiBaoAdvertMeta::UpdatePropertyFrom(const MetaRow& row) {
    const auto parameters = Split(row.ReadString("advertTypeParam"), '_');
    if (!parameters.empty()) advertTypeParam = Parse<int>(parameters[0]);
    if (parameters.size() > 1) subAdvertTypeParam = Parse<int>(parameters[1]);
    for (const std::string& groupId : Split(advertTypeParamNew, ',')) Indexes().giftsOfGroup.Add(groupId, libaoList);
}

void OnlineRewardMeta::UpdatePropertyFrom(const MetaRow&) {
    time = WrappingProduct(time, 1000);
}

void GiftTabMeta::UpdatePropertyFrom(const MetaRow& row) {
    Translate(name);
    page = ParseCell<GiftPage>(id);
    ishot = !row.ReadString("icon").empty();
}

const PropertyList& MonthCardLevelMeta::monthPropList() const {
    return _monthPropList.Get([&] { return PropertyUtils::ProcessCell(_rawMonthProp, PropertySource::MonthCard); });
}

OptionalTexts MonthCardLevelMeta::monthPropStr() const {
    return ParseCell<OptionalTexts>(_rawMonthProp, ",");
}

std::optional<std::vector<const MonthCardLevelMeta*>> MonthCardLevelMeta::GetMetaListByGroup(std::string_view groupId) {
    const auto* levels = Indexes().levelsOfGroup.Find(groupId);
    return levels ? std::optional(levels->ToList()) : std::nullopt;
}

int MonthCardLevelMeta::GetMaxLevelBy(std::string_view groupId, int ifUnknown) {
    const auto* levels = Indexes().levelsOfGroup.Find(groupId);
    return levels ? std::ranges::max(levels->KeyList()) : ifUnknown;
}

int MonthCardLevelMeta::GetMinLevelBy(std::string_view groupId, int ifUnknown) {
    const auto* levels = Indexes().levelsOfGroup.Find(groupId);
    return levels ? std::ranges::min(levels->KeyList()) : ifUnknown;
}

void MonthCardLevelMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "monthProp", _rawMonthProp);
    Indexes().levelsOfGroup.GetOrAdd(group).Add(level, this);
}

}  // namespace game
