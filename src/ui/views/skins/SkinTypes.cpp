/*
 * Registers the skin classes with the engine's type table, one call for each group: icons, frames
 * and buttons.
 */
#include "engine/core/types/TypeOf.h"
#include "ui/UiTypes.h"
#include "ui/views/skins/ButtonSkins.h"
#include "ui/views/skins/FrameSkins.h"
#include "ui/views/skins/IconSkins.h"

namespace game {

// A new skin must be added to these lists by hand.
void AddUiSkinTypes() {
    using engine::Types;
    Types::Add<ComItemSkin, ComHeroSkin, ComHeroStarSkin, ComIconEquipSkin, ComPlayerHeadSkin, ComSkillSkin,
               ComSoldierSkin>();
    // ListeningSkin is listed too, since the frame skins name it as their base in their
    // descriptions.
    Types::Add<ListeningSkin, ComTabSkin, ComTabIconSkin, ComTabDay5Skin, ComTitle1Skin, ComTitle2Skin,
               ComTitleLineSkin, ComTitleMSkin, ComWindowSkin, ComSliderSkin, ComSliderNumSkin, GuideUIEffectSkin>();
    // The node types nested in ComButtonGray are named separately.
    Types::Add<StandardButtonSkin, ComButton1LineSkin, ComButton1LineIconSkin, ComButton2LineSkin,
               ComButton2LineIconSkin, ComButtonItemSkin, ComButtonCommunitySkin, ComButtonGray,
               ComButtonGray::LabelNode, ComButtonGray::SpriteNode>();
}

}  // namespace game
