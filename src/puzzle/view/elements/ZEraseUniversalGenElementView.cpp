#include "puzzle/view/elements/ZEraseUniversalGenElementView.h"

#include "puzzle/events/BoardEvents.h"
#include "puzzle/flow/level/ZEraseManager.h"

namespace game {

void ZEraseUniversalGenElementView::InitElement(ZEraseElement& piece) {
    ZEraseElementView::InitElement(piece);
    SetElementImg(piece, icon);
    const ZElementName made = As<ZEraseUniversalGenElement>().genElement;
    if (genElementIcon) genElementIcon->SetSprite(ZEraseManager::Instance().GetElementResource(made));
    PlayDefaultAnim();
}

void ZEraseUniversalGenElementView::PlayDefaultAnim() {
    const float delay = animation && animation->IsPlaying("UniversalGen_2") ? 2 : 0;
    engine::Timer::Schedule(_toDefault, delay, [this] { Restart("UniversalGen_1"); });
}

void ZEraseUniversalGenElementView::Restart(std::string_view clip) {
    if (!animation) return;
    animation->Stop();
    animation->Play(clip);
}

void ZEraseUniversalGenElementView::OnEnabled() {
    _fallEnd = GameEvents::ElementFallEnd::Listen([this](auto*) { Refill(); });
}

void ZEraseUniversalGenElementView::OnDisabled() {
    if (ZEventManager::HasInstance()) ZEventManager::Instance().RemoveListener(_fallEnd.Get());
    _fallEnd = nullptr;
}

// A piece that was replaced a moment ago may still be shown, and must not push its successor out of the register.
void ZEraseUniversalGenElementView::Refill() {
    auto* generator = dynamic_cast<ZEraseUniversalGenElement*>(element());
    if (!generator || generator->param.empty()) return;
    if (ZEraseManager::universalGenDict()[generator->coordinate()] == generator) {
        generator->ResetUniversalGenLimit(*generator);
    }
}

}  // namespace game
