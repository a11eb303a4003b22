#pragma once

// The views that only choose which sprites and children to show. A part that a template leaves out is skipped.

#include "engine/render/renderers/TextMesh.h"
#include "puzzle/view/elements/ZEraseElementView.h"

namespace game {

class ZErasePlainElementView : public ZEraseElementView {
public:
    void InitElement(ZEraseElement& piece) override;
    void ChangeRootIconLayer(ZElementLayer layer);

    Weak<engine::SpriteRenderer> icon;

    BOOST_DESCRIBE_CLASS(ZErasePlainElementView, (ZEraseElementView), (ChangeRootIconLayer, icon), (), ())
};

// A normal piece that carries a festival's coin.
class ZEraseCurrencyElementView : public ZEraseElementView {
public:
    void InitElement(ZEraseElement& piece) override;

    Weak<engine::SpriteRenderer> icon, currencyIcon;

    BOOST_DESCRIBE_CLASS(ZEraseCurrencyElementView, (ZEraseElementView), (icon, currencyIcon), (), ())
};

// A cover with a part of its own under the piece that it covers.
class ZEraseHasGroundElementView : public ZEraseElementView {
public:
    void InitElement(ZEraseElement& piece) override;

    Weak<engine::SpriteRenderer> elementImg, groundImg;

    BOOST_DESCRIBE_CLASS(ZEraseHasGroundElementView, (ZEraseElementView), (elementImg, groundImg), (), ())
};

class ZEraseFlapView : public ZEraseElementView {
public:
    void InitElement(ZEraseElement& piece) override;
    void SetActive(bool shut);

    Weak<engine::SpriteRenderer> spriteRender;

    BOOST_DESCRIBE_CLASS(ZEraseFlapView, (ZEraseElementView), (SetActive, spriteRender), (), ())
};

class ZEraseGardenElementView : public ZEraseElementView {
public:
    void InitElement(ZEraseElement& piece) override;
    void ChangeGardenIcon(int level);

    std::vector<Weak<engine::Sprite>> gardenIcon;  // by level, from 1
    Weak<engine::SpriteRenderer> curGardenState;

    BOOST_DESCRIBE_CLASS(ZEraseGardenElementView, (ZEraseElementView), (ChangeGardenIcon, gardenIcon, curGardenState),
                         (), ())
};

// Each list has a box for each level, from 1. A piece of no such colour or level shows none.
class ZEraseColorBoxView : public ZEraseElementView {
public:
    void InitElement(ZEraseElement& piece) override;

    std::vector<Weak<engine::SpriteRenderer>> blues, yellows, whites, greens, reds, purples;

    BOOST_DESCRIBE_CLASS(ZEraseColorBoxView, (ZEraseElementView), (blues, yellows, whites, greens, reds, purples), (),
                         ())
};

class ZEraseMedicalKitView : public ZEraseElementView {
public:
    void InitElement(ZEraseElement& piece) override;

    Weak<engine::SpriteRenderer> icon;
    Weak<FrameAnim::MultiFrameAnimation> multiFrameAnimation;  // plays when it shows another kind than before

private:
    ZElementName _curElementName = ZElementName::MEDICALKIT_2;
    Subscription _finished;

    BOOST_DESCRIBE_CLASS(ZEraseMedicalKitView, (ZEraseElementView), (icon, multiFrameAnimation), (), ())
};

class ZEraseMouseHoleView : public ZEraseElementView {
public:
    void InitElement(ZEraseElement& piece) override;
    void Sync(const ZEraseElement& hole, bool anim);

    std::vector<Weak<SceneObject>> showObjs, hideObjs;  // while the mouse is out

    BOOST_DESCRIBE_CLASS(ZEraseMouseHoleView, (ZEraseElementView), (Sync, showObjs, hideObjs), (), ())
};

class ZEraseBubbleMachineView : public ZEraseElementView {
public:
    void InitElement(ZEraseElement& piece) override;
    void ShowLevel(int level);  // 3 shows neither part; any but 1 to 3 changes nothing

    Weak<SceneObject> level1, level2;

    BOOST_DESCRIBE_CLASS(ZEraseBubbleMachineView, (ZEraseElementView), (ShowLevel, level1, level2), (), ())
};

// Of its eight plants the last ones show.
class ZEraseDishView : public ZEraseElementView {
public:
    void InitElement(ZEraseElement& piece) override;
    void ActiveChild(int left, bool active);
    // The plant that went when so many were left, else the first; null without any.
    Transform* GetDishChild(int left) const;

    Weak<engine::SpriteRenderer> dish;
    std::vector<Weak<engine::SpriteRenderer>> child;

    BOOST_DESCRIBE_CLASS(ZEraseDishView, (ZEraseElementView), (ActiveChild, GetDishChild, dish, child), (), ())
};

class ZEraseNumView : public Component {
public:
    void SetNum(int num);

    Weak<engine::TextMesh> unitDigit;

    BOOST_DESCRIBE_CLASS(ZEraseNumView, (Component), (SetNum, unitDigit), (), ())
};

class ZEraseEnergyBombView : public ZEraseElementView {
public:
    void InitElement(ZEraseElement& piece) override;
    void EnergyChanged();

    Weak<engine::SpriteRenderer> icon;
    Weak<ZEraseNumView> numView;

    BOOST_DESCRIBE_CLASS(ZEraseEnergyBombView, (ZEraseElementView), (EnergyChanged, icon, numView), (), ())
};

}  // namespace game
