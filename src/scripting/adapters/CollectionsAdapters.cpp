/*
 * Lets script classes derive from the native comparison, enumeration and container types. For the
 * interfaces, a native call goes through Implement to the script's member, as they have no native
 * body to fall back on. The containers use the bare Adaptor, so no member of theirs is forwarded
 * here. A single template serves the enumerator interfaces, which differ in their item type.
 * AddCollectionsAdapters registers them all with a domain.
 */
#include "collections/Enumerators.h"
#include "collections/ILDictionary.h"
#include "collections/ScriptContainers.h"
#include "engine/script/Domain.h"
#include "engine/script/Ordering.h"
#include "scripting/adapters/Adapter.h"

namespace game {
namespace {

// The script's member may go by either name, the plain one or the one with the interface in front.
// IComparerAdapter does the same.
class IComparableAdapter : public Adaptor<engine::IComparable> {
    int CompareTo(const Value& other) override { return Implement<int>({"CompareTo", "IComparable_CompareTo"}, other); }
};

class IComparerAdapter : public Adaptor<engine::IComparer> {
    int Compare(const Value& a, const Value& b) override {
        return Implement<int>({"Compare", "IComparer_Compare"}, a, b);
    }
};

// A script that returns null from GetEnumerator gets a fresh, default-made Steps put in its place,
// so that the native loop has an object to ask.
class IEnumerableAdapter : public Adaptor<IEnumerable> {
    Ref<engine::Steps> GetEnumerator() override {
        const auto steps = Implement<Ref<engine::Steps>>("GetEnumerator");
        return steps ? steps : MakeRef<engine::Steps>();
    }
};

template <class T>
class EnumeratorAdapter : public Adaptor<T> {
    using Item = typename T::Item;

    // Shared by Current and CurrentObject, so that the typed and the untyped reader look for the
    // same script member.
    static engine::MemberName CurrentName() { return Marked(Marking::None, {"Current", "IEnumerator_Current"}); }

    // The word template is needed because Implement<bool> belongs to a base that depends on T;
    // without it the compiler would read the < as less-than.
    bool MoveNext() override { return this->template Implement<bool>("MoveNext"); }
    Item Current() override { return this->template Implement<Item>(CurrentName()); }
    void Reset() override { this->Implement("Reset"); }
    void Dispose() override { this->Implement({"Dispose", "IDisposable_Dispose"}); }

    // Without a reader it is an int32 0 whatever the item's type, with one exception.
    Value CurrentObject() override {
        // The exception is IEnumeratorKeyValuePair, which yields an empty Value. IEnumeratorString
        // yields the number 0 and not an empty text, and IEnumeratorKeyValuePairInt yields 0 too.
        return this->Override(CurrentName(),
                              [] { return std::same_as<T, IEnumeratorKeyValuePair> ? Value() : Value(0); });
    }
};

using IEnumeratorIntAdapter = EnumeratorAdapter<IEnumeratorInt>;
using IEnumeratorInt64Adapter = EnumeratorAdapter<IEnumeratorInt64>;
using IEnumeratorStringAdapter = EnumeratorAdapter<IEnumeratorString>;
using IEnumeratorKeyValuePairAdapter = EnumeratorAdapter<IEnumeratorKeyValuePair>;
using IEnumeratorKeyValuePairIntAdapter = EnumeratorAdapter<IEnumeratorKeyValuePairInt>;

using DictionaryLongAdapter = Adaptor<DictionaryLong>;
using DictionaryIntAdapter = Adaptor<DictionaryInt>;
using DictionaryStringAdapter = Adaptor<DictionaryString>;
using ListAdapter = Adaptor<ObjectList>;
using QueueAdpater = Adaptor<ObjectQueue>;
using StackAdapter = Adaptor<ObjectStack>;
using StackIntAdapter = Adaptor<StackInt>;

}  // namespace

// Each instance of the enumerator template is an adapter for a separate native base, so a new item
// type needs both an alias above and a line here. A second run on the same domain throws, since
// the bases then have their adaptors.
void AddCollectionsAdapters(engine::Domain& domain) {
    domain.AddDictionary<ILDictionary<Value, Value>>("ILDictionary");
    domain.AddBase<IEnumerable, IEnumerableAdapter>();
    domain.AddBase<engine::IComparable, IComparableAdapter>();
    domain.AddBase<engine::IComparer, IComparerAdapter>();
    domain.AddBase<DictionaryLong, DictionaryLongAdapter>();
    domain.AddBase<DictionaryInt, DictionaryIntAdapter>();
    domain.AddBase<DictionaryString, DictionaryStringAdapter>();
    domain.AddBase<ObjectList, ListAdapter>();
    domain.AddBase<ObjectQueue, QueueAdpater>();
    domain.AddBase<ObjectStack, StackAdapter>();
    domain.AddBase<StackInt, StackIntAdapter>();
    domain.AddBase<IEnumeratorInt, IEnumeratorIntAdapter>();
    domain.AddBase<IEnumeratorInt64, IEnumeratorInt64Adapter>();
    domain.AddBase<IEnumeratorString, IEnumeratorStringAdapter>();
    domain.AddBase<IEnumeratorKeyValuePair, IEnumeratorKeyValuePairAdapter>();
    domain.AddBase<IEnumeratorKeyValuePairInt, IEnumeratorKeyValuePairIntAdapter>();
}

}  // namespace game
