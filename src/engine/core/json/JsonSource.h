#pragma once

#include "engine/core/Value.h"

namespace engine {

// An object that JSON shows as another value, such as the list that it stands for.
class JsonSource {
public:
    virtual Value ForJson() const = 0;

protected:
    ~JsonSource() = default;
};

}  // namespace engine
