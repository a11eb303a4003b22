#include "ui/lists/popups/PopupParam.h"

namespace game {
namespace {

// A script's map may hold the number as either kind.
Value ParamKeyIn(const engine::Map& map, uint32_t key) {
    const Value narrow = static_cast<int32_t>(key);
    return map.Find(narrow) ? narrow : Value(int64_t(key));
}

const Value* FindParam(const Ref<engine::Map>& map, uint32_t key) {
    return map ? map->Find(ParamKeyIn(*map, key)) : nullptr;
}

Value ReadParam(const Ref<engine::Map>& map, uint32_t key) {
    const Value* found = FindParam(map, key);
    return found ? *found : Value();
}

void WriteParam(Ref<engine::Map>& map, uint32_t key, Value value) {
    if (!map) map = MakeRef<engine::Map>();
    map->Set(ParamKeyIn(*map, key), std::move(value));
}

}  // namespace

Value PopupParam::GetExternalParam(uint32_t key) const {
    return ReadParam(externalActionParamMap, key);
}

bool PopupParam::HasExternalParam(uint32_t key) const {
    return FindParam(externalActionParamMap, key) != nullptr;
}

void PopupParam::SetExternalParam(uint32_t key, Value value) {
    WriteParam(externalActionParamMap, key, std::move(value));
}

Value PopupParam::GetInternalParam(uint32_t key) const {
    return ReadParam(internalActionParamMap, key);
}

void PopupParam::SetInternalParamMap(uint32_t key, Value value) {
    WriteParam(internalActionParamMap, key, std::move(value));
}

}  // namespace game
