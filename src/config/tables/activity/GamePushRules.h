#pragma once

// The rules of a promotion pop-up: when it is pushed (strategy), what it shows (content) and to whom (condition).
// The constructors throw FormatError or std::overflow_error for a malformed text.

#include "collections/ILDictionary.h"
#include "foundation/Engine.h"

namespace game {

enum class GamePushStrategyType : int32_t { FirstLogin = 1, NotFirstLogin, BuildingUpgrade, MissionComplete, GetHero };
BOOST_DESCRIBE_ENUM(GamePushStrategyType, FirstLogin, NotFirstLogin, BuildingUpgrade, MissionComplete, GetHero)

enum class GamePushContentType : int32_t { Invalid = -1, Picture = 1, Gift, Activity };
BOOST_DESCRIBE_ENUM(GamePushContentType, Invalid, Picture, Gift, Activity)

enum class GamePushConditionType : int32_t { AllPlayer = 1, Country = 3, BuildingLevel = 5, RegisterTime };
BOOST_DESCRIBE_ENUM(GamePushConditionType, AllPlayer, Country, BuildingLevel, RegisterTime)

// Where a picture pop-up leads.
enum class RedirectionType : int32_t { PayCenter = 1, ActivityList, Alliance, GotoBase, GotoWorldMap, GotoBundle, Url };
BOOST_DESCRIBE_ENUM(RedirectionType, PayCenter, ActivityList, Alliance, GotoBase, GotoWorldMap, GotoBundle, Url)

// ---- Strategies

class IGamePushStrategy : public virtual Object {
public:
    virtual GamePushStrategyType type() const = 0;

    // Whether the event that `ctx` tells of calls for the pop-up.
    virtual bool IsStrategyReached(const Value& ctx) const = 0;
};
BOOST_DESCRIBE_STRUCT(IGamePushStrategy, (), (type, IsStrategyReached))

// Its context is the number of logins as an int32; any other throws ValueError.
class LoginPushStrategy final : public IGamePushStrategy {
public:
    explicit LoginPushStrategy(GamePushStrategyType type) : _type(type) {}

    GamePushStrategyType type() const override { return _type; }
    bool IsStrategyReached(const Value& ctx) const override;

private:
    GamePushStrategyType _type;
};
BOOST_DESCRIBE_STRUCT(LoginPushStrategy, (IGamePushStrategy), ())

// Its context is a List of a building's group (text) and new level (int32); any other throws.
class BuildingUpgradePushStrategy final : public IGamePushStrategy {
public:
    // Groups with their ranges of levels: "1001|(1-5,10-12);1002|(3-3)".
    explicit BuildingUpgradePushStrategy(std::string_view raw);

    GamePushStrategyType type() const override { return GamePushStrategyType::BuildingUpgrade; }
    bool IsStrategyReached(const Value& ctx) const override;

private:
    using LevelRange = std::pair<int, int>;

    ILDictionary<std::string, std::vector<LevelRange>> _buildingSet;
};
BOOST_DESCRIBE_STRUCT(BuildingUpgradePushStrategy, (IGamePushStrategy), ())

// Its context is the mission's id; what is no text counts as the empty one.
class MissionCompletePushStrategy final : public IGamePushStrategy {
public:
    explicit MissionCompletePushStrategy(std::string raw) : _missionId(std::move(raw)) {}

    GamePushStrategyType type() const override { return GamePushStrategyType::MissionComplete; }
    bool IsStrategyReached(const Value& ctx) const override;

private:
    std::string _missionId;
};
BOOST_DESCRIBE_STRUCT(MissionCompletePushStrategy, (IGamePushStrategy), ())

// Its context is the hero's id; what is no text counts as the empty one.
class GetHeroPushStrategy final : public IGamePushStrategy {
public:
    explicit GetHeroPushStrategy(std::string raw) : _heroMetaId(std::move(raw)) {}

    GamePushStrategyType type() const override { return GamePushStrategyType::GetHero; }
    bool IsStrategyReached(const Value& ctx) const override;

private:
    std::string _heroMetaId;
};
BOOST_DESCRIBE_STRUCT(GetHeroPushStrategy, (IGamePushStrategy), ())

// ---- Contents

class IGamePushContent : public virtual Object {
public:
    virtual GamePushContentType type() const = 0;
    virtual int priority() const = 0;
};
BOOST_DESCRIBE_STRUCT(IGamePushContent, (), (type, priority))

class AbstractGamePushContent : public IGamePushContent {
public:
    explicit AbstractGamePushContent(int priority) : _priority(priority) {}

