#include "map/marches/MapLineEntity.h"

#include "map/framework/camera/CameraConfig.h"

namespace game {

LineComponent::LineComponent(INameGetter& getter)
    : _getter(&getter), _renderer(TakeObject("LineComponent")->GetOrAdd<engine::LineRenderer>()) {
    _renderer->textureMode = engine::LineTextureMode::Tile;
}

void LineComponent::OnAdd(LodEntity& level) {
    DisplayComponent::OnAdd(level);
    PutUnderLevel(*_renderer->sceneObject);
}

void LineComponent::OnReinitialize(LodEntity&) {
    _width = _getter->GetWidth();
    engine::Material* material = _getter->GetMaterial(display());
    if (material) material->renderQueue = 3006;
    _renderer->SetSharedMaterial(material);
    _renderer->SetEnabled(material != nullptr);
    SetPosition(_getter->GetStartPosition(display()), _getter->GetEndPosition(display()));
}

void LineComponent::OnUpdateCameraDistance(LodEntity&, float distance, int) {
    SetWidth(engine::Lerp(_width * 0.5f, _width * 5, CameraRunTime::ShareOfWorldZoom(distance)));
}

void LineComponent::SetPosition(Vector3 start, Vector3 end) const {
    _renderer->SetPosition(0, start);
    _renderer->SetPosition(1, end);
}

void LineComponent::Show(bool shown) const {
    if (_renderer) _renderer->sceneObject->SetActive(shown);
}

engine::Material* ArmyLineGetter::GetMaterial(const MapDisplayData* display) const {
    const auto* line = NodeOf<MapLineVO>(display);
    return line ? MapLineVOContent::instance().GetMaterial(line->lineStyle) : nullptr;
}

Vector3 ArmyLineGetter::GetStartPosition(const MapDisplayData* display) const {
    const auto* line = NodeOf<MapLineVO>(display);
    return line ? line->start : Vector3();
}

Vector3 ArmyLineGetter::GetEndPosition(const MapDisplayData* display) const {
    const auto* line = NodeOf<MapLineVO>(display);
    return line ? line->end : Vector3();
}

MapLineEntity::MapLineEntity()
    : _component(LineComponent::Make(*MakeRef<ArmyLineGetter>())),
      _materials(MapLineVOContent::instance().onMaterialsLoaded.Add([this] { TakeMaterial(); })) {
    set_name("MapLineEntity");
    const Ref level = LodEntity::Make(CameraRunTime::OUT_CITY_LOD_0, CameraRunTime::MAP_VIEW_LEVEL_3);
    level->AddComponent(*_component);
    AddLod(*level);
}

void MapLineEntity::OnReinitialize(MapDisplayData& record) {
    MapLodEntity::OnReinitialize(record);
    _vo = NodeOf<MapLineVO>(&record);
    if (!_vo) return;
    _vo->onPositionChange = [component = Weak(_component), line = _vo] {
        if (component && line) component->SetPosition(line->start, line->end);
    };
    _vo->onStyleChange = [self = Weak(this)] {
        if (self) self->TakeMaterial();
    };
}

void MapLineEntity::TakeMaterial() {
    _component->set_initialized(false);
    RefreshComponent(MapEntityComponentType::LINE, {});
}

void MapLineEntity::OnRecycle() {
    if (MapLineVO* line = std::exchange(_vo, {})) line->onPositionChange = line->onStyleChange = nullptr;
    MapLodEntity::OnRecycle();
}

}  // namespace game
