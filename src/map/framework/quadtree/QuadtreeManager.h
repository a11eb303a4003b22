#pragma once

#include "collections/Singleton.h"
#include "foundation/threading/TicketedWorker.h"
#include "map/framework/quadtree/Quadtree.h"

#include <deque>

namespace game::ZIV::Framework::Map {

// Owns the map's quadtree, and the one thread that changes it. The frame never waits for that thread: a query fails
// instead, and is tried again. docs/map.md has the locks and their order.
//
// Main thread only, unless said otherwise; from another, or from within a visit, the call throws.
class QuadtreeManager : public Object, public Singleton<QuadtreeManager> {
public:
    static constexpr int MaxDepth = 15;
    static constexpr float RootLength = 1200;

    static QuadtreeManager& instance() { return Instance(); }
    static void DestroyInstance();

    // The side of a cell. Any thread.
    static float Length(uint8_t depth);

    // What each call that changes the tree begins with: throws on another thread, and from within a visit.
    void CheckCaller() const;

    // A node goes to the first root that holds its centre; without one it stays out until it changes again.
    void CreateRoot(Vector2 minimum);

    // Any thread. The next pass sees to the node, if its NeedUpdate bit is set then.
    void RequestUpdate(QuadtreeNode& node);
    void RequestUpdate();  // asks for a pass

    // Once a frame: asks for a pass when one is needed and none is under way. True when one has finished.
    bool Update();

    // Whether the tree shows every change so far.
    bool IsSettled() const;

    // The nodes that are shown at the level and meet the rectangle, edges included; false while the tree is busy or
    // stale. Query appends them. Visit lends them, which spares their counts, and the worker may go on meanwhile.
    bool Query(engine::Rect rect, std::vector<Ref<QuadtreeNode>>& nodes, int level);
    bool Visit(engine::Rect rect, int level, const std::function<void(std::span<QuadtreeNode* const>)>& visitor);

    // Drops roots, nodes and what is queued; reports no removals.
    void Clear();

    // For good. The second, from any thread, lets the worker finish one more pass.
    void Stop();
    void StopBackgroundProcess() { _worker.StopWhenFinished(); }

    Event<> OnQuadtreeRefreshEvent;           // whoever raises it has the viewport queried again
    Event<QuadtreeNode&> OnNodeRemovedEvent;  // on the worker, under the structure lock

private:
    friend Singleton;
    friend class Quadtree;
    friend class QuadtreeNode;
    class AsynRequest;
    using Nodes = std::vector<Ref<QuadtreeNode>>;

    QuadtreeManager() = default;

    bool NeedsPass();

    // On the worker.
    void AsynUpdate(Nodes& processed);
    void UpdateNode(QuadtreeNode& node);
    void RemoveNode(QuadtreeNode& node);

    // With the structure lock.
    Quadtree& GetFree();
    void Recycle(Quadtree& cell) { _caches.push_back(&cell); }

    std::mutex _structureMutex;  // guards the next four, and every cell
    std::deque<Quadtree> _cells;
    std::vector<Quadtree*> _caches;  // the free ones
    std::vector<Quadtree*> _roots;
    Nodes _dropped;  // by Clear, until it has let go of the lock

    mutable std::mutex _pendingMutex;  // guards _updates
    Nodes _updates;

    bool _updating = false;                   // a pass was asked for, and its end not seen
    Ref<Threading::TicketedWork> _sparePass;  // with its list's memory: where something moves, passes never cease
    bool _visiting = false;
    std::vector<QuadtreeNode*> _found;

    Threading::TicketedWorker _worker;  // last, since it uses the others

    // clang-format off
    BOOST_DESCRIBE_CLASS(QuadtreeManager, (),
                         (MaxDepth, RootLength, instance, Length, CreateRoot, (void (QuadtreeNode&)) RequestUpdate,
                          (void ()) RequestUpdate, Update, IsSettled, Query, Clear, Stop, StopBackgroundProcess,
                          OnQuadtreeRefreshEvent, OnNodeRemovedEvent),
                         (), ())
    // clang-format on
};

}  // namespace game::ZIV::Framework::Map
