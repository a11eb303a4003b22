/*
 * Shows a node's level as a badge that fades in and out. Fill writes the number and works out
 * IsFriend, which OnViewShown then reads to choose how opaque the badge becomes.
 */
#include "map/entities/bars/LevelBadge.h"

#include "map/nodes/MapComponentType.h"
#include "map/nodes/MapNodeAssetPath.h"
#include "map/nodes/MapNodeVOContents.h"
#include "map/nodes/NodeKinds.h"
#include "ui/util/Parts.h"

namespace game {

MapLevelInfoSkin::MapLevelInfoSkin(SceneObject& viewObj) : BarSkin(viewObj) {
    Fade({bg, level, namebg, name});
}

void MapLevelInfoSkin::ShowLevel(int value) {
    ShowPart(namebg, false);
    if (bg) bg->transform->SetLocalPosition({});
    // The cast keeps the low 16 bits, so 65537 would show as 1 and -1 as 65535.
    SetPartText(level, std::to_string(static_cast<uint16_t>(value)));
}

MapLevelInfoDataFactory::MapLevelInfoDataFactory(float x, float y, float z)
    : BarFactory(MapNodeAssetPath::MAP_LEVEL_INFO, "mapLevelFollow", {x, y, z}) {}

MapLevelInfoComponent::MapLevelInfoComponent(Ref<IUIContextFactory> factory)
    : NodeBar(std::move(factory), MapComponentType::MAP_LEVEL_INFO) {}

Transform* MapLevelInfoComponent::GetViewParent() {
    return _context && _context->inCity ? MapBar::GetViewParent() : MapNodeUIBarContainer::armyInfoContainer.Get();
}

void MapLevelInfoComponent::Fill(MapNodeVO& node, MapLevelInfoSkin& skin) {
    skin.ShowLevel(node.level);
    const auto* field = dynamic_cast<const MapNodeOccupyResVO*>(&node);
    // A field without an owner doesn't count as a friend's, whatever its relation says.
    IsFriend = node.type() == MapNodeVOContents::OccupiableFieldKind && field && field->hasOwner() &&
               field->relation == MapNodeRelation::FRIEND;
    SetScale(CameraLevel());
}

void MapLevelInfoComponent::OnViewShown() {
    // canShow ends at level 5, so while it holds, a friend's field gets 1 at level 4 and 0.5 at
    // level 5.
    if (skin()) skin()->Appear(IsFriend && CameraLevel() >= 5 ? 0.5f : 1);
}

void MapLevelInfoComponent::OnDisappear() {
    NodeBar::OnDisappear();
    if (skin()) skin()->Disappear();
}

}  // namespace game
