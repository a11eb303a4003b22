#pragma once

// Boost.Describe without its limit of 52 members. Include this, never Boost's own header.
//
// Boost's list walker is replaced, before its header is read, by one that takes 341 members at no cost in compile
// time. One level more would take 1,365 and triple it; a set that wide is a table, not a struct.
#define BOOST_DESCRIBE_DETAIL_PP_FOR_EACH_HPP_INCLUDED
#include <boost/describe/detail/pp_utilities.hpp>

// clang-format off
#define ENGINE_PP_NONE ()
#define ENGINE_PP_1(...) ENGINE_PP_2(ENGINE_PP_2(ENGINE_PP_2(ENGINE_PP_2(__VA_ARGS__))))
#define ENGINE_PP_2(...) ENGINE_PP_3(ENGINE_PP_3(ENGINE_PP_3(ENGINE_PP_3(__VA_ARGS__))))
#define ENGINE_PP_3(...) ENGINE_PP_4(ENGINE_PP_4(ENGINE_PP_4(ENGINE_PP_4(__VA_ARGS__))))
#define ENGINE_PP_4(...) ENGINE_PP_5(ENGINE_PP_5(ENGINE_PP_5(ENGINE_PP_5(__VA_ARGS__))))
#define ENGINE_PP_5(...) __VA_ARGS__
#define BOOST_DESCRIBE_PP_FOR_EACH(F, a, ...) __VA_OPT__(ENGINE_PP_1(ENGINE_PP_STEP(F, a, __VA_ARGS__)))
#define ENGINE_PP_STEP(F, a, x, ...) \
    BOOST_DESCRIBE_PP_CALL(F, a, x) __VA_OPT__(ENGINE_PP_AGAIN ENGINE_PP_NONE (F, a, __VA_ARGS__))
#define ENGINE_PP_AGAIN() ENGINE_PP_STEP
// clang-format on

#include <boost/describe.hpp>

#include <algorithm>
#include <optional>
#include <span>
#include <string_view>

// Boost's statement of one member is replaced too. A pointer to a method has lost its default arguments, so ours adds a
// Caller, which calls the member by name and has the rights of the class.
// clang-format off
#undef BOOST_DESCRIBE_MEMBER_IMPL
#define BOOST_DESCRIBE_MEMBER_IMPL(C, m) ENGINE_PP_MEMBER(C, BOOST_DESCRIBE_PP_PARSE(m))
#define ENGINE_PP_MEMBER(C, parsed) ENGINE_PP_PARSED_MEMBER(C, parsed)
#define ENGINE_PP_PARSED_MEMBER(C, overloaded, signature, m) \
    , ::engine::detail::DescribeMember<BOOST_DESCRIBE_PP_POINTER_III_##overloaded(C, signature, m), #m>( \
        [](auto* self, auto&&... given) -> decltype(self->m(decltype(given)(given)...)) { \
            return self->m(decltype(given)(given)...); \
        })
// clang-format on

namespace engine::detail {

template <size_t size>
struct MemberText {
    constexpr MemberText(const char (&literal)[size]) { __builtin_memcpy(text, literal, size); }
    char text[size]{};
};

template <auto member, MemberText spelled, class Caller>
struct StatedMember {};

template <auto member, MemberText spelled, class Caller>
StatedMember<member, spelled, Caller> DescribeMember(Caller) {
    return {};
}

}  // namespace engine::detail

template <auto member, engine::detail::MemberText spelled, class Lambda, unsigned access>
struct boost::describe::detail::member_descriptor<engine::detail::StatedMember<member, spelled, Lambda>, access> {
    using Caller = Lambda;
    static constexpr auto pointer = member;
    static constexpr const char* name = spelled.text;
    static constexpr unsigned modifiers = access | add_static_modifier(member) | add_function_modifier(member);
};

namespace engine {

struct Enumerator {
    std::string_view name;
    int64_t value;
};

namespace detail {
template <class List>
struct EnumeratorTable;
template <template <class...> class List, class... D>
struct EnumeratorTable<List<D...>> {
    static constexpr Enumerator rows[] = {{D::name, static_cast<int64_t>(D::value)}...};
};
}  // namespace detail

// In the order of the description; none when E has no description.
template <class E>
constexpr std::span<const Enumerator> Enumerators() {
    if constexpr (boost::describe::has_describe_enumerators<E>::value) {
        return detail::EnumeratorTable<boost::describe::describe_enumerators<E>>::rows;
    } else {
        return {};
    }
}

// Empty for a value without a name; of several names the first.
template <class E>
    requires boost::describe::has_describe_enumerators<E>::value
std::string_view EnumName(E value) {
    for (const Enumerator& enumerator : Enumerators<E>()) {
        if (enumerator.value == static_cast<int64_t>(value)) return enumerator.name;
    }
    return {};
}

template <class E>
    requires boost::describe::has_describe_enumerators<E>::value
std::optional<E> EnumValue(std::string_view name, bool ignoreCase = false) {
    const auto fold = [ignoreCase](char c) { return ignoreCase && c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c; };
    for (const Enumerator& enumerator : Enumerators<E>()) {
        if (std::ranges::equal(enumerator.name, name, {}, fold, fold)) return static_cast<E>(enumerator.value);
    }
    return std::nullopt;
}

}  // namespace engine
