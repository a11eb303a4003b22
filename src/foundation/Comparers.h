#pragma once

#include "foundation/text/DateTime.h"

#include <any>
#include <array>
#include <chrono>
#include <cmath>
#include <cstdint>
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <variant>

// One comparer per kind of value, each at once an order and an equality with its hash. They have no state: any thread.
namespace game::DevCore {

template <class T>
class IComparerCommon {
public:
    virtual ~IComparerCommon() = default;

    // Negative, 0 or positive as x orders before, with or after y.
    virtual int Compare(const T& x, const T& y) const = 0;
    virtual bool Equals(const T& x, const T& y) const = 0;
    virtual int GetHashCode(const T& x) const = 0;

    // The same for boxes. An empty one orders first; one with another type is a std::invalid_argument.
    virtual int CompareBoxed(const std::any& x, const std::any& y) const = 0;
    virtual bool EqualsBoxed(const std::any& x, const std::any& y) const = 0;
    virtual int GetHashCodeBoxed(const std::any& x) const = 0;
};

// The boxed operations in terms of the typed ones, and the instance that all share.
template <class T, class TComparer>
class DefaultComparer : public IComparerCommon<T> {
public:
    static const TComparer& Instance() {
        static const TComparer instance;
        return instance;
    }

    int CompareBoxed(const std::any& x, const std::any& y) const final {
        if (!x.has_value() || !y.has_value()) return x.has_value() - y.has_value();
        return this->Compare(Unbox(x), Unbox(y));
    }

    bool EqualsBoxed(const std::any& x, const std::any& y) const final {
        if (&x == &y) return true;
        if (!x.has_value() || !y.has_value()) return x.has_value() == y.has_value();
        return this->Equals(Unbox(x), Unbox(y));
    }

    int GetHashCodeBoxed(const std::any& x) const final { return x.has_value() ? this->GetHashCode(Unbox(x)) : 0; }

protected:
    DefaultComparer() = default;

private:
    static T Unbox(const std::any& box) {
        if (const T* value = std::any_cast<T>(&box)) return *value;
        // Where T is optional, a box may hold the value itself.
        if constexpr (requires(T value) { value.has_value(); }) {
            if (const auto* value = std::any_cast<typename T::value_type>(&box)) return *value;
        }
        throw std::invalid_argument("InvalidArgumentForComparison");
    }
};

// The values that nothing but their comparers knows.

// ± digits / 10^scale, with up to 96 bits of digits and a scale up to 28.
struct Decimal {
    __uint128_t digits = 0;
    uint8_t scale = 0;
    bool negative = false;

    std::strong_ordering operator<=>(const Decimal& other) const;
    bool operator==(const Decimal& other) const { return *this <=> other == 0; }
};

// The bytes in the order in which its text shows them.
using Guid = std::array<uint8_t, 16>;

using TimeSpan = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;

struct IPEndPoint {
    using V4 = std::array<uint8_t, 4>;
    using V6 = std::array<uint8_t, 16>;

    std::variant<V4, V6> address;
    int port = 0;

    bool operator==(const IPEndPoint&) const = default;
};

struct Process {
    int id = 0;
};

// Equal values hash alike; a whole number of up to 32 bits is its own hash.
int HashOf(std::integral auto number) {
    if constexpr (sizeof number <= sizeof(int)) {
        return static_cast<int>(number);
    } else {
        return static_cast<int>(number ^ (number >> 32));
    }
}
int HashOf(double number);
int HashOf(const Decimal& number);
int HashOf(const Guid& guid);
int HashOf(DateTime time);
int HashOf(TimeSpan span);

// Goes by T's own operators. A NaN orders before every number and with another NaN, yet equals nothing.
template <class T>
class ValueComparer final : public DefaultComparer<T, ValueComparer<T>> {
public:
    int Compare(const T& x, const T& y) const override {
        if constexpr (std::floating_point<T>) {
            if (std::isnan(x) || std::isnan(y)) return std::isnan(y) - std::isnan(x);
        }
        return (y < x) - (x < y);
    }
    bool Equals(const T& x, const T& y) const override { return x == y; }
    int GetHashCode(const T& x) const override { return HashOf(x); }
};

using ByteComparer = ValueComparer<uint8_t>;
using SbyteComparer = ValueComparer<int8_t>;
using ShortComparer = ValueComparer<int16_t>;
using UshortComparer = ValueComparer<uint16_t>;
using IntComparer = ValueComparer<int32_t>;
using UintComparer = ValueComparer<uint32_t>;
using LongComparer = ValueComparer<int64_t>;
using UlongComparer = ValueComparer<uint64_t>;
using SingleComparer = ValueComparer<float>;
using DoubleComparer = ValueComparer<double>;
using DecimalComparer = ValueComparer<Decimal>;
using DateTimeComparer = ValueComparer<DateTime>;
using TimeSpanComparer = ValueComparer<TimeSpan>;
using GuidComparer = ValueComparer<Guid>;

// The next three take values that may be absent; where one must be there, they throw std::bad_optional_access.

// Orders as the device's language does, an absent text first; equal are the same bytes only.
class StringComparer final : public DefaultComparer<std::optional<std::string>, StringComparer> {
public:
    using Text = std::optional<std::string>;

    int Compare(const Text& x, const Text& y) const override;
    bool Equals(const Text& x, const Text& y) const override { return x == y; }
    int GetHashCode(const Text& x) const override;
};

// Orders by the octets from the last to the first, then by port. An IPv6 address has no order: std::domain_error.
class IPEndPointComparer final : public DefaultComparer<std::optional<IPEndPoint>, IPEndPointComparer> {
public:
    using Point = std::optional<IPEndPoint>;

    int Compare(const Point& x, const Point& y) const override;
    bool Equals(const Point& x, const Point& y) const override { return x == y; }
    int GetHashCode(const Point& x) const override;
};

// Goes by the id; an absent process orders first.
class ProcessComparer final : public DefaultComparer<std::optional<Process>, ProcessComparer> {
public:
    using Maybe = std::optional<Process>;

    int Compare(const Maybe& x, const Maybe& y) const override;
    bool Equals(const Maybe& x, const Maybe& y) const override { return x.value().id == y.value().id; }
    int GetHashCode(const Maybe& x) const override { return x.value().id; }
};

}  // namespace game::DevCore
