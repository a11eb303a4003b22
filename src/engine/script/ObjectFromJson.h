#pragma once

#include "engine/core/types/TypeArgument.h"

#include <boost/json/value.hpp>

namespace engine {

// Makes an object of a described class or of one of the scripts, and fills its public fields, also those of the objects
// and arrays in it. Absent fields keep their value; null empties handles only. It is for text from outside: nothing
// else is filled, and a JsonError names the way to what doesn't fit.
Ref<Object> ObjectFromJson(const TypeArgument& type, const boost::json::value& json);

}  // namespace engine
