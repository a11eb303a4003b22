#pragma once

#include "collections/Cachable.h"
#include "config/tables/parts/SmallRecords.h"
#include "engine/core/NodeQueue.h"
#include "engine/time/Timer.h"
#include "foundation/IDisposable.h"
#include "foundation/threading/AsynchronousQueues.h"
#include "resources/caches/ResourceReleaseFacade.h"
#include "scripting/adapters/Adapter.h"

namespace game {

class IDisposableAdapter : public Adaptor<IDisposable> {
    void Dispose() override { Implement({"Dispose", "IDisposable_Dispose"}); }
};

class ICloneableAdapter : public Adaptor<ICloneable> {
    Ref<ICloneable> Clone() override { return Implement<Ref<ICloneable>>("Clone"); }
};

class IResourceUnitAdapter : public Adaptor<IResourceUnit> {
    std::string id() const override { return Implement<std::string>(Own("id")); }
};

class IAsynchronousRequestAdapter : public Adaptor<ZIV::Framework::Threading::IAsynchronousRequest> {
    void SetTicket(int ticket) override { Implement(Marked(Marking::Lasting, "SetTicket"), ticket); }
    int Ticket() const override { return Implement<int>(Marked(Marking::Lasting, Own("Ticket"))); }
};

class IRankRewardsAdapter : public Adaptor<IRankRewards> {
    int Start() const override { return Implement<int>(Own("Start")); }
    int End() const override { return Implement<int>(Own("End")); }
    std::string RewardObjects() const override { return Implement<std::string>(Own("RewardObjects")); }
};

using DelayTimerHandleAdapter = Adaptor<engine::TimerHandle>;

using FastPriorityQueueNodeAdapter = Adaptor<engine::QueueNode>;

}  // namespace game
