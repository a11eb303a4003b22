#include "foundation/Comparers.h"

#include "engine/device/Application.h"

#include <unicode/coll.h>
#include <boost/container_hash/hash.hpp>

#include <bit>
#include <memory>

namespace game::DevCore {

namespace {

int Sign(std::strong_ordering order) {
    return (order > 0) - (order < 0);
}

__uint128_t PowerOfTen(int exponent) {
    __uint128_t power = 1;
    while (exponent-- > 0) power *= 10;
    return power;
}

// The whole part, and the fraction in 28 places: the same for every way of writing a number.
std::pair<__int128_t, __int128_t> Normalised(const Decimal& number) {
    constexpr int places = 28;
    if (number.scale > places || number.digits >> 96) throw std::out_of_range("Decimal: too many digits");
    const __uint128_t one = PowerOfTen(number.scale);
    const __int128_t whole = number.digits / one;
    const __int128_t fraction = number.digits % one * PowerOfTen(places - number.scale);
    return number.negative ? std::pair(-whole, -fraction) : std::pair(whole, fraction);
}

// In the order of engine::Language.
constexpr const char* localeNames[] = {"af", "ar", "eu", "be", "bg", "ca", "zh", "cs",      "da",      "nl",  "en",
                                       "et", "fo", "fi", "fr", "de", "el", "he", "hu",      "is",      "id",  "it",
                                       "ja", "ko", "lv", "lt", "nb", "pl", "pt", "ro",      "ru",      "hr",  "sk",
                                       "sl", "es", "sv", "th", "tr", "uk", "vi", "zh_Hans", "zh_Hant", "root"};
static_assert(std::size(localeNames) == engine::Enumerators<engine::Language>().size());

const icu::Collator& Collator() {
    thread_local std::unique_ptr<const icu::Collator> collator;
    thread_local engine::Language madeFor;
    const engine::Language language = engine::Application::language;
    if (collator && madeFor == language) return *collator;

    const size_t place = std::min(static_cast<size_t>(language), std::size(localeNames) - 1);
    UErrorCode status = U_ZERO_ERROR;
    collator.reset(icu::Collator::createInstance(localeNames[place], status));
    if (U_FAILURE(status)) throw std::runtime_error(std::string("StringComparer: ") + u_errorName(status));
    madeFor = language;
    return *collator;
}

std::tuple<uint8_t, uint8_t, uint8_t, uint8_t, int> SortKey(const IPEndPoint& point) {
    const auto* octets = std::get_if<IPEndPoint::V4>(&point.address);
    if (!octets) throw std::domain_error("IPEndPointComparer: ordering an IPv6 address is not supported");
    return {(*octets)[3], (*octets)[2], (*octets)[1], (*octets)[0], point.port};
}

}  // namespace

std::strong_ordering Decimal::operator<=>(const Decimal& other) const {
    return Normalised(*this) <=> Normalised(other);
}

int HashOf(double number) {
    return number == 0 || std::isnan(number) ? 0 : HashOf(std::bit_cast<uint64_t>(number));
}

int HashOf(const Decimal& number) {
    const auto [whole, fraction] = Normalised(number);
    return HashOf(static_cast<uint64_t>(whole) * 31 + static_cast<uint64_t>(fraction));
}

int HashOf(const Guid& guid) {
    return HashOf(boost::hash_value(guid));
}

int HashOf(DateTime time) {
    return HashOf(time.Ticks());
}

int HashOf(TimeSpan span) {
    return HashOf(span.count());
}

int StringComparer::Compare(const Text& x, const Text& y) const {
    if (!x || !y) return x.has_value() - y.has_value();
    UErrorCode status = U_ZERO_ERROR;
    return Collator().compareUTF8(*x, *y, status);
}

int StringComparer::GetHashCode(const Text& x) const {
    return HashOf(std::hash<std::string>()(x.value()));
}

int IPEndPointComparer::Compare(const Point& x, const Point& y) const {
    return Sign(SortKey(x.value()) <=> SortKey(y.value()));
}

int IPEndPointComparer::GetHashCode(const Point& x) const {
    return HashOf(boost::hash_value(x.value().address)) ^ x->port;
}

int ProcessComparer::Compare(const Maybe& x, const Maybe& y) const {
    return x && y ? Sign(x->id <=> y->id) : x.has_value() - y.has_value();
}

}  // namespace game::DevCore
