/*
 * Defines bus events for debugging: three carry nothing and use the inherited Create, two carry a
 * pair of strings set through their own.
 */
#pragma once

#include "foundation/events/ZGameEvent.h"

// Developers' tools.
namespace game::GameEvents {

struct DebugSaveData : ZGameEventBase<DebugSaveData> {};
struct DebugLoadData : ZGameEventBase<DebugLoadData> {};
struct DebugNormalTimeUpdated : ZGameEventBase<DebugNormalTimeUpdated> {};

// Create() without arguments sets neither field, so a reused event still has its earlier strings.
struct DebugSetValue : ZGameEventBase<DebugSetValue> {
    std::string key;
    std::string value;
    static constexpr Sets<&DebugSetValue::key, &DebugSetValue::value> Create{};
};

struct DebugAdminResponce : ZGameEventBase<DebugAdminResponce> {
    std::string cmd;
    std::string resp;
    static constexpr Sets<&DebugAdminResponce::cmd, &DebugAdminResponce::resp> Create{};
};

}  // namespace game::GameEvents
