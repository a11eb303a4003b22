#pragma once

// Setters for the parts of a template. Each does nothing when the template lacks the part.

#include "engine/scene/SceneObject.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "foundation/Engine.h"

namespace game {

inline void SetPartText(engine::Label* label, std::string_view text) {
    if (label) label->SetText(text);
}

inline void SetPartSprite(engine::SpriteWidget* sprite, std::string_view name) {
    if (sprite) sprite->SetSprite(name);
}

// Switches the part's object.
inline void ShowPart(SceneObject* object, bool shown) {
    if (object) object->SetActive(shown);
}

inline void ShowPart(const Component* part, bool shown) {
    if (part) ShowPart(part->sceneObject, shown);
}

// One of a list that the template fills; null outside of it.
template <class T>
T* PartAt(const std::vector<Weak<T>>& parts, int64_t index) {
    return index >= 0 && index < std::ssize(parts) ? parts[index].Get() : nullptr;
}

}  // namespace game
