#include "puzzle/view/elements/ZEraseSpecialElementView.h"

#include "engine/render/renderers/ParticleSystem.h"
#include "puzzle/view/pools/ZEraseElementPool.h"

namespace game {

void ZEraseSpecialElementView::InitElement(ZEraseElement& piece) {
    ZEraseElementView::InitElement(piece);
    DrawAt(LayerOrder() + 5);
    for (auto* burst : sceneObject->AllBelow<engine::ParticleRenderer>()) DrawAt(burst, LayerOrder() + 5);
    _isLeaving = false;
}

// The end of a trigger would begin its loop.
void ZEraseSpecialElementView::Release(bool useCache) {
    _isLeaving = true;
    RecycleFrameAnim();
    ZEraseElementView::Release(useCache);
}

void ZEraseSpecialElementView::PlayFallEndAnim(bool) {
    if (frameAnims.empty()) Play("DROP");
}

void ZEraseSpecialElementView::PlayTriggerAnim(float seconds) {
    Play("TRIGGER", 0, [this, seconds] { Play("TRIGGER_LOOP", seconds); });
}

void ZEraseSpecialElementView::Play(std::string_view occasion, float seconds, std::function<void()> then) {
    if (_isLeaving) return;
    const std::string name = fmt::format("{}_{}", engine::EnumName(As<ZEraseElement>().name()), occasion);
    const auto finish = [self = Weak<ZEraseSpecialElementView>(this), then](FrameAnim::FrameAnimation* animation) {
        if (!self) return;
        self->RemoveFrameAnim(*animation);
        if (then) then();
    };
    const auto play = [this](FrameAnim::FrameAnimation* animation) {
        AddFrameAnim(*animation);
        animation->Play();
    };
    PlayAnimation(name);
    ZEraseElementPool::Instance().GetFrameAnimTemplate(name, transform, {}, finish, play, {}, seconds);
}

}  // namespace game
