#pragma once

// The kinds of field that a chat message may have, and the wire form of each:
//
//   Field<T>                  an int32, int64, bool or text; left out when it has the default value
//   Ref<Record>               left out when null
//   std::vector<Ref<Record>>  one block for each, a null as an empty one
//   std::vector<std::string>  one text for each, empty ones too
//   std::vector<int64_t>      one packed block, also when there are none
//
// WriteField writes tags and values. ReadField takes the value behind a tag of the field's number; it is false, with
// nothing read, for a wire type that isn't the field's.

#include "net/protocol/ProtoStreams.h"

namespace game::Chat {

// A value that knows whether it was set or received. That has no say in what is written.
template <class T>
class Field {
public:
    using ShownAs = T;

    Field() = default;
    Field(T value) : _value(std::move(value)), _specified(true) {}

    template <class Other>
        requires std::assignable_from<T&, Other> && (!std::same_as<std::remove_cvref_t<Other>, Field>)
    Field& operator=(Other&& value) {
        _value = std::forward<Other>(value);
        _specified = true;
        return *this;
    }

    operator const T&() const { return _value; }
    const T& operator*() const { return _value; }
    const T* operator->() const { return &_value; }

    bool Specified() const { return _specified; }

    // Keeps the value, except a bool's.
    void Reset() {
        _specified = false;
        if constexpr (std::same_as<T, bool>) _value = false;
    }

private:
    T _value{};
    bool _specified = false;
};

template <class T>
[[gnu::always_inline]] inline void WriteField(ProtoWriter& output, int number, const Field<T>& field) {
    if (*field != T()) output.WriteField(number, *field);
}

template <std::integral T>
bool ReadField(ProtoReader& input, WireType type, Field<T>& field) {
    if (type != WireType::Varint) return false;
    field = static_cast<T>(input.ReadInt64());
    return true;
}

inline bool ReadField(ProtoReader& input, WireType type, Field<std::string>& field) {
    if (type != WireType::LengthDelimited) return false;
    field = input.ReadString();
    return true;
}

template <class Record>
void WriteField(ProtoWriter& output, int number, const Ref<Record>& record) {
    if (!record) return;
    output.WriteTag(number, WireType::LengthDelimited);
    output.WriteMessage(*record);
}

// A second record replaces the first: they are not merged.
template <class Record>
bool ReadField(ProtoReader& input, WireType type, Ref<Record>& record) {
    if (type != WireType::LengthDelimited) return false;
    record = MakeRef<Record>();
    input.ReadMessage(*record);
    return true;
}

template <class Record>
void WriteField(ProtoWriter& output, int number, const std::vector<Ref<Record>>& records) {
    for (const Ref<Record>& record : records) {
        output.WriteTag(number, WireType::LengthDelimited);
        record ? output.WriteMessage(*record) : output.WriteBlock([] {});
    }
}

template <class Record>
bool ReadField(ProtoReader& input, WireType type, std::vector<Ref<Record>>& records) {
    return type == WireType::LengthDelimited && ReadField(input, type, records.emplace_back());
}

void WriteField(ProtoWriter& output, int number, const std::vector<std::string>& texts);
bool ReadField(ProtoReader& input, WireType type, std::vector<std::string>& texts);

void WriteField(ProtoWriter& output, int number, const std::vector<int64_t>& values);
bool ReadField(ProtoReader& input, WireType type, std::vector<int64_t>& values);  // packed or not

}  // namespace game::Chat
