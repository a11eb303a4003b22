#include "city/components/CommonEntityGuideComponent.h"

#include "city/grid/LocalProjectAssetPath.h"
#include "map/framework/camera/CameraManager.h"
#include "ui/root/HUDRoot.h"
#include "ui/views/skins/FrameSkins.h"

namespace game {

Ref<UIComponentContext> CommonEntityGuideDataFactory::GetContext(const Value& data) {
    const auto* effect = data.If<MapEntityGuideEffectVO>();
    if (!effect) {
        Clear();
        return nullptr;
    }
    if (!_context) _context = UIComponentContext::Allcocate();
    _context->targetName = "guideEffetFollow";
    _context->viewData = data;
    _context->offset = effect->offset;
    _context->viewPath = LocalProjectAssetPath::UI::UI_GUIDE_EFFECT;
    _context->uifollowParent = effect->followTargetParent ? effect->followTargetParent->transform.Get() : nullptr;
    return _context;
}

Ref<CommonEntityGuideComponent> CommonEntityGuideComponent::Make(Ref<IUIContextFactory> factory) {
    return MakeRef<CommonEntityGuideComponent>(std::move(factory));
}

bool CommonEntityGuideComponent::canShow() const {
    return _effect && _effect->canShow && (!_effect->isInCityEntity || CameraManager::instance().GetCurrentLod() < 1);
}

Transform* CommonEntityGuideComponent::GetViewParent() {
    return HUDRoot::mainCityUIScaleRoot->transform;
}

Ref<BaseScriptView> CommonEntityGuideComponent::CreateView(SceneObject& viewObj) {
    return GuideUIEffectSkin::Make(viewObj);
}

void CommonEntityGuideComponent::RefreshView(const Value&) {
    const auto* skin = dynamic_cast<const GuideUIEffectSkin*>(uiView());
    if (_effect && skin && skin->effectContainer) skin->effectContainer->depth = _effect->depth;
}

}  // namespace game
