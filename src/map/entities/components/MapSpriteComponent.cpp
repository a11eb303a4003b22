/*
 * Shows one sprite from a pack on a renderer taken in the constructor. Reinitialising asks for the
 * sprite, and OnResourceCompleted puts the answer on the renderer, perhaps after the component has
 * appeared. So the last camera distance and lod are kept, and the context gets them again with the
 * arrival. Recycling ends the request and clears the renderer for the next use.
 */
#include "map/entities/components/MapSpriteComponent.h"

#include "map/framework/camera/CameraManager.h"
#include "map/framework/pools/MapSpriteManager.h"
#include "map/nodes/NodeKinds.h"

namespace game {

MapSpriteComponent::MapSpriteComponent(INameGetter& nameGetter, Ref<IFader> fader, bool refreshOnAppear)
    : _nameGetter(&nameGetter),
      _fader(std::move(fader)),
      _refreshOnAppear(refreshOnAppear),
      _renderer(TakeObject("SpriteComponent")->GetOrAdd<SpriteRenderer>()) {}

void MapSpriteComponent::set_data(const Value& value) {
    DisplayComponent::set_data(value);
    if (spriteContext) spriteContext->SetData(display());
}

bool MapSpriteComponent::canShow() const {
    return DisplayComponent::canShow() && (!spriteContext || spriteContext->CanShow());
}

void MapSpriteComponent::OnAdd(LodEntity& level) {
    DisplayComponent::OnAdd(level);
    PutUnderLevel(*_renderer->sceneObject);
}

void MapSpriteComponent::OnReinitialize(LodEntity& level) {
    Request(level);
}

void MapSpriteComponent::Request(const LodEntity& level) {
    // The name depends on the level's highest lod, not on the current one, so a camera move needs
    // no new request.
    _request = MapSpriteManager::instance().Request(_nameGetter->GetPackName(),
                                                    _nameGetter->GetSpriteName(display(), level.maximumLevel),
                                                    [this](SingleSpriteInfo& info) { OnResourceCompleted(info); });
}

void MapSpriteComponent::OnResourceCompleted(const SingleSpriteInfo& info) {
    if (!_renderer) return;
    _renderer->SetSprite(info.sprite);
    _renderer->SetSharedMaterial(info.mat);
    _renderer->flipX = info.flipX;
    Transform& transform = *_renderer->transform;
    transform.SetLocalPosition(info.pos);
    transform.SetLocalRotation(info.rotation);
    transform.SetLocalScale(info.scale);
    // An answer without a sprite still sets material and pose, but neither fader nor context hears
    // of it.
    if (!HasSprite()) return;
    if (_fader) _fader->OnFadeIn(*_renderer);
    // The view is empty until the first camera update of this use; a sprite that arrives earlier
    // gets its OnUpdate from that one.
    if (spriteContext && _view) spriteContext->OnUpdate(transform, _view->distance, _view->lod);
    if (spriteContext && _renderer->sceneObject->ActiveSelf()) spriteContext->OnAppear(*_renderer);
}

void MapSpriteComponent::OnUpdateCameraDistance(LodEntity&, float distance, int lod) {
    _view = {distance, lod};
    if (spriteContext) spriteContext->OnUpdate(*_renderer->transform, distance, lod);
}

void MapSpriteComponent::OnAppear() {
    _renderer->sceneObject->SetActive(true);
    if (_refreshOnAppear && _level) Request(*_level);
    if (_fader && HasSprite()) _fader->OnFadeIn(*_renderer);
    if (spriteContext && HasSprite()) spriteContext->OnAppear(*_renderer);
}

void MapSpriteComponent::OnDisappear() {
    _renderer->sceneObject->SetActive(false);
    if (_fader && HasSprite()) _fader->OnFadeOut(*_renderer);
    if (spriteContext && HasSprite()) spriteContext->OnDisappear(*_renderer);
}

void MapSpriteComponent::OnRecycle(LodEntity&) {
    _request.End();
    _view.reset();
    // The context must be told before the sprite is cleared, since HasSprite() fails afterwards.
    // The fader is told even without a sprite.
    if (spriteContext && HasSprite()) spriteContext->OnRecycle(*_renderer);
    if (!_renderer) return;
    if (_fader) _fader->OnRecycle(*_renderer);
    _renderer->SetSprite(nullptr);
    _renderer->SetSharedMaterial(nullptr);
}

bool MapEventSpriteComponent::canShow() const {
    // The camera is tested first, so without one the context isn't asked.
    const auto* event = NodeOf<MapWorldEventVO>(display());
    return CameraManager::HasInstance() && MapSpriteComponent::canShow() && event && event->isEnable && !event->finish;
}

}  // namespace game
