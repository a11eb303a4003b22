#pragma once

#include "collections/Singleton.h"
#include "foundation/Engine.h"

namespace game {

// Something that is costly to build again.
class IResourceUnit : public virtual Object {
public:
    virtual std::string id() const = 0;

    BOOST_DESCRIBE_CLASS(IResourceUnit, (), (id), (), ())
};

// The claim on a parked unit. Only this very object finds it, not another with the same id.
class ResourceToken : public Object {
public:
    std::string id;

    BOOST_DESCRIBE_CLASS(ResourceToken, (), (id), (), ())
};

// Decides how long parked units wait.
class IReleaseStrategy {
public:
    using DisposeCallback = std::function<void(IResourceUnit*, ResourceToken*)>;

    virtual ~IReleaseStrategy() = default;

    virtual Ref<ResourceToken> Recycle(IResourceUnit& unit, DisposeCallback disposeCallback) = 0;
    virtual Ref<IResourceUnit> Acquire(const ResourceToken& token) = 0;  // logs and gives null when it is gone
    virtual void Tick(bool forceRecycle) = 0;
    virtual void Reset() = 0;
};

// Disposes of what has been parked for more than five real seconds, and looks at most once a second.
class TimeThresholdStrategy : public IReleaseStrategy {
public:
    static constexpr int64_t CHECK_DISPOSE_INTERVAL = 1000;
    static constexpr int64_t RECYCLE_THRESHOLD_INTERVAL = 5000;

    Ref<ResourceToken> Recycle(IResourceUnit& unit, DisposeCallback disposeCallback) override;
    Ref<IResourceUnit> Acquire(const ResourceToken& token) override;

    // A callback's exception reaches the caller, and the later units wait for the next pass.
    void Tick(bool forceRecycle) override;

    // Disposes of all. A callback's exception is logged, and the later units are forgotten without their callbacks.
    void Reset() override;

private:
    struct ResourceUnitHint {
        void Dispose() const;

        Ref<ResourceToken> token;
        Ref<IResourceUnit> unit;
        DisposeCallback disposeCallback;
        int64_t parkedAt;
    };

    std::optional<ResourceUnitHint> Take(const ResourceToken& token);

    std::vector<ResourceUnitHint> _hints;  // the oldest first
    int64_t _lastTickTimes = 0;
};

// Parks units instead of disposing of them at once, so that an owner who comes back soon gets the same one. Scripts
// call Tick and Reset. Main thread only.
class ResourceReleaseFacade : public Object, public Singleton<ResourceReleaseFacade> {
public:
    using ResourceToken = game::ResourceToken;

    static ResourceReleaseFacade& instance() { return Instance(); }
    explicit ResourceReleaseFacade(
        std::unique_ptr<IReleaseStrategy> strategy = std::make_unique<TimeThresholdStrategy>())
        : _strategy(std::move(strategy)) {}

    Ref<ResourceToken> Recycle(IResourceUnit& unit, IReleaseStrategy::DisposeCallback disposeCallback) {
        return _strategy->Recycle(unit, std::move(disposeCallback));
    }
    Ref<IResourceUnit> Acquire(const ResourceToken& token) { return _strategy->Acquire(token); }
    void Tick(bool forceRecycle) { _strategy->Tick(forceRecycle); }
    void Reset() { _strategy->Reset(); }

private:
    std::unique_ptr<IReleaseStrategy> _strategy;

    BOOST_DESCRIBE_CLASS(ResourceReleaseFacade, (), (instance, Recycle, Acquire, Tick, Reset), (), ())
};

}  // namespace game
