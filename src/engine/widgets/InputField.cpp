#include "engine/widgets/InputField.h"

#include "engine/widgets/WidgetEvents.h"

namespace engine {

void InputField::SetValue(std::string_view text) {
    if (value == text) return;
    value = text;
    if (label) label->SetText(value);
    onChange.Raise();
}

bool InputField::IsSelected() const {
    return sceneObject && sceneObject == WidgetEvents::Selected();
}

}  // namespace engine
