#include "config/LanguageLabels.h"

#include "config/Language.h"
#include "engine/notify/Dispatcher.h"
#include "engine/render/renderers/TextMesh.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Label.h"

namespace game {

void LanguageString::OnCreated() {
    _label = sceneObject->Get<engine::Label>();
    _languageChanged = engine::Dispatcher::Add(languageChanged, [this](const engine::Message&) { Show(); });
}

void LanguageString::Show() {
    if (_label && !LanguageKey.empty()) _label->SetText(Language::GetContent(LanguageKey));
}

void LanguageText::OnCreated() {
    _label = sceneObject->Get<engine::Label>();
    refreshUI();
}

void LanguageText::refreshUI() {
    if (_label) _label->SetText(Language::GetContent(LanguageListID));
}

void LanguageMeshText::OnCreated() {
    _mesh = sceneObject->Get<engine::TextMesh>();
    refreshUI();
}

void LanguageMeshText::refreshUI() {
    if (_mesh) _mesh->SetText(Language::GetContent(LanguageListID));
}

}  // namespace game