    int priority() const override { return _priority; }

private:
    int _priority;
};
BOOST_DESCRIBE_STRUCT(AbstractGamePushContent, (IGamePushContent), ())

class GamePushPicture final : public AbstractGamePushContent {
public:
    // `relativeUrl` is a path in the content server's folder of pictures; without one, `assetUrl` is empty.
    GamePushPicture(std::string heading, std::string text, std::string_view relativeUrl, RedirectionType target,
                    std::string targetParam, int priority);

    GamePushContentType type() const override { return GamePushContentType::Picture; }

    std::string assetUrl, title, desc;
    RedirectionType redirection;
    std::string redirectionParam;
};
BOOST_DESCRIBE_STRUCT(GamePushPicture, (AbstractGamePushContent),
                      (assetUrl, title, desc, redirection, redirectionParam))

class GamePushGift final : public AbstractGamePushContent {
public:
    GamePushGift(std::string gift, int priority) : AbstractGamePushContent(priority), giftId(std::move(gift)) {}

    GamePushContentType type() const override { return GamePushContentType::Gift; }

    std::string giftId;
};
BOOST_DESCRIBE_STRUCT(GamePushGift, (AbstractGamePushContent), (giftId))

class GamePushActivity final : public AbstractGamePushContent {
public:
    using AbstractGamePushContent::AbstractGamePushContent;

    GamePushContentType type() const override { return GamePushContentType::Activity; }
};
BOOST_DESCRIBE_STRUCT(GamePushActivity, (AbstractGamePushContent), ())

// ---- Conditions. Scripts compare their values with the player.

class IGamePushCondition : public virtual Object {
public:
    virtual GamePushConditionType type() const = 0;
};
BOOST_DESCRIBE_STRUCT(IGamePushCondition, (), (type))

class BuildingLevelGamePushCondition final : public IGamePushCondition {
public:
    // "group|lowest|highest"
    explicit BuildingLevelGamePushCondition(std::string_view rawParam);

    GamePushConditionType type() const override { return GamePushConditionType::BuildingLevel; }

    std::string buildingGroupId;
    int buildingMinLevel = 0, buildingMaxLevel = 0;
};
BOOST_DESCRIBE_STRUCT(BuildingLevelGamePushCondition, (IGamePushCondition),
                      (buildingGroupId, buildingMinLevel, buildingMaxLevel))

// The age of the player's account.
class RegisterTimeGamePushCondition final : public IGamePushCondition {
public:
    // In days: "fewest|most"
    explicit RegisterTimeGamePushCondition(std::string_view rawParam);

    GamePushConditionType type() const override { return GamePushConditionType::RegisterTime; }

    int64_t minMilliSecond = 0, maxMilliSecond = 0;
};
BOOST_DESCRIBE_STRUCT(RegisterTimeGamePushCondition, (IGamePushCondition), (minMilliSecond, maxMilliSecond))

class CountryGamePushCondition final : public IGamePushCondition {
public:
    explicit CountryGamePushCondition(std::string rawParam) : country(std::move(rawParam)) {}

    GamePushConditionType type() const override { return GamePushConditionType::Country; }
    bool IsConditionReached(const Value& obj) const { return obj == Value(country); }

    std::string country;
};
BOOST_DESCRIBE_STRUCT(CountryGamePushCondition, (IGamePushCondition), (IsConditionReached, country))

// Stands for a condition that this client doesn't know.
class UnImplementGamePushCondition final : public IGamePushCondition {
public:
    explicit UnImplementGamePushCondition(GamePushConditionType type) : _type(type) {}

    GamePushConditionType type() const override { return _type; }
    void set_type(GamePushConditionType type) { _type = type; }

private:
    GamePushConditionType _type;
};
BOOST_DESCRIBE_STRUCT(UnImplementGamePushCondition, (IGamePushCondition), (set_type))

class AbstractTimeRangeGamePushCondition : public IGamePushCondition {
public:
    AbstractTimeRangeGamePushCondition(int64_t start, int64_t end) : startTime(start), endTime(end) {}

    int64_t startTime, endTime;
};
BOOST_DESCRIBE_STRUCT(AbstractTimeRangeGamePushCondition, (IGamePushCondition), (startTime, endTime))

}  // namespace game
