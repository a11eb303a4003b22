#pragma once

#include "engine/scene/routines/Routine.h"

#include <string>
#include <utility>

// Sequences that scripts give item by item. The enumerator of any objects is engine::Steps.
namespace game {

class IEnumerable : public virtual engine::Object {
public:
    virtual engine::Ref<engine::Steps> GetEnumerator() = 0;  // a new one, never null

    BOOST_DESCRIBE_CLASS(IEnumerable, (), (GetEnumerator), (), ())
};

template <class T>
class IEnumerator : public virtual engine::Object {
public:
    using Item = T;

    virtual bool MoveNext() = 0;  // false at the end
    virtual T Current() = 0;
    virtual engine::Value CurrentObject() = 0;  // the same item, for who doesn't know its type
    virtual void Reset() = 0;
    virtual void Dispose() = 0;

    BOOST_DESCRIBE_CLASS(IEnumerator, (), (MoveNext, Current, Reset, Dispose), (), ())
};

// In scripts a pair is a List of key and value.
using LongKeyValuePair = std::pair<int64_t, engine::Value>;
using IntKeyValuePair = std::pair<int32_t, engine::Value>;

struct IEnumeratorInt : IEnumerator<int32_t> {};
struct IEnumeratorInt64 : IEnumerator<int64_t> {};
struct IEnumeratorString : IEnumerator<std::string> {};
struct IEnumeratorKeyValuePair : IEnumerator<LongKeyValuePair> {};
struct IEnumeratorKeyValuePairInt : IEnumerator<IntKeyValuePair> {};
BOOST_DESCRIBE_STRUCT(IEnumeratorInt, (IEnumerator<int32_t>), ())
BOOST_DESCRIBE_STRUCT(IEnumeratorInt64, (IEnumerator<int64_t>), ())
BOOST_DESCRIBE_STRUCT(IEnumeratorString, (IEnumerator<std::string>), ())
BOOST_DESCRIBE_STRUCT(IEnumeratorKeyValuePair, (IEnumerator<LongKeyValuePair>), ())
BOOST_DESCRIBE_STRUCT(IEnumeratorKeyValuePairInt, (IEnumerator<IntKeyValuePair>), ())

}  // namespace game
