#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Object.h"

namespace engine {

// Something that a routine can wait for: `co_await` a Ref to it. It is asked once a frame.
class WaitCondition : public virtual Object {
public:
    virtual bool KeepWaiting() { return false; }

    BOOST_DESCRIBE_CLASS(WaitCondition, (), (KeepWaiting), (), ())
};

}  // namespace engine
