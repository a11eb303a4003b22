#pragma once

// How C++ types turn into Values and back. These are the types that a description may hold:
//
//   bool, int32, int64, float, double, std::string, Bytes, the vectors, Quaternion, Colour, Value    as they are
//   other whole numbers, std::byte         as int32 where that holds them all, else as int64
//   enumerations                           as int32
//   std::string_view, const char*, path    as text
//   T*, T&, Ref<T>, Weak<T> of an Object   as that object
//   const T* of any other class            as a row
//   a described class by value             as a copy in a RecordBox
//   optional, unique_ptr, shared_ptr       as none or a copy of the element
//   sequences, sets, arrays, spans, pairs  as a List of copies
//   maps                                   as a Map of copies
//   std::function                          as a Callback
//   Event                                  to be subscribed to
//   std::atomic<U>, or a class with `using ShownAs = U;` that converts to U       as U
//
// On the way back a number may be of any kind, as long as the type can hold it.
//
// A parameter may also be a reference through which the function changes a number, text, record or container.
// Any other type joins by specialising Conversion.

#include "engine/core/Event.h"
#include "engine/core/types/TypeInfo.h"

#include <array>
#include <exception>
#include <filesystem>
#include <limits>
#include <optional>

namespace engine {

// Has `static constexpr Shape Form()`, `static Value To(const T&)` and, where that can be done,
// `static T From(const Value&)`.
template <class T>
struct Conversion;

template <class T>
Value ToValue(const T& variable) {
    return Conversion<T>::To(variable);
}

// Throws ValueError when the kind doesn't fit.
template <class T>
T FromValue(const Value& value) {
    return Conversion<T>::From(value);
}

template <class T>
concept MadeFromValue = requires(const Value& value) { Conversion<T>::From(value); };

namespace detail {

template <class T>
constexpr Shape MakeShape() {
    Shape shape = Conversion<T>::Form();
    if constexpr (requires(const T& variable) { Conversion<T>::To(variable); }) {
        shape.read = [](const void* variable) { return Conversion<T>::To(*static_cast<const T*>(variable)); };
    }
    if constexpr (requires(T& variable, const Value& value) { variable = Conversion<T>::From(value); }) {
        shape.write = [](void* variable, const Value& value) {
            *static_cast<T*>(variable) = Conversion<T>::From(value);
        };
    }
    return shape;
}

template <class T>
inline constexpr Shape shape = MakeShape<T>();
template <>
inline constexpr Shape shape<void> = {};

}  // namespace detail

template <class T>
inline constexpr const Shape* shapeOf = &detail::shape<std::remove_cvref_t<T>>;

namespace detail {

template <class T>
concept IsObject = std::derived_from<std::remove_cv_t<T>, Object>;
template <class T>
concept IsPlain = plainKind<T> != ValueKind::None && !std::same_as<T, Callback>;
template <class T>
concept IsShownAsOther = requires { typename T::ShownAs; };
template <class T>
concept IsTextView = std::same_as<T, std::string_view> || std::same_as<std::decay_t<const T>, const char*>;
template <class T>
concept IsRange = !IsObject<T> && !IsPlain<T> && !IsTextView<T> && !IsShownAsOther<T> && requires(const T& range) {
    typename T::value_type;
    range.begin() != range.end();
};
template <class T>
concept IsMap = IsRange<T> && requires { typename T::mapped_type; };
template <class T>
concept IsRecord =
    boost::describe::has_describe_members<T>::value && !IsObject<T> && !IsPlain<T> && !IsRange<T> && !IsShownAsOther<T>;
template <class T>
concept IsSpan = std::same_as<T, std::span<const typename T::value_type>>;

// Of a parameter's type.
template <class P>
concept IsChanged =
    std::is_lvalue_reference_v<P> && !std::is_const_v<std::remove_reference_t<P>> && !IsObject<std::remove_cvref_t<P>>;

template <class T>
inline constexpr Shape changedShape = [] {
    Shape changed = shape<T>;
    changed.byReference = true;
    return changed;
}();

// Of a parameter or result.
template <class P>
constexpr const Shape* ShapeOfUse() {
    if constexpr (IsChanged<P>) {
        return &changedShape<std::remove_cvref_t<P>>;
    } else if constexpr (std::same_as<P, const List&> || std::same_as<P, const Map&>) {
        return shapeOf<std::remove_reference_t<P>*>;
    } else {
        return shapeOf<P>;
    }
}

template <class... Parameters>
inline constexpr std::array<const Shape*, sizeof...(Parameters)> shapesOf = {ShapeOfUse<Parameters>()...};

[[noreturn]] void ThrowOutOfRange(int64_t number);
[[noreturn]] void ThrowWrongCount(size_t given, size_t wanted);

// None counts as empty.
std::span<const Value> ItemsOf(const Value& list);
Map::Walk EntriesOf(const Value& map);

void* RecordIn(const Value& value, const TypeInfo& type, bool toChange);

// The three below live until the end of the expression that makes the call.

// The variable for a parameter T&. Where the argument is an InOut, that gets what the function has left in it.
template <class T>
class Referred {
public:
    explicit Referred(const Value& argument)
        : _inOut(argument.If<InOut>()), _variable(FromValue<T>(_inOut ? _inOut->value : argument)) {}
    ~Referred() {
        if (_inOut) _inOut->value = ToValue<T>(_variable);
    }
    operator T&() { return _variable; }

private:
    InOut* _inOut;
    T _variable;
};

// A record in a Value that changes the record itself.
class RecordLoan {
public:
    RecordLoan(const TypeInfo& type, void* record);
    ~RecordLoan();
    Value Lent() const { return _box; }

private:
    Ref<RecordBox> _box;
};

// A container in a Value whose changes are copied back, unless the call fails.
template <class T>
class ContainerLoan {
public:
    explicit ContainerLoan(T& container) : _container(container), _copy(ToValue<T>(container)) {}
    ~ContainerLoan() noexcept(false) {
        if (std::uncaught_exceptions() == _exceptions) _container = FromValue<T>(_copy);
    }
    Value Lent() const { return _copy; }

private:
    T& _container;
    const Value _copy;
    const int _exceptions = std::uncaught_exceptions();
};

template <class T>
struct NoLoan {
    const T& variable;
    Value Lent() const { return ToValue<T>(variable); }
};

// `Lend<P>(parameter).Lent()` is the Value through which a parameter of type P is handed on.
template <class P>
auto Lend(std::remove_reference_t<P>& parameter) {
    using T = std::remove_cvref_t<P>;
    if constexpr (IsChanged<P> && IsRecord<T>) {
        return RecordLoan(TypeOf<T>(), &parameter);
    } else if constexpr (IsChanged<P> && IsRange<T> && MadeFromValue<T>) {
        return ContainerLoan<T>(parameter);
    } else {
        return NoLoan<T>{parameter};
    }
}

template <class T>
concept IsDictionary = requires(T& map, typename T::key_type key, typename T::mapped_type element) {
    map.Add(key, element);
    &map.Key(0);
    &map.At(0);
    map.Find(key);
    map.Remove(key);
};

// Of a sequence, set or map. Few of the container's functions are used, since each costs compile time.
template <class T>
struct InPlace {
    using Entry = ContainerAccess::Entry;

