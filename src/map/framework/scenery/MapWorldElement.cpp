/*
 * Turns decoded scenery into elements that the quadtree can place and the display can ask about. A
 * load fills a fresh content, makes one display record per entity, and queues the element for the
 * tree. GetDisplayData later hands those records out, each with the content as its context. The
 * loaded flag, content and records change only under the node lock, which is taken again in nested
 * calls and so has to be re-entrant.
 */
#include "map/framework/scenery/MapWorldElement.h"

#include "config/ClientConfig.h"
#include "engine/core/MainThread.h"
#include "map/framework/quadtree/QuadtreeManager.h"
#include "map/framework/scenery/MapWorldContent.h"

namespace game {

SceneryPlacement SceneryPlacement::Current() {
    const Vector2Int firstCell = MapUtils::GetGlobalGridPosByBlockIndex(ClientConfig::mapBlockIndex);
    return {MapUtils::Origin(), engine::ToVector3(firstCell.ToFloat())};
}

// The lock is held from BeginLoad to EndLoad, so another thread can't see the new box together
// with old records.
void MapWorldElement::Load(const World3DElemData& object, const SceneryPlacement& placement, std::string assetPath) {
    const auto lock = Lock();
    BeginLoad();
    Place(object.bounds, object.maxLodLevel, placement);
    _content->entityPosition = placement.InWorld(object.pos);
    _content->entityOrientation = object.rot;
    _content->entityScale = object.scale;
    _content->entityAsset = std::move(assetPath);
    _content->isBlock = true;
    AddRecord(object.id);
    EndLoad();
}

// The group's own position only serves to find its cell. Each sprite keeps its place in file
// coordinates, and the entity converts it when it shows the sprite.
void MapWorldElement::Load(const World2DElemData& group, const SceneryPlacement& placement) {
    const auto lock = Lock();
    BeginLoad();
    Place(group.bounds, group.maxLodLevel, placement);
    _content->entityPosition = placement.InWorld(group.pos);
    for (const World2DChild& child : group.children) {
        _content->children.Add(child.id, child);
        AddRecord(child.id);
    }
    EndLoad();
}

void MapWorldElement::BeginLoad() {
    const auto lock = Lock();
    _isLoaded = false;
    // Replaced rather than emptied, because entities may still hold the former content through
    // their records' context.
    _content = MakeRef<Content>();
    _records.clear();
}

void MapWorldElement::EndLoad() {
    const auto lock = Lock();
    _isLoaded = true;
    Queue();
}

bool MapWorldElement::IsVisible() const {
    const auto lock = Lock();
    if (!_isLoaded || !visible() || !_content) return false;
    if (_content->isBlock) return true;
    // The cell comes from the group's position, not from each sprite's, so all sprites of a group
    // hide and return together.
    const Vector2Int cell = MapUtils::WorldPosToGlobalGridPos(_content->entityPosition.x, _content->entityPosition.y);
    return !MapWorldContent::instance().NodeContains(cell.x, cell.y);
}

void MapWorldElement::GetDisplayData(VisibleQueue& queue) {
    const auto lock = Lock();  // a script may ask too, while the map's worker recycles it
    // The tree's worker asks about a use that is over, though the next may be loaded by now.
    if (!engine::MainThread::IsCurrent() || !IsVisible()) return;
    for (const Ref<MapDisplayData>& record : _records) queue.Add(*record);
}

bool MapWorldElement::isLoaded() const {
    const auto lock = Lock();
    return _isLoaded;
}

Ref<MapWorldElement::Content> MapWorldElement::content() const {
    const auto lock = Lock();
    return _content;
}

void MapWorldElement::OnRecycle() {
    const auto lock = Lock();
    _isLoaded = false;
    _content = nullptr;
    _records.clear();
    if (IsAttached()) Queue();
}

// The box's centre takes the conversion for the plane, while entities use InWorld. Width and
// height are passed on unconverted.
void MapWorldElement::Place(const engine::Bounds& box, uint8_t level, const SceneryPlacement& placement) {
    set_position(placement.InPlane(box.centre).XY());
    set_width(box.Size().x);
    set_height(box.Size().y);
    set_maximumLevel(level);
}

void MapWorldElement::AddRecord(int id) {
    MapDisplayData& record = *_records.emplace_back(MakeRef<MapDisplayData>());
    record.type = ByteOf(MapObjectDisplayType::MOUNTAIN);
    record.centerIndex = id;
    // The record keeps the content of this load, so BeginLoad must have made it before the first
    // record is added.
    record.set_context(_content);
}

// Here the bit doesn't mean that it is queued, and a pass for an earlier use may have cleared it.
void MapWorldElement::Queue() {
    set_needUpdate(true);
    QuadtreeManager::instance().RequestUpdate(*this);
}

}  // namespace game
