#pragma once

#include "config/records/MetaBase.h"
#include "config/tables/activity/GamePushRules.h"

namespace game {

// A promotion pop-up. `popup_frequency` is in milliseconds, and so are the two times, since 1970 in UTC.
// `strategy` and `content` are null for an unknown code, `condition` for a pop-up that is meant for all players.
struct GamePushMeta : MetaBase<GamePushMeta> {
    std::string art, art_title, art_description, redirectionParam;
    int popup_priority, popup_frequency, popup_times, redirection;

    int64_t pushStartTime, pushEndTime;
    Ref<IGamePushStrategy> strategy;
    Ref<IGamePushContent> content;
    Ref<IGamePushCondition> condition;

    bool hasPopupLimit() const { return popup_times >= 1 && popup_frequency > 0; }

    static OptionalList<const GamePushMeta*> TryGetMetasBy(GamePushStrategyType type) {
        return Indexes().byStrategy.Group(type);
    }

    static Ref<IGamePushStrategy> GeneratePushStrategy(GamePushStrategyType type, const std::string& rawParam);
    static Ref<IGamePushCondition> GeneratePushCondition(GamePushConditionType type, const std::string& rawParam);

    struct Index {
        Grouped<GamePushStrategyType, const GamePushMeta*> byStrategy;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;

private:
    Ref<IGamePushContent> ContentOf(const MetaRow& row) const;
};
DESCRIBE_RECORD(GamePushMeta,
                (art, art_title, art_description, redirectionParam, popup_priority, popup_frequency, popup_times,
                 redirection),
                (pushStartTime, pushEndTime, strategy, content, condition, hasPopupLimit, TryGetMetasBy,
                 GeneratePushStrategy, GeneratePushCondition))

}  // namespace game