    static constexpr bool keyed = requires { typename T::key_type; };
    static constexpr bool stepsAtOnce = IsDictionary<T> || requires(T& range) { range.begin() + 1; };

    static T& Of(const void* container) { return *static_cast<T*>(const_cast<void*>(container)); }
    static void* Writable(const void* element) { return const_cast<void*>(element); }
    static auto KeyFrom(const Value& key) { return FromValue<typename T::key_type>(key); }

    static Entry EntryAt(const auto& place) {
        if constexpr (IsMap<T>) {
            return {&place->first, Writable(&place->second)};
        } else {
            return {keyed ? &*place : nullptr, Writable(&*place)};
        }
    }

    static Entry Step(void* container, [[maybe_unused]] const Value* key, size_t steps) {
        T& all = Of(container);
        if (steps >= all.size()) return {};
        if constexpr (IsDictionary<T>) {
            return {&all.Key(static_cast<int>(steps)), &all.At(static_cast<int>(steps))};
        } else if constexpr (stepsAtOnce) {
            return EntryAt(all.begin() + steps);
        } else {
            auto place = all.begin();
            if constexpr (keyed) place = key ? all.find(KeyFrom(*key)) : place;
            for (; steps > 0 && place != all.end(); --steps) ++place;
            return place == all.end() ? Entry() : EntryAt(place);
        }
    }

