#pragma once

#include "engine/core/Log.h"
#include "engine/core/Value.h"

#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {

struct Shape;

namespace script {
class Program;
struct Function;
struct Variable;
}  // namespace script

// A package that can't be read or compiled, or an exception that has left script code.
class ScriptError : public TracedError {
public:
    explicit ScriptError(const std::string& text, std::string stackTrace = {})
        : TracedError(text, std::move(stackTrace)) {}
};

// The compiler has found mistakes in the text: this program will never take it.
class ScriptTextError : public ScriptError {
public:
    using ScriptError::ScriptError;
};

// A script function, or none. Cheap to copy, and good for as long as its domain. Any thread.
class Method {
public:
    Method() = default;
    explicit Method(const script::Function* function) : _function(function) {}

    explicit operator bool() const { return _function != nullptr; }
    int ParameterCount() const;
    const Shape& ParameterShape(int index) const;  // its kind, for who makes an argument from text

    // `self` is the native half of a script object, and ignored by static methods. Each argument must have exactly its
    // parameter's kind, else it is a ValueError. An empty Method does nothing and gives none.
    Value Call(Object* self, std::span<const Value> arguments = {}) const;
    Value Call(Object* self, std::initializer_list<Value> arguments) const { return Call(self, std::span(arguments)); }

private:
    friend class ScriptLink;

    const script::Function* _function = nullptr;
};

// A variable of a script namespace or its pair of get_ and set_ functions, or none. Good for as long as its domain.
class StaticField {
public:
    explicit operator bool() const { return _variable || _get || _set; }

    // A ScriptError when there is nothing to read or write, a ValueError for the wrong kind.
    Value Get() const;
    void Set(const Value& value) const;

private:
    friend class ScriptClass;

    const script::Variable* _variable = nullptr;
    Method _get, _set;
};

// A script class together with the namespace of the same name, which holds its static members. Either may be missing.
// Never changed; any thread. The members that a class has from `Base::` are never found.
class ScriptClass {
public:
    // "Communication.Codec"
    const std::string& Name() const { return _name; }

    // Whether this or one of its script bases has that full name.
    bool IsA(std::string_view fullName) const;

    // The first that the class declares, else the first of its script base, and so on.
    Method FindStatic(std::string_view name, int parameters) const;
    Method Find(std::string_view name, int parameters) const;
    StaticField FindField(std::string_view name) const;

    // Types are written as in script text, without const, @ and &: "int", "string", "Map.Cell", "void".
    Method Find(std::string_view name, std::span<const std::string_view> parameterTypes, std::string_view result) const;

    // The first that the class itself declares, whatever its parameters.
    Method FindOwn(std::string_view name) const;

private:
    friend class script::Program;

    using Functions = std::unordered_map<std::string_view, std::vector<const script::Function*>>;

    template <class Fits>
    Method FindIn(Functions ScriptClass::*functions, std::string_view name, Fits fits) const;

    std::string _name;
    const ScriptClass* _base = nullptr;
    Functions _methods, _statics;
    std::vector<const script::Function*> _constructors;
    std::unordered_map<std::string_view, const script::Variable*> _variables;
};

}  // namespace engine
