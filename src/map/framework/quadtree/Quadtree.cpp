/*
 * Sorts nodes into square cells by size and centre, and finds those that meet an area. AddNode
 * goes down from a cell, making children as needed. Each change marks its cell and those above as
 * stale; Update then rebuilds their summaries from the bottom up, and queries use these to skip or
 * accept whole branches. So an Update must come between a change and the next query.
 */
#include "map/framework/quadtree/Quadtree.h"

#include "engine/core/Log.h"
#include "map/framework/quadtree/QuadtreeManager.h"

namespace game::ZIV::Framework::Map {

Quadtree::Entry::Entry(QuadtreeNode& seen) : node(&seen) {
    // Held for the whole copy, so that position, size and level belong to the same moment.
    const auto lock = seen.Lock();
    position = seen.position();
    size = seen.size();
    bounds = {position - size / 2, position + size / 2};
    maximumLevel = seen.maximumLevel();
}

void Quadtree::Initialise(Quadtree* parent, Vector2 minimum, uint8_t depth) {
    _parent = parent;
    _depth = depth;
    _region = {minimum, minimum + Vector2{length(), length()}};
    _bounds.SetNull();
    _maximumLevel = _branchCount = 0;
    _hasNodes = _needUpdate = false;
}

void Quadtree::Recycle() {
    for (Quadtree*& child : _children) {
        if (child) std::exchange(child, nullptr)->Recycle();
    }
    for (Entry& entry : _nodes) {
        entry.node->NotifyDetached();
        // The reference is moved out, not dropped, so no node is destroyed while the tree is being
        // taken apart.
        _manager._dropped.push_back(std::move(entry.node));
    }
    // Initialise does not clear nodes or children, so a cell must go back with both empty.
    _nodes.clear();
    _manager.Recycle(*this);
}

float Quadtree::length() const {
    return QuadtreeManager::Length(_depth);
}

void Quadtree::AddNode(Entry entry) {
    Quadtree* cell = this;
    // A node of 3 by 3 leaves a cell of length 16, and one of 8, since 8 >= 6, but stays in one of
    // 4, unless MaxDepth stops it earlier.
    while (cell->_depth + 1 < QuadtreeManager::MaxDepth && cell->IsTwiceSize(entry.size)) {
        cell = &cell->ChildAt(entry.position);
    }
    cell->NeedUpdate();
    cell->_nodes.emplace_back(std::move(entry)).node->NotifyAttached(*cell);
}

Quadtree& Quadtree::ChildAt(Vector2 position) {
    const Vector2 centre = (_region.minimum + _region.maximum) / 2;
    // In a region from 0 to 16 the point (12, 5) gives (1, 0), so slot 2 with its minimum at (8,
    // 0). A point right on the centre line goes to the low side.
    const Vector2Int half{position.x > centre.x, position.y > centre.y};
    Quadtree*& child = _children[2 * half.x + half.y];
    if (!child) {
        child = &_manager.GetFree();
        child->Initialise(this, _region.minimum + half.ToFloat() * (length() / 2), _depth + 1);
    }
    return *child;
}

bool Quadtree::UpdateNode(const Entry& entry) {
    // The bounds decide below, so they must be current. They still include the node's old
    // rectangle: if the content covers 0 to 10, a node moved to 7 to 9 stays, and one moved to 9
    // to 11 must be added anew by the caller. The node has to be in this very cell.
    Update();
    if (_bounds.Intersect(entry.bounds) != Relation::Subset) {
        DetachNode(*entry.node);
        return false;
    }
    *Find(*entry.node) = entry;
    NeedUpdate();
    return true;
}

void Quadtree::RemoveNode(QuadtreeNode& node) {
    DetachNode(node);
    engine::Guarded([&] { _manager.OnNodeRemovedEvent.Raise(node); });  // the pass goes on to the next node
}

std::vector<Quadtree::Entry>::iterator Quadtree::Find(const QuadtreeNode& node) {
    return std::ranges::find_if(_nodes, [&](const Entry& entry) { return entry.node == &node; });
}

void Quadtree::DetachNode(QuadtreeNode& node) {
    const auto found = Find(node);
    if (found == _nodes.end()) return;
    // This drops the cell's reference, and the node is still used below, so the caller must hold
    // one of its own.
    _nodes.erase(found);
    NeedUpdate();
    node.NotifyDetached();
}

void Quadtree::NeedUpdate() {
    // Stops at the first stale cell, because all above it are stale already.
    for (Quadtree* cell = this; cell && !cell->_needUpdate; cell = cell->_parent) cell->_needUpdate = true;
}

void Quadtree::Update() {
    if (!_needUpdate) return;
    _bounds.SetNull();
    _maximumLevel = _branchCount = 0;
    _hasNodes = false;
    const auto include = [&](const QuadtreeBounds& bounds, uint8_t level) {
        _bounds.Merge(bounds);
        _maximumLevel = std::max(_maximumLevel, level);
        _hasNodes = true;
    };
    for (Quadtree*& child : _children) {
        if (!child) continue;
        child->Update();
        if (child->_hasNodes) {
            include(child->_bounds, child->_maximumLevel);
            // Such a child is skipped in favour of its only branch. As children are updated first,
            // that branch is itself shortened: in a chain A, B, C, D with nodes only in D, A
            // points straight to D.
            const bool onlyLeadsOn = child->_nodes.empty() && child->_branchCount == 1;
            _branches[_branchCount++] = onlyLeadsOn ? child->_branches[0] : child;
        } else {
            // Branch lists further up may still name the pruned cell. Those cells are stale too,
            // so TryQuery refuses them until they are rebuilt.
            std::exchange(child, nullptr)->Recycle();
        }
    }
    for (const Entry& entry : _nodes) include(entry.bounds, entry.maximumLevel);
    _needUpdate = false;
}

bool Quadtree::TryQuery(const QuadtreeBounds& area, std::vector<QuadtreeNode*>& nodes, int level) const {
    if (_needUpdate) return false;
    Query(area, nodes, level);
    return true;
}

void Quadtree::Query(const QuadtreeBounds& area, std::vector<QuadtreeNode*>& nodes, int level) const {
    const auto relation = area.Intersect(_bounds);
    if (relation == Relation::Null || _maximumLevel < level) return;
    // All content lies inside the area, so from here down only the level is tested.
    if (relation == Relation::Subset) return Query(nodes, level);
    for (const Quadtree* branch : Branches()) branch->Query(area, nodes, level);
    for (const Entry& entry : _nodes) {
        if (entry.maximumLevel >= level && area.Intersect(entry.bounds) != Relation::Null)
            nodes.push_back(entry.node.Get());
    }
}

void Quadtree::Query(std::vector<QuadtreeNode*>& nodes, int level) const {
    if (_maximumLevel < level) return;
    for (const Quadtree* branch : Branches()) branch->Query(nodes, level);
    for (const Entry& entry : _nodes) {
        if (entry.maximumLevel >= level) nodes.push_back(entry.node.Get());
    }
}

}  // namespace game::ZIV::Framework::Map
