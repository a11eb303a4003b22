#include "puzzle/core/level/ZEraseGoal.h"

#include "puzzle/core/elements/ZTargetHelper.h"
#include "puzzle/core/level/AddWrapping.h"

namespace game {

void ZEraseGoal::Load(const ZEraseMapData& page) {
    std::vector<Ref<ZLevelTargetData>> loaded;
    for (const ZEraseMapData::Target& target : page.targets) {
        loaded.push_back(MakeRef<ZLevelTargetData>());
        loaded.back()->target = page.KindOf(target);
        loaded.back()->need = target.count;
        if (!ZTargetHelper::IsCounted(loaded.back()->target))
            page.Warn("goal " + target.name, "nothing counts for it, so the level can't be won");
    }
    _targets = std::move(loaded);
}

void ZEraseGoal::CollectElement(ZElementName kind) {
    if (const ZLvTarget target = ZTargetHelper::GetTarget(kind); target != ZLvTarget::NONE) IncreaseTarget(target, 1);
    // The level's count includes the sand that is still in the jar.
    if (kind == ZElementName::SPREAD_SAND_JAR1) DecreaseTargetNeed(ZLvTarget::SPREAD_SAND, 9);
}

void ZEraseGoal::GenerateElement(ZElementName kind) {
    if (kind == ZElementName::SPREAD_SAND) IncreaseTargetNeed(ZLvTarget::SPREAD_SAND, 1);
    if (kind == ZElementName::JAM) IncreaseTarget(ZLvTarget::JAM, 1);
}

void ZEraseGoal::Count(ZLvTarget target, int ZLevelTargetData::*field, int64_t amount) {
    for (const Ref<ZLevelTargetData>& entry : _targets) {
        if (entry->target == target) AddWrapping((*entry).*field, amount);
    }
}

void ZEraseGoal::DebugFinshGoal() {
    for (const Ref<ZLevelTargetData>& entry : _targets) entry->current = entry->need;
}

ZLevelTargetData* ZEraseGoal::FindTarget(ZLvTarget target) const {
    const auto found = std::ranges::find(_targets, target, &ZLevelTargetData::target);
    return found == _targets.end() ? nullptr : found->Get();
}

int ZEraseGoal::LastIndexOf(ZLvTarget target) const {
    int index = int(_targets.size()) - 1;
    while (index >= 0 && _targets[index]->target != target) --index;
    return index;
}

bool ZEraseGoal::IsTargetFinished() const {
    return std::ranges::all_of(_targets, &ZLevelTargetData::isFinished);
}

std::string ZEraseGoal::GetTargetLeftBiMsg() const {
    if (IsCoinGoal()) return {};
    std::string text;
    for (const Ref<ZLevelTargetData>& entry : _targets) {
        const double left = entry->need == 0 ? 0 : (double(entry->need) - entry->current) * 100 / entry->need;
        text += fmt::format("{}{}_{}", text.empty() ? "" : ",", engine::EnumName(entry->target),
                            int(std::clamp(left, 0.0, 100.0)));
    }
    return text;
}

}  // namespace game
