#pragma once

#include "puzzle/core/level/ZEraseMapData.h"

namespace game {

struct ZLevelTargetData : Object {
    ZLvTarget target{};
    int need = 0;
    int current = 0;

    bool isFinished() const { return target != ZLvTarget::COIN && current >= need; }
};
BOOST_DESCRIBE_STRUCT(ZLevelTargetData, (), (target, need, current, isFinished))

struct ItemSpadeTarget {
    ZLvTarget tt{};
    ZCoordinate co;
};
BOOST_DESCRIBE_STRUCT(ItemSpadeTarget, (), (tt, co))

// The targets of the page that is being played. Counting goes to every entry of a target.
class ZEraseGoal : public Object {
public:
    void Load(const ZEraseMapData& page);

    void CollectElement(ZElementName kind);
    void GenerateElement(ZElementName kind);  // spreading sand raises its need, jam counts
    void IncreaseTarget(ZLvTarget target, int count) { Count(target, &ZLevelTargetData::current, count); }
    void IncreaseTargetNeed(ZLvTarget target, int count) { Count(target, &ZLevelTargetData::need, count); }
    void DecreaseTargetNeed(ZLvTarget target, int count) { Count(target, &ZLevelTargetData::need, -int64_t(count)); }
    void DebugFinshGoal();

    ZLevelTargetData* FindTarget(ZLvTarget target) const;  // the first, or null
    int LastIndexOf(ZLvTarget target) const;               // or -1
    bool HasTarget(ZLvTarget target) const { return FindTarget(target) != nullptr; }
    bool IsTargetFinished() const;  // all of them

    // The percentages left: "NORMAL_A_75,JAM_0". Empty for a coin level.
    std::string GetTargetLeftBiMsg() const;

    const std::vector<Ref<ZLevelTargetData>>& targets() const { return _targets; }
    bool IsCoinGoal() const { return HasTarget(ZLvTarget::COIN); }

private:
    void Count(ZLvTarget target, int ZLevelTargetData::*field, int64_t amount);

    std::vector<Ref<ZLevelTargetData>> _targets;

    BOOST_DESCRIBE_CLASS(ZEraseGoal, (),
                         (Load, CollectElement, GenerateElement, IncreaseTarget, IncreaseTargetNeed, DecreaseTargetNeed,
                          DebugFinshGoal, FindTarget, HasTarget, IsTargetFinished, GetTargetLeftBiMsg, targets,
                          IsCoinGoal),
                         (), ())
};

}  // namespace game
