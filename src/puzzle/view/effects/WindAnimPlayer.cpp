#include "puzzle/view/effects/WindAnimPlayer.h"

#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/view/effects/LoadUtil.h"
#include "puzzle/view/pools/ZEraseElementPool.h"

namespace game::FrameAnim {

void WindAnimPlayer::PlayAnim(std::string_view trigger, ZElementName first, ZElementName second, ZDirection direction,
                              float seconds, std::function<void()> loaded) {
    if (isPlaying()) return;
    match3::tools::LoadUtil::PlayAnimation(*sceneObject, GetAnimName(trigger, direction));
    const bool hasFirst = PlayFrameAnim(first, element1Trans, seconds);
    if (PlayFrameAnim(second, element2Trans, seconds) && hasFirst && loaded) loaded();
}

bool WindAnimPlayer::PlayFrameAnim(ZElementName kind, Transform* parent, float seconds) {
    bool hasBegun = false;
    const auto play = [&](FrameAnimation* animation) {
        animation->Play();
        match3::tools::LoadUtil::PlayAnimation(*animation->sceneObject,
                                               fmt::format("{}_Course", engine::EnumName(kind)));
        engine::Timer::Schedule(_playing, seconds, [] {});
        hasBegun = true;
    };
    ZEraseElementPool::Instance().GetFrameAnimTemplate(fmt::format("{}_COURSE", engine::EnumName(kind)), parent, {}, {},
                                                       play, {}, seconds);
    return hasBegun;
}

std::string WindAnimPlayer::GetAnimName(std::string_view trigger, ZDirection direction) {
    const WindAnimRow* row = ZTableManager::Instance().GetM3WindAnimByID(trigger);
    if (!row) return {};
    switch (direction) {
        case ZDirection::NONE: return row->NONE;
        case ZDirection::LEFT: return row->LEFT;
        case ZDirection::RIGHT: return row->RIGHT;
        case ZDirection::TOP: return row->TOP;
        case ZDirection::BOTTOM: return row->BOTTOM;
        default: return {};
    }
}

}  // namespace game::FrameAnim
