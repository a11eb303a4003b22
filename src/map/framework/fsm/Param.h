#pragma once

#include "foundation/Engine.h"

namespace game::ZIV::Framework::FSM {

BOOST_DEFINE_ENUM_CLASS(ParamType, Int, Float, Double, Boolean, Func)

using FuncParamHandler = std::function<bool(Ref<engine::List> arguments)>;

// A named value of a state machine, which its conditions test.
class Param : public Object {
public:
    // Whether it has exactly the kind of the type. For a Func anything passes.
    bool CheckValue() const { return CheckValue(Value); }
    bool CheckValue(const engine::Value& candidate) const;

    template <class T>
    T GetValue() const {
        return Value.As<T>();
    }
    template <class T>
    T* GetClassValue() const {
        return Value.If<T>();
    }
    engine::Value GetValue() const { return Value; }

    std::string ToString() const;
    virtual Ref<Param> Clone() const = 0;

    const std::string Name;
    ParamType Type;
    engine::Value Value;

protected:
    Param(std::string name, ParamType type, engine::Value value);

    // clang-format off
    BOOST_DESCRIBE_CLASS(Param, (),
                         ((bool () const) CheckValue, (bool (const engine::Value&) const) CheckValue,
                          (engine::Value () const) GetValue, ToString, Clone, Name, Type, Value),
                         (), ())
    // clang-format on
};

// A number.
class ParamValue : public Param {
public:
    explicit ParamValue(std::string name);         // an Int that has no value yet
    ParamValue(std::string name, ParamType type);  // zero; throws for a type that is no number

    static Ref<ParamValue> Make(std::string name) { return MakeRef<ParamValue>(std::move(name)); }
    static Ref<ParamValue> Make(std::string name, ParamType type) { return MakeRef<ParamValue>(std::move(name), type); }
    Ref<Param> Clone() const override { return MakeRef<ParamValue>(*this); }

    // clang-format off
    BOOST_DESCRIBE_CLASS(ParamValue, (Param),
                         ((Ref<ParamValue> (std::string)) Make, (Ref<ParamValue> (std::string, ParamType)) Make), (), ())
    // clang-format on
};

class ParamBoolean : public Param {
public:
    explicit ParamBoolean(std::string name) : Param(std::move(name), ParamType::Boolean, false) {}

    static Ref<ParamBoolean> Make(std::string name) { return MakeRef<ParamBoolean>(std::move(name)); }
    Ref<Param> Clone() const override { return MakeRef<ParamBoolean>(*this); }

    BOOST_DESCRIBE_CLASS(ParamBoolean, (Param), (Make), (), ())
};

// A predicate. Its Value is a callback that takes one list.
class ParamFunc : public Param {
public:
    ParamFunc(std::string name, FuncParamHandler predicate);

    static Ref<ParamFunc> Make(std::string name, FuncParamHandler predicate);
    Ref<Param> Clone() const override { return MakeRef<ParamFunc>(*this); }

    BOOST_DESCRIBE_CLASS(ParamFunc, (Param), (Make), (), ())
};

// The value as one of that type: none is zero, a text is parsed, a half goes to the even neighbour. Throws for other
// kinds, and for what doesn't fit.
Value ConvertTo(ParamType type, const Value& value);

}  // namespace game::ZIV::Framework::FSM