    static void* Find(void* container, const Value& key) {
        if constexpr (IsDictionary<T>) {
            return Of(container).Find(KeyFrom(key));
        } else {
            const auto place = Of(container).find(KeyFrom(key));
            return place == Of(container).end() ? nullptr : EntryAt(place).element;
        }
    }

    static void Put(void* container, const Value& key, [[maybe_unused]] const Value& element) {
        T& all = Of(container);
        if constexpr (IsMap<T>) {
            all.insert_or_assign(KeyFrom(key), FromValue<typename T::mapped_type>(element));
        } else if constexpr (keyed) {
            all.insert(KeyFrom(key));
        } else {
            all.push_back(FromValue<typename T::value_type>(element));
            for (size_t i = all.size() - 1, index = key.As<int32_t>(); i > index; --i) std::swap(all[i], all[i - 1]);
        }
    }

    static void Erase(void* container, const Value& key) {
        T& all = Of(container);
        if constexpr (IsDictionary<T>) {
            all.Remove(KeyFrom(key));
        } else if constexpr (keyed) {
            all.erase(KeyFrom(key));
        } else {
            size_t index = key.As<int32_t>();
            if constexpr (requires { all.pop_front(); }) {
                if (index == 0) return all.pop_front();
            }
            for (; index + 1 < all.size(); ++index) all[index] = std::move(all[index + 1]);
            all.pop_back();
        }
    }

    static constexpr bool Usable() {
        if constexpr (IsDictionary<T>) {
            return MadeFromValue<T>;
        } else if constexpr (keyed) {
            return requires(T& all, typename T::key_type key) {
                requires MadeFromValue<typename T::key_type>;
                &*all.find(key);
                all.erase(key);
                all.size();
            };
        } else {
            return requires(T& all) {
                { &*all.begin() } -> std::convertible_to<const typename T::value_type*>;
                all.size();
            };
        }
    }

