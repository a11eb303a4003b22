#pragma once

#include "net/protocol/ProtoStreams.h"

namespace game::Chat {

// One field of a chat message. Each kind knows its own wire form.
class MessageField {
public:
    // With its tag; nothing when there is nothing to say.
    virtual void Write(ProtoWriter& output, int number) const = 0;

    // The value behind a tag of this field's number. False, with nothing read, for a wire type that isn't its own.
    virtual bool Read(ProtoReader& input, WireType type) = 0;

protected:
    ~MessageField() = default;
};

// An int32, int64, bool or text that knows whether it was set or received. That has no say in what is written: all but
// the default value is.
template <class T>
class Field final : public MessageField {
public:
    using ShownAs = T;

    Field() = default;
    Field(T value) : _value(std::move(value)), _specified(true) {}

    operator const T&() const { return _value; }
    bool Specified() const { return _specified; }

    // Keeps the value, except a bool's.
    void Reset() {
        _specified = false;
        if constexpr (std::same_as<T, bool>) _value = false;
    }

    void Write(ProtoWriter& output, int number) const override {
        if (_value == T()) return;
        output.WriteTag(number, wireType);
        if constexpr (std::integral<T>) {
            output.WriteInt64(_value);
        } else {
            output.WriteString(_value);
        }
    }

    bool Read(ProtoReader& input, WireType type) override {
        if (type != wireType) return false;
        if constexpr (std::integral<T>) {
            _value = static_cast<T>(input.ReadInt64());
        } else {
            _value = input.ReadString();
        }
        return _specified = true;
    }

private:
    static constexpr WireType wireType = std::integral<T> ? WireType::Varint : WireType::LengthDelimited;

    T _value{};
    bool _specified = false;
};

}  // namespace game::Chat
