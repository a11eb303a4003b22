#include "puzzle/view/elements/ZEraseElementView.h"

#include "engine/scene/World.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTween.h"
#include "foundation/events/ZEventManager.h"
#include "puzzle/core/board/ZSegmentConfig.h"
#include "puzzle/events/AudioEvents.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "puzzle/view/board/ZEraseGroundMesh.h"
#include "puzzle/view/effects/LoadUtil.h"
#include "puzzle/view/effects/ZEraseTweenExtension.h"
#include "puzzle/view/pools/ZEraseElementPool.h"

namespace game {
namespace {

void ShowSprite(engine::SpriteRenderer& renderer, engine::Sprite* sprite, ZElementLayer layer) {
    renderer.sortingOrder = ZEraseDefine::ElementLayerToOrder(layer, false, ZElementGroup::NONE);
    renderer.SetEnabled(sprite != nullptr);
    if (sprite) renderer.SetSprite(sprite);
}

}  // namespace

void ZEraseElementView::OnCreated() {
    _body = sceneObject->Get<ZEraseElementRigidBody>();
    _anchor = transform->Find("anchor");
    _content = transform->Find("anchor/content");
    _root = transform->Find("anchor/content/root");
    for (engine::Renderer* renderer : renders()) {
        const auto* sprite = dynamic_cast<engine::SpriteRenderer*>(renderer);
        _templateLooks.push_back(
            {renderer, renderer->sortingLayer, renderer->sortingOrder, sprite ? sprite->colour : Colour()});
    }
    if (!root()) return;
    for (Transform* part : root()->sceneObject->AllBelow<Transform>(true))
        _templatePoses.push_back({part, part->LocalPosition(), part->LocalRotation(), part->LocalScale()});
}

void ZEraseElementView::InitElement(ZEraseElement& piece) {
    _element = &piece;
    SetAlpha(1);
}

void ZEraseElementView::Release(bool useCache) {
    if (_isIdle) return;
    if (_element) {
        ShowInGroundLayer(_element->coordinate(), false);
        if (Of(*_element) == this) _element->view = nullptr;
    }
    _elementGroundLayer = nullptr;
    if (useCache && !_templateKey.empty()) return ZEraseElementPool::Instance().PutElement(this, _templateKey);
    _isIdle = true;
    engine::World::Destroy(sceneObject);
}

void ZEraseElementView::Reset() {
    for (Transform* part : {anchor(), content()}) {
        if (!part) continue;
        engine::Tween::KillTarget(part);
        part->SetLocalPosition({});
        part->SetLocalRotation({});
        part->SetLocalScale({1, 1, 0});
    }
    for (const Pose& pose : _templatePoses) {  // a clip may have been cut short
        if (!pose.part) continue;
        pose.part->SetLocalPosition(pose.position);
        pose.part->SetLocalRotation(pose.rotation);
        pose.part->SetLocalScale(pose.scale);
    }
    EndMotions();
    engine::Tween::KillTarget(this);
    engine::Tween::KillTarget(transform);
    SetAlpha(1);
    for (const Look& look : _templateLooks) {
        if (!look.renderer) continue;
        look.renderer->sortingLayer = look.sortingLayer;
        look.renderer->sortingOrder = look.sortingOrder;
        if (auto* sprite = dynamic_cast<engine::SpriteRenderer*>(look.renderer.Get())) sprite->colour = look.colour;
    }
}

void ZEraseElementView::SetPosition(Vector2 position) {
    EndBounce();
    ++_moves;
    transform->SetLocalPosition(engine::ToVector3(position));
}

engine::Tween::Motion ZEraseElementView::Move(Course course) {
    EndBounce();
    return [self = Weak(this), number = ++_moves, course = std::move(course)](float share) {
        if (self && self->_moves == number) self->transform->SetLocalPosition(engine::ToVector3(course(share)));
    };
}

engine::Tween::Motion ZEraseElementView::Scale(Vector3 end) {
    EndBounce();
    return [self = Weak(this), number = ++_scalings, start = transform->LocalScale(), end](float share) {
        if (self && self->_scalings == number) self->transform->SetLocalScale(LerpUnclamped(start, end, share));
    };
}

Ref<engine::Tween> ZEraseElementView::DoAlpha(float from, float to, float seconds) {
    const Weak<ZEraseElementView> self = this;
    return engine::Tween::FromTo(from, to, seconds, [self](float alpha) { self->SetAlpha(alpha); })->Target(this);
}

void ZEraseElementView::SetToSpecialElement() {
    for (engine::SpriteRenderer* renderer : sceneObject->AllBelow<engine::SpriteRenderer>()) {
        renderer->sortingLayer = ZEraseDefine::ORDER_LAYER_GAME_UI;
        renderer->colour = {1, 1, 1, 0.8f};
    }
}

void ZEraseElementView::SetElementImg(const ZEraseElement& piece, engine::SpriteRenderer* renderer) {
    if (!renderer) return;
    renderer->sortingLayer = ZEraseDefine::ORDER_LAYER_ELEMENT;
    ShowSprite(*renderer, ZEraseManager::Instance().GetElementResource(piece.name()), piece.layer());
}

void ZEraseElementView::SetElementCurrencyImg(const ZEraseElement& piece, engine::SpriteRenderer* renderer) {
    if (!renderer) return;
    if (!ZEraseDefine::IsNormalElement(piece.name())) return renderer->SetEnabled(false);
    renderer->sortingLayer = ZEraseDefine::ORDER_LAYER_ELEMENT;
    ShowSprite(*renderer, ZEraseManager::Instance().GetFestivalCurrencySprite(),
               ZElementLayer(uint32_t(piece.layer()) - 1));
}

int ZEraseElementView::LayerOrder() const {
    return ZEraseDefine::ElementLayerToOrder(As<ZEraseElement>().layer(), false, ZElementGroup::NONE);
}

int ZEraseElementView::GroupOrder() const {
    const ZEraseElement& piece = As<ZEraseElement>();
    return ZEraseDefine::ElementLayerToOrder(piece.layer(), false, piece.group());
}

void ZEraseElementView::DrawAt(int order, bool (*isMeant)(const engine::Renderer&)) {
    for (const Look& look : _templateLooks) {
        if (look.renderer && isMeant(*look.renderer)) DrawAt(look.renderer, order + look.sortingOrder);
    }
}

void ZEraseElementView::DrawAt(engine::Renderer* part, int order) {
    if (!part) return;
    part->sortingLayer = ZEraseDefine::ORDER_LAYER_ELEMENT;
    part->sortingOrder = order;
}

bool ZEraseElementView::IsSprite(const engine::Renderer& part) {
    return dynamic_cast<const engine::SpriteRenderer*>(&part);
}

std::logic_error ZEraseElementView::WrongPiece() const {
    const std::string_view kind = _element ? engine::EnumName(_element->name()) : "no piece";
    return std::logic_error(fmt::format("The view \"{}\" can't show {}", _templateKey, kind));
}

void ZEraseElementView::SetGroundLayer(ZEraseSpliceElementLayer* layer) {
    _elementGroundLayer = layer;
    ShowInGroundLayer(As<ZEraseElement>().coordinate(), true);
}

ZEraseSpliceElementLayer* ZEraseElementView::elementViewLayer() const {
    return _elementGroundLayer;
}

void ZEraseElementView::ShowInGroundLayer(ZCoordinate cell, bool shown) {
    if (_elementGroundLayer) _elementGroundLayer->UpdateCoordinate(cell, shown);
}

void ZEraseElementView::PlayAnimation(std::string_view clip, std::function<void()> callback) {
    match3::tools::LoadUtil::PlayAnimation(*this, clip, std::move(callback));
}

void ZEraseElementView::EndMotions() {
    EndBounce();
    ++_moves;
    ++_scalings;
}

void ZEraseElementView::DoBounce() {
    EndMotions();
    const ZEraseMap* map = ZEraseManager::Instance().currentMap();
    if (!map) return;
    const ZSegmentConfig& config = ZEraseConfig::segConfig();
    const Vector3 rest = _placeBeforeBounce = transform->LocalPosition(), low = rest + map->bounceOffset;

    _bounceSequence =
        engine::Sequence::Make()
            ->Append(ZEraseTweenExtension::DOLocalMove(*transform, {low.x, low.y}, config.BOUNCE_TIME))
            ->Join(engine::TransformTween::Scale(*transform, map->bounceScale, config.BOUNCE_TIME))
            ->Append(ZEraseTweenExtension::DOLocalMove(*transform, {rest.x, rest.y}, config.BOUNCE_RESET_TIME))
            ->Join(engine::TransformTween::Scale(*transform, Vector3::One(), config.BOUNCE_RESET_TIME))
            ->AppendCall([] { ZEventManager::Instance().Send(GameEvents::PlaySound::Create("m_drop", 1, {}, false)); })
            ->Target(this);
}

void ZEraseElementView::EndBounce() {
    const Ref<engine::Tween> bounce = std::exchange(_bounceSequence, nullptr);
    if (!bounce || !bounce->IsPlaying()) return;
    bounce->Kill();
    transform->SetLocalPosition(_placeBeforeBounce);
    transform->SetLocalScale(Vector3::One());
}

void ZEraseElementView::RemoveFrameAnim(FrameAnim::FrameAnimation& animation) {
    std::erase_if(frameAnims, [&](const auto& listed) { return listed.Get() == &animation; });
}

void ZEraseElementView::RecycleFrameAnim() {
    const auto playing = std::exchange(frameAnims, {});
    for (auto animation = playing.rbegin(); animation != playing.rend(); ++animation) {
        if (*animation) (*animation)->FinishAction();
    }
}

}  // namespace game