    static constexpr ContainerAccess Make() {
        ContainerAccess access{[](const void* container) -> size_t { return Of(container).size(); }, Step, stepsAtOnce};
        if constexpr (keyed) access.find = Find;
        if constexpr (MadeFromValue<T> && (keyed || requires(T& all) { all.pop_back(), all[0] = std::move(all[0]); })) {
            access.put = Put;
            access.erase = Erase;
        }
        if constexpr (IsDictionary<T>) {
            access.add = [](void* container, const Value& key, const Value& element) {
                Of(container).Add(KeyFrom(key), FromValue<typename T::mapped_type>(element));
            };
        }
        return access;
    }
};

template <class T>
inline constexpr ContainerAccess access = InPlace<T>::Make();

template <class T>
constexpr const ContainerAccess* AccessOf() {
    if constexpr (InPlace<T>::Usable()) return &access<T>;
    return nullptr;
}

template <class Holder, class T>
struct ObjectConversion {
    static constexpr Shape Form() {
        return {.kind = IsObject<T> ? ShapeKind::Object : ShapeKind::Row,
                .type = &typeid(T),
                .isInstance = [](const Value& value) { return value.If<std::remove_cv_t<T>>() != nullptr; },
                .owning = std::same_as<Holder, Ref<T>>,
                .weak = std::same_as<Holder, Weak<T>>,
                .constant = std::is_const_v<T>};
    }
    static Value To(const Holder& holder) { return Value(holder); }
    static Holder From(const Value& value) { return value.As<T*>(); }
};

template <class Holder, class T>
struct OptionalConversion {
    static constexpr Shape Form() {
        return {.kind = ShapeKind::Optional,
                .constant = std::is_const_v<std::remove_reference_t<decltype(*std::declval<Holder&>())>>,
                .element = shapeOf<T>,
                .held = [](void* optional) -> void* {
                    Holder& holder = *static_cast<Holder*>(optional);
                    return holder ? const_cast<T*>(&*holder) : nullptr;
                }};
    }
    static Value To(const Holder& holder) { return holder ? ToValue<T>(*holder) : Value(); }
    static Holder From(const Value& value)
        requires MadeFromValue<T>
    {
        if (value.IsNone()) return {};
        if constexpr (std::same_as<Holder, std::optional<T>>) {
            return FromValue<T>(value);
        } else {
            return std::make_unique<T>(FromValue<T>(value));
        }
    }
};

}  // namespace detail

// The value as an argument for a parameter of type P. It may point into the value.
template <class P>
decltype(auto) ArgumentFrom(const Value& value) {
    using T = std::remove_cvref_t<P>;
    if constexpr (detail::IsObject<T>) {
        T* object = value.If<T>();
        if (!object) value.ThrowIsNot(typeid(T));
        return *object;
    } else if constexpr (detail::IsRecord<T> && std::is_lvalue_reference_v<P>) {
        return *static_cast<T*>(detail::RecordIn(value, TypeOf<T>(), detail::IsChanged<P>));
    } else if constexpr (detail::IsChanged<P>) {
        return detail::Referred<T>(value);
    } else if constexpr (std::same_as<T, std::string_view>) {
        return value.As<std::string_view>();
    } else if constexpr (std::same_as<T, ByteSpan>) {
        if (!value.If<Bytes>()) value.ThrowIsNot(typeid(Bytes));
        return ByteSpan(*value.If<Bytes>());
    } else if constexpr (detail::IsSpan<T>) {
        return FromValue<std::vector<typename T::value_type>>(value);
    } else {
        return FromValue<T>(value);
    }
}

// Calls a function that takes Parameters with values for them, and gives its result as a value.
template <class... Parameters, class Function>
Value CallWithValues(Function&& function, [[maybe_unused]] const Value* arguments) {
    return [&]<size_t... I>(std::index_sequence<I...>) -> Value {
        using Result = decltype(function(ArgumentFrom<Parameters>(arguments[I])...));
        if constexpr (std::is_void_v<Result>) {
            function(ArgumentFrom<Parameters>(arguments[I])...);
            return {};
        } else {
            return ToValue<std::remove_cvref_t<Result>>(function(ArgumentFrom<Parameters>(arguments[I])...));
        }
    }(std::index_sequence_for<Parameters...>());
}

template <>
struct Conversion<Value> {
    static constexpr Shape Form() { return {.kind = ShapeKind::Any}; }
    static Value To(const Value& value) { return value; }
    static Value From(const Value& value) { return value; }
};

template <class T>
    requires(detail::IsPlain<T> && !std::integral<T>) || std::same_as<T, bool>
struct Conversion<T> {
    static constexpr Shape Form() { return {.kind = ShapeKind::Plain, .plain = plainKind<T>}; }
    static Value To(const T& plain) { return plain; }
    static T From(const Value& value) {
        if constexpr (std::floating_point<T>) {
            return value.Number<T>();
        } else {
            return value.As<T>();
        }
    }
};

template <class T>
    requires(std::integral<T> && !std::same_as<T, bool>)
struct Conversion<T> {
    using Limits = std::numeric_limits<T>;
    using Carrier = std::conditional_t<Limits::digits <= 31, int32_t, int64_t>;

    // A uint64 travels as the int64 with the same bits.
    static constexpr int64_t least = sizeof(T) == 8 ? INT64_MIN : static_cast<int64_t>(Limits::min());
    static constexpr int64_t greatest = sizeof(T) == 8 ? INT64_MAX : static_cast<int64_t>(Limits::max());

