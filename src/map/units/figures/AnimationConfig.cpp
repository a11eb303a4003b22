#include "map/units/figures/AnimationConfig.h"

#include "engine/animation/Animator.h"
#include "engine/tween/Tween.h"
#include "foundation/log/OutputLogger.h"
#include "map/units/story/StoryScripts.h"

#include <fmt/format.h>

namespace game {
namespace {

struct KeptHash {
    std::string_view name;
    int* hash;
};

constexpr KeptHash keptStateHashes[] = {
    {AnimationConfig::RUN, &AnimationConfig::runHashId},
    {AnimationConfig::WALK, &AnimationConfig::walkHashId},
    {AnimationConfig::IDLE, &AnimationConfig::idleHashId},
    {AnimationConfig::ATTACK, &AnimationConfig::attackHashId},
    {AnimationConfig::DIE, &AnimationConfig::dieHashId},
    {AnimationConfig::WIN, &AnimationConfig::winHashId},
    {AnimationConfig::XIAO_DONG_ZUO, &AnimationConfig::xiaodongzuoHashId},
};

AnimationConfig::StateTable MakeStateTable(int rows, int directions) {
    constexpr std::string_view baseNames[] = {"walk", "attack", "die", "idle", "victory", "collect", "retreat"};
    AnimationConfig::StateTable table(rows);
    for (int row = 0; row < rows; ++row) {
        for (int direction = 0; direction < directions; ++direction) {
            table[row].push_back(fmt::format("{}-{}", baseNames[row], std::min(direction, directions - direction)));
        }
    }
    return table;
}

}  // namespace

AnimationConfig::StateTable AnimationConfig::ANIMATION_2D_STATE_MAP = MakeStateTable(7, 8);
AnimationConfig::StateTable AnimationConfig::ANIMATION_2D_STATE_MAP_16 = MakeStateTable(4, 16);

const std::string& AnimationConfig::State2D(int row, int direction) {
    const StateTable& table = ANIMATION_2D_STATE_MAP;
    if (size_t(row) < table.size() && size_t(direction) < table[row].size()) return table[row][direction];
    throw std::out_of_range(fmt::format("ANIMATION_2D_STATE_MAP has no state [{}][{}]", row, direction));
}

void AnimationConfig::InitAnimationNameHash() {
    using engine::Animator;
    for (const KeptHash& kept : keptStateHashes) *kept.hash = Animator::Hash(kept.name);
    disableActionParamId = Animator::Hash(DISABLE_ACTION_PARAM);
    bossWalkHashId = Animator::Hash(BOSSWALK);
    bossIdleHashId = Animator::Hash(BOSSIDLE);
    bossAttackHashId = Animator::Hash(BOSSATTACK);
    bossDieHashId = Animator::Hash(BOSSDIE);
    ANIMATION_3D_STATE_MAP = {walkHashId, attackHashId, dieHashId, idleHashId};
    ANIMATION_BOSS_3D_STATE_MAP = {bossWalkHashId, bossAttackHashId, bossDieHashId, bossIdleHashId};
}

int AnimationConfig::StringToHash(std::string_view animationName) {
    const auto kept = std::ranges::find(keptStateHashes, animationName, &KeptHash::name);
    return kept != std::end(keptStateHashes) ? *kept->hash : engine::Animator::Hash(animationName);
}

void AnimationEventManager::PauseEvent() const {
    engine::Tween::PauseTarget(_anim);
    OutputLogger::Log("*******PauseEvent");
}

void AnimationEventManager::PlayAnim(std::string_view clipName) const {
    _anim->Play(clipName);
}

void AnimationEventManager::ShowDialog(int groupId, std::function<void()> callback) const {
    StoryScripts::StartTalk(groupId, std::move(callback));
}

}  // namespace game
