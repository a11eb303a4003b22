#pragma once

#include "foundation/Engine.h"

namespace game {

// The handle of a call that an update facade has been asked for.
class ILimitUpdator : public virtual Object {
public:
    virtual bool active() const = 0;
    virtual void set_active(bool active) = 0;

    BOOST_DESCRIBE_CLASS(ILimitUpdator, (), (active, set_active), (), ())
};

// The scripts' scheduler of repeated and delayed calls. Each handler is given its `param`.
class IUpdateFacade : public virtual Object {
public:
    using Handler = std::function<void(Value)>;

    virtual Ref<ILimitUpdator> AddTimeLimitUpdatorMethod(float intervalSeconds, Handler handler, Value param) = 0;
    virtual Ref<ILimitUpdator> AddFrameLimitUpdatorMethod(int intervalFrames, Handler handler, Value param) = 0;
    virtual Ref<ILimitUpdator> CallOnceMethod(int delayFrames, Handler handler, Value param) = 0;
    virtual Ref<ILimitUpdator> CallOnceMethod(float delaySeconds, Handler handler, Value param) = 0;
    virtual void RemoveLimitUpdatorMethod(ILimitUpdator* updator) = 0;

    BOOST_DESCRIBE_CLASS(IUpdateFacade, (),
                         (AddTimeLimitUpdatorMethod, AddFrameLimitUpdatorMethod,
                          (Ref<ILimitUpdator>(int, Handler, Value))CallOnceMethod,
                          (Ref<ILimitUpdator>(float, Handler, Value))CallOnceMethod, RemoveLimitUpdatorMethod),
                         (), ())
};

}  // namespace game
