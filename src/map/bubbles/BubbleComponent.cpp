#include "map/bubbles/BubbleComponent.h"

#include "map/bubbles/NPCBubble.h"
#include "map/framework/pools/SceneObjectPool.h"
#include "ui/util/Parts.h"

namespace game {

BubbleComponent::BubbleComponent(bool overArmy) : _overArmy(overArmy) {}
BubbleComponent::~BubbleComponent() = default;

void BubbleComponent::OnReinitialize(LodEntity&) {
    _listening.clear();
    if (!_followTarget) _followTarget = TakeObject("BubbleFollowTarget");
    PutUnderLevel(*_followTarget);
    _followTarget->transform->SetLocalPosition({0, 0.003f, 0});
}

void BubbleComponent::OnAppear() {
    ShowPart(_followTarget, true);
}

void BubbleComponent::OnDisappear() {
    ShowPart(_followTarget, false);
}

void BubbleComponent::OnRecycle(LodEntity&) {
    _listening.clear();
    HideBubble();
    SceneObjectPool::instance().Recycle(std::exchange(_followTarget, {}));
}

void BubbleComponent::ShowBubble(Ref<BubbleVo> vo) {
    HideBubble();
    const Ref shown = _bubble = NPCBubbleFactory::instance().Get();
    shown->Init(std::move(vo), _followTarget ? _followTarget->transform.Get() : nullptr, _overArmy);
}

void BubbleComponent::HideBubble() {
    if (const Ref shown = std::exchange(_bubble, nullptr)) NPCBubbleFactory::instance().Recycle(*shown);
}

engine::behaviour::Blackboard* NPCBubbleComponent::Board() const {
    const auto* hero = NodeOf<IBubbleHero>(display());
    return hero ? hero->HeroBlackboard() : nullptr;
}

bool NPCBubbleComponent::canShow() const {
    return Board() && Board()->Get<bool>("allVisible") && Board()->Get<bool>("visible");
}

void NPCBubbleComponent::OnReinitialize(LodEntity& level) {
    using engine::behaviour::Change;
    BubbleComponent::OnReinitialize(level);
    engine::behaviour::Blackboard* board = Board();
    if (!board) return;
    _listening.push_back(board->Observe("bubbleVo", [this](Change change, Value value) {
        change == Change::Removed ? HideBubble() : ShowBubble(value.If<BubbleVo>());
    }));
    _listening.push_back(board->Observe("claerLandProgress", [this](Change change, Value value) {
        if (change != Change::Removed && bubble()) bubble()->SetCleanProgress(value.Number<float>("claerLandProgress"));
    }));
    if (const Ref<BubbleVo> vo = board->Get<Value>("bubbleVo").If<BubbleVo>()) ShowBubble(vo);
}

}  // namespace game
