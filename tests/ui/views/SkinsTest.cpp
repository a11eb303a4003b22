#include "support/UiTest.h"
#include "ui/views/skins/ButtonSkins.h"
#include "ui/views/skins/FrameSkins.h"
#include "ui/views/skins/IconSkins.h"

namespace game {
namespace {

class SkinsTest : public support::UiTest {
protected:
    template <class Skin>
    Ref<Skin> Make(const std::string& name) {
        return Skin::Make(ShowTemplate("UI/Skins/" + name));
    }

    static bool Shown(const Component* part) { return part->sceneObject->ActiveInHierarchy(); }
};

TEST_F(SkinsTest, AnItemFitsItsIconIntoTheSquareAndShowsOneCount) {
    UIAtlasSpriteInfoCollector::instace().AddSpriteInfo("Icon01Atlas", {"item_ticket", "item_candle"});
    const auto item = Make<ComItemSkin>("ComItem");
    for (const auto& [name, width, height] :
         {std::tuple{"item_ticket", 110, 55}, {"item_candle", 55, 110}, {"item_ticket", 110, 55}}) {
        item->SetIcon(name);
        Step();
        EXPECT_EQ(std::pair(item->iconSprite->width, item->iconSprite->height), std::pair(width, height));
    }
    item->setXCount(3);
    EXPECT_EQ(std::tuple(item->xLabel->Text(), Shown(item->xLabel), Shown(item->countLabel)),
              std::tuple("X 3", true, false));
    item->SetCount(4);
    EXPECT_EQ(std::pair(Shown(item->xLabel), Shown(item->countLabel)), std::pair(false, true));
}

TEST_F(SkinsTest, OnAnotherTemplateTheGuardedSettersDoNothingAndTheOthersThrow) {
    const auto item = Make<ComItemSkin>("ComTitleLine");
    item->SetIcon("icon_gem");
    item->SetCount(1);
    item->SetQuality("");
    EXPECT_THROW(item->SetQuality("frame_red"), std::logic_error);
    const auto hero = Make<ComHeroStarSkin>("ComTitleLine");
    hero->SetHead("Serialized/Hero/hero_elf");
    hero->SetStar(2);
    hero->Dispose();
    EXPECT_THROW(Make<ComTabDay5Skin>("ComTab")->set_Lock(true), std::logic_error);
}

TEST_F(SkinsTest, TouchesReachTheCallbacksUntilDispose) {
    const auto slider = Make<ComSliderNumSkin>("ComSliderNum");
    std::string heard;
    slider->onAdd = [&] { heard += "add "; };
    slider->onReduce = [&] { heard += "reduce "; };
    slider->onChange = [&] { heard += "change "; };
    const auto touchAll = [&](float x) {
        Tap("it/addBtn");
        Tap("it/reduceBtn");
        player.Tap(Pixel(x, 0));
        return std::exchange(heard, {});
    };
    EXPECT_EQ(touchAll(100), "add reduce change ");
    slider->Dispose();
    EXPECT_EQ(touchAll(-100), "");

    const auto window = Make<ComWindowSkin>("ComWindow");
    window->onClose = [&](SceneObject* clicked) {
        heard = clicked->name;
        window->Dispose();
    };
    Tap("it/close");
    EXPECT_EQ(heard, "close");
}

TEST_F(SkinsTest, ATitleGrowsWithItsTextAndAButtonComesBackFromGrey) {
    const auto title = Make<ComTitleMSkin>("ComTitleM");
    title->title->fontSize = 20;
    for (const auto& [letters, width] : {std::pair{33, 403}, {32, 402}, {50, 573}}) {
        title->SetTitle(std::string(letters, 'a'));
        EXPECT_EQ(title->bg->width, width);
    }

    const auto button = Make<ComButton2LineIconSkin>("ComButton2LineIcon");
    const auto look = [&] {
        return std::tuple(button->bg->SpriteName(), button->subLabel->colour, button->icon->effect);
    };
    const auto normal = look();
    Part<ComButtonGray>("it").set_Gray(true);
    EXPECT_EQ(look(), std::tuple("Ui_common_button_QRV_005", Colour{0.92f, 0.91f, 0.91f}, engine::SpriteEffect::Grey));
    Part<ComButtonGray>("it").set_Gray(false);
    EXPECT_EQ(look(), normal);
    button->SetColorStyle(ComButtonColor::Red);
    EXPECT_EQ(look(),
              std::tuple("Ui_common_button_QRV_003", engine::ToColour({255, 192, 178}), engine::SpriteEffect::None));
}

}  // namespace
}  // namespace game
