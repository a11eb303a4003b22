#include "config/tables/world/MigrationTables.h"

#include "config/records/BindTables.h"

namespace game {

void BindMigrationTables(TableRegistry& tables) {
    tables.Add<MigrationRuleMeta, MigrationItemConsumptionMeta>();
}

const MigrationRuleMeta* MigrationRuleMeta::GetByLevel(int level) {
    const MigrationRuleMeta* fitting = FirstWhere([&](const MigrationRuleMeta* rule) {
        const auto [lowest, highest] = rule->Levels();
        return lowest <= level && level <= highest;
    });
    return fitting || array().empty() ? fitting : array().front();
}

const MigrationRuleMeta* MigrationRuleMeta::GetNewPlayerMeta() {
    return FirstWhere([](const MigrationRuleMeta* rule) { return rule->needNewPlayerItem == 1; });
}

void MigrationRuleMeta::UpdatePropertyFrom(const MetaRow&) {
    if (needNewPlayerItem == 1) Indexes().newPlayerLevel = Levels().second;
}

std::pair<int, int> MigrationRuleMeta::Levels() const {
    return ParseCell<std::pair<int, int>>(level);
}

}  // namespace game
