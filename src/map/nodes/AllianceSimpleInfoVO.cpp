#include "map/nodes/AllianceSimpleInfoVO.h"

namespace game {

void AllianceSimpleInfoVO::UpdateFrom(std::string id, std::string name, std::string aliasName, std::string country) {
    const Ref<AllianceSimpleInfoVO> self(this);
    this->id = std::move(id);
    this->name = std::move(name);
    this->aliasName = std::move(aliasName);
    this->country = std::move(country);
    OnSimpleInfoChange.Raise();
}

void AllianceSimpleInfoVOContent::Add(std::string id, AllianceSimpleInfoVO& vo) {
    if (Get(id) == &vo) return;
    _simpleInfoMap.Set(id, &vo);
    onAdded.Raise(id);
}

AllianceFlagInfo* AllianceSimpleInfoVOContent::GetAllianceFlagInfo(std::string_view id) const {
    const AllianceSimpleInfoVO* record = Get(id);
    return record ? record->flagInfo.Get() : nullptr;
}

}  // namespace game
