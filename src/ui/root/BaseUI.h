#pragma once

#include "engine/scene/Component.h"
#include "foundation/Engine.h"

namespace game {

class BaseUI;

BOOST_DEFINE_ENUM_CLASS(UILayType, Main, GAME, CHAT, LOG, SCENE, NET, NETCONFIRM, BACKCONFIRM)
BOOST_DEFINE_ENUM_CLASS(UIType, _2D, _3D)
BOOST_DEFINE_ENUM_CLASS(UIPopType, None, Window, FullScreen)

// Describes a window, for the panel itself and for scripts. Nothing opens windows from it.
class UIDataInfo : public Object {
public:
    static Ref<UIDataInfo> Make(std::string uiName, std::string resPath, bool canBack, game::UIType uIType);

    bool CanDragMap = false;
    UILayType Old_UI_LayType = UILayType::GAME;
    UILayType UI_LayType = UILayType::GAME;
    std::string UIName;
    game::UIType UIType = game::UIType::_2D;
    std::string ResPath;
    std::string BackPNGName;
    UIPopType PopType = UIPopType::None;
    bool CanDestory = true;
    bool BackCloseUI = true;
    float Width = 0;
    float Height = 0;
    bool Canback = false;
    Weak<BaseUI> ParentUI;
    int Exclusive = 0;

    BOOST_DESCRIBE_CLASS(UIDataInfo, (),
                         (Make, CanDragMap, Old_UI_LayType, UI_LayType, UIName, UIType, ResPath, BackPNGName, PopType,
                          CanDestory, BackCloseUI, Width, Height, Canback, ParentUI, Exclusive),
                         (), ())
};

// The base of the full panels that are components. It stands beside a Panel.
class BaseUI : public Component {
public:
    virtual void OnShow(std::span<const Value> parameters) = 0;
    virtual void SecUpdate() {}  // once a scaled second; after a long frame it catches up by one call a frame
    virtual void CloseSelf() {}

    // Both give the depth of its own panel. Those below keep theirs.
    int ResetPanelDepth() const;
    int ResetPanelDepth(int depth);
    int BaseDepth() const { return _baseDepth; }
    int MaxDepth() const { return _maxDepth; }

    // Scripts call them; they have no effect.
    void AddGold() {}
    void RemoveGold() {}
    void CloseSelfAndParents() {}

    Ref<UIDataInfo> Info;
    bool needGold = false;

protected:
    void OnFrame() override;

private:
    float _sinceTick = 0;
    int _baseDepth = 0, _maxDepth = 0;

    BOOST_DESCRIBE_CLASS(BaseUI, (Component),
                         (OnShow, SecUpdate, CloseSelf, (int() const)ResetPanelDepth, (int(int))ResetPanelDepth,
                          BaseDepth, MaxDepth, AddGold, RemoveGold, CloseSelfAndParents, Info, needGold),
                         (), ())
};

class BasePanel : public BaseUI {
    BOOST_DESCRIBE_CLASS(BasePanel, (BaseUI), (), (), ())
};

}  // namespace game
