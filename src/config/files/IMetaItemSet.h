#pragma once

#include "config/files/MetaRow.h"

namespace game {

// One table of a file, as rows. It has a single cursor, which all its users share: Reset it before walking.
// One thread at a time.
class IMetaItemSet : public Object {
public:
    const std::string& name() const { return _layout.name; }
    virtual int totalCount() const = 0;
    virtual std::vector<std::string> PropNames() const;

    bool MoveNext();
    const MetaRow* Current() const { return _current; }  // null before the first row and after the last
    void Reset();

    // The first generation has these only in delay mode and gives null for an unknown id; the second throws for one.
    virtual const MetaRow* GetMetaPropsById(std::string_view id) = 0;
    virtual bool HasMetaProps(std::string_view id) const = 0;

    // The first generation's type code of each column.
    virtual NamedTypes GetAllPropertyNameAndType() const = 0;

    // The columns read so far; see MetaItemSet::RECORD_KEYS. They throw std::logic_error in the second generation.
    std::vector<std::string> UsedKeys() const;
    NamedTypes UsedKeysTypes() const;

protected:
    virtual const MetaRow& RowAt(int position) = 0;

    TableLayout _layout;

private:
    int _next = 0;
    const MetaRow* _current = nullptr;

    BOOST_DESCRIBE_CLASS(IMetaItemSet, (),
                         (name, totalCount, PropNames, MoveNext, Current, Reset, GetMetaPropsById, HasMetaProps), (),
                         ())
};

}  // namespace game
