#include "puzzle/view/elements/ZEraseCollection1View.h"

#include "foundation/components/BehaviourExt.h"
#include "ui/util/Parts.h"

namespace game {

void ZEraseCollection1View::InitElement(ZEraseElement& piece) {
    ZEraseElementView::InitElement(piece);
    PlayAnim(Collection1AnimType::Idle, false);
}

void ZEraseCollection1View::Reset() {
    ZEraseElementView::Reset();
    ShowPart(woodSprite, true);
    _pause.Stop();
    UnRegisterAll();
}

void ZEraseCollection1View::SetSortingOrder(std::string_view layer, int order) {
    const auto sort = [&](engine::Renderer* renderer, int above) {
        if (!renderer) return;
        renderer->sortingLayer = layer;
        renderer->sortingOrder = int(0u + order + above);
    };
    sort(woodSprite, 0);
    sort(animPlayerMeshRenderer, 2);
    if (!woodBlockPs) return;
    for (engine::Renderer* splinters : woodBlockPs->sceneObject->AllBelow<engine::Renderer>(true)) sort(splinters, 1);
}

void ZEraseCollection1View::PlayFallEndAnim(bool isCollected) {
    ZEraseElementView::PlayFallEndAnim(isCollected);
    if (isCollected) return;
    PlayAnim(Collection1AnimType::Bounce, false);
    AddCompleteCallBack([this] { PlayAnim(Collection1AnimType::Idle, false); });
}

void ZEraseCollection1View::PlayCollectAnim() {
    if (woodBlockPs) woodBlockPs->Play();
    ShowPart(woodSprite, false);
    PlayAnim(Collection1AnimType::Fly, false);
}

void ZEraseCollection1View::PlayAnim(Collection1AnimType type, bool isLoop) {
    _pause.Stop();
    type == Collection1AnimType::Idle ? PlayIdleAnim() : Show(type, isLoop);
}

void ZEraseCollection1View::PlayIdleAnim() {
    if (IdleProbs.empty()) return;
    Show(CalculateProb(IdleProbs), false);
    AddCompleteCallBack([this] { Rest(); });
}

void ZEraseCollection1View::Rest() {
    Show(Collection1AnimType::Motionless, false);
    _pause.Stop();
    _pause =
        BehaviourExt::Delay(*this, engine::Random::Float(idleLowerLimit, idleUpperLimit), [this] { PlayIdleAnim(); });
}

void ZEraseCollection1View::Show(Collection1AnimType type, bool isLoop) {
    if (animPlayer) animPlayer->SetAnimation(0, engine::EnumName(type), isLoop);
}

Collection1AnimType ZEraseCollection1View::CalculateProb(const std::vector<AnimProbs>& choices) {
    return ChooseByProb(choices).AnimType;
}

void ZEraseCollection1View::AddCompleteCallBack(std::function<void()> action) {
    if (!animPlayer || !action) return;
    _completions.push_back(std::move(action));
    _completed = animPlayer->complete.Add([this](int) {
        const Ref<ZEraseCollection1View> self = this;
        for (const auto& completion : std::exchange(self->_completions, {})) {
            if (!self->Destroyed()) completion();
        }
    });
}

}  // namespace game
