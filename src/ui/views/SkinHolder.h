#pragma once

#include "ui/views/ScriptViewSkin.h"

namespace game {

// Finds its parts through a skin.
class SkinHolder : public virtual Object {
protected:
    // Null without a skin, and for a part of another kind.
    template <class T>
    T* Part(std::string_view propName, int predicateIndex = 0) const {
        return _viewSkin ? _viewSkin->Part<T>(propName, predicateIndex) : nullptr;
    }

    Weak<ScriptViewSkin> _viewSkin;

    BOOST_DESCRIBE_CLASS(SkinHolder, (), (), (_viewSkin), ())
};

}  // namespace game
