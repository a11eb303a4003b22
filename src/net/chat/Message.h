#pragma once

#include "engine/core/types/TypeOf.h"
#include "net/chat/MessageBase.h"
#include "net/chat/MessageField.h"

namespace game::Chat {

// All that a chat message does, read from its description. The fields are numbered from 1 in the order in which that
// names them, so a new one goes last:
//
//     struct AcceptReq : Message<AcceptReq> {
//         Field<int64_t> Uid;
//         Field<bool> Accept;
//     };
//     BOOST_DESCRIBE_STRUCT(AcceptReq, (MessageBase), (Uid, Accept))
template <class Self>
class Message : public MessageBase {
public:
    // With a value for each field, in their order.
    template <class... Values>
    static Ref<Self> Make(Values... values) {
        Ref<Self> message = MakeRef<Self>();
        WithFields([&]<class... Member>(Member...) { ((message.Get()->*Member::pointer = std::move(values)), ...); });
        return message;
    }

    void Encode(ProtoWriter& output) final {
        WithFields([&]<class... Member>(Member...) {
            [[maybe_unused]] int number = 0;
            (WriteField(output, ++number, Own().*Member::pointer), ...);
        });
    }

    void Decode(ProtoReader& input) final {
        WithFields([&]<class... Member>(Member...) { (EmptyIfList(Own().*Member::pointer), ...); });
        while (const uint32_t tag = input.ReadTag()) {
            if (!ReadValue(input, tag >> 3, WireType(tag & 7))) input.SkipLastField();
        }
    }

    bool Isset(std::string_view field) const final {
        std::string name(field);
        if (!name.empty() && name[0] >= 'a' && name[0] <= 'z') name[0] += 'A' - 'a';
        std::optional<bool> present;
        WithFields([&]<class... Member>(Member...) {
            ((name == Member::name ? void(present = IsPresent<Member::pointer>()) : void()), ...);
        });
        if (!present) throw std::invalid_argument(engine::NameOf(typeid(Self)) + " has no field " + name);
        return *present;
    }

    // For engine::TypeOf: scripts get Make, copies, and for a Field called Uid also UidSpecified() and ResetUid().
    static void CompleteFacts(engine::TypeInfo::Facts& facts) {
        static auto& methods = *new std::vector<engine::MethodInfo>;
        WithFields([]<class... Member>(Member...) {
            if constexpr (sizeof...(Member) > 0) Offer<&Make<Storage<Member>...>>(methods, "Make");
            (OfferPresence<Member>(methods), ...);
        });
        Offer<&Message::Assign>(methods, "opAssign");
        facts.methods = methods;
    }

private:
    template <class Member>
    using Storage = std::remove_cvref_t<decltype(std::declval<Self>().*Member::pointer)>;

    // Calls the function once, with the descriptions of all fields as its arguments.
    static auto WithFields(auto function) {
        return [&]<template <class...> class List, class... Member>(List<Member...>) {
            return function(Member()...);
        }(boost::describe::describe_members<Self, boost::describe::mod_public>());
    }

    Self& Own() { return static_cast<Self&>(*this); }
    void Assign(const Self& other) { Own() = other; }

    static void EmptyIfList(auto& field) {
        if constexpr (requires { field.clear(); }) field.clear();
    }

    // The compiler makes one jump table of the comparisons.
    bool ReadValue(ProtoReader& input, uint32_t number, WireType type) {
        return WithFields([&]<class... Member>(Member...) {
            [[maybe_unused]] uint32_t each = 0;
            bool taken = false;
            (void)((++each == number && (taken = ReadField(input, type, Own().*Member::pointer), true)) || ...);
            return taken;
        });
    }

    template <auto member>
    bool IsPresent() const {
        const auto& field = static_cast<const Self&>(*this).*member;
        if constexpr (requires { field.Specified(); }) {
            return field.Specified();
        } else if constexpr (requires { field.empty(); }) {
            return !field.empty();
        } else {
            return static_cast<bool>(field);
        }
    }

    template <auto member>
    void Reset() {
        (Own().*member).Reset();
    }

    template <class Member>
    static void OfferPresence(std::vector<engine::MethodInfo>& methods) {
        if constexpr (requires { typename Storage<Member>::ShownAs; }) {
            Offer<&Message::IsPresent<Member::pointer>>(methods, Member::name + std::string("Specified"));
            Offer<&Message::Reset<Member::pointer>>(methods, std::string("Reset") + Member::name);
        }
    }

    template <auto method>
    struct MethodDescription {
        struct Caller {};  // no default arguments
        static constexpr auto pointer = method;
        static constexpr const char* name = "";
        static constexpr unsigned modifiers = boost::describe::mod_public;
    };

    template <auto method>
    static void Offer(std::vector<engine::MethodInfo>& methods, std::string name) {
        static auto& lastingName = *new std::string(std::move(name));
        methods.push_back(engine::detail::MakeMethod<Self, MethodDescription<method>>());
        methods.back().name = lastingName;
    }
};

}  // namespace game::Chat
