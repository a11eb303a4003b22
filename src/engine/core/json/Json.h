#pragma once

#include "engine/core/types/TypeOf.h"

#include <boost/json/value.hpp>

namespace engine {

// Its text names the line, or the way to the member ("parts[2].name"), that is at fault.
class JsonError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// Of duplicate keys the first counts. A byte order mark is passed over.
boost::json::value ParseJson(std::string_view text);

// What sets authored files, such as templates and assets, apart from the replies of servers.
struct JsonRules {
    // An unknown member is an error, except for "type".
    bool strict = false;

    // Private fields are left alone.
    bool publicOnly = false;

    // Finds the object that a text names, for a field of the given shape. What it throws becomes a JsonError.
    std::function<Value(std::string_view name, const Shape& shape)> resolve;
};

// Fills the described fields of a record, private ones too. Absent members keep their value, and an error leaves the
// record as it was.
//
// Enumerators come as numbers or names; 2.0 is no integer. Vectors and records come as objects or as arrays of their
// fields, colours also as "#RRGGBB[AA]". An object held by Ref is made from a JSON object, as the listed class that its
// member "type" names or else as the field's own. null is none, or empty, where the field can be; else it is absent.
void FromJson(const boost::json::value& json, const TypeInfo& type, void* record, const JsonRules& rules = {});

template <class T>
void FromJson(const boost::json::value& json, T& record, const JsonRules& rules = {}) {
    FromJson(json, TypeOf<T>(), &record, rules);
}

// As a field of that shape would take it. Without one: whole numbers as int32 where they fit, else as int64, other
// numbers as double, arrays as Lists and objects as Maps.
Value ValueFromJson(const boost::json::value& json, const Shape& shape, const JsonRules& rules = {});
Value ValueFromJson(const boost::json::value& json);

// Records and objects are written with their public fields in the order of the description, enumerators as numbers.
std::string ToJson(const Value& value, bool indent = false);
std::string ToJson(const TypeInfo& type, const void* record, bool indent = false);

template <class T>
    requires boost::describe::has_describe_members<T>::value
std::string ToJson(const T& record, bool indent = false) {
    return ToJson(TypeOf<T>(), &record, indent);
}

}  // namespace engine
