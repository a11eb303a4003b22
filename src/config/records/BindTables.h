#pragma once

// All that a FooTables.cpp needs. It is heavy: not for headers.

#include "config/records/RecordTable.h"
#include "config/records/TableRegistry.h"
#include "engine/core/types/TypeOf.h"

namespace game {

namespace bind_detail {

template <class T>
void Bind(TableRegistry& tables, const MetaBase<T>*) {
    tables.Add(RecordClass::Of<T>());
}
inline void Bind(TableRegistry&, const void*) {}

}  // namespace bind_detail

template <class... T>
void TableRegistry::Add() {
    engine::Types::Add<T...>();
    (bind_detail::Bind(*this, static_cast<const T*>(nullptr)), ...);
}

}  // namespace game
