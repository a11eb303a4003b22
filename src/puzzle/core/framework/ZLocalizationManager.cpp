#include "puzzle/core/framework/ZLocalizationManager.h"

#include "engine/core/Log.h"
#include "engine/text/Text.h"
#include "foundation/text/NumberText.h"
#include "resources/loaders/ZResourceManager.h"

namespace game {

void ZLocalizationManager::set_CurrentLang(std::string lang) {
    _currentLang = IsLanguageSupported(lang) ? lang : std::string(DEFAULT_LANG);
    if (const int* column = _langCols.Find(_currentLang)) _currentLangIndex = *column;
    UpdateCurrentCulture(lang);
    UpdateCurrentFont();
    LanguangeChangeEvent.Raise(std::string(_currentLang));
}

std::string ZLocalizationManager::GetCurrentLanBundleName() const {
    return std::string(LOCALIZE_BUNDLE_PFX) + engine::ToLower(_currentLang);
}

void ZLocalizationManager::InitSpecificCultures() {
    for (const auto& [lang, column] : _langCols) {
        if (!_langValid[lang]) continue;
        if (const std::string* culture = reverseLangMap.Find(lang)) {
            _specificCultures.Set(lang, *culture);
        } else {
            engine::Log::Error(fmt::format("The language {} has no culture", lang));
        }
    }
    UpdateCurrentCulture(DEFAULT_LANG);
}

bool ZLocalizationManager::UpdateCurrentCulture(std::string_view lang) {
    const std::string* own = _specificCultures.Find(lang);
    if (const std::string* culture = own ? own : _specificCultures.Find(DEFAULT_LANG)) _currentCulture = *culture;
    return own != nullptr;
}

void ZLocalizationManager::UpdateCurrentFont() {
    const std::string lang = ZGameConfig::FontByLanguage.contains(_currentLang) ? _currentLang : "EN";
    for (const std::string& folder : {std::string("common"), engine::ToLower(lang)}) {
        const std::string path = fmt::format("Localize/{}/{}", folder, ZGameConfig::FontByLanguage.at(lang));
        _currentFont = ZResourceManager::Instance().CreateSync<engine::Font>(path, false);
        if (_currentFont) return;
    }
    _currentFont = engine::Font::System("Fonts/Arial Black", 36);
}

std::string ZLocalizationManager::FormatInt(float number) {
    return FormatNumber(number, TEXT_INTEGER_FORMAT_SPECIFIER);
}

std::string ZLocalizationManager::FormatDecimal(float number) {
    return FormatNumber(number, TEXT_DICIMAL_FORMAT_SPECIFIER);
}

}  // namespace game
