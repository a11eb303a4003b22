/*
 * Tracks which nodes are listed around the viewport and destroys those that drop out. Windows move
 * from current to previous to a queue, and from there, once emptied, to a cache for reuse. A node
 * still reported passes into the new window as the same object, because its store finds it by
 * index. Destruction runs through the store, which calls back into Forget so that the current and
 * previous windows drop the node too.
 */
#include "map/nodes/MapNodeVOContents.h"

#include "engine/time/Clock.h"
#include "map/nodes/NodeKinds.h"

namespace game {
namespace {

using NodeDictionary = MapNodeVOContents::NodeDictionary;

constexpr float CampRemovalSeconds = 2;

// Null when the node has been destroyed meanwhile: it is then free, or serves another cell.
MapNodeVOContent* StoreThatHolds(int index, const MapNodeVO& node) {
    MapNodeVOContent* store = MapNodeVOContents::instance().GetContent(node.type());
    return store && store->Nodes()[index] == &node ? store : nullptr;
}

}  // namespace

// A centre of (100, 100) gives (78, 64) to (122, 136), both inclusive.
void NodeDictionary::Initialise(Vector2Int center) {
    const auto beside = [](int centre, int64_t by) {
        // Added in 64 bits and then clamped, so a centre near the limits of int can't overflow.
        return static_cast<int>(std::clamp<int64_t>(centre + by, INT32_MIN, INT32_MAX));
    };
    _minimum = {beside(center.x, -HALF_MANAGEMENT_WIDTH), beside(center.y, -HALF_MANAGEMENT_HEIGHT)};
    _maximum = {beside(center.x, HALF_MANAGEMENT_WIDTH), beside(center.y, HALF_MANAGEMENT_HEIGHT)};
}

void NodeDictionary::Merge(Vector2Int point) {
    // The first point sets both corners; otherwise the box would stretch to (0, 0). Merging (50,
    // 60) and then (40, 70) gives (40, 60) to (50, 70).
    if (_minimum == Vector2Int{} && _maximum == Vector2Int{}) _minimum = _maximum = point;
    _minimum = {std::min(_minimum.x, point.x), std::min(_minimum.y, point.y)};
    _maximum = {std::max(_maximum.x, point.x), std::max(_maximum.y, point.y)};
}

bool NodeDictionary::IsIntersection(const NodeDictionary& other) const {
    if (Count() == 0 || other.Count() == 0) return false;
    for (const Vector2Int corner : {_maximum, _minimum, other._maximum, other._minimum}) {
        if (corner == Vector2Int{}) return true;
    }
    // The corners are inclusive, so windows that share just an edge intersect.
    return _maximum.x >= other._minimum.x && _maximum.y >= other._minimum.y && _minimum.x <= other._maximum.x &&
           _minimum.y <= other._maximum.y;
}

bool NodeDictionary::CreateOrRetrive(int type, int index, Ref<MapNodeVO>& node) {
    MapNodeVOContent* store = instance().GetContent(type);
    const bool entered = store && !Contains(index);
    // The store may still hold a live node from an earlier window. It then returns that one, and
    // true means new to this window, not newly made.
    if (entered) _nodes.Set(index, store->Create(index));
    node = _nodes[index];
    return entered;
}

bool NodeDictionary::Add(int type, int index, MapNodeVO& node) {
    MapNodeVOContent* store = instance().GetContent(type);
    // Both checks come before either change, so a refusal leaves store and window as they were.
    if (!store || Contains(index)) return false;
    store->Add(index, node);
    _nodes.Set(index, &node);
    return true;
}

void NodeDictionary::Add(int index, MapNodeVO& node) {
    if (!Contains(index)) _nodes.Set(index, &node);
}

Ref<MapNodeVO> NodeDictionary::Remove(int index) {
    Ref<MapNodeVO> node = _nodes[index];
    _nodes.Remove(index);
    return node;
}

bool NodeDictionary::Destroy(int index) {
    // Taken out first; the local reference keeps it alive while the store recycles it. A node
    // whose kind has no store still leaves the window, though the result is false.
    const Ref<MapNodeVO> node = Remove(index);
    MapNodeVOContent* store = node ? instance().GetContent(node->type()) : nullptr;
    if (store) store->Destroy(index);
    return store != nullptr;
}

void NodeDictionary::Clear() {
    // The list is moved out first, because destroying a node calls Forget, which may remove
    // entries from this very window during the loop.
    for (const auto& [index, node] : std::exchange(_nodes, {})) {
        if (MapNodeVOContent* store = StoreThatHolds(index, *node)) store->Destroy(index);
    }
}

bool NodeDictionary::Recycle() {
    for (const auto& [index, node] : std::exchange(_nodes, {})) {
        NodeDictionary& current = instance().MapNodes();
        MapNodeVOContent* store = StoreThatHolds(index, *node);
        // Skips nodes that were destroyed or reused since, and those that the current window lists
        // as the same object.
        if (!store || node == current.GetNode(index)) continue;
        // Where a node of another kind has taken the cell, nothing would ever find this one again.
        if (node->handDestroy() && !current.Contains(index)) {
            // Only the listing moves: the store has owned the node all along.
            current.Add(index, *node);
        } else {
            store->Destroy(index);
        }
    }
    return true;
}

void MapNodeVOContents::AddContent(int type, MapNodeVOContent& content) {
    // Replacing a store would cut its live nodes off from lookup by kind, hence the throw.
    if (GetContent(type)) throw std::invalid_argument(fmt::format("MapEntityPool with type {} is existed.", type));
    _contents.Set(type, &content);
}

void MapNodeVOContents::MapNodeVOContentCacheVO(int type, int count) {
    if (MapNodeVOContent* store = GetContent(type)) store->CacheVO(count);
}

const NodesByIndex& MapNodeVOContents::GetNodes(int type) const {
    // Static, so that the returned reference stays valid.
    static const NodesByIndex none;
    const MapNodeVOContent* store = GetContent(type);
    return store ? store->Nodes() : none;
}

bool MapNodeVOContents::CreateOrRetrive(int type, int index, Ref<MapNodeVO>& node) {
    return _nodes->CreateOrRetrive(type, index, node);
}

Ref<MapNodeVO> MapNodeVOContents::CreateOrRetrive(int type, int index) {
    Ref<MapNodeVO> node;
    CreateOrRetrive(type, index, node);
    return node;
}

MapNodeVO* MapNodeVOContents::GetNode(int index) const {
    MapNodeVO* node = _nodes->GetNode(index);
    return node || !_lastNodes ? node : _lastNodes->GetNode(index);
}

void MapNodeVOContents::ExchangeNodes() {
    // Queues the older window before its place is overwritten; otherwise its nodes would never be
    // recycled.
    RecycleLastNodes();
    _lastNodes = std::exchange(_nodes, GetNodeDictionary());
}

void MapNodeVOContents::Initialise(Vector2Int center) {
    // Skips the previous slot, so GetNode no longer finds these nodes unless they are reported
    // again. An empty window is simply given its new bounds.
    if (_nodes->Count() > 0) _rubbish.push_back(std::exchange(_nodes, GetNodeDictionary()));
    _nodes->Initialise(center);
}

Ref<NodeDictionary> MapNodeVOContents::GetNodeDictionary() {
    if (_caches.empty()) return MakeRef<NodeDictionary>();
    Ref<NodeDictionary> window = std::move(_caches.back());
    _caches.pop_back();
    // Cached windows were emptied before they came here, so just the corners need resetting.
    window->Initialise();
    return window;
}

Ref<MapNodeVO> MapNodeVOContents::RemoveExchangeNode(int index) {
    return _lastNodes ? _lastNodes->Remove(index) : nullptr;
}

void MapNodeVOContents::RecycleLastNodes() {
    if (_lastNodes) _rubbish.push_back(std::exchange(_lastNodes, nullptr));
}

Ref<NodeDictionary> MapNodeVOContents::TakeRubbish() {
    if (_rubbish.empty()) return nullptr;
    Ref<NodeDictionary> oldest = std::move(_rubbish.front());
    _rubbish.pop_front();
    return oldest;
}

// Handles one window per call, so the work can be spread over time; does nothing when the queue is
// empty.
void MapNodeVOContents::RecycleExchangeNodes() {
    const Ref<NodeDictionary> window = TakeRubbish();
    if (!window) return;
    window->Recycle();
    _caches.push_back(window);
}

void MapNodeVOContents::Clear() {
    _nodes->Clear();
    _areaNodes.Clear();
    // The previous window joins the queue, so that the loop below covers it as well.
    RecycleLastNodes();
    while (const Ref<NodeDictionary> window = TakeRubbish()) {
        window->Clear();
        _caches.push_back(window);
    }
}

void MapNodeVOContents::ReleaseArea(const MapNodeVO& node, std::vector<int>& cells) {
    for (const int cell : cells) {
        // Another node may have claimed the cell since, and its entry must stay.
        if (GetAreaNode(cell) == &node) RemoveAreaNode(cell);
    }
    cells.clear();
}

void MapNodeVOContents::UpdateDelayDestroyList() {
    // Collected first and destroyed afterwards, since Destroy can erase from the list being
    // walked.
    std::vector<int> due;
    for (const int index : _delayed) {
        auto* camp = FindNode<MapNodeNpcVO>(index);
        if (!camp || camp->type() != NpcCampKind) continue;
        camp->delayDestroyTime += engine::Clock::Delta();
        // With frames of 0.5 seconds and a time starting at 0, a camp is due on the fourth.
        if (camp->delayDestroyTime >= CampRemovalSeconds) due.push_back(index);
    }
    for (const int index : due) {
        std::erase(_delayed, index);
        Destroy(index);
    }
}

// The windows in the queue may keep it, since only Recycle and Clear read those.
void MapNodeVOContents::Forget(int index, const MapNodeVO& dead) {
    for (NodeDictionary* window : {_nodes.Get(), _lastNodes.Get()}) {
        // Compares the object, not just the index, as the window may list a different node on that
        // cell.
        if (window && window->GetNode(index) == &dead) window->Remove(index);
    }
    if (!HasContains(index)) std::erase(_delayed, index);
}

}  // namespace game
