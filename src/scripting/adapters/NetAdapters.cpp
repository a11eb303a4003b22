#include "scripting/adapters/NetAdapters.h"

#include "engine/core/types/TypeOf.h"
#include "engine/script/Domain.h"
#include "net/game/ICommunicationUpdateFacade.h"

namespace game {
namespace {

class ILimitUpdatorAdapter : public Adaptor<ILimitUpdator> {
    bool active() const override { return Implement<bool>(Own("active")); }
    void set_active(bool active) override { Implement(Own("set_active"), active); }
};

// The members of IUpdateFacade are found under their explicit names only.
class ICommunicationUpdateFacadeAdapter : public Adaptor<ICommunicationUpdateFacade> {
    using Updator = Ref<ILimitUpdator>;

    Updator Start(engine::MemberName member, auto time, const Handler& handler, const Value& param) const {
        return Implement<Updator>(Marked(Marking::Lasting, member), time, handler, param);
    }
    Updator CallOnce(std::string_view timeType, auto time, const Handler& handler, const Value& param) const {
        const std::string_view types[] = {timeType, "ValueAction", "Value"};
        return Start(engine::MemberName::Typed("IUpdateFacade_CallOnceMethod", types, "ILimitUpdator"), time, handler,
                     param);
    }

    void HandleMessage(IGameProtocol& message, int64_t responseTime) override {
        Implement(Marked(Marking::Lasting, "HandleMessage"), message, responseTime);
    }
    Updator AddTimeLimitUpdatorMethod(float seconds, Handler handler, Value param) override {
        return Start("IUpdateFacade_AddTimeLimitUpdatorMethod", seconds, handler, param);
    }
    Updator AddFrameLimitUpdatorMethod(int frames, Handler handler, Value param) override {
        return Start("IUpdateFacade_AddFrameLimitUpdatorMethod", frames, handler, param);
    }
    Updator CallOnceMethod(int frames, Handler handler, Value param) override {
        return CallOnce("int", frames, handler, param);
    }
    Updator CallOnceMethod(float seconds, Handler handler, Value param) override {
        return CallOnce("float", seconds, handler, param);
    }
    void RemoveLimitUpdatorMethod(ILimitUpdator* updator) override {
        Implement(Marked(Marking::Lasting, "IUpdateFacade_RemoveLimitUpdatorMethod"), updator);
    }
};

}  // namespace

void AddNetAdapters(engine::Domain& domain) {
    using namespace Communication;
    domain.AddBase<BaseProxy, BaseProxyAdapter, void(), void(std::string)>();
    domain.AddBase<ICommunicationMessageHandler, ICommunicationMessageHandlerAdapter>();
    domain.AddBase<ICommunicationMessageBroadcaster, ICommunicationMessageBroadcasterAdapter>();
    domain.AddBase<IGameProtocolFactory, IGameProtocolFactoryAdapter>();
    domain.AddBase<IGameProtocol, ProtocolAdapter>();
    domain.AddBase<ILimitUpdator, ILimitUpdatorAdapter>();
    domain.AddBase<ICommunicationUpdateFacade, ICommunicationUpdateFacadeAdapter>();
}

std::string_view ProtocolAdapter::signature() {
    std::string answer = Implement<std::string>(Own("signature"));
    const std::lock_guard lock(_mutex);
    return *_signatures.insert(std::move(answer)).first;
}

}  // namespace game
