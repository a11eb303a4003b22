#pragma once

#include "map/framework/core/MapObjectDisplayType.h"
#include "map/framework/quadtree/QuadtreeNode.h"

#include <boost/unordered/unordered_flat_set.hpp>

namespace game::ZIV::Framework::Map {

// Something on the map, as data. While it is in view, each of its display records gets an entity.
class MapElement : public QuadtreeNode {
public:
    virtual int index() const { return _index; }  // its provider's number for it
    virtual void set_index(int value) { _index = value; }
    virtual int type() const { return _type; }
    virtual void set_type(int value) { _type = value; }

    // For its provider: taken into use, and given back. They show and hide it.
    void Reinitialise();
    void Recycle();

    // Adds its records. Called under the node lock: on the main thread when it is in view, and on the tree's worker
    // when it has left the tree, where the records name the entities to recycle.
    virtual void GetDisplayData(VisibleQueue&) {}

protected:
    virtual void OnReinitialise() {}
    virtual void OnRecycle() {}

private:
    void CollectDisplayData(VisibleQueue& queue) final;

    std::atomic<int> _index = 0, _type = 0;

    BOOST_DESCRIBE_CLASS(MapElement, (QuadtreeNode),
                         (index, set_index, type, set_type, Reinitialise, Recycle, GetDisplayData),
                         (OnReinitialise, OnRecycle), ())
};

// What an entity is made from. The worker may read type and signature at any time; all else is the main thread's once
// the element is placed.
class MapDisplayData final : public Object {
public:
    // The identity of the entity. Unless one was set, it is made of centre index and type, and wraps at 32 bits.
    int64_t signature() const { return _signatureSet ? _signature.load() : (centerIndex << 8 | type); }
    void set_signature(int64_t value);

    // What the entity reads. An element is only looked at, since it holds its own record: it reads as none once the
    // element is gone, which it never is while an entity shows the record.
    Value context() const { return _element ? Value(_element) : _context; }
    void set_context(const Value& value);

    std::atomic<int> centerIndex = 0;  // the global index of the centre cell
    std::atomic<uint8_t> type = 0;     // a MapObjectDisplayType
    int centerX = 0, centerY = 0;
    engine::RectInt bound;  // in cells

    // For a pooled element, which may come back under a signature before the map has seen it go: an entity that was
    // bound to another edition of that signature is bound anew.
    int64_t edition = 0;

private:
    std::atomic<bool> _signatureSet = false;
    std::atomic<int64_t> _signature = 0;
    Weak<MapElement> _element;
    Value _context;

    BOOST_DESCRIBE_CLASS(MapDisplayData, (),
                         (signature, set_signature, context, set_context, centerIndex, type, centerX, centerY, bound),
                         (), ())
};

// A set of display records by signature, which also hands each out once, the newest first. Hold it by Ref.
class VisibleQueue final : public Object {
public:
    // Of two with one signature the first counts.
    void Add(MapDisplayData& record);

    bool Contains(int64_t signature) const { return _signatures.contains(signature); }  // handed out or not

    bool HasMore() const { return _waiting > 0; }
    Ref<MapDisplayData> GetNext();  // throws when there is none
    void DropWaiting() { _waiting = 0; }

    void Clear();

    const std::vector<Ref<MapDisplayData>>& objects() const { return _objects; }

private:
    boost::unordered_flat_set<int64_t> _signatures;
    std::vector<Ref<MapDisplayData>> _objects;  // those that wait come first
    size_t _waiting = 0;

    BOOST_DESCRIBE_CLASS(VisibleQueue, (), (Add, Contains, HasMore, GetNext, Clear, objects), (), ())
};

}  // namespace game::ZIV::Framework::Map
