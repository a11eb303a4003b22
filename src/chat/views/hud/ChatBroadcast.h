#pragma once

#include "chat/records/ChatVO.h"
#include "engine/tween/Tween.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "ui/lists/popups/BasePopup.h"
#include "ui/root/BaseUI.h"

namespace game {

// One line in a clipping panel. A line that is too long runs through it, and then rests at its beginning.
class ChatBroadcastHorseLight : public Component {
public:
    static constexpr int PLAY_COUNT = 3;

    void Init(std::string_view text, std::function<void()> onComplete = {});  // only a line that runs completes

    Weak<engine::Panel> runlightView;
    Weak<engine::Label> lblMessage;  // with its pivot on the left
    float clipWidth = 0;
    float speed = 40;  // units a second
    Ref<engine::Tween> tween;

    BOOST_DESCRIBE_CLASS(ChatBroadcastHorseLight, (Component),
                         (PLAY_COUNT, Init, runlightView, lblMessage, clipWidth, speed, tween), (), ())
};

// A banner with one broadcast. It hides itself after a minute of real time.
class ChatBroadcast : public Component {
public:
    static constexpr float DURATION = 60;

    void Show(ChatVO* line);  // none hides it
    void Hide();
    bool IsShow() const { return sceneObject->ActiveInHierarchy(); }
    void OnClose() { Hide(); }
    void OnTranslator();

    std::function<void()> hideCallback;
    Weak<ChatBroadcastHorseLight> horseLight;
    Weak<engine::Label> lblTitle;
    Ref<ChatVO> chatVO;
    Ref<engine::Tween> tween;

    BOOST_DESCRIBE_CLASS(ChatBroadcast, (Component),
                         (DURATION, Show, Hide, IsShow, OnClose, OnTranslator, hideCallback, horseLight, lblTitle,
                          chatVO, tween),
                         (), ())
};

// The two newest broadcasts, the newer below. Scripts call Show after MSG_BROADCAST_MESSAGE.
class ChatBroadcastGroup : public Component {
public:
    static constexpr float offsetY = -60;

    void Show();  // takes all that wait
    void Hide();
    void OnCloseSlot0();
    void OnCloseSlot1() {}

    Weak<ChatBroadcast> slot0, slot1;  // the upper and the lower, which change places

protected:
    void OnCreated() override;

private:
    void AssignRoles();

    BOOST_DESCRIBE_CLASS(ChatBroadcastGroup, (Component),
                         (offsetY, Show, Hide, OnCloseSlot0, OnCloseSlot1, slot0, slot1), (), ())
};

// Asks whether to buy and use a broadcast item. Its first parameter is a callback, which gets the price.
class ChatBroadCastPanel : public BasePanel {
public:
    void OnShow(std::span<const Value> parameters) override;
    void CloseSelf() override { sceneObject->SetActive(false); }
    void BuyAndUse();

    Weak<BasePopup> basePopup;
    Weak<engine::Label> lblName, lblDesc, lblBuy, lblGold;
    int price = 0;

protected:
    void OnDestroyed() override { _callback = nullptr; }

private:
    engine::Callback _callback;

    BOOST_DESCRIBE_CLASS(ChatBroadCastPanel, (BasePanel),
                         (BuyAndUse, basePopup, lblName, lblDesc, lblBuy, lblGold, price), (), ())
};

}  // namespace game
