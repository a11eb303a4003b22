/*
 * Turns each pop-up row into a record that carries ready-made strategy, content and condition
 * objects. UpdatePropertyFrom drives this at load: it converts texts, times and the interval, then
 * lets the three factory methods choose a class by the row's numeric codes. It also files the row
 * under its strategy code, the index that TryGetMetasBy reads, so a row with an unknown code is
 * filed too, with a null strategy.
 */
#include "config/tables/activity/GamePushTables.h"

#include "config/records/BindTables.h"
#include "engine/core/math/Scalar.h"
#include "foundation/text/ParseDateTime.h"

namespace game {

void BindGamePushTables(TableRegistry& tables) {
    tables.Add<GamePushStrategyType, GamePushContentType, GamePushConditionType, RedirectionType, IGamePushStrategy,
               LoginPushStrategy, BuildingUpgradePushStrategy, MissionCompletePushStrategy, GetHeroPushStrategy,
               IGamePushContent, AbstractGamePushContent, GamePushPicture, GamePushGift, GamePushActivity,
               IGamePushCondition, BuildingLevelGamePushCondition, RegisterTimeGamePushCondition,
               CountryGamePushCondition, UnImplementGamePushCondition, AbstractTimeRangeGamePushCondition,
               GamePushMeta>();
}

Ref<IGamePushStrategy> GamePushMeta::GeneratePushStrategy(GamePushStrategyType type, const std::string& rawParam) {
    switch (type) {
        case GamePushStrategyType::FirstLogin:
        // Both login codes share one class, which gets the code to tell them apart; rawParam is
        // ignored here.
        case GamePushStrategyType::NotFirstLogin: return MakeRef<LoginPushStrategy>(type);
        case GamePushStrategyType::BuildingUpgrade: return MakeRef<BuildingUpgradePushStrategy>(rawParam);
        case GamePushStrategyType::MissionComplete: return MakeRef<MissionCompletePushStrategy>(rawParam);
        case GamePushStrategyType::GetHero: return MakeRef<GetHeroPushStrategy>(rawParam);
    }
    return nullptr;
}

Ref<IGamePushCondition> GamePushMeta::GeneratePushCondition(GamePushConditionType type, const std::string& rawParam) {
    switch (type) {
        case GamePushConditionType::AllPlayer: return nullptr;
        case GamePushConditionType::Country: return MakeRef<CountryGamePushCondition>(rawParam);
        case GamePushConditionType::BuildingLevel: return MakeRef<BuildingLevelGamePushCondition>(rawParam);
        case GamePushConditionType::RegisterTime: return MakeRef<RegisterTimeGamePushCondition>(rawParam);
    }
    // An unknown code must not return null, because null already means that the pop-up is for all
    // players.
    return MakeRef<UnImplementGamePushCondition>(type);
}

void GamePushMeta::UpdatePropertyFrom(const MetaRow& row) {
    // This comes before ContentOf, which passes both texts on to the picture.
    Translate(art_title, art_description);
    pushStartTime = ParseDateTime(row.ReadString("start_time")).EpochMilliseconds();
    pushEndTime = ParseDateTime(row.ReadString("end_time")).EpochMilliseconds();

    // A month doesn't fit, and must not wrap around into "no limit".
    popup_frequency = engine::Truncate(popup_frequency * 60'000.0);

    const GamePushStrategyType trigger{row.ReadInt("strategy")};
    const GamePushConditionType audience{row.ReadInt("condition")};
    strategy = GeneratePushStrategy(trigger, row.ReadString("strategyParam"));
    content = ContentOf(row);
    condition = GeneratePushCondition(audience, row.ReadString("condition_parameter"));
    // The index keeps a pointer, so this record must stay at its address while the index is in
    // use.
    Indexes().byStrategy.Add(trigger, this);
}

Ref<IGamePushContent> GamePushMeta::ContentOf(const MetaRow& row) const {
    switch (GamePushContentType{row.ReadInt("popup_type")}) {
        case GamePushContentType::Picture:
            return MakeRef<GamePushPicture>(art_title, art_description, art, RedirectionType{redirection},
                                            redirectionParam, popup_priority);
        case GamePushContentType::Gift: return MakeRef<GamePushGift>(row.ReadString("popup_param"), popup_priority);
        case GamePushContentType::Activity: return MakeRef<GamePushActivity>(popup_priority);
        default: return nullptr;
    }
}

}  // namespace game
