#include "config/tables/settings/AllianceSetting.h"

#include "config/tables/settings/SettingReader.h"

namespace game {

void AllianceSettingValues::Fill(SettingReader& keys) {
    keys.Cells<Texts>(*this);
    keys.Numbers<Ints>(*this, -1);
    keys.Numbers<Longs>(*this, -1);
    keys.Numbers<Floats>(*this, 0);
    allianeReplaceMaxConsume = keys.Int("allianceReplaceMaxConsume");
    broadcastInvite = keys.Int("allianceInvitePrice");

    keys.Read("allianceWarehouse", allianceWareouseLimitMap, ",|");
    keys.Read("membersWarehouse", membersWarehouseLimitMap, ",|");
    keys.Read("welcomeToJoin", welcomeToJoin, "|");

    territoryProtectionValue = 0;
    const std::vector<std::string> protection = Split(keys.Text("domesticProtection"), '|');
    if (protection.size() >= 2) territoryProtectionValue = Parse<float>(protection[1]);

    allianceBuildingRewardDailyLimit = keys.Int("allianceBuildingRewardDailyLimit");
}

}  // namespace game
