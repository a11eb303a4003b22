#pragma once

#include "map/framework/Names.h"

#include <mutex>

namespace game::ZIV::Framework::Map {

// What the quadtree holds: a rectangle of the plane, shown up to a camera level. A change queues the node, and the
// tree's worker places it a frame or two later; a new node gets in by its first change. Hold it by Ref. Any thread.
//
// The tree holds the node while it is queued or placed, and lets go only on the main thread.
class QuadtreeNode : public virtual Object {
public:
    enum class State : uint8_t { Visible = 1, NeedUpdate = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(State, Visible, NeedUpdate)

    virtual Vector2 position() const { return _position; }  // the centre
    virtual void set_position(Vector2 centre) { Change(_position, centre); }
    void SetPosition(float x, float y) { set_position({x, y}); }

    // Minus infinity until they are set.
    virtual float width() const { return _width; }
    virtual void set_width(float value) { Change(_width, value); }
    virtual float height() const { return _height; }
    virtual void set_height(float value) { Change(_height, value); }

    uint8_t maximumLevel() const { return _maximumLevel; }
    void set_maximumLevel(uint8_t level) { Change(_maximumLevel, level); }

    Vector2 size() const { return {width(), height()}; }
    Vector2 minimum() const { return position() - size() / 2; }
    Vector2 maximum() const { return position() + size() / 2; }
    virtual engine::Rect bounds() const;

    // An invisible node is taken out of the tree.
    bool visible() const { return GetState(State::Visible); }
    void set_visible(bool shown);

    // The bare bits: setting them queues nothing.
    bool needUpdate() const { return GetState(State::NeedUpdate); }
    void set_needUpdate(bool needed) { SetState(State::NeedUpdate, needed); }
    bool GetState(State state) const { return _state & static_cast<uint8_t>(state); }
    void SetState(State state, bool enable);

    bool IsAttached() const { return _tree != nullptr; }

    virtual void NeedUpdate();  // queues it, unless the bit says that it is queued
    virtual void Detach();      // the same, only when it is attached

    // For the map manager: calls an element's GetDisplayData under the node lock.
    virtual void CollectDisplayData(VisibleQueue&) {}

protected:
    // Guards the writes above, and whatever a subclass shows in GetDisplayData. Holding it, use no other node and
    // don't call the managers, but for RequestUpdate of this node.
    [[nodiscard]] std::unique_lock<std::recursive_mutex> Lock() const { return std::unique_lock(_mutex); }

    // On the tree's worker, the last two under the tree's lock; OnDetached also where the tree is cleared.
    virtual void AsynUpdate();
    virtual void OnAsynUpdate() {}  // before it is placed or removed
    virtual void OnAttached() {}
    virtual void OnDetached() {}

private:
    friend class Quadtree;
    friend class QuadtreeManager;

    template <class T>
    void Change(std::atomic<T>& field, T value) {
        {
            const auto lock = Lock();
            field = value;
        }
        NeedUpdate();
    }

    void NotifyAttached(Quadtree& cell);
    void NotifyDetached();

    mutable std::recursive_mutex _mutex;     // the node lock; the fields are atomic so that reading needs none
    std::atomic<Quadtree*> _tree = nullptr;  // changed, and gone through, only under the tree's lock
    std::atomic<Vector2> _position;
    std::atomic<float> _width = -engine::Infinity, _height = -engine::Infinity;
    std::atomic<uint8_t> _maximumLevel = 0;
    std::atomic<uint8_t> _state = static_cast<uint8_t>(State::Visible);

    BOOST_DESCRIBE_CLASS(QuadtreeNode, (),
                         (position, set_position, SetPosition, width, set_width, height, set_height, maximumLevel,
                          set_maximumLevel, size, minimum, maximum, bounds, visible, set_visible, needUpdate,
                          set_needUpdate, GetState, SetState, IsAttached, NeedUpdate, Detach),
                         (OnAsynUpdate), ())
};

}  // namespace game::ZIV::Framework::Map