    static constexpr Shape Form() { return {ShapeKind::Plain, plainKind<Carrier>, least, greatest}; }
    static Value To(T number) { return static_cast<Carrier>(number); }
    static T From(const Value& value) {
        const int64_t number = value.Number<Carrier>();
        if (number < least || number > greatest) detail::ThrowOutOfRange(number);
        return static_cast<T>(number);
    }
};

template <class E>
    requires std::is_enum_v<E>
struct Conversion<E> {
    static constexpr Shape Form() {
        return {.kind = ShapeKind::Enum,
                .plain = ValueKind::Int32,
                .least = INT32_MIN,
                .greatest = INT32_MAX,
                .type = &typeid(E),
                .enumerators = Enumerators<E>()};
    }
    static Value To(E enumerator) { return enumerator; }
    static E From(const Value& value) { return static_cast<E>(value.Number<int32_t>()); }
};

template <>
struct Conversion<std::byte> {
    static constexpr Shape Form() { return Conversion<uint8_t>::Form(); }
    static Value To(std::byte byte) { return std::to_integer<int32_t>(byte); }
    static std::byte From(const Value& value) { return std::byte{FromValue<uint8_t>(value)}; }
};

template <detail::IsTextView T>
struct Conversion<T> {
    static constexpr Shape Form() { return Conversion<std::string>::Form(); }
    static Value To(const T& text) { return text; }
};

template <>
struct Conversion<std::filesystem::path> {
    static constexpr Shape Form() { return Conversion<std::string>::Form(); }
    static Value To(const std::filesystem::path& path) { return path.string(); }
    static std::filesystem::path From(const Value& value) { return value.As<std::string_view>(); }
};

template <>
struct Conversion<ByteSpan> {
    static constexpr Shape Form() { return Conversion<Bytes>::Form(); }
    static Value To(ByteSpan bytes) { return ToBytes(bytes); }
};

template <class T>
    requires detail::IsObject<T> || (std::is_class_v<T> && std::is_const_v<T>)
struct Conversion<T*> : detail::ObjectConversion<T*, T> {};
template <class T>
struct Conversion<Ref<T>> : detail::ObjectConversion<Ref<T>, T> {};
template <class T>
struct Conversion<Weak<T>> : detail::ObjectConversion<Weak<T>, T> {};

// An Object that is passed or returned by reference.
template <detail::IsObject T>
struct Conversion<T> {
    static constexpr Shape Form() { return Conversion<T*>::Form(); }
    static Value To(const T& object) { return &object; }
};

template <detail::IsRecord T>
struct Conversion<T> {
    static constexpr Shape Form() { return {.kind = ShapeKind::Record, .type = &typeid(T), .record = &TypeOf<T>}; }
    static Value To(const T& record) { return MakeRef<RecordBox>(TypeOf<T>(), new T(record)); }
    static T From(const Value& value) { return ArgumentFrom<const T&>(value); }
};

template <detail::IsShownAsOther T>
struct Conversion<T> {
    using Other = typename T::ShownAs;
    static constexpr Shape Form() {
        Shape shape = Conversion<Other>::Form();
        shape.access = nullptr;  // these are for an Other
        shape.held = nullptr;
        return shape;
    }
    static Value To(const T& variable) { return ToValue<Other>(static_cast<Other>(variable)); }
    static T From(const Value& value)
        requires MadeFromValue<Other> && std::constructible_from<T, Other>
    {
        return T(FromValue<Other>(value));
    }
};

template <class T>
struct Conversion<std::atomic<T>> : Conversion<T> {};

template <class T>
struct Conversion<std::optional<T>> : detail::OptionalConversion<std::optional<T>, T> {};
template <class T>
struct Conversion<std::unique_ptr<T>> : detail::OptionalConversion<std::unique_ptr<T>, std::remove_const_t<T>> {};
template <class T>
struct Conversion<std::shared_ptr<T>> : detail::OptionalConversion<std::shared_ptr<T>, std::remove_const_t<T>> {};

template <class T>
    requires(detail::IsRange<T> && !detail::IsMap<T>)
struct Conversion<T> {
    using Element = typename T::value_type;
    static constexpr bool appends = requires(T& range, Element element) { range.push_back(std::move(element)); };
    static constexpr bool inserts = requires(T& range, Element element) { range.insert(std::move(element)); };
    static constexpr bool fixed = requires { std::tuple_size<T>::value; };

