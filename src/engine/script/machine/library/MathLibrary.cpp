#include "engine/core/math/Bounds.h"
#include "engine/core/math/Matrix4.h"
#include "engine/core/math/Ray.h"
#include "engine/core/math/Rect.h"
#include "engine/core/types/TypeOf.h"
#include "engine/script/Ordering.h"
#include "engine/script/machine/library/Library.h"

#include <fmt/format.h>

namespace engine::script {
namespace {

// With its fields, and a constructor with one parameter for each.
template <class T>
void AddRecord(Library& library, std::string_view name) {
    library.Type<T>(name);
    [&]<template <class...> class Fields, class... Field>(Fields<Field...>) {
        (library.Field(Field::name, Field::pointer), ...);
        library.Constructor([](std::remove_cvref_t<decltype(T().*Field::pointer)>... parts) { return T{parts...}; });
    }(boost::describe::describe_members<T, boost::describe::mod_public>());
    if constexpr (std::equality_comparable<T>) library.Method("opEquals", [](T a, T b) { return a == b; });
}

// a + b * factor. Whole numbers wrap, as the scripts' own do.
int32_t AddScaled(int32_t a, int32_t b, int32_t factor) {
    return static_cast<int32_t>(static_cast<uint32_t>(a) + static_cast<uint32_t>(b) * static_cast<uint32_t>(factor));
}
Vector2Int AddScaled(Vector2Int a, Vector2Int b, int32_t factor) {
    return {AddScaled(a.x, b.x, factor), AddScaled(a.y, b.y, factor)};
}
Vector3Int AddScaled(Vector3Int a, Vector3Int b, int32_t factor) {
    return {AddScaled(a.x, b.x, factor), AddScaled(a.y, b.y, factor), AddScaled(a.z, b.z, factor)};
}

template <class T, class Factor>
void AddArithmetic(Library& library, auto sum, auto difference, auto product) {
    using Sum = decltype(sum);
    using Difference = decltype(difference);
    using Product = decltype(product);
    library.Method("opAdd", [](T a, T b) { return Sum()(a, b); });
    library.Method("opSub", [](T a, T b) { return Difference()(a, b); });
    library.Method("opNeg", [](T a) { return Product()(a, -1); });
    library.Method("opMul", [](T a, Factor factor) { return Product()(a, factor); });
    library.Method("opMul_r", [](T a, Factor factor) { return Product()(a, factor); });
    library.Method("opAddAssign", [](T& a, T b) -> T& { return a = Sum()(a, b); });
    library.Method("opSubAssign", [](T& a, T b) -> T& { return a = Difference()(a, b); });
    library.Method("opMulAssign", [](T& a, Factor factor) -> T& { return a = Product()(a, factor); });
}

template <class T>
void AddFloatArithmetic(Library& library) {
    AddArithmetic<T, float>(library, std::plus(), std::minus(), [](T a, float factor) { return a * factor; });
}

template <class T>
void AddWholeArithmetic(Library& library) {
    AddArithmetic<T, int32_t>(
        library, [](T a, T b) { return AddScaled(a, b, 1); }, [](T a, T b) { return AddScaled(a, b, -1); },
        [](T a, int32_t factor) { return AddScaled(T(), a, factor); });
}

RectInt Checked(RectInt rect) {
    const auto fits = [](int64_t from, int64_t length) { return std::in_range<int32_t>(from + length); };
    if (!fits(rect.x, rect.width) || !fits(rect.y, rect.height))
        throw std::overflow_error("the rectangle ends too far out");
    return rect;
}

template <FloatVector V>
void AddVector(Library& library, std::string_view name) {
    AddRecord<V>(library, name);
    AddFloatArithmetic<V>(library);
    library.Method("opDiv", [](V a, float divisor) { return a / divisor; });
    library.Method("opDivAssign", [](V& a, float divisor) -> V& { return a /= divisor; });
    library.Method("Length", [](V a) { return a.Length(); });
    library.Method("SquaredLength", [](V a) { return a.SquaredLength(); });
    library.Method("Normalised", [](V a) { return a.Normalised(); });
    library.Function(fmt::format("{}::Zero", name), V::Zero);
    library.Function(fmt::format("{}::One", name), V::One);
    library.Function("Math::Dot", [](V a, V b) { return Dot(a, b); });
    library.Function("Math::Scale", Scale<V>);
    library.Function("Math::Distance", Distance<V>);
    library.Function("Math::Angle", Angle<V>);
    library.Function("Math::Lerp", Lerp<V>);
    library.Function("Math::MoveTowards", MoveTowards<V>);
}

// Without a function for each combination of these the compiler would find several equally good, or one that cuts off
// fractions.
using Numbers = boost::mp11::mp_list<int32_t, uint32_t, int64_t, uint64_t, float, double, ValueIn>;
using SmallNumbers = boost::mp11::mp_list<int8_t, uint8_t, int16_t, uint16_t>;

// Numbers of different kinds give the widest, and at least an int; with a Value among them they give one. Only uint64s
// give an unsigned number, so that `Math::Max(a.length(), b.length()) - 1` may be negative.
template <class Number>
using AsResult =
    std::conditional_t<std::same_as<Number, ValueIn>, Value,
                       std::conditional_t<(sizeof(Number) < 4), int32_t,
                                          std::conditional_t<std::unsigned_integral<Number>, int64_t, Number>>>;
template <class... Number>
using Widest =
    std::conditional_t<(std::same_as<Number, uint64_t> && ...), uint64_t, std::common_type_t<AsResult<Number>...>>;

template <class Result, class Number>
Result As(const Number& number) {
    if constexpr (std::same_as<Result, Value> && std::is_arithmetic_v<Number>) {
        return ToValue(number);
    } else {
        return static_cast<Result>(number);
    }
}

template <class A, class B>
bool IsLess(const A& a, const B& b) {
    using Both = Widest<A, B>;
    if constexpr (std::integral<A> && std::integral<B>) {
        return std::cmp_less(a, b);
    } else if constexpr (std::same_as<Both, Value>) {
        return CompareOperands(As<Value>(a), As<Value>(b)) < 0;
    } else {
        return As<Both>(a) < As<Both>(b);
    }
}

// The reference shows those for numbers of one kind.
template <class Number, class... Others>
constexpr bool isShown = std::is_arithmetic_v<Number> && sizeof(Number) >= 4 && (std::same_as<Number, Others> && ...);

template <class A, class B>
void AddMinAndMax(Library& library) {
    using Result = Widest<A, B>;
    library.Show(isShown<A, B>);
    library.Function("Math::Min", [](A a, B b) { return IsLess(b, a) ? As<Result>(b) : As<Result>(a); });
    library.Function("Math::Max", [](A a, B b) { return IsLess(a, b) ? As<Result>(b) : As<Result>(a); });
}

template <class A, class Low, class High>
void AddClamp(Library& library) {
    library.Show(isShown<A, Low, High>);
    library.Function("Math::Clamp", [](A value, Low low, High high) {
        using Result = Widest<A, Low, High>;
        if (IsLess(value, low)) return As<Result>(low);
        return IsLess(high, value) ? As<Result>(high) : As<Result>(value);
    });
}

void AddLimits(Library& library) {
    using namespace boost::mp11;
    using AllNumbers = mp_append<Numbers, SmallNumbers>;
    mp_for_each<mp_product<mp_list, AllNumbers, AllNumbers>>(
        [&]<class A, class B>(mp_list<A, B>) { AddMinAndMax<A, B>(library); });
    mp_for_each<mp_product<mp_list, Numbers, Numbers, Numbers>>(
        [&]<class A, class B, class C>(mp_list<A, B, C>) { AddClamp<A, B, C>(library); });
    mp_for_each<mp_product<mp_list, SmallNumbers, mp_remove<Numbers, uint64_t>>>(
        [&]<class Small, class Number>(mp_list<Small, Number>) {
            AddClamp<Small, Number, Number>(library);
            AddClamp<Number, Small, Small>(library);
        });
    mp_for_each<SmallNumbers>([&]<class Small>(Small) { AddClamp<Small, Small, Small>(library); });
    library.Show(true);
}

template <class Number>
double AsDouble(const Number& number) {
    if constexpr (std::same_as<Number, ValueIn>) {
        return number.value.template Number<double>();
    } else {
        return static_cast<double>(number);
    }
}

template <class Number, class... Others>
constexpr bool isAmong = (std::same_as<Number, Others> || ...);

// All numbers find one of these that is nearer than the others.
using WideNumbers = boost::mp11::mp_list<int64_t, uint64_t, float, double, ValueIn>;

// Floats give a float. A double, which holds any int, comes of all else.
template <class... Number>
using Real = std::conditional_t<isAmong<float, Number...> && !isAmong<double, Number...>, float, double>;

template <auto function, class... Number>
void AddFunctionOf(Library& library, std::string_view name) {
    library.Show(isShown<Number...> && isAmong<double, Number...>);
    library.Function(name,
                     [](Number... numbers) { return static_cast<Real<Number...>>(function(AsDouble(numbers)...)); });
    library.Show(true);
}

template <double function(double)>
void AddFunction(Library& library, std::string_view name) {
    boost::mp11::mp_for_each<WideNumbers>([&]<class A>(A) { AddFunctionOf<function, A>(library, name); });
}

template <double function(double, double)>
void AddFunction(Library& library, std::string_view name) {
    using namespace boost::mp11;
    mp_for_each<mp_product<mp_list, WideNumbers, WideNumbers>>(
        [&]<class A, class B>(mp_list<A, B>) { AddFunctionOf<function, A, B>(library, name); });
}

double FractionOf(double number) {
    return number - std::trunc(number);
}

// Whether the numbers differ by less than that part of their sum.
template <class Number>
bool AreClose(Number a, Number b, Number part) {
    const Number difference = std::abs(a - b);
    return a == b || difference < part * (a == 0 || b == 0 ? 1 : std::abs(a) + std::abs(b));
}

// By the names that they have in AngelScript's own library.
void AddFunctions(Library& library) {
    AddFunction<::sin>(library, "sin");
    AddFunction<::cos>(library, "cos");
    AddFunction<::tan>(library, "tan");
    AddFunction<::asin>(library, "asin");
    AddFunction<::acos>(library, "acos");
    AddFunction<::atan>(library, "atan");
    AddFunction<::atan2>(library, "atan2");
    AddFunction<::sinh>(library, "sinh");
    AddFunction<::cosh>(library, "cosh");
    AddFunction<::tanh>(library, "tanh");
    AddFunction<::log>(library, "log");
    AddFunction<::log10>(library, "log10");
    AddFunction<::pow>(library, "pow");
    AddFunction<::sqrt>(library, "sqrt");
    AddFunction<::ceil>(library, "ceil");
    AddFunction<::floor>(library, "floor");
    AddFunction<::fabs>(library, "abs");
    AddFunction<FractionOf>(library, "fraction");
    library.Function("closeTo", [](float a, float b) { return AreClose(a, b, 1e-5f); });
    library.Function("closeTo", AreClose<float>);
    library.Function("closeTo", [](double a, double b) { return AreClose(a, b, 1e-10); });
    library.Function("closeTo", AreClose<double>);
    library.Function("fpFromIEEE", [](uint32_t bits) { return std::bit_cast<float>(bits); });
    library.Function("fpFromIEEE", [](uint64_t bits) { return std::bit_cast<double>(bits); });
    library.Function("fpToIEEE", [](float number) { return std::bit_cast<uint32_t>(number); });
    library.Function("fpToIEEE", [](double number) { return std::bit_cast<uint64_t>(number); });
}

void AddScalars(Library& library) {
    AddLimits(library);
    AddFunctions(library);
    library.Function("Math::Pi", [] { return Pi; });
    library.Function("Math::Round", Round<int32_t>);
    library.Function("Math::Floor", Floor<int32_t>);
    library.Function("Math::Ceiling", Ceiling<int32_t>);
    library.Function("Math::Clamp01", Clamp01);
    library.Function("Math::Approximately", Approximately);
    library.Function("Math::InverseLerp", InverseLerp);
    library.Function("Math::Repeat", Repeat);
    library.Function("Math::Lerp", [](float from, float to, float factor) { return Lerp(from, to, factor); });
    library.Function("Math::MoveTowards", [](float from, float to, float step) { return MoveTowards(from, to, step); });
}

void AddVectors(Library& library) {
    AddVector<Vector2>(library, "Vector2");
    AddVector<Vector3>(library, "Vector3");
    AddVector<Vector4>(library, "Vector4");
    library.Function("Vector3::Right", Vector3::Right);
    library.Function("Vector3::Up", Vector3::Up);
    library.Function("Vector3::Forward", Vector3::Forward);
    library.Function("Math::Cross", [](Vector3 a, Vector3 b) { return Cross(a, b); });
    AddRecord<Vector2Int>(library, "Vector2Int");
    AddWholeArithmetic<Vector2Int>(library);
    AddRecord<Vector3Int>(library, "Vector3Int");
    AddWholeArithmetic<Vector3Int>(library);
}

void AddRotations(Library& library) {
    AddRecord<Quaternion>(library, "Quaternion");
    library.Method("opMul", [](Quaternion a, Quaternion b) { return a * b; });
    library.Method("opMul", [](Quaternion a, Vector3 point) { return a * point; });
    library.Method("Angles", [](Quaternion a) { return a.Angles(); });
    library.Method("Inverse", [](Quaternion a) { return a.Inverse(); });
    library.Function("Quaternion::Euler", [](Vector3 angles) { return Quaternion::Euler(angles); });
    library.Function("Quaternion::Euler", [](float x, float y, float z) { return Quaternion::Euler(x, y, z); });
    library.Function("Quaternion::AngleAxis", Quaternion::AngleAxis);
    library.Function("Quaternion::LookRotation", Quaternion::LookRotation);
    library.Function("Math::Slerp", Slerp);

    library.Type<Matrix4>("Matrix4");
    library.Method("opEquals", [](const Matrix4& a, const Matrix4& b) { return a == b; });
    library.Method("opMul", [](const Matrix4& a, const Matrix4& b) { return a * b; });
    library.Method("opMul", [](const Matrix4& a, Vector4 vector) { return a * vector; });
    library.Method("get_opIndex", [](const Matrix4& a, int column) { return a.columns[Within(column, 4)]; });
    library.Method("set_opIndex", [](Matrix4& a, int column, Vector4 to) { a.columns[Within(column, 4)] = to; });
    library.Method("TransformPoint", [](const Matrix4& a, Vector3 point) { return a.TransformPoint(point); });
    library.Method("TransformVector", [](const Matrix4& a, Vector3 vector) { return a.TransformVector(vector); });
    library.Method("Inverse", [](const Matrix4& a) { return a.Inverse(); });
    library.Function("Matrix4::Compose", Matrix4::Compose);
}

void AddColours(Library& library) {
    AddRecord<Colour>(library, "Colour");
    AddFloatArithmetic<Colour>(library);
    AddRecord<Colour32>(library, "Colour32");
    library.Constructor([](float r, float g, float b) { return Colour{r, g, b}; });
    library.Constructor(ToColour, "explicit");
    library.Constructor(ToColour32, "explicit");
    library.Method("opMul", [](Colour a, Colour b) { return a * b; });
    library.Function("Math::Lerp", [](Colour from, Colour to, float factor) { return Lerp(from, to, factor); });
}

void AddAreas(Library& library) {
    AddRecord<Rect>(library, "Rect");
    library.Method("Centre", [](Rect rect) { return rect.Centre(); });
    library.Method("Contains", [](Rect rect, Vector2 point) { return rect.Contains(point); });
    library.Method("Overlaps", [](Rect a, Rect b) { return a.Overlaps(b); });
    AddRecord<RectInt>(library, "RectInt");
    library.Method("Contains", [](RectInt rect, Vector2Int cell) { return Checked(rect).Contains(cell); });
    library.Method("Overlaps", [](RectInt a, RectInt b) { return Checked(a).Overlaps(Checked(b)); });
    AddRecord<Bounds>(library, "Bounds");
    library.Method("Contains", [](Bounds box, Vector3 point) { return box.Contains(point); });
    AddRecord<Ray>(library, "Ray");
    library.Method("PointAt", [](Ray ray, float distance) { return ray.PointAt(distance); });
}

}  // namespace

void RegisterMaths(Library& library) {
    AddScalars(library);
    AddVectors(library);
    AddRotations(library);
    AddColours(library);
    AddAreas(library);
}

}  // namespace engine::script
