/*
 * Registers the lucky wheel's tables and derives each spin's feedback bounds and the settings by
 * name.
 */
#include "config/tables/activity/WheelTables.h"

#include "config/records/BindTables.h"

namespace game {

void BindWheelTables(TableRegistry& tables) {
    tables.Add<ActivityZhuanPanMeta, ActivityZhuanPanNewSettingMeta, ActivityZhuanPanExtraGiftMeta,
               ActivityZhuanPanShowMeta>();
}

void ActivityZhuanPanMeta::UpdatePropertyFrom(const MetaRow&) {
    // The cost is the fallback for both bounds: with costCp 50, "10" gives 50 to 50, while "10|30"
    // gives 10 to 30.
    minFeedback = maxFeedback = costCp;
    const auto ends = Split(feedbackRange, '|');
    if (ends.size() != 2) return;
    minFeedback = ParseOrZero<int>(ends[0]);
    maxFeedback = ParseOrZero<int>(ends[1]);
}

void ActivityZhuanPanNewSettingMeta::UpdatePropertyFrom(const MetaRow&) {
    Indexes().byName.Add(name, times);
}

}  // namespace game
