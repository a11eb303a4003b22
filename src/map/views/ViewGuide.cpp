#include "map/views/ViewGuide.h"

#include "engine/scene/World.h"
#include "foundation/helpers/ExtraMethods.h"
#include "ui/lists/effects/KitParticleWidget.h"

namespace game {

void ViewGuide::Add(Vector3 offset, int depth, std::string_view assetPath, Container container) {
    _offset = offset;
    _depth = depth;
    if (!std::exchange(_added, true)) {
        _effect.Request(assetPath, [this, container = std::move(container)](SceneObject* effect) {
            if (effect) Show(*effect, container());
        });
    }
    if (SceneObject* effect = _effect.Get()) {
        effect->transform->SetLocalPosition(offset);
        effect->SetActive(true);
    }
}

void ViewGuide::Show(SceneObject& effect, const SceneObject* container) {
    if (container) {
        effect.transform->SetParent(container->transform, engine::Keep::LocalPose);
        ExtraMethods::Reset(*effect.transform);
    }
    effect.transform->SetLocalPosition(_offset);
    auto* widget = effect.Add<KitParticleWidget>();
    widget->depth = _depth;
    _widget = widget;
}

void ViewGuide::Remove() {
    _added = false;
    engine::World::DestroyNow(std::exchange(_widget, nullptr));
    _effect.End();
}

}  // namespace game
