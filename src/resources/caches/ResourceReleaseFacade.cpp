/*
 * Parks resource units for a while before they are disposed of. Recycle stores a unit and returns
 * a token; Acquire gives the unit back for that token, while Tick disposes of units that have
 * waited longer than the threshold. A unit leaves the list before its callback runs, so it isn't
 * disposed of again by a nested call.
 */
#include "resources/caches/ResourceReleaseFacade.h"

#include "engine/core/Log.h"
#include "foundation/threading/timers/RealTimer.h"

namespace game {

void TimeThresholdStrategy::ResourceUnitHint::Dispose() const {
    if (disposeCallback) disposeCallback(unit.Get(), token.Get());
}

Ref<ResourceToken> TimeThresholdStrategy::Recycle(IResourceUnit& unit, DisposeCallback disposeCallback) {
    const auto token = MakeRef<ResourceToken>();
    token->id = unit.id();
    _hints.push_back({token, &unit, std::move(disposeCallback), RealTimer::elapsedMilliseconds()});
    return token;
}

Ref<IResourceUnit> TimeThresholdStrategy::Acquire(const ResourceToken& token) {
    if (const auto hint = Take(token)) return hint->unit;
    engine::Log::Error("Cant't find ResourceUnit: " + token.id);
    return nullptr;
}

void TimeThresholdStrategy::Tick(bool forceRecycle) {
    const int64_t now = RealTimer::elapsedMilliseconds();
    // A forced call skips this interval and the waiting time below.
    if (!forceRecycle && now - _lastTickTimes <= CHECK_DISPOSE_INTERVAL) return;
    _lastTickTimes = now;

    // Tokens are gathered first because dispose callbacks may park or acquire units, which changes
    // _hints. What they park waits for a later call.
    std::vector<Ref<ResourceToken>> due;
    for (const ResourceUnitHint& hint : _hints) {
        if (forceRecycle || now - hint.parkedAt > RECYCLE_THRESHOLD_INTERVAL) due.push_back(hint.token);
    }
    for (const Ref<ResourceToken>& token : due) {
        if (const auto hint = Take(*token)) hint->Dispose();  // unless an earlier callback has taken it back
    }
}

void TimeThresholdStrategy::Reset() {
    _lastTickTimes = 0;
    try {
        // The list is emptied before the first callback, so a unit parked by one lands in the new
        // list.
        for (const ResourceUnitHint& hint : std::exchange(_hints, {})) hint.Dispose();
    } catch (const std::exception& failure) {
        engine::Log::Exception(failure);
    }
}

// Compares the token's address, not its id, so two parked units with equal ids stay apart.
std::optional<TimeThresholdStrategy::ResourceUnitHint> TimeThresholdStrategy::Take(const ResourceToken& token) {
    const auto found =
        std::ranges::find_if(_hints, [&token](const ResourceUnitHint& hint) { return hint.token == &token; });
    if (found == _hints.end()) return std::nullopt;
    ResourceUnitHint hint = std::move(*found);
    _hints.erase(found);
    return hint;
}

}  // namespace game
