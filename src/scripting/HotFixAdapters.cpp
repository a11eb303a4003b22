/*
 * Pairs native types with the adapters through which a domain can use them as bases, then lets the
 * subsystems add theirs. HotFixBinding::Init and OfferAll both call this between the delegates and
 * Json, so a pair added here reaches the domains of both.
 */
#include "engine/core/types/TypeOf.h"
#include "engine/script/Domain.h"
#include "scripting/HotFixBinding.h"
#include "scripting/Subsystems.h"
#include "scripting/adapters/NotifyAdapters.h"
#include "scripting/adapters/PayAdapters.h"
#include "scripting/adapters/SmallAdapters.h"

namespace game {

// Component, Steps and WaitCondition are bases in every domain.
void HotFixBinding::CrossBindingAdapter(engine::Domain& domain) {
    // The first type is the base and the second its adapter.
    domain.AddBase<IDisposable, IDisposableAdapter>();
    domain.AddBase<engine::TimerHandle, DelayTimerHandleAdapter>();
    domain.AddBase<IPlatformPayProduct, IPlatformPayProductAdapter>();
    domain.AddBase<IResourceUnit, IResourceUnitAdapter>();
    domain.AddBase<ICloneable, ICloneableAdapter>();
    domain.AddBase<engine::Mediator, MediatorAdapter>();
    domain.AddBase<engine::Command, HeskCommandAdapter>();
    domain.AddBase<engine::Proxy, ProxyAdapter>();
    domain.AddBase<ITestPlatformPay, ITestPlatformPayAdapter>();
    domain.AddBase<engine::QueueNode, FastPriorityQueueNodeAdapter>();
    domain.AddBase<ZIV::Framework::Threading::IAsynchronousRequest, IAsynchronousRequestAdapter>();
    domain.AddBase<IRankRewards, IRankRewardsAdapter>();
    // The empty brackets take the adapter template's default arguments.
    domain.AddBase<IPayItemMeta, IPayItemMetaAdapter<>>();
    domain.AddBase<IMonthCardMeta, IMonthCardMetaAdapter>();
    // Bases that belong to a subsystem are added there, which keeps their adapters out of this
    // list.
    AddSubsystemAdapters(domain);
}

}  // namespace game
