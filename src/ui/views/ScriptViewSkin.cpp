#include "ui/views/ScriptViewSkin.h"

#include "engine/input/Collider.h"
#include "foundation/events/CallIfSet.h"

#include <fmt/format.h>

namespace game {
namespace {

using engine::EngineObject;

template <class Entry>
const Entry* FindSkinEntry(const std::vector<Entry>& table, std::string_view name, int hint = 0) {
    if (hint >= 0 && hint < std::ssize(table) && table[hint].propName == name) return &table[hint];
    const auto found = std::ranges::find(table, name, &Entry::propName);
    return found == table.end() ? nullptr : &*found;
}

template <class Entry, class T>
T SkinValueOr(const std::vector<Entry>& table, std::string_view name, T missing) {
    const Entry* entry = FindSkinEntry(table, name);
    return entry ? entry->propVal : missing;
}

}  // namespace

EngineObject* ScriptViewSkin::GetSingleProperty(std::string_view propName, int predicateIndex) const {
    const SkinSingleProperty* entry = FindSkinEntry(singlePropList, propName, predicateIndex);
    return entry ? entry->propVal.Get() : nullptr;
}

std::optional<std::vector<EngineObject*>> ScriptViewSkin::GetMultipleProperty(std::string_view propName,
                                                                              const engine::TypeArgument& propType,
                                                                              int predicateIndex) const {
    const SkinMultipleProperty* entry = FindSkinEntry(multiplePropList, propName, predicateIndex);
    if (entry && !entry->propVal) entry = FindSkinEntry(multiplePropList, propName);
    if (!entry || !entry->propVal) return std::nullopt;

    const std::vector<EngineObject*> parts(entry->propVal->begin(), entry->propVal->end());
    for (const EngineObject* part : parts) {
        if (part && !propType.IsInstance(*part)) {
            throw engine::ValueError(fmt::format("an element of \"{}\" is no {}", propName, propType.name));
        }
    }
    return parts;
}

EngineObject* ScriptViewSkin::Part(const engine::TypeArgument& type, std::string_view propName,
                                   int predicateIndex) const {
    EngineObject* part = GetSingleProperty(propName, predicateIndex);
    return part && type.IsInstance(*part) ? part : nullptr;
}

bool ScriptViewSkin::TakesTouches() const {
    const engine::Collider* collider = sceneObject->Get<engine::BoxCollider>();
    if (!collider) collider = sceneObject->Get<engine::BoxCollider2D>();
    return !messageDisabled && collider && collider->Enabled();
}

void ScriptViewSkin::OnClick() const {
    if (TakesTouches()) CallIfSet(onClick, sceneObject.Get());
}

void ScriptViewSkin::OnPress(bool pressed) const {
    if (TakesTouches()) CallIfSet(onPress, sceneObject.Get(), pressed);
}

void ScriptViewSkin::OnScroll(float delta) const {
    if (TakesTouches()) CallIfSet(onScroll, sceneObject.Get(), delta);
}

void ScriptViewSkin::OnDragStart() const {
    CallIfSet(onDragStart, sceneObject.Get());
}

void ScriptViewSkin::OnDrag(Vector2 delta) const {
    CallIfSet(onDrag, sceneObject.Get(), delta);
}

void ScriptViewSkin::OnDragEnd() const {
    CallIfSet(onDragEnd, sceneObject.Get());
}

int AdvancedScriptViewSkin::GetSingleIntProperty(std::string_view propName) const {
    return SkinValueOr(singleIntPropList, propName, -1);
}

float AdvancedScriptViewSkin::GetSingleFloatProperty(std::string_view propName) const {
    return SkinValueOr(singleFloatPropList, propName, std::numeric_limits<float>::quiet_NaN());
}

bool AdvancedScriptViewSkin::GetSingleBoolProperty(std::string_view propName) const {
    return SkinValueOr(singleBoolPropList, propName, false);
}

std::string AdvancedScriptViewSkin::GetSingleStringProperty(std::string_view propName) const {
    return SkinValueOr(singleStringPropList, propName, std::string());
}

Colour AdvancedScriptViewSkin::GetSingleColorProperty(std::string_view propName) const {
    return SkinValueOr(singleColorPropList, propName, Colour::Black());
}

}  // namespace game
