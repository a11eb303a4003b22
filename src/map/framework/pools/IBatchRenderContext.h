#pragma once

#include "foundation/Engine.h"

namespace game {

// Something that draws many things at once, in one of two ways, in each frame in which it is active.
class IBatchRenderContext : public virtual Object {
public:
    virtual bool active() const = 0;
    virtual bool supportGPUInstance() const = 0;
    virtual void OnGPUInstanceRender() = 0;
    virtual void OnNormalRender() = 0;

    BOOST_DESCRIBE_CLASS(IBatchRenderContext, (), (active, supportGPUInstance, OnGPUInstanceRender, OnNormalRender), (),
                         ())
};

}  // namespace game
