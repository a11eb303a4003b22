#include "city/heroes/looks/WaypointEntity.h"

#include "city/heroes/HeroHelper.h"
#include "city/heroes/looks/MainNpcConst.h"

namespace game {

void WaypointComponent::OnReinitialize(LodEntity&) {
    const std::string name = display() ? _getter->Get(*display()) : std::string();
    if (name.empty()) return;
    _lease.Request(name, [this](SceneObject* line) {
        if (!line) return;
        Place(*line);
        _skin = MakeRef<NpcPathDotSkin>(*line);
        SetPosition(_position);
        SetRotation(_angle);
        SetLength(_length);
    });
}

void WaypointComponent::OnRecycle(LodEntity& level) {
    if (const Ref skin = std::exchange(_skin, nullptr)) skin->Dispose();
    InstanceComponent::OnRecycle(level);
}

void WaypointComponent::SetPosition(Vector3 pos) {
    _position = pos;
    if (instance()) instance()->transform->SetLocalPosition(pos);
}

void WaypointComponent::SetRotation(float angle) {
    _angle = angle;
    if (_skin && _skin->Line) _skin->Line->SetLocalAngles({0, 0, angle});
}

void WaypointComponent::SetLength(float length) {
    constexpr Vector2 sizeOfATile{0.5602989f, 4.5f};
    _length = length;
    if (_skin && _skin->lineDot) _skin->lineDot->SetSize({sizeOfATile.x, length / AFFECT_DISTANCE * sizeOfATile.y});
}

WaypointEntity::WaypointEntity()
    : _component(WaypointComponent::Make(*WPNameGetter::Make(std::string(MainNpcConst::NpcPathDotPath)))) {
    set_name("WaypointEntity");
    const Ref level = LodEntity::Make(0, 1);
    level->AddComponent(*_component);
    AddLod(*level);
}

void WaypointEntity::OnReinitialize(MapDisplayData& record) {
    MapLodEntity::OnReinitialize(record);
    transform->SetPosition(HeroHelper::OwnCityPivot());
    transform->SetLocalRotation(HeroHelper::CityTurn());
    content = NodeOf<WaypointElement>(&record);
    if (!content) return;

    _lengths = content->onLencthChange.Add([this](float value) { LengthChanged(value); });
    const Vector3 back = content->startNode.position() - content->endNode.position();
    _component->SetPosition(content->endNode.position());
    _component->SetRotation(Angle(Vector3::Right(), back) * (back.y < 0 ? -1 : 1));
    _component->SetLength(content->length);
}

void WaypointEntity::OnRecycle() {
    _lengths.End();
    content = nullptr;
    MapLodEntity::OnRecycle();
}

}  // namespace game
