#include "config/tables/shop/DailyTables.h"

#include "config/records/BindTables.h"
#include "foundation/text/ParseDateTime.h"

namespace game {
namespace {

// The picture of an opened box has the number after that of the closed one.
std::string OpenedIcon(std::string icon) {
    for (const int number : {29, 31, 33, 35, 37}) {
        const std::string closed = fmt::to_string(number);
        size_t at = icon.find(closed);
        if (at == icon.npos) continue;
        for (; at != icon.npos; at = icon.find(closed, at + 2)) icon.replace(at, 2, fmt::to_string(number + 1));
        return icon;
    }
    return {};
}

}  // namespace

void BindDailyTables(TableRegistry& tables) {
    tables.Add<MissionType, DailyBoxMeta, DailyMissionMeta, DailySupplyMeta, CPCardTypeMeta>();
}

void DailyBoxMeta::UpdatePropertyFrom(const MetaRow& row) {
    icon_open = OpenedIcon(icon);
    std::tie(minLevel, maxLevel) = ParseCell<std::pair<int, int>>(row.ReadString("buildinglevel"));
}

void DailyMissionMeta::UpdatePropertyFrom(const MetaRow& row) {
    Translate(title);
    useGuide = row.ReadString("useGuide") == "1";
    ReadCell(row, "desc", _desc);
}

void CPCardTypeMeta::UpdatePropertyFrom(const MetaRow& row) {
    Translate(name);
    std::tie(needResType, needResCount) = ParseCell<std::pair<GameCurrencyEnum, int>>(row.ReadString("needResource"));
    ReadCell(row, "originalPrice", needOriCount);
    startTime = ParseDateTime(row.ReadString("startTime")).EpochMilliseconds();
    endTime = ParseDateTime(row.ReadString("endTime")).EpochMilliseconds();
    Indexes().lastId = id;
}

}  // namespace game