    static constexpr Shape Form() {
        return {.kind = ShapeKind::List, .element = shapeOf<Element>, .access = detail::AccessOf<T>()};
    }
    static Value To(const T& range) {
        const auto list = MakeRef<List>();
        for (const auto& element : range) list->items.push_back(ToValue<Element>(element));
        return list;
    }
    static T From(const Value& value)
        requires MadeFromValue<Element> && (appends || inserts || fixed)
    {
        const auto items = detail::ItemsOf(value);
        T range{};
        if constexpr (fixed) {
            if (items.size() != range.size()) detail::ThrowWrongCount(items.size(), range.size());
            for (size_t i = 0; i < items.size(); ++i) range[i] = FromValue<Element>(items[i]);
        } else if constexpr (appends) {
            for (const Value& item : items) range.push_back(FromValue<Element>(item));
        } else {
            for (const Value& item : items) range.insert(FromValue<Element>(item));
        }
        return range;
    }
};

template <class First, class Second>
struct Conversion<std::pair<First, Second>> {
    using Pair = std::pair<First, Second>;
    static constexpr Shape Form() { return {.kind = ShapeKind::List, .element = shapeOf<Value>}; }
    static Value To(const Pair& pair) { return MakeRef<List>(std::vector{ToValue(pair.first), ToValue(pair.second)}); }
    static Pair From(const Value& value)
        requires MadeFromValue<First> && MadeFromValue<Second>
    {
        const auto items = detail::ItemsOf(value);
        if (items.size() != 2) detail::ThrowWrongCount(items.size(), 2);
        return {FromValue<First>(items[0]), FromValue<Second>(items[1])};
    }
};

template <class T>
    requires(detail::IsRange<T> && detail::IsMap<T>)
struct Conversion<T> {
    using Key = typename T::key_type;
    using Element = typename T::mapped_type;
    static constexpr bool inserts =
        requires(T& map, Key key, Element element) { map.insert_or_assign(std::move(key), std::move(element)); };

    static constexpr Shape Form() {
        return {
            .kind = ShapeKind::Map, .element = shapeOf<Element>, .key = shapeOf<Key>, .access = detail::AccessOf<T>()};
    }
    static Value To(const T& entries) {
        const auto map = MakeRef<Map>();
        for (const auto& [key, element] : entries) map->Set(ToValue<Key>(key), ToValue<Element>(element));
        return map;
    }
    static T From(const Value& value)
        requires MadeFromValue<Key> && MadeFromValue<Element> && inserts
    {
        T map;
        for (const auto& [key, element] : detail::EntriesOf(value)) {
            map.insert_or_assign(FromValue<Key>(key), FromValue<Element>(element));
        }
        return map;
    }
};

template <class Result, class... Parameters>
struct Conversion<std::function<Result(Parameters...)>> {
    using Function = std::function<Result(Parameters...)>;

    static constexpr Shape Form() {
        return {.kind = ShapeKind::Callback, .element = shapeOf<Result>, .parameters = detail::shapesOf<Parameters...>};
    }
    static Value To(const Function& function) {
        if (!function) return {};
        return Callback([function](std::span<const Value> arguments) {
            constexpr size_t wanted = sizeof...(Parameters);
            if (arguments.size() != wanted) detail::ThrowWrongCount(arguments.size(), wanted);
            return CallWithValues<Parameters...>(function, arguments.data());
        });
    }
    static Function From(const Value& value) {
        if (value.IsNone()) return {};
        if (!value.If<Callback>()) value.ThrowIsNot(typeid(Callback));
        return Caller{value};
    }

    struct Caller {
        Value callback;

        Result operator()(Parameters... parameters) const {
            using Arguments = std::array<Value, sizeof...(Parameters)>;
            const Value result = (*callback.If<Callback>())(Arguments{detail::Lend<Parameters>(parameters).Lent()...});
            if constexpr (!std::is_void_v<Result>) return FromValue<Result>(result);
        }
    };
};

// Whether both were made from the same Value. Other functions have no identity.
template <class Function>
bool SameCallback(const Function& a, const Function& b) {
    using Caller = typename Conversion<Function>::Caller;
    const Caller* first = a.template target<Caller>();
    const Caller* second = b.template target<Caller>();
    return first && second && first->callback == second->callback;
}

// It takes any arguments, which no list of parameters can say.
template <>
struct Conversion<Callback> {
    static constexpr Shape Form() { return {.kind = ShapeKind::Any}; }
    static Value To(const Callback& callback) { return callback; }
    static Callback From(const Value& value) { return value.IsNone() ? Callback() : value.As<Callback>(); }
};

template <class... Parameters>
struct Conversion<Event<Parameters...>> {
    static constexpr Shape Form() {
        return {.kind = ShapeKind::Event,
                .element = shapeOf<void>,
                .parameters = detail::shapesOf<Parameters...>,
                .subscribe =
                    [](void* event, Callback handler) {
                        auto function = FromValue<std::function<void(Parameters...)>>(std::move(handler));
                        return static_cast<Event<Parameters...>*>(event)->Add(std::move(function));
                    },
                .clear = [](void* event) { static_cast<Event<Parameters...>*>(event)->Clear(); }};
    }
};

}  // namespace engine
