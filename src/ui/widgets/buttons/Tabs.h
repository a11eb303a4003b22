#pragma once

#include "engine/notify/Dispatcher.h"
#include "engine/widgets/controls/Toggle.h"
#include "engine/widgets/layout/Grid.h"
#include "ui/lists/popups/BasePopup.h"
#include "ui/widgets/labels/PropertyLabels.h"

namespace game {

// On a tab that is a toggle: colours its label and icon by the state, and sounds when it is switched on.
class TabComponent : public Component {
public:
    void SetNewNum(int count) const;  // the badge shows from 1 on, and no more than 99

    Weak<engine::Toggle> toggle;
    Weak<engine::Label> label, redLabel;
    Weak<engine::SpriteWidget> icon;
    Colour selectedColor{0.27058825f, 0.27058825f, 0.27058825f};
    Colour unselectedColor = Colour::White();

    static inline std::string clickAudio;
    std::string clickAudioId;  // instead of clickAudio
    bool mute = false;

protected:
    void OnStarted() override;

private:
    void OnToggleChanged();
    void ShowColours() const;

    BOOST_DESCRIBE_CLASS(TabComponent, (Component),
                         (SetNewNum, toggle, label, redLabel, icon, selectedColor, unselectedColor, clickAudio,
                          clickAudioId, mute),
                         (), ())
};

// The base of tab bars. A click on one of its items sends TabClick, with the index as text, to its object.
class BaseTabNewBehaviour : public Component {
    BOOST_DESCRIBE_CLASS(BaseTabNewBehaviour, (Component), (), (), ())
};

// The dispatcher's message that a bar has another tab, and its data.
inline constexpr std::string_view MSG_BASE_TAB_NEW_SELECT = "MSG_BASE_TAB_NEW_SELECT";

struct BaseTabNewAndInt : Object {
    Weak<BaseTabNewBehaviour> BaseTabNew;
    int IntValue = 0;
};
BOOST_DESCRIBE_STRUCT(BaseTabNewAndInt, (), (BaseTabNew, IntValue))

struct BaseTabNewData {
    std::string Text, Icon;
};
BOOST_DESCRIBE_STRUCT(BaseTabNewData, (), (Text, Icon))

// One tab of a bar. While it is enabled it follows that bar's messages.
class BaseTabNewItem : public Component {
public:
    void Init(BaseTabNewBehaviour* owner, int ownIndex, int defaultTab, int width, std::string_view label,
              std::string_view unusedIcon);
    void SetSelect(bool selected) const;
    void SetSelect(int curIndex) const { SetSelect(curIndex == index); }

    void OnRecvBaseTabNewSelect(const engine::Message& message);
    void OnClick() const;

    Weak<engine::Widget> Widget;
    Weak<engine::Label> LabA, LabD;  // shown when it is selected, and when it isn't
    Weak<Transform> Select, Unselect;
    Weak<SceneObject> redPoint;
    Weak<RedPoint> redNumber;
    Weak<BaseTabNewBehaviour> baseTabNew;
    int index = 0;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    BOOST_DESCRIBE_CLASS(BaseTabNewItem, (Component),
                         (Init, (void(bool) const)SetSelect, (void(int) const)SetSelect, OnRecvBaseTabNewSelect,
                          OnClick, Widget, LabA, LabD, Select, Unselect, redPoint, redNumber, baseTabNew, index),
                         (), ())
};

class BaseTitle : public BasePopup {
public:
    // All titles show the same icon.
    void InitTitle(std::string_view unusedIcon, std::string_view title, std::function<void()> btnClose,
                   std::function<void()> btnReturn);

    Weak<engine::SpriteWidget> Icon;

    BOOST_DESCRIBE_CLASS(BaseTitle, (BasePopup), (InitTitle, Icon), (), ())
};

// A titled bar whose tabs share the height of a column.
class BaseTabNew : public BaseTabNewBehaviour {
public:
    // Builds the tabs anew, and selects the default one.
    void InitTab(std::string_view icon, std::string_view title, std::vector<BaseTabNewData> tab, int defaultTab,
                 std::function<void(int)> tabClick, std::function<void()> btnClose, std::function<void()> btnReturn);

    // Another tab than the present one calls tabClickAction, then sends the message.
    void SetTab(int index);
    virtual void TabClick(std::string_view index);

    int GetTab() const { return curTab; }
    Transform* GetTabByIndex(int index) const;

    Weak<BaseTitle> Title;
    Weak<engine::Grid> GridTab, GridLine;
    Weak<BaseTabNewItem> Tab;  // this and Line are copied
    Weak<Transform> Line;
    Weak<engine::Widget> height_widget;
    bool PlayAni = true;                 // the column is moved to the left, for the template's animation to bring back
    bool PlayAniCompleteSetTab = false;  // then the tab is selected before the fitting, not after it

    std::function<void(int)> tabClickAction;
    int curTab = -1;  // also after it was disabled

protected:
    void OnDisabled() override { curTab = -1; }

private:
    void MakeTabs(std::span<const BaseTabNewData> entries, int defaultTab);

    BOOST_DESCRIBE_CLASS(BaseTabNew, (BaseTabNewBehaviour),
                         (InitTab, SetTab, TabClick, GetTab, GetTabByIndex, Title, GridTab, GridLine, Tab, Line,
                          height_widget, PlayAni, PlayAniCompleteSetTab, tabClickAction, curTab),
                         (), ())
};

}  // namespace game
