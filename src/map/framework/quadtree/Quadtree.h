#pragma once

#include "foundation/geometry/QuadtreeBounds.h"
#include "map/framework/quadtree/QuadtreeNode.h"

#include <array>

namespace game::ZIV::Framework::Map {

// One cell of the map's loose quadtree: a square, the nodes that are too large for its children, and what the content
// of it all really covers. A node's centre and size choose its cell, so it may stick out by half its size.
//
// Only under the manager's structure lock, which is why scripts never see one.
class Quadtree {
public:
    // A node as the worker saw it last. Queries read this, so they need neither the node's lock nor its memory.
    struct Entry {
        explicit Entry(QuadtreeNode& seen);

        Ref<QuadtreeNode> node;
        QuadtreeBounds bounds;
        Vector2 position, size;
        uint8_t maximumLevel;
    };

    explicit Quadtree(QuadtreeManager& manager) : _manager(manager) {}

    void Initialise(Quadtree* parent, Vector2 minimum, uint8_t depth);
    void Recycle();  // detaches all nodes, without a report, and hands this and all below to the manager

    float length() const;
    bool IsInclude(Vector2 point) const { return _region.IsInclude(point, point); }

    // Goes down while the cell is twice the node's size.
    void AddNode(Entry entry);

    // A changed node stays while it lies within what this cell's content covered. Else it is detached: false.
    bool UpdateNode(const Entry& entry);
    void RemoveNode(QuadtreeNode& node);  // and reports it

    // Brings the summaries up to date and prunes empty cells. Above a stale cell all are stale.
    void Update();
    bool needUpdate() const { return _needUpdate; }

    // Appends the nodes shown at the level that meet the area: children first, by low x, then by low y. A node without
    // size comes only with a cell whose whole content lies within. False, and nothing, while the summaries are stale.
    bool TryQuery(const QuadtreeBounds& area, std::vector<QuadtreeNode*>& nodes, int level) const;

private:
    using Relation = QuadtreeBounds::IntersectsResult;

    bool IsTwiceSize(Vector2 size) const { return length() >= size.x + size.x && length() >= size.y + size.y; }
    Quadtree& ChildAt(Vector2 position);
    std::vector<Entry>::iterator Find(const QuadtreeNode& node);
    void DetachNode(QuadtreeNode& node);
    void NeedUpdate();
    std::span<const Quadtree* const> Branches() const { return {_branches.data(), _branchCount}; }
    void Query(const QuadtreeBounds& area, std::vector<QuadtreeNode*>& nodes, int level) const;
    void Query(std::vector<QuadtreeNode*>& nodes, int level) const;

    // The children again, for queries: without gaps, and each replaced by the first cell below it that branches or has
    // nodes. Most cells of a thinly filled map do neither.
    std::array<const Quadtree*, 4> _branches{};
    uint8_t _branchCount = 0;

    // These three: of this cell and all below.
    QuadtreeBounds _bounds;
    uint8_t _maximumLevel = 0;
    bool _hasNodes = false;

    bool _needUpdate = false;
    uint8_t _depth = 0;
    std::vector<Entry> _nodes;
    std::array<Quadtree*, 4> _children{};
    Quadtree* _parent = nullptr;
    QuadtreeBounds _region;
    QuadtreeManager& _manager;
};

}  // namespace game::ZIV::Framework::Map
