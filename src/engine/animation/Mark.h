#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Value.h"

namespace engine {

// A moment of a clip or time line at which a method of the playing object's components is called by name.
struct Mark {
    double time = 0;
    std::string method;
    Value argument;
};
BOOST_DESCRIBE_STRUCT(Mark, (), (time, method, argument))

}  // namespace engine
