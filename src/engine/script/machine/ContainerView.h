#pragma once

#include "engine/core/json/JsonSource.h"
#include "engine/core/types/Shape.h"

// How scripts use lists and maps. A script's handle of the type List or Map points to a List or a Map, or to a View of
// a native container, and Container gives them all the same operations.

namespace engine::script {

// Finds a native variable. It is asked at each use, since the variable may have moved, and throws when that is gone.
using Locator = std::function<void*()>;

enum class Rights {
    Change,
    Read,
    ReadForever,  // it is part of a row, so nobody else changes it either
};

// A native container, where it lies.
class View : public Object, public JsonSource {
public:
    View(const Shape& shape, Locator locate, Rights rights) : shape(shape), locate(std::move(locate)), rights(rights) {}

    Value ForJson() const override;  // a copy of it

    // Where a walk by position has got to, in a container that can't jump.
    struct Cursor {
        const void* container = nullptr;
        size_t count = 0, position = 0;
        Value key;
    };

    const Shape& shape;
    const Locator locate;
    const Rights rights;
    Cursor cursor;
};

// A dictionary that a script has made.
class Dictionary final : public View {
public:
    // The native class with Values for keys and elements.
    struct Class {
        const Shape* shape = nullptr;
        std::shared_ptr<void> (*make)() = nullptr;
    };

    explicit Dictionary(const Class& type);

    // Of a Map that a native container of that shape was read as. The dictionaries in it become dictionaries too.
    static Ref<Dictionary> From(const Class& type, const Shape& shape, const Map& entries);

    // Takes the entries and the default of any map.
    void Assign(const Object* source);

    Value defaultValue;

private:
    const Class _type;
};

// The operations on what a handle points to. They throw for a wrong position, key or element, and for a change to
// what can only be read.
class Container {
public:
    explicit Container(const Object* handle);  // not null

    int Count() const;
    Value Key(int position) const;
    Value At(int position) const;
    void SetAt(int position, const Value& element);
    void Insert(int position, const Value& element);
    void RemoveAt(int position);

    // Of lists. In a set all but IndexOf are as quick as the set.
    void Add(const Value& element);
    int IndexOf(const Value& element) const;
    bool Contains(const Value& element) const;
    bool RemoveElement(const Value& element);

    // Of maps. A number finds its key whatever the kind of either.
    bool Has(const Value& key) const;
    Value Get(const Value& key) const;  // Absent() when it isn't there
    Value Absent() const;               // none, but for a dictionary the default of its elements
    void Set(const Value& key, const Value& element);
    void Add(const Value& key, const Value& element);  // dictionaries only
    bool Remove(const Value& key);

    // A List or Map of its own.
    Value Copy() const;
    void Assign(const Value& contents);
    void RequireWritable() const;

private:
    void* Address() const { return _view ? _view->locate() : _address; }
    ContainerAccess::Entry EntryAt(void* address, int position) const;
    Value KeyFor(void* address, const Value& key) const;
    Value Element(void* element, const Value& keyOrPosition) const;
    void Replace(void* element, const Value& value);

    View* _view = nullptr;
    void* _address = nullptr;
    const Shape* _shape;
    const ContainerAccess* _access;
};

// As Container::Assign, but a dictionary that a script has made takes the default too.
void AssignWhole(Object& handle, const Value& contents);

// Throws unless the index lies below the count.
size_t Within(int index, size_t count);

bool IsDictionary(const Shape& shape);

// Whether scripts use a field or an accessor's result of this shape where it lies, and not as a copy.
bool IsUsedInPlace(const Shape& shape);

// What scripts get for a variable that is used in place.
Value ShownInPlace(const Shape& shape, Locator locate, Rights rights);

// What they get for any other: a record among these can only be read, lest a change is lost.
Value ShownAsCopy(const Shape& shape, const void* variable);

// For a Value that leaves script code or is stored: a copy in the place of what stands for a native variable.
Value Settled(const Value& value);

// For a map: a record as a copy that nobody changes, since the map would no longer find it.
Value KeyToKeep(const Value& key);

// For a native variable of that shape: also with lists and maps for views and dictionaries, and with numbers of its
// kind.
Value Fitted(const Shape& shape, const Value& value);

// Zero, false, empty or none.
Value DefaultOf(const Shape& shape);

}  // namespace engine::script
