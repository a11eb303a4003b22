#include "map/framework/scenery/MapWorldContent.h"

#include "config/ClientConfig.h"
#include "foundation/events/ApplicationFacade.h"
#include "map/framework/camera/CameraConfig.h"
#include "map/framework/core/MapScheduler.h"
#include "map/framework/quadtree/QuadtreeManager.h"
#include "map/framework/scenery/MapWorldTool.h"

namespace game {
namespace {

// The first and the last block along one axis.
std::pair<int, int> BlocksAlong(int start, int length, int mapLength) {
    const auto end = engine::Clamp<int64_t>(int64_t{start} + length, INT_MIN, mapLength - int64_t{1});
    return {std::max(0, start / MapWorldContent::BlockSize), static_cast<int>(end / MapWorldContent::BlockSize)};
}

}  // namespace

class MapWorldContent::BlockRequest : public MapAsynRequest {
public:
    void Process() override { work(*content); }
    void Notify() override { done(); }

    Ref<MapWorldContent> content;
    Ref<MapWorldBlock> block;
    std::function<void(MapWorldContent&)> work;
    std::function<void()> done;
};

// What is made first ends last.
MapWorldContent::MapWorldContent() {
    QuadtreeManager::instance();
    MapScheduler::instance();
}

void MapWorldContent::DestroyInstance() {
    if (HasInstance() && MapScheduler::HasInstance()) MapScheduler::instance().Stop();  // its requests use the tree
    Singleton::DestroyInstance();
}

void MapWorldContent::LoadAssetIdMap() {
    const Bytes file = LoadResourceBytes("Bytes/" + ClientConfig::mapAssetUsedResources);
    _assetNames = std::make_shared<SceneryAssetNames>(SceneryAssetNames::Decode(file));
}

std::vector<MultipleAsyncResLoadRequest::LoadResource> MapWorldContent::GetLoadResourceList() const {
    return {{"Bytes/map", ResourceType::TextAsset}};
}

void MapWorldContent::OnLoadResourcesComplete(const std::vector<Ref<Resource>>& resources) {
    for (const Ref<Resource>& resource : resources) {
        const auto* text = resource ? dynamic_cast<const engine::TextAsset*>(resource->Asset.Get()) : nullptr;
        if (text) _blockGrids = MapUtils::ReadMapBytes(text->bytes).value_or(std::vector<bool>());
    }
}

bool MapWorldContent::IsGridFree(int globalX, int globalY) const {
    const BlockGridPos cell = MapUtils::GlobalGridPosToBlockGridPos(globalX, globalY);
    return IsGridFreeByIndex(MapUtils::BlockGridPosToBlockIndex(cell.x, cell.y));
}

bool MapWorldContent::IsGridFreeByIndex(int indexInBlock) const {
    return indexInBlock < 0 || indexInBlock >= std::ssize(_blockGrids) || !_blockGrids[indexInBlock];
}

void MapWorldContent::BindNodeContainsFunc(std::function<bool(int, int)> nodeContains) {
    _nodeContains = nodeContains ? std::make_shared<decltype(nodeContains)>(std::move(nodeContains)) : nullptr;
}

bool MapWorldContent::NodeContains(int x, int y) const {
    const auto nodeContains = _nodeContains;
    return nodeContains && (*nodeContains)(x, y);
}

void MapWorldContent::CacheVO(int count) {
    if (count > MapPlaceConfig::mapBlockGridTotalCount) {
        throw std::invalid_argument(fmt::format("{} elements of scenery are more than the map has cells", count));
    }
    for (int i = 0; i < count; ++i) Recycle(*MakeRef<MapWorldElement>());
}

// ---- Blocks

void MapWorldContent::UpdateViewport(engine::RectInt viewport, float, int lod) {
    if (lod > CameraRunTime::MAP_VIEW_LEVEL_1) return;
    const auto [minX, maxX] = BlocksAlong(viewport.x, viewport.width, MapPlaceConfig::mapGlobalGridWidth);
    const auto [minY, maxY] = BlocksAlong(viewport.y, viewport.height, MapPlaceConfig::mapGlobalGridHeight);
    for (const auto& [key, inUse] : _blocks) {
        const bool isInView = inUse->x >= minX && inUse->x <= maxX && inUse->y >= minY && inUse->y <= maxY;
        if (isInView && !inUse->MayTryAgain()) continue;
        inUse->Destroy();
        _blocks.Remove(int{key});
    }
    for (int x = minX; x <= maxX; ++x) {
        for (int y = minY; y <= maxY; ++y) {
            if (_blocks.ContainsKey(GetBlockIdentity(x, y))) continue;
            const Ref<MapWorldBlock> block = GetBlock();
            _blocks.Add(GetBlockIdentity(x, y), block);
            block->Initialise(x, y);
        }
    }
}

void MapWorldContent::Clear() {
    for (const auto& [key, block] : std::exchange(_blocks, {})) block->Destroy();
}

bool MapWorldContent::IsLoading() const {
    return std::ranges::any_of(
        _blocks, [](const auto& entry) { return entry.second->state() < MapWorldBlock::BlockState::LoadDone; });
}

Ref<MapWorldBlock> MapWorldContent::GetBlock() {
    if (_blockCache.empty()) return MakeRef<MapWorldBlock>(*this);
    const Ref<MapWorldBlock> block = _blockCache.back();
    _blockCache.pop_back();
    return block;
}

void MapWorldContent::RecycleBlock(MapWorldBlock& block) {
    if (std::ranges::count(_blockCache, &block, &Ref<MapWorldBlock>::Get) == 0) _blockCache.emplace_back(&block);
}

void MapWorldContent::Request(MapWorldBlock& block) {
    OnWorker(
        block, [](MapWorldContent&) {},
        [this, &block] { FindBlock(block.identity) ? AnnounceBlock() : Remove(block); });
}

void MapWorldContent::Remove(MapWorldBlock& block) {
    OnWorker(block, std::bind_front(&MapWorldBlock::Recycle, &block), [this, &block] { RecycleBlock(block); });
}

void MapWorldContent::OnWorker(MapWorldBlock& block, std::function<void(MapWorldContent&)> work,
                               std::function<void()> done) {
    const auto request = MakeRef<BlockRequest>();
    request->content = this;
    request->block = &block;
    request->work = std::move(work);
    request->done = std::move(done);
    MapScheduler::instance().Request(*request);
}

void MapWorldContent::AnnounceBlock() {
    ApplicationFacade::instance().SendNotification("RefreshScreen");
}

// ---- Elements

std::pair<bool, Ref<MapWorldElement>> MapWorldContent::CreateOrRetrieve(int id) {
    const std::lock_guard lock(_mutex);
    Ref<MapWorldElement>& element = _elements[id];
    const bool created = !element;
    if (created) element = Get();
    element->identity = id;
    element->Reference();
    return {created, element};
}

void MapWorldContent::Destroy(int id) {
    const std::lock_guard lock(_mutex);
    const auto found = _elements.find(id);
    if (found == _elements.end() || --found->second->referenceCount != 0) return;
    Recycle(*found->second);
    _elements.erase(found);
}

int MapWorldContent::ElementCount() const {
    const std::lock_guard lock(_mutex);
    return static_cast<int>(_elements.size());
}

Ref<MapWorldElement> MapWorldContent::Get() {
    const std::lock_guard lock(_mutex);
    if (_caches.empty()) _caches.push_back(MakeRef<MapWorldElement>());
    const Ref<MapWorldElement> element = std::move(_caches.front());
    _caches.pop_front();
    element->Reinitialise();
    return element;
}

void MapWorldContent::Recycle(MapWorldElement& element) {
    const std::lock_guard lock(_mutex);
    element.Recycle();
    _caches.emplace_back(&element);
}

}  // namespace game
