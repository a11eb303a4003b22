#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Value.h"

namespace engine {

// Comparisons give a negative number, 0 or a positive one as the first belongs before, with or after the second.

class IComparable : public virtual Object {
public:
    virtual int CompareTo(const Value& other) = 0;

    BOOST_DESCRIBE_CLASS(IComparable, (), (CompareTo), (), ())
};

class IComparer : public virtual Object {
public:
    virtual int Compare(const Value& a, const Value& b) = 0;

    BOOST_DESCRIBE_CLASS(IComparer, (), (Compare), (), ())
};

// As ==, but for numbers of different kinds it counts what they are. A float is as near to a double as it can be.
bool AreEqual(const Value& a, const Value& b);

// None first; numbers by size, texts by their bytes, an IComparable as it says. Throws ValueError for anything else.
int CompareValues(const Value& a, const Value& b);

// For `<` and its kind in a script. Throws for none too, which there is often a misspelt key.
int CompareOperands(const Value& a, const Value& b);

}  // namespace engine
