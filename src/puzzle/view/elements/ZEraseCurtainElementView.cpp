#include "puzzle/view/elements/ZEraseCurtainElementView.h"

#include "engine/scene/World.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTween.h"
#include "foundation/components/BehaviourExt.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "ui/util/Parts.h"

namespace game {
namespace {

constexpr float curtainTile = ZEraseDefine::CELL_SIZE;

// The kinds that have a sign of their own; all others take the first's.
size_t SignOf(ZElementName awaited) {
    using enum ZElementName;
    constexpr std::array kinds = {NORMAL_A, NORMAL_B, NORMAL_D, NORMAL_E, NORMAL_F};
    return (std::ranges::find(kinds, awaited) - kinds.begin()) % kinds.size();
}

}  // namespace

void ZEraseCurtainRopeAnim::Init(const ZEraseCurtainElement& curtain) {
    engine::Sprite* icon = ZEraseManager::Instance().GetElementSprite(GetCurtainIcon(curtain.curtainEraseElement));
    if (icon && cleanElement) cleanElement->SetSprite(icon);
    Animate("stop", curtain.height());
    InitTagMaterial(curtain.curtainEraseElement);
    SetText(curtain.curtainEraseElementNumber);
}

void ZEraseCurtainRopeAnim::OnEnabled() {
    ShowPart(ropeAnim, true);
}

void ZEraseCurtainRopeAnim::SetText(int number) {
    if (elementNum) elementNum->SetText(std::to_string(number));
}

void ZEraseCurtainRopeAnim::Animate(std::string_view what, int height) {
    if (ropeAnim) ropeAnim->SetAnimation(0, fmt::format("Curtain_{}_{}", what, height), false);
}

void ZEraseCurtainRopeAnim::PlayBrokenAnim(int height) {
    if (curtainCollectEffect) curtainCollectEffect->Play();
    Animate("broken", height);
}

void ZEraseCurtainRopeAnim::PlayEraseAnim(int height) {
    Animate("erase", height);
}

void ZEraseCurtainRopeAnim::PlayRopeBrokenEffect() {
    for (engine::ParticleSystem* effect : ropeBrokenEffect) {
        if (effect) effect->Play();
    }
}

void ZEraseCurtainRopeAnim::PlayBrandEffect() {
    if (brandBrokenEffect) brandBrokenEffect->Play();
}

std::string ZEraseCurtainRopeAnim::GetCurtainIcon(ZElementName awaited) {
    return std::string("CurtainNormal") + "ABDEF"[SignOf(awaited)];
}

engine::Material* ZEraseCurtainRopeAnim::SelectMaterial(ZElementName awaited) const {
    return PartAt(iceMaterials, SignOf(awaited));
}

void ZEraseCurtainRopeAnim::InitTagMaterial(ZElementName awaited) {
    if (auto* renderer = ice ? ice->sceneObject->Get<engine::Renderer>() : nullptr) {
        renderer->SetSharedMaterial(SelectMaterial(awaited));
    }
}

void ZEraseCurtainElementView::InitElement(ZEraseElement& piece) {
    ZEraseElementView::InitElement(piece);
    _curElementNum = Curtain().curtainEraseElementNumber;
    RemoveParts();
    SetCurtainSize();
    SetCurtainRope();
    SetMaskPos();

    ZEraseCurtainElement* waiting = Waiting(Curtain().curtainEraseElement);
    if (waiting) CheckTargetErase(*waiting, std::max(waiting->curtainEraseElementNumber, 0));  // it may be opening
    SetFlyToCurtainPos(waiting ? *waiting : Curtain());
}

void ZEraseCurtainElementView::Reset() {
    ZEraseElementView::Reset();
    RemoveParts();
}

void ZEraseCurtainElementView::RemoveParts() {
    if (!root()) return;
    while (!root()->Children().empty()) engine::World::DestroyNow(root()->Children().back()->sceneObject);
    engine::Tween::KillTarget(root());
    root()->SetLocalPosition({});
}

Transform* ZEraseCurtainElementView::AddPart(const SceneObject* source) {
    return source && root() ? engine::World::Copy(*source, root())->transform.Get() : nullptr;
}

void ZEraseCurtainElementView::SetCurtainSize() {
    const SceneObject* tiles[3][3] = {{bottomLeftSprite, bottomCenterSprite, bottomRightSprite},
                                      {centerLeftSprite, centerCenterSprite, centerRightSprite},
                                      {topLeftSprite, topCenterSprite, topRightSprite}};
    const int width = std::min(Curtain().width(), ZEraseDefine::MAX_MAP_W);
    const int height = std::min(Curtain().height(), ZEraseDefine::MAX_MAP_H);
    const auto third = [](int index, int count) { return index == count - 1 ? 2 : index > 0; };
    for (int y = height - 1; y >= 0; --y) {
        const int row = third(y, height);
        for (int x = 0; x < width; ++x) {
            Transform* tile = AddPart(tiles[row][third(x, width)]);
            if (!tile) continue;
            const Vector3 drawn = tile->LocalPosition();  // its author may have laid the nine out side by side
            tile->SetLocalPosition({x * curtainTile, row == 0 ? drawn.y : y * curtainTile, drawn.z});
        }
    }
}

void ZEraseCurtainElementView::SetCurtainRope() {
    const float width = Curtain().width(), height = Curtain().height();
    const ZEraseCurtainRopeAnim* source =
        PartAt(curtainRopeAnim, std::min<int64_t>(Curtain().height(), std::ssize(curtainRopeAnim) - 1));
    Transform* rope = AddPart(source ? source->sceneObject.Get() : nullptr);
    _rope = rope ? rope->sceneObject->Get<ZEraseCurtainRopeAnim>() : nullptr;
    if (!_rope) return;
    const Vector3 drawn = rope->LocalPosition();
    rope->SetLocalPosition({drawn.x + curtainTile / 2 * (width - 1), drawn.y + curtainTile * (height - 1) + 16, 0});
    _rope->Init(Curtain());
}

void ZEraseCurtainElementView::SetMaskPos() {
    if (mask) mask->SetLocalPosition({380, curtainTile * Curtain().height() + 385, 0});
}

void ZEraseCurtainElementView::SetFlyToCurtainPos(const ZEraseCurtainElement& curtain) {
    const Vector2 within{Curtain().width() - 1.0f, Curtain().height() - 1.5f};
    _flyToPos = engine::ToVector3(curtain.coordinate().ToMapPosition() + within * (curtainTile / 2));
}

void ZEraseCurtainElementView::OnEnabled() {
    using namespace GameEvents;
    _listeners = {CurtainEraseElement::Listen([this](CurtainEraseElement* counted) {
                      if (counted) OnCounted(counted->ZElementName, counted->EraseAction);
                  }),
                  CurtainRopeAnimEvent::Listen([this](CurtainRopeAnimEvent* flight) {
                      if (flight) OnPieceFlies(flight->ZElementName, flight->duration);
                  })};
    if (_rope) _rope->SetText(Curtain().curtainEraseElementNumber);
}

void ZEraseCurtainElementView::OnDisabled() {
    for (const Ref<ZEventListener>& listener : std::exchange(_listeners, {})) {
        if (ZEventManager::HasInstance()) ZEventManager::Instance().RemoveListener(listener.Get());
    }
}

// The curtain that its page counts for that kind, if this one waits for it too.
ZEraseCurtainElement* ZEraseCurtainElementView::Waiting(ZElementName kind) const {
    const auto* shown = dynamic_cast<ZEraseCurtainElement*>(element());
    if (!shown || shown->curtainEraseElement != kind || !shown->page) return nullptr;
    return shown->page->curCurtainInfo[kind].Get();
}

void ZEraseCurtainElementView::OnCounted(ZElementName kind, std::function<void(ZEraseCurtainElement*)> eraseAction) {
    ZEraseCurtainElement* curtain = Waiting(kind);
    if (!curtain || curtain->curtainEraseElementNumber == _curElementNum) return;
    _curElementNum = curtain->curtainEraseElementNumber;
    curtain->eraseAction = std::move(eraseAction);
    CheckTargetErase(*curtain, _curElementNum);
}

void ZEraseCurtainElementView::OnPieceFlies(ZElementName kind, float seconds) {
    if (!Waiting(kind) || !_rope) return;
    BehaviourExt::Delay(*_rope, seconds - 0.16f,
                        [rope = _rope, height = Curtain().height()] { rope->PlayBrokenAnim(height); });
}

void ZEraseCurtainElementView::CheckTargetErase(ZEraseCurtainElement& curtain, int number) {
    if (number >= 0 && _rope) _rope->SetText(number);
    if (number == 0) CurtainBrokenEvent(curtain);
}

void ZEraseCurtainElementView::CurtainBrokenEvent(ZEraseCurtainElement& curtain) {
    const Weak<ZEraseCurtainElementView> self = this;
    const Ref<ZEraseCurtainElement> broken = &curtain;
    const float top = curtainTile * Curtain().height();
    const Ref<engine::Tween> rise =
        root() ? engine::TransformTween::MoveLocalAxis(*root(), engine::Axis::Y, top, 0.8f) : nullptr;
    engine::Sequence::Make()
        ->InsertCall(1.5f, [self] { self->PlayRopeAnim(); })
        ->InsertCall(2.2f, [self] { self->BreakRope(); })
        ->InsertCall(3.2f, [self] { self->ClipToCells(); })
        ->Insert(3.2f, rise ? rise->Ease(engine::EaseKind::OutSine) : nullptr)
        ->InsertCall(4, [self, broken] { self->EndOpening(*broken); })
        ->Target(this)
        ->OnComplete([self, broken] {
            if (const auto erase = broken->eraseAction) erase(broken.Get());
        });
}

void ZEraseCurtainElementView::PlayRopeAnim() {
    if (_rope) _rope->PlayEraseAnim(Curtain().height());
}

void ZEraseCurtainElementView::BreakRope() {
    if (!_rope) return;
    _rope->PlayRopeBrokenEffect();
    ShowPart(_rope->ropeAnim, false);
    _rope->PlayBrandEffect();
}

// So that it rises out of sight, and not over the cells above.
void ZEraseCurtainElementView::ClipToCells() {
    const auto worldY = [this](float rows) { return transform->ToWorld({0, (rows - 0.5f) * curtainTile, 0}).y; };
    const float bottom = worldY(0), height = worldY(Curtain().height()) - bottom;
    if (!root() || height <= 0) return;
    engine::Properties clip;
    clip.Set(engine::Shader::PropertyId("_ClipRange0"), Vector4{0.5f, -bottom / height, 0, 1 / height});
    for (engine::Renderer* part : root()->sceneObject->AllBelow<engine::Renderer>()) part->SetProperties(clip);
}

// A second curtain that waits for the same kind stays, and comes down again.
void ZEraseCurtainElementView::EndOpening(const ZEraseCurtainElement& curtain) {
    if (curtain.page) curtain.page->curCurtainInfo.Remove(curtain.curtainEraseElement);
    if (_rope) _rope->SetText(Curtain().curtainEraseElementNumber);
    if (root()) engine::TransformTween::MoveLocalAxis(*root(), engine::Axis::Y, 0, 0.2f);
    SetMaskPos();

    ZPredefinedAnim* animations = ZEraseManager::Instance().animations();
    if (!animations) return;
    for (const ZCoordinate cell : SetCurtainBrokenEffect(curtain)) {
        animations->FxWithDurationCurtain("fx_curtain_3_broken", cell, 0, 0);
    }
}

std::vector<ZCoordinate> ZEraseCurtainElementView::SetCurtainBrokenEffect(const ZEraseCurtainElement& curtain) {
    std::vector<ZCoordinate> cells;
    for (int x = 0; x < std::min(curtain.width(), ZEraseDefine::MAX_MAP_W); ++x) {
        cells.push_back(curtain.coordinate() + ZCoordinate{x, curtain.height()});
    }
    return cells;
}

}  // namespace game
