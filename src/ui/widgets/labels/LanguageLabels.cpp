/*
 * Fills labels with the locale's texts for their keys; a missing label or an empty key is passed
 * over, so the text already there stays.
 */
#include "ui/widgets/labels/LanguageLabels.h"

#include "config/Language.h"

namespace game {
namespace {

void ShowTextOfKey(engine::Label* label, std::string_view key) {
    if (label && !key.empty()) label->SetText(Language::GetContent(key));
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
    // The shorter list sets the count: with 3 labels and 2 keys the third label is left alone.
    for (size_t i = 0; i < std::min(labels.size(), keys.size()); ++i) ShowTextOfKey(labels[i], keys[i]);
}

void GuideLanguageLabels::OnStarted() {
    for (const GuideLabelParam& entry : std::vector(labels)) ShowTextOfKey(entry.label, entry.key);
}

}  // namespace game
