#include "city/components/BuildingSigns.h"

#include "city/grid/CitySpriteSetter.h"
#include "city/grid/CityUtils.h"
#include "city/model/MapLandVO.h"

namespace game {

void MapFlagCompView::Replace(SceneObject& viewObj) {
    EntityComponentView::Replace(viewObj);
    flagRender = Part<UIAtlasWithMeshRenderer>("flagRender");
}

Transform* MapFlagCompView::GetViewRoot() {
    return _lodEntity && _lodEntity->sceneObject ? _lodEntity->sceneObject->transform.Get() : nullptr;
}

void MapFlagCompView::Refresh() {
    const auto* land = dynamic_cast<const MapLandVO*>(_data.Get());
    if (!flagRender || !land || !sceneObject()) return;
    if (const CitySpriteSetter* pack = CitySpriteSetter::instance.Get()) {
        const auto* look = pack->GetSprite(land->spriteName, CityUtils::GetBuildingFallBackModel(land->gridSize()));
        if (look) _localPos = look->flagPosition;
    }
    flagRender->set_spName(land->flagPath);
    Transform& flag = *sceneObject()->transform;
    flag.SetLocalPosition(_localPos);
    flag.SetAngles({45, 180, 180});
    flag.SetLocalScale(localScale);
}

void BuildingUpgradeMarker::SetLevel(int level) const {
    if (text) text->SetText(std::to_string(level));
}

}  // namespace game
