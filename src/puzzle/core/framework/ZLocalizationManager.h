#pragma once

#include "foundation/components/ZSingleton.h"

namespace game {

// Knows the puzzle's language.
class ZLocalizationManager : public ZSingleton::Singleton<ZLocalizationManager> {
public:
    // It holds no texts: a code alone gives nothing, and one with parameters itself.
    std::string Translate(std::string_view /*code*/) const { return {}; }
    std::string Translate(std::string_view code, std::span<const Value> /*parameters*/) const {
        return std::string(code);
    }

    std::string _currentLang = "EN";
    Event<const std::string&> LanguangeChangeEvent;  // with the new code
};

}  // namespace game
