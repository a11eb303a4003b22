#pragma once

#include "collections/ILDictionary.h"
#include "engine/assets/Asset.h"
#include "foundation/components/ZSingleton.h"

#include <map>

namespace game {

struct ZGameConfig {
    static inline const std::map<std::string, std::string> FontByLanguage = {
        {"EN", "Signika-Bold"}, {"DE", "Signika-Bold"}, {"FR", "Signika-Bold"},
        {"IT", "Signika-Bold"}, {"JP", "DFPOM5"},       {"KR", "GodoB"}};

    static std::string MainServer() { return {}; }  // the puzzle has none of its own
    static std::string IAPServer() { return MainServer() + "/v1/iap"; }
};
BOOST_DESCRIBE_STRUCT(ZGameConfig, (), (FontByLanguage, MainServer, IAPServer))

// The puzzle's language, with its font and the name of its culture. It supports no language until a script fills its
// three maps. Numbers are written the same way in every culture.
class ZLocalizationManager : public ZSingleton::Singleton<ZLocalizationManager> {
public:
    static constexpr std::string_view LOCALIZE_BUNDLE_PFX = "localize_";
    static constexpr std::string_view DEFAULT_LANG = "EN";
    static constexpr std::string_view TEXT_INTEGER_FORMAT_SPECIFIER = "F0";
    static constexpr std::string_view TEXT_DICIMAL_FORMAT_SPECIFIER = "F2";

    void Init() {}
    static bool IsInited() { return false; }

    // It holds no texts: a code alone gives nothing, and one with parameters itself.
    std::string Translate(std::string_view /*code*/) const { return {}; }
    std::string Translate(std::string_view code, const Value& /*one parameter, or a list*/) const {
        return std::string(code);
    }

    // One that isn't supported gives "EN". Where that has no column or culture, those stay as they are.
    const std::string& CurrentLang() const { return _currentLang; }
    void set_CurrentLang(std::string lang);
    bool IsLanguageSupported(std::string_view lang) const { return _langCols.contains(lang) && _langValid[lang]; }
    bool IsLangBundleLoaded(std::string_view) const { return true; }
    std::string GetCurrentLanBundleName() const;

    const std::string& CurrentCulture() const { return _currentCulture; }
    void InitSpecificCultures();
    bool UpdateCurrentCulture(std::string_view lang);  // whether it has one of its own

    engine::Font* CurrentFont() const { return _currentFont; }  // null until it is updated
    void UpdateCurrentFont();

    static std::string FormatInt(int number) { return std::to_string(number); }
    static std::string FormatInt(float number);
    static std::string FormatDecimal(float number);

    // By a language's code.
    ILDictionary<std::string, int> _langCols;
    ILDictionary<std::string, bool> _langValid;
    ILDictionary<std::string, std::string> reverseLangMap;  // the name of its culture

    std::string _currentLang{DEFAULT_LANG};
    int _currentLangIndex = 2;
    Event<const std::string&> LanguangeChangeEvent;  // with the new code

private:
    ILDictionary<std::string, std::string> _specificCultures;
    std::string _currentCulture;
    Weak<engine::Font> _currentFont;

    BOOST_DESCRIBE_CLASS(ZLocalizationManager, (ZSingleton::Singleton<ZLocalizationManager>),
                         (LOCALIZE_BUNDLE_PFX, DEFAULT_LANG, TEXT_INTEGER_FORMAT_SPECIFIER,
                          TEXT_DICIMAL_FORMAT_SPECIFIER, Init, IsInited, (std::string(std::string_view) const)Translate,
                          (std::string(std::string_view, const Value&) const)Translate, CurrentLang, set_CurrentLang,
                          IsLanguageSupported, IsLangBundleLoaded, GetCurrentLanBundleName, CurrentCulture,
                          InitSpecificCultures, UpdateCurrentCulture, CurrentFont, UpdateCurrentFont,
                          (std::string(int))FormatInt, (std::string(float))FormatInt, FormatDecimal, _langCols,
                          _langValid, reverseLangMap, _currentLangIndex, LanguangeChangeEvent),
                         (), ())
};

}  // namespace game
