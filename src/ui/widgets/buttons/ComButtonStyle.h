#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "foundation/Engine.h"

namespace game {

BOOST_DEFINE_ENUM_CLASS(ComButtonColor, Brown, Green, Red, Yellow)

// The looks of the standard buttons. An unknown colour has the yellow background and the green text.
class ComButtonStyle {
public:
    static std::string_view GetBgSpriteName(ComButtonColor colour);
    static Colour GetTextColor(ComButtonColor colour);
    static Colour GetEffectColor(ComButtonColor colour);

    // Missing parts are skipped.
    static void Apply(ComButtonColor colour, engine::SpriteWidget* background,
                      std::initializer_list<engine::Label*> labels);

    BOOST_DESCRIBE_CLASS(ComButtonStyle, (), (GetBgSpriteName, GetTextColor, GetEffectColor), (), ())
};

}  // namespace game
