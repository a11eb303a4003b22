#pragma once

#include "collections/ILDictionary.h"
#include "config/records/IMeta.h"

namespace game {

// What one load made of one table. It is the same code for all record classes, of which there are hundreds.
class LoadedRecords {
public:
    explicit LoadedRecords(void* ownIndex) : _ownIndex(ownIndex), _index(ownIndex) {}

    // The number stands for its decimal text.
    IMeta* Find(int id) const;
    IMeta* Find(std::string_view id) const;

    void Add(IMeta& record, std::string_view id);

    const std::vector<IMeta*>& InOrder() const { return _inOrder; }

    // InOrder, as an array of pointers to the records' own class.
    const void* Array() const { return _array.data(); }

    // The class's Index.
    void* Index() const { return _index; }

    // A table that has no rows goes on with the index of the last load that had some.
    void KeepIndexOf(const LoadedRecords& earlier);

private:
    boost::unordered_flat_map<int, IMeta*> _byNumber;
    ILDictionary<std::string, IMeta*> _byText;  // the ids that aren't numbers
    std::vector<IMeta*> _inOrder;
    Bytes _array;
    void* _ownIndex;
    void* _index;
};

}  // namespace game
