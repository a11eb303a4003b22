#include "engine/core/Callee.h"
#include "engine/core/NumberKinds.h"
#include "engine/script/Adaptor.h"
#include "engine/script/Ordering.h"
#include "engine/script/machine/library/Library.h"

#include <cmath>

namespace engine::script {
namespace {

// Fills up with zeros, as >> does in scripts. What an int holds is shifted as one.
int64_t ShiftRight(int64_t number, int64_t bits) {
    if (std::in_range<int32_t>(number)) return static_cast<int32_t>(uint64_t(uint32_t(number)) >> bits);
    return static_cast<int64_t>(uint64_t(number) >> bits);
}

// All as in the scripts' own arithmetic: whole numbers wrap, and nothing is divided by zero.
int64_t Calculate(char sign, int64_t a, int64_t b) {
    switch (sign) {
        case '+': return static_cast<int64_t>(uint64_t(a) + uint64_t(b));
        case '-': return static_cast<int64_t>(uint64_t(a) - uint64_t(b));
        case '*': return static_cast<int64_t>(uint64_t(a) * uint64_t(b));
        case '/': return b == -1 ? Calculate('-', 0, a) : a / b;
        case '%': return b == -1 ? 0 : a % b;
        case '&': return a & b;
        case '|': return a | b;
        case '^': return a ^ b;
        case '<': return static_cast<int64_t>(uint64_t(a) << (b & 63));
        case '>': return ShiftRight(a, b & 63);
        default: return a >> (b & 63);  // >>>
    }
}

double Calculate(char sign, double a, double b) {
    switch (sign) {
        case '+': return a + b;
        case '-': return a - b;
        case '*': return a * b;
        case '/': return a / b;
        default: return std::fmod(a, b);
    }
}

template <class Number>
Number Operand(char sign, const Value& second) {
    const auto number = second.Number<Number>();
    if (number == 0 && (sign == '/' || sign == '%')) throw std::domain_error("Divide by zero");
    return number;
}

Value Calculate(char sign, const Value& a, const Value& b) {
    const auto has = [&](ValueKind kind) { return a.Kind() == kind || b.Kind() == kind; };
    if (sign == '+' && a.If<std::string>() && b.If<std::string>()) return a.ToText() + b.ToText();
    const bool isOfBits = std::string_view("&|^<>u").find(sign) != std::string_view::npos;
    if (isOfBits || (!has(ValueKind::Float) && !has(ValueKind::Double))) {
        return NumberAs(ValueKind::Int32, Calculate(sign, a.Number<int64_t>(), Operand<int64_t>(sign, b)));
    }
    const double result = Calculate(sign, a.Number<double>(), Operand<double>(sign, b));
    return has(ValueKind::Double) ? Value(result) : Value(static_cast<float>(result));
}

// A fraction beside the Value makes the result one, as the compiler may know: a double, since the Value may need that.
// Else the Value decides.
template <class Other>
auto ResultOf(const Value& result) {
    if constexpr (std::floating_point<Other>) {
        return result.Number<double>();
    } else {
        return result;
    }
}

// The compiler takes the function whose parameter is nearest to what stands beside the Value.
template <char sign, class... Other>
void AddOperator(Library& library, const std::string& name) {
    (library.Method(name, [](const Value& a, Other b) { return ResultOf<Other>(Calculate(sign, a, Value(b))); }), ...);
    (library.Method(name + "_r", [](const Value& b, Other a) { return ResultOf<Other>(Calculate(sign, Value(a), b)); }),
     ...);
    (library.Method(name + "Assign", [](Value& a, Other b) -> Value& { return a = Calculate(sign, a, Value(b)); }),
     ...);
}

// The reference leaves these out: there are many, and each is what the sign says.
void RegisterArithmetic(Library& library) {
    library.Show(false);
    [&]<class... Other>(std::tuple<Other...>) {
        AddOperator<'+', Other...>(library, "opAdd");
        AddOperator<'-', Other...>(library, "opSub");
        AddOperator<'*', Other...>(library, "opMul");
        AddOperator<'/', Other...>(library, "opDiv");
        AddOperator<'%', Other...>(library, "opMod");
    }(std::tuple<int64_t, float, double, ValueIn>());
    [&]<class... Other>(std::tuple<Other...>) {
        AddOperator<'&', Other...>(library, "opAnd");
        AddOperator<'|', Other...>(library, "opOr");
        AddOperator<'^', Other...>(library, "opXor");
        AddOperator<'<', Other...>(library, "opShl");
        AddOperator<'>', Other...>(library, "opShr");
        AddOperator<'u', Other...>(library, "opUShr");
    }(std::tuple<int64_t, ValueIn>());
    library.Method("opCom", [](const Value& self) { return Calculate('^', self, Value(-1)); });
    library.Method("opNeg", [](const Value& self) { return Calculate('*', self, Value(-1)); });
    library.Show(true);
}

}  // namespace

void RegisterValues(Library& library) {
    // A handle that is null can't be passed as a variable of any type; the second forms take those of native objects.
    library.Constructor([](AnyIn any) { return any.value; });
    library.Constructor([](const Object* object) { return ValueOfHandle(object); });
    library.Method("opAssign",
                   [](Value& self, const Object* object) -> Value& { return self = ValueOfHandle(object); });
    library.Method("opAssign", [](Value& self, AnyIn any) -> Value& { return self = any.value; });
    library.Method("opImplConv", [](const Value& self, AnyOut out) { out.Write(self); });
    library.Method("opImplCast", [](const Value& self, AnyOut out) { out.Write(self); });
    library.Method("opImplCast", [](const Value& self) { return MakeRef<ValueBox>(self); });
    library.Method("opEquals", [](const Value& self, AnyIn any) { return AreEqual(self, any.value); });
    library.Method("opEquals", AreEqual);
    library.Method("opCmp", CompareOperands);
    library.Method("IsNone", [](const Value& self) { return self.IsNone(); });
    library.Method("TypeName", [](const Value& self) {
        if (const View* view = self.If<View>()) return std::string(view->shape.key ? "Map" : "List");
        const auto* link = dynamic_cast<const ScriptLink*>(self.If<Object>());
        return link && link->Class() ? link->Class()->Name() : self.TypeName();
    });
    library.Method("ToText", [](const Value& self) { return TextOf(self); });
    library.Method("TryGet", [](const Value& self, AnyOut out) {
        const bool fits = !self.IsNone() && out.Takes(self);
        fits ? out.Write(self) : out.Reset();
        return fits;
    });
    library.Method("Call", [](const Value& self) { return Throwing(self.As<Callback>())({}); });
    library.Method("Call", [](const Value& self, HandleTo<const List> arguments) {
        return Throwing(self.As<Callback>())(detail::ItemsOf(arguments.object ? arguments->Copy() : Value()));
    });
    RegisterArithmetic(library);
}

}  // namespace engine::script
