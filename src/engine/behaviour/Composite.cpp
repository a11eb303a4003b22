#include "engine/behaviour/Composite.h"

#include "engine/behaviour/Guard.h"
#include "engine/core/Random.h"

namespace engine::behaviour {

Composite::Composite(bool goesOnWith, std::vector<Ref<Node>> children) : _goesOnWith(goesOnWith) {
    for (Ref<Node>& child : children) _children.push_back(Adopt(std::move(child)));
}

void Composite::Shuffle() {
    for (int count = static_cast<int>(_children.size()); count > 1; --count) {
        std::swap(_children[count - 1], _children[Random::Int(0, count)]);
    }
}

void Composite::OnAbort() {
    if (_current < _children.size()) _children[_current]->Stop();
}

void Composite::OnChildFinished(bool success) {
    const std::optional<size_t> goOnAt = std::exchange(_goOnAt, std::nullopt);
    if (IsStopping()) return Finish(false);
    if (!goOnAt) return success == _goesOnWith ? RunFrom(_current + 1) : Finish(success);

    const bool sequenceFailed = _goesOnWith && !success;
    if (*goOnAt == _children.size() || sequenceFailed) return Finish(success);
    RunFrom(*goOnAt);
}

void Composite::OnFinished() {
    for (Guard* guard : _watchers) {
        if (guard) guard->StopWatching();
    }
    _watchers.clear();
    _goOnAt.reset();
}

void Composite::RunFrom(size_t child) {
    _current = child;
    if (child == _children.size()) return Finish(_goesOnWith);
    _children[child]->Start();
}

void Composite::GiveWayTo(const Node& child, bool restart) {
    const size_t place = std::ranges::find(_children, &child, &Ref<Node>::Get) - _children.begin();
    if (!IsRunning() || IsStopping() || place >= _current) return;
    _goOnAt = restart ? place : _children.size();
    OnAbort();
}

}  // namespace engine::behaviour
