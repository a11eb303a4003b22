#pragma once

#include "engine/core/EngineObject.h"
#include "foundation/IDisposable.h"

namespace game {

class IAsyncResourceRequest;
using AsyncLoadCallback = std::function<void(IAsyncResourceRequest&)>;

// A queued load. It is issued once it has a callback, and from then on needs no holder.
//
// The asset is there only inside the callback, null after a failure; whoever gets one releases it through the facade.
// Dispose forgets callback and asset, and doesn't stop a load that was issued.
class IAsyncResourceRequest : public IDisposable {
public:
    virtual std::string id() const = 0;  // the resource's full name
    virtual AsyncLoadCallback callback() const = 0;
    virtual void set_callback(AsyncLoadCallback callback) = 0;
    virtual bool isDone() const = 0;
    virtual engine::EngineObject* asset() const = 0;

    BOOST_DESCRIBE_CLASS(IAsyncResourceRequest, (IDisposable), (id, callback, set_callback, isDone, asset), (), ())
};

}  // namespace game
