/*
 * Walks the rows of a table with one cursor and lists its columns and recorded keys, while the
 * rows themselves come from the subclass through RowAt.
 */
#include "config/files/IMetaItemSet.h"

namespace game {

std::vector<std::string> IMetaItemSet::PropNames() const {
    std::vector<std::string> names;
    for (const TableLayout::Column& column : _layout.columns) names.emplace_back(column.name);
    return names;
}

bool IMetaItemSet::MoveNext() {
    // Cleared first, so that Current is null at the end and also when RowAt throws.
    _current = nullptr;
    if (_next >= totalCount()) return false;
    _current = &RowAt(_next++);
    return true;
}

void IMetaItemSet::Reset() {
    _next = 0;
    _current = nullptr;
}

std::vector<std::string> IMetaItemSet::UsedKeys() const {
    return MetaRow(_layout).GetUsedKeys();
}

NamedTypes IMetaItemSet::UsedKeysTypes() const {
    if (_layout.generation != TableGeneration::First) throw std::logic_error("Only the first generation records keys");
    return _layout.usedKeys.value_or(NamedTypes());
}

}  // namespace game
