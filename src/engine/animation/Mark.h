#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Value.h"

namespace engine {

class SceneObject;

// A moment of a clip or time line at which a method of the playing object's components is called by name.
struct Mark {
    void CallOn(SceneObject& object) const;  // a number reaches a float parameter as a float

    double time = 0;
    std::string method;
    Value argument;
};
BOOST_DESCRIBE_STRUCT(Mark, (), (time, method, argument))

}  // namespace engine
