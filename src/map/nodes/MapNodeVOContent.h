#pragma once

#include "collections/ILDictionary.h"
#include "map/framework/core/MapContents.h"
#include "map/nodes/MapNodeVO.h"

namespace game {

using NodesByIndex = ILDictionary<int, Ref<MapNodeVO>>;

// The store of one kind of node: it owns the live ones by their cell's index, and keeps the free ones for later.
class MapNodeVOContent : public IMapContent {
public:
    // The node of the index, which is taken with Get if there is none.
    Ref<MapNodeVO> Create(int index);
    void Add(int index, MapNodeVO& node);  // unless the index is taken
    void Destroy(int index);               // recycles it; the registry forgets it too

    const NodesByIndex& Nodes() const { return _nodes; }

    // A free or new node, shown; and the way back.
    virtual Ref<MapNodeVO> Get();
    virtual void Recycle(MapNodeVO& element);
    void CacheVO(int count);

    // Scripts feed it, whatever the view does.
    void UpdateViewport(engine::RectInt, float, int) override {}
    void Clear() override {}

protected:
    virtual Ref<MapNodeVO> Create() = 0;

private:
    std::vector<Ref<MapNodeVO>> _caches;
    NodesByIndex _nodes;

    BOOST_DESCRIBE_CLASS(MapNodeVOContent, (IMapContent),
                         ((Ref<MapNodeVO>(int))Create, Add, Destroy, Nodes, Get, Recycle, CacheVO), (), ())
};

template <class Node>
class NodeStoreOf : public MapNodeVOContent {
public:
    using MapNodeVOContent::Create;

private:
    Ref<MapNodeVO> Create() override { return MakeRef<Node>(); }
};

}  // namespace game
