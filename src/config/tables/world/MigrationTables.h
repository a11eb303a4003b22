#pragma once

#include "config/records/MetaBase.h"

namespace game {

// The rule for moving to another server, for the levels "lowest|highest" in `level`.
struct MigrationRuleMeta : MetaBase<MigrationRuleMeta> {
    std::string level;
    int time, needNewPlayerItem, limitTime;

    // The first rule that holds the level, else the first of all, else null. Throws when it meets a malformed range.
    static const MigrationRuleMeta* GetByLevel(int level);

    // The first rule for new players, or null.
    static const MigrationRuleMeta* GetNewPlayerMeta();

    // The highest level of the last such rule that was ever loaded.
    static int GetNewPlayerMigrateLevel() { return Indexes().newPlayerLevel; }

    struct Index {
        int newPlayerLevel = 0;

        void KeepFrom(const Index& earlier) { newPlayerLevel = earlier.newPlayerLevel; }
    };
    void UpdatePropertyFrom(const MetaRow& row) override;

private:
    std::pair<int, int> Levels() const;
};
DESCRIBE_RECORD(MigrationRuleMeta, (level, time, needNewPlayerItem, limitTime),
                (GetByLevel, GetNewPlayerMeta, GetNewPlayerMigrateLevel))

// How many items the move costs a player of some rank.
struct MigrationItemConsumptionMeta : MetaBase<MigrationItemConsumptionMeta> {
    int rank, quantity;

    static std::span<const MigrationItemConsumptionMeta* const> GetAllMetas() { return array(); }
};
DESCRIBE_RECORD(MigrationItemConsumptionMeta, (rank, quantity), (GetAllMetas))

}  // namespace game
