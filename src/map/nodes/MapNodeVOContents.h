#pragma once

#include "collections/Singleton.h"
#include "map/nodes/MapNodeVOContent.h"

#include <deque>

namespace game {

// All nodes of the world map, by the index of their cell. The stores of their kinds own them; windows only list those
// that the server has reported around one viewport. For a new viewport scripts call ExchangeNodes, CreateOrRetrive for
// each node reported, RecycleLastNodes, and then RecycleExchangeNodes. Main thread only.
class MapNodeVOContents : public Object, public Singleton<MapNodeVOContents> {
public:
    // One window. A corner at (0, 0) counts as unset.
    class NodeDictionary : public Object {
    public:
        static constexpr int HALF_MANAGEMENT_WIDTH = 22, HALF_MANAGEMENT_HEIGHT = 36;

        void Initialise() { _minimum = _maximum = {}; }
        void Initialise(Vector2Int center);
        void Merge(Vector2Int point);
        Vector2Int minimum() const { return _minimum; }
        Vector2Int maximum() const { return _maximum; }  // inclusive

        // False when either has no nodes, else true when either has an unset corner.
        bool IsIntersection(const NodeDictionary& other) const;

        // Gives the node that the window has there, whatever its kind; else that of the kind's store, and then true.
        // Null for a kind without a store.
        bool CreateOrRetrive(int type, int index, Ref<MapNodeVO>& node);

        // Nothing happens where the index is taken. The first also gives the node to its store, and needs one.
        bool Add(int type, int index, MapNodeVO& node);
        void Add(int index, MapNodeVO& node);

        MapNodeVO* GetNode(int index) const { return _nodes[index].Get(); }
        bool Contains(int index) const { return _nodes.ContainsKey(index); }
        int Count() const { return _nodes.Count(); }
        const NodesByIndex& Nodes() const { return _nodes; }

        Ref<MapNodeVO> Remove(int index);  // the node lives on
        bool Destroy(int index);
        void Clear();  // destroys all

        // Empties it: the nodes that the current window doesn't have are destroyed, or move there if they are
        // `handDestroy`. Always true.
        bool Recycle();

    private:
        NodesByIndex _nodes;
        Vector2Int _minimum, _maximum;

        BOOST_DESCRIBE_CLASS(NodeDictionary, (),
                             (HALF_MANAGEMENT_WIDTH, HALF_MANAGEMENT_HEIGHT, (void())Initialise,
                              (void(Vector2Int))Initialise, Merge, minimum, maximum, IsIntersection, CreateOrRetrive,
                              (bool(int, int, MapNodeVO&))Add, (void(int, MapNodeVO&))Add, GetNode, Contains, Count,
                              Nodes, Remove, Destroy, Clear, Recycle),
                             (), ())
    };

    // The kinds are the scripts' numbers; these are the two that native code knows.
    static constexpr int NpcCampKind = 2, OccupiableFieldKind = 15;

    static MapNodeVOContents& instance() { return Instance(); }

    // ---- Stores

    void AddContent(int type, MapNodeVOContent& content);  // throws for a kind that has one
    MapNodeVOContent* GetContent(int type) const { return _contents[type].Get(); }
    void MapNodeVOContentCacheVO(int type, int count);
    const NodesByIndex& GetNodes(int type) const;  // the live ones; none for a kind without a store

    // ---- The current window

    NodeDictionary& MapNodes() const { return *_nodes; }
    const NodesByIndex& Nodes() const { return _nodes->Nodes(); }

    bool CreateOrRetrive(int type, int index, Ref<MapNodeVO>& node);
    Ref<MapNodeVO> CreateOrRetrive(int type, int index);
    bool Add(int type, int index, MapNodeVO& node) { return _nodes->Add(type, index, node); }
    void Add(int index, MapNodeVO& node) { _nodes->Add(index, node); }
    bool HasContains(int index) const { return _nodes->Contains(index); }
    Ref<MapNodeVO> Remove(int index) { return _nodes->Remove(index); }
    bool Destroy(int index) { return _nodes->Destroy(index); }

    // These also look into the previous one.
    MapNodeVO* GetNode(int index) const;
    bool Contains(int index) const { return GetNode(index) != nullptr; }

    // ---- Moving on

    void ExchangeNodes();                // the current window becomes the previous one
    void Initialise(Vector2Int center);  // a new current one; the old one is queued if it has nodes
    Ref<NodeDictionary> GetNodeDictionary();
    Ref<MapNodeVO> RemoveExchangeNode(int index);  // from the previous one; the node lives on
    void RecycleLastNodes();                       // queues the previous one
    void RecycleExchangeNodes();                   // recycles the oldest in the queue

    void Clear();  // destroys the nodes of all windows

    // ---- The cells that larger nodes cover

    void AddAreaNode(int index, MapNodeVO& node) { _areaNodes.Set(index, &node); }
    MapNodeVO* GetAreaNode(int index) const { return _areaNodes[index].Get(); }
    void RemoveAreaNode(int index) { _areaNodes.Remove(index); }
    void ReleaseArea(const MapNodeVO& node, std::vector<int>& cells);  // those that are still its own; empties the list

    // ---- Camps that go two seconds later

    void DelayDestroy(int index) { _delayed.push_back(index); }
    void UpdateDelayDestroyList();  // once a frame
    std::span<const int> delayDestoryList() const { return _delayed; }

private:
    friend Singleton;
    friend MapNodeVOContent;

    MapNodeVOContents() = default;

    void Forget(int index, const MapNodeVO& dead);
    Ref<NodeDictionary> TakeRubbish();

    ILDictionary<int, Ref<MapNodeVOContent>> _contents;
    std::vector<Ref<NodeDictionary>> _caches;
    std::deque<Ref<NodeDictionary>> _rubbish;
    Ref<NodeDictionary> _lastNodes;
    Ref<NodeDictionary> _nodes = MakeRef<NodeDictionary>();
    NodesByIndex _areaNodes;
    std::vector<int> _delayed;

    BOOST_DESCRIBE_CLASS(MapNodeVOContents, (),
                         (instance, AddContent, GetContent, MapNodeVOContentCacheVO, GetNodes, MapNodes, Nodes,
                          (bool(int, int, Ref<MapNodeVO>&))CreateOrRetrive, (Ref<MapNodeVO>(int, int))CreateOrRetrive,
                          (bool(int, int, MapNodeVO&))Add, (void(int, MapNodeVO&))Add, HasContains, Remove, Destroy,
                          GetNode, Contains, ExchangeNodes, Initialise, GetNodeDictionary, RemoveExchangeNode,
                          RecycleLastNodes, RecycleExchangeNodes, Clear, AddAreaNode, GetAreaNode, RemoveAreaNode,
                          DelayDestroy, UpdateDelayDestroyList, delayDestoryList),
                         (), ())
};

// The node of that index, if it is of that class.
template <class Node>
Node* FindNode(int index) {
    return dynamic_cast<Node*>(MapNodeVOContents::instance().GetNode(index));
}

}  // namespace game
