#pragma once

#include "foundation/components/ZSingleton.h"

namespace game {

// Knows the puzzle's language.
class ZLocalizationManager : public ZSingleton::Singleton<ZLocalizationManager> {
public:
    std::string _currentLang = "EN";
    Event<const std::string&> LanguangeChangeEvent;  // with the new code
};

}  // namespace game
