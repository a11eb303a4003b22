#include "collections/ResetAtEnd.h"

#include "engine/core/Log.h"
#include "engine/core/types/TypeInfo.h"

#include <unordered_set>
#include <vector>

namespace game {
namespace {

// Filled before main and by the main thread, so it needs no lock.
std::vector<std::function<void()>>& Resets() {
    static auto* const resets = new std::vector<std::function<void()>>();
    return *resets;
}

}  // namespace

void ResetAtEnd::Add(std::function<void()> reset) {
    Resets().push_back(std::move(reset));
}

void ResetAtEnd::AddDescribed() {
    static std::unordered_set<const void*> known;  // members, since a base shows its own in several types
    for (const engine::TypeInfo* type : engine::Types::All()) {
        for (const engine::FieldInfo& field : type->Fields()) {
            if (!field.isStatic || field.isConst || !known.insert(field.member).second) continue;
            if (field.shape->clear) {
                Add([type, &field] { field.shape->clear(type->Address(nullptr, field)); });
            } else if (field.Writable()) {
                Add([type, &field, place = type->Address(nullptr, field), first = type->Get(nullptr, field)] {
                    // Settings lie elsewhere after each load, and their binding puts them back.
                    if (type->Address(nullptr, field) == place) type->Set(nullptr, field, first);
                });
            }
        }
    }
}

void ResetAtEnd::RunAll() {
    for (const auto& reset : Resets()) engine::Guarded(reset);
}

}  // namespace game
