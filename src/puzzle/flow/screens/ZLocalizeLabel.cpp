#include "puzzle/flow/screens/ZLocalizeLabel.h"

#include "engine/canvas/CanvasText.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Text.h"
#include "puzzle/core/framework/ZLocalizationManager.h"

namespace game {

ZLocalizeLabel& ZLocalizeLabel::SetText(Component& component, std::string code, Value parameter) {
    ZLocalizeLabel& label = GetOrCreate(component, std::move(code));
    label._parameter = std::move(parameter);
    label.UpdateText();
    return label;
}

ZLocalizeLabel& ZLocalizeLabel::GetOrCreate(Component& component, std::string code) {
    ZLocalizeLabel& label = *component.sceneObject->GetOrAdd<ZLocalizeLabel>();
    label.orgText = std::move(code);
    return label;
}

void ZLocalizeLabel::OnCreated() {
    if (orgText) orgText = std::string(engine::Trim(*orgText));
    _language = ZLocalizationManager::Instance().LanguangeChangeEvent.Add(
        [this](const std::string& language) { OnLanguageChange(language); });
    UpdateText();
}

void ZLocalizeLabel::UpdateText() {
    auto* label = sceneObject->Get<engine::CanvasText>();
    if (!label || !orgText) return;
    const ZLocalizationManager& texts = ZLocalizationManager::Instance();
    if (texts.CurrentFont() && label->font.Get() != texts.CurrentFont()) {
        label->font = texts.CurrentFont();
        label->bold = false;
    }
    label->text = _parameter.IsNone() ? texts.Translate(*orgText) : texts.Translate(*orgText, _parameter);
}

}  // namespace game
