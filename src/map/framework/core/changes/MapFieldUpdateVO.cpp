/*
 * Ties these value objects to a single shared batch, so that NotifyChanged delivers at once
 * whatever they have pending, without waiting for the batch's own timer.
 */
#include "map/framework/core/changes/MapFieldUpdateVO.h"

#include "collections/Singleton.h"

namespace game::ZIV::Framework::Map {
namespace {

struct FieldUpdates : ChangeBatch, Singleton<FieldUpdates> {};

}  // namespace

void MapFieldUpdateVO::NotifyChanged() {
    FieldUpdates::Instance().Deliver();
}

void MapFieldUpdateVO::Dispose() {
    const Ref<MapFieldUpdateVO> self(this);
    ClearFieldChange();
    ClearProperty();
    DoDispose();
}

ChangeBatch& MapFieldUpdateVO::Batch() const {
    return FieldUpdates::Instance();
}

}  // namespace game::ZIV::Framework::Map
