#include "map/framework/quadtree/QuadtreeNode.h"

#include "engine/core/Log.h"
#include "map/framework/quadtree/QuadtreeManager.h"

namespace game::ZIV::Framework::Map {

engine::Rect QuadtreeNode::bounds() const {
    const Vector2 corner = minimum();
    return {corner.x, corner.y, width(), height()};
}

void QuadtreeNode::set_visible(bool shown) {
    if (visible() == shown) return;
    SetState(State::Visible, shown);
    if (shown) {
        NeedUpdate();
    } else {
        Detach();
    }
}

void QuadtreeNode::SetState(State state, bool enable) {
    const auto lock = Lock();
    const auto bits = static_cast<uint8_t>(state);
    _state = enable ? _state | bits : _state & ~bits;
}

// The first look needs no lock: the worker clears the bit before it reads what has changed.
void QuadtreeNode::NeedUpdate() {
    if (needUpdate()) return;
    QuadtreeManager& manager = QuadtreeManager::instance();
    const auto lock = Lock();
    if (needUpdate()) return;
    set_needUpdate(true);
    manager.RequestUpdate(*this);
}

void QuadtreeNode::Detach() {
    if (IsAttached()) NeedUpdate();
}

void QuadtreeNode::AsynUpdate() {
    if (!needUpdate()) return;
    set_needUpdate(false);  // first, so that a change from now on queues it again
    engine::Guarded([this] { OnAsynUpdate(); });
    QuadtreeManager& manager = QuadtreeManager::instance();
    if (visible()) manager.UpdateNode(*this);
    // Asked again: whoever hid it while it was between two cells found nothing to detach.
    if (!visible()) manager.RemoveNode(*this);
}

void QuadtreeNode::NotifyAttached(Quadtree& cell) {
    _tree = &cell;
    OnAttached();
}

void QuadtreeNode::NotifyDetached() {
    _tree = nullptr;
    OnDetached();
}

}  // namespace game::ZIV::Framework::Map
