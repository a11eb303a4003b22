#pragma once

#include "map/framework/core/MapContents.h"
#include "map/framework/scenery/MapWorldBlock.h"
#include "map/framework/scenery/MapWorldElement.h"
#include "resources/loaders/MultipleLoads.h"

#include <boost/unordered/unordered_flat_map.hpp>

#include <deque>

namespace game {

// Provides the scenery: keeps the blocks around the view loaded. It also knows which cells are blocked. Main thread
// only, unless said otherwise.
class MapWorldContent : public IMapContent, public Singleton<MapWorldContent> {
public:
    static constexpr int BlockSize = 40;  // cells a side
    static constexpr int BlockRow = 30;   // blocks along one block of the map

    static MapWorldContent& instance() { return Instance(); }
    static void DestroyInstance();

    // ---- Before the map opens

    void LoadAssetIdMap();  // throws when it is missing or damaged
    std::string GetPath(int assetId) const { return _assetNames->At(assetId); }

    // The blocked cells, for a MultipleAsyncResLoadRequest. Until they are there, all are free.
    std::vector<MultipleAsyncResLoadRequest::LoadResource> GetLoadResourceList() const;
    void OnLoadResourcesComplete(const std::vector<Ref<Resource>>& resources);
    bool IsGridFree(int globalX, int globalY) const;  // all blocks of the map are alike
    bool IsGridFreeByIndex(int indexInBlock) const;

    // Sprites make way for the map's nodes. Without a function there is none.
    void BindNodeContainsFunc(std::function<bool(int x, int y)> nodeContains);
    bool NodeContains(int x, int y) const;

    void CacheVO(int count);  // makes free elements

    // ---- Blocks

    // Beyond level 6 none comes and none goes.
    void UpdateViewport(engine::RectInt viewport, float distance, int lod) override;
    void Clear() override;
    bool IsLoading() const;

    // Blocks that lie BlockRow apart share a key, and with it a file.
    static int GetBlockIdentity(int blockX, int blockY) { return blockX % BlockRow * BlockRow + blockY % BlockRow; }
    static Vector2Int GetBlockCoordinate(int gridX, int gridY) { return {gridX / BlockSize, gridY / BlockSize}; }
    MapWorldBlock* FindBlock(int key) const { return _blocks[key].Get(); }  // among those in use

    Ref<MapWorldBlock> GetBlock();
    void RecycleBlock(MapWorldBlock& block);

    // Both wait for the worker. The first then announces a block whose key is in use, and removes any other.
    void Request(MapWorldBlock& block);
    void Remove(MapWorldBlock& block);

    // ---- Elements. Any thread.

    // Takes a reference, and tells whether the element is new. With the last one that Destroy gives back it is
    // recycled.
    std::pair<bool, Ref<MapWorldElement>> CreateOrRetrieve(int id);
    void Destroy(int id);
    int ElementCount() const;

    Ref<MapWorldElement> Get();
    void Recycle(MapWorldElement& element);

private:
    friend Singleton;
    friend MapWorldBlock;
    class BlockRequest;

    MapWorldContent();

    // The block and this live until `done` has run, on the main thread.
    void OnWorker(MapWorldBlock& block, std::function<void(MapWorldContent&)> work, std::function<void()> done);
    static void AnnounceBlock();

    ILDictionary<int, Ref<MapWorldBlock>> _blocks;
    std::vector<Ref<MapWorldBlock>> _blockCache;
    std::shared_ptr<const SceneryAssetNames> _assetNames = std::make_shared<SceneryAssetNames>();  // requests share it
    std::vector<bool> _blockGrids;
    std::shared_ptr<const std::function<bool(int, int)>> _nodeContains;  // shared with its running call

    mutable std::recursive_mutex _mutex;  // guards the next two; taken before a node's lock
    boost::unordered_flat_map<int, Ref<MapWorldElement>> _elements;
    std::deque<Ref<MapWorldElement>> _caches;

    BOOST_DESCRIBE_CLASS(MapWorldContent, (IMapContent),
                         (BlockSize, BlockRow, instance, LoadAssetIdMap, GetPath, GetLoadResourceList,
                          OnLoadResourcesComplete, IsGridFree, IsGridFreeByIndex, BindNodeContainsFunc, NodeContains,
                          CacheVO, IsLoading, GetBlockIdentity, GetBlockCoordinate, FindBlock, GetBlock, RecycleBlock,
                          Request, Remove, CreateOrRetrieve, Destroy, ElementCount, Get, Recycle),
                         (), ())
};

}  // namespace game
