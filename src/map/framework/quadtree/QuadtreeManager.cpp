#include "map/framework/quadtree/QuadtreeManager.h"

#include "engine/core/MainThread.h"

#include <fmt/format.h>

namespace game::ZIV::Framework::Map {

// One pass. It takes the nodes that it has seen to along to the main thread: so no destructor of a node runs on the
// worker, and none that a visit has found can end before the next Update or Clear.
class QuadtreeManager::AsynRequest : public Threading::TicketedWork {
public:
    explicit AsynRequest(QuadtreeManager& manager) : _manager(manager) {}

    void Process() override { _manager.AsynUpdate(_processed); }
    void Notify() override {
        _manager._updating = false;
        _processed.clear();
        _manager._sparePass = this;
    }

private:
    QuadtreeManager& _manager;
    Nodes _processed;
};

void QuadtreeManager::DestroyInstance() {
    if (!HasInstance()) return;
    Instance().Stop();
    Instance().Clear();
    Singleton::DestroyInstance();
}

float QuadtreeManager::Length(uint8_t depth) {
    if (depth >= MaxDepth) throw std::out_of_range(fmt::format("the quadtree has no depth {}", depth));
    return RootLength / static_cast<float>(1 << depth);
}

void QuadtreeManager::CheckCaller() const {
    if (!engine::MainThread::IsCurrent() || _visiting) {
        throw std::logic_error("the quadtree is driven by the main thread, and not from within GetDisplayData");
    }
}

void QuadtreeManager::CreateRoot(Vector2 minimum) {
    CheckCaller();
    const std::lock_guard lock(_structureMutex);
    _roots.emplace_back(&GetFree())->Initialise(nullptr, minimum, 0);
}

void QuadtreeManager::RequestUpdate(QuadtreeNode& node) {
    const std::lock_guard lock(_pendingMutex);
    _updates.push_back(&node);
}

void QuadtreeManager::RequestUpdate() {
    CheckCaller();
    _updating = true;
    if (!_sparePass) _sparePass = MakeRef<AsynRequest>(*this);
    _worker.Request(std::exchange(_sparePass, nullptr));
}

bool QuadtreeManager::Update() {
    CheckCaller();
    if (!_updating && NeedsPass()) RequestUpdate();
    return _worker.Notify();
}

bool QuadtreeManager::NeedsPass() {
    if (const std::unique_lock lock(_pendingMutex, std::try_to_lock); lock && !_updates.empty()) return true;
    const std::unique_lock lock(_structureMutex, std::try_to_lock);
    return lock && std::ranges::any_of(_roots, &Quadtree::needUpdate);
}

bool QuadtreeManager::IsSettled() const {
    const std::lock_guard lock(_pendingMutex);
    return _updates.empty() && _worker.Idle();
}

bool QuadtreeManager::Query(engine::Rect rect, std::vector<Ref<QuadtreeNode>>& nodes, int level) {
    return Visit(rect, level, [&](auto found) { nodes.insert(nodes.end(), found.begin(), found.end()); });
}

bool QuadtreeManager::Visit(engine::Rect rect, int level,
                            const std::function<void(std::span<QuadtreeNode* const>)>& visitor) {
    CheckCaller();
    std::unique_lock lock(_structureMutex, std::try_to_lock);
    if (!lock) return false;
    _found.clear();
    for (const Quadtree* root : _roots) {
        if (!root->TryQuery({rect.Min(), rect.Max()}, _found, level)) return false;
    }
    lock.unlock();

    _visiting = true;
    const std::unique_ptr<bool, void (*)(bool*)> end(&_visiting, [](bool* visiting) { *visiting = false; });
    visitor(_found);
    return true;
}

void QuadtreeManager::Clear() {
    CheckCaller();
    Nodes placed, pending;  // they end without a lock
    {
        const std::lock_guard lock(_structureMutex);
        for (Quadtree* root : std::exchange(_roots, {})) root->Recycle();
        placed.swap(_dropped);
    }
    {
        const std::lock_guard lock(_pendingMutex);
        pending.swap(_updates);
    }
    for (const Ref<QuadtreeNode>& node : pending) node->set_needUpdate(false);
    _worker.Clear();
    _updating = false;
}

void QuadtreeManager::Stop() {
    CheckCaller();
    _worker.Stop();
}

void QuadtreeManager::AsynUpdate(Nodes& processed) {
    {
        const std::lock_guard lock(_pendingMutex);
        processed.swap(_updates);
    }
    for (const Ref<QuadtreeNode>& node : processed) node->AsynUpdate();

    const std::lock_guard lock(_structureMutex);
    for (Quadtree* root : _roots) root->Update();
}

void QuadtreeManager::UpdateNode(QuadtreeNode& node) {
    Quadtree::Entry entry(node);
    const std::lock_guard lock(_structureMutex);
    if (Quadtree* cell = node._tree; cell && cell->UpdateNode(entry)) return;
    const auto root =
        std::ranges::find_if(_roots, [&](const Quadtree* root) { return root->IsInclude(entry.position); });
    if (root != _roots.end()) (*root)->AddNode(std::move(entry));
}

void QuadtreeManager::RemoveNode(QuadtreeNode& node) {
    const std::lock_guard lock(_structureMutex);
    if (Quadtree* cell = node._tree) cell->RemoveNode(node);
}

Quadtree& QuadtreeManager::GetFree() {
    if (_caches.empty()) return _cells.emplace_back(*this);
    Quadtree& cell = *_caches.back();
    _caches.pop_back();
    return cell;
}

}  // namespace game::ZIV::Framework::Map
