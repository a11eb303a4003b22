#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Object.h"

namespace game {

// Something whose owner says when it is over, whoever else still holds it.
class IDisposable : public virtual engine::Object {
public:
    virtual void Dispose() = 0;

    BOOST_DESCRIBE_CLASS(IDisposable, (), (Dispose), (), ())
};

}  // namespace game
