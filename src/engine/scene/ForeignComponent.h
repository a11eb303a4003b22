#pragma once

#include "engine/core/types/TypeInfo.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {

class Component;

// The way in for component classes that Types doesn't know, which are those of scripts. Their adaptor derives from
// this as well as from its native component class; Add and Get by name, templates, Copy, Send and Call then treat the
// members told here like described ones.
class ForeignComponent {
public:
    struct Field {
        std::string name;
        const Shape* shape;  // says how a template's JSON is read; its read and write aren't used
    };

    // Set by whoever has such classes. Gives a new component that is on no object yet, or null for an unknown name.
    static inline std::function<Ref<Component>(std::string_view className)> make;

    virtual std::string ClassName() const = 0;               // as `make` takes it
    virtual bool IsA(std::string_view className) const = 0;  // its class or one of the foreign bases

    // Of a method with no or one parameter: the parameter's shape, or one of the kind Void. Null without such a method.
    // A per-frame callback is only called where this finds it, or where the native class isn't plain Component.
    virtual const Shape* ParameterOf(std::string_view method) const = 0;
    virtual void CallMethod(std::string_view method, std::span<const Value> arguments) = 0;

    virtual std::vector<Field> Fields() const = 0;
    virtual Value GetField(std::string_view name) const = 0;
    virtual void SetField(std::string_view name, const Value& value) = 0;

protected:
    ~ForeignComponent() = default;
};

}  // namespace engine
