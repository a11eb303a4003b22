#pragma once

#include "engine/core/types/TypeOf.h"

namespace engine::script {

// A method that an adaptor hands to scripts.
struct Overridable {
    std::string_view name;
    size_t parameters;

    bool operator==(const Overridable&) const = default;
};

template <class Caller, class T, class Parameters>
constexpr bool canCall = false;
template <class Caller, class T, class... Parameters>
constexpr bool canCall<Caller, T, boost::mp11::mp_list<Parameters...>> = std::invocable<Caller, T*, Parameters...>;

// Finds the described methods of T that the adaptor overrides. Its overrides aren't public, so they are those that can
// be called on a T but not on the adaptor.
template <class T, class Adaptor, class Owner = T>
void ListOverrides(std::vector<Overridable>& found) {
    using namespace boost::describe;
    if constexpr (has_describe_members<Owner>::value) {
        boost::mp11::mp_for_each<describe_bases<Owner, mod_public>>(
            [&]<class Base>(Base) { ListOverrides<T, Adaptor, typename Base::type>(found); });
        const auto consider = [&]<class Method>(Method) {
            using Its = decltype(engine::detail::SignatureOf(Method::pointer));
            using Parameters = typename Its::template First<Its::parameters.size()>;
            using Caller = typename Method::Caller;
            if (canCall<Caller, T, Parameters> && !canCall<Caller, Adaptor, Parameters>) {
                found.push_back({Method::name, Its::parameters.size()});
            }
        };
        boost::mp11::mp_for_each<describe_members<Owner, mod_public | mod_protected | mod_function>>(consider);
    }
}

}  // namespace engine::script
