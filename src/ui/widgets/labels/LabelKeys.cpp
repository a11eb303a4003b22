#include "ui/widgets/labels/LabelKeys.h"

#include "config/Language.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/controls/InputField.h"
#include "ui/widgets/input/GorseUIInput.h"

namespace game {
namespace {

// The field that shows its text on the label, if any.
template <class Field>
Field* FieldOf(const engine::Label& label) {
    Field* field = label.sceneObject->Above<Field>();
    return field && field->label == &label ? field : nullptr;
}

// In a field it becomes the default text, or it would cover what the player has typed.
void ShowTextOfKey(engine::Label* label, std::string_view key) {
    if (!label || key.empty()) return;
    const std::string text = Language::GetContent(key);
    if (auto* kitField = FieldOf<engine::InputField>(*label)) return kitField->SetDefaultText(text);
    if (auto* phoneField = FieldOf<GorseUIInput>(*label)) return phoneField->set_defaultText(text);
    label->SetText(text);
}

}  // namespace

void LabelLanguage::OnCreated() {
    text = sceneObject->Get<engine::Label>();
    UpdateText();
}

void LabelLanguage::UpdateText() const {
    ShowTextOfKey(text, LanguageListID);
}

void LabelKeySetter::OnStarted() {
    for (size_t i = 0; i < std::min(labels.size(), keys.size()); ++i) ShowTextOfKey(labels[i], keys[i]);
}

void GuideLanguageLabels::OnStarted() {
    for (const GuideLabelParam& entry : std::vector(labels)) ShowTextOfKey(entry.label, entry.key);
}

}  // namespace game
