#pragma once

#include "engine/notify/Dispatcher.h"
#include "engine/widgets/Widget.h"
#include "foundation/Engine.h"

namespace game {

// Covers a button until the reply to a request has come, and shows a spinner from the second second on.
class NetWaitingBtn : public Component {
public:
    static constexpr std::string_view netwaitBtnKey = "NetWaitingBtn";

    static void InitCMDWait(int command, Transform& target, std::function<void(NetWaitingBtn*)> action);
    void Init(int command, Transform& target);
    void OnRecieveData(const engine::Message& message);
    void InPool();

    Weak<engine::Widget> widget;
    int mCMD = 0;
    Weak<SceneObject> mTar;
    double initTime = 0;
    bool mInit = false;

protected:
    void OnCreated() override;
    void OnAfterFrame() override;
    void OnDisabled() override;

private:
    Weak<Transform> _spinner;

    BOOST_DESCRIBE_CLASS(NetWaitingBtn, (Component),
                         (netwaitBtnKey, InitCMDWait, Init, OnRecieveData, InPool, widget, mCMD, mTar, initTime, mInit),
                         (), ())
};

// On a button: covers it when it is activated while the chat still waits for the reply to its command.
class NetWaitBtn : public Component {
public:
    int NetWaitCMD() const { return netWaitCMD; }
    void set_NetWaitCMD(int command) { netWaitCMD = command; }

    void StartWaitCMDListening();
    void ShowWaitCMD();
    void DelWaitBtn();

    int netWaitCMD = 0;
    Weak<NetWaitingBtn> WaitingGa;

protected:
    void OnEnabled() override;
    void OnDisabled() override { DelWaitBtn(); }

private:
    BOOST_DESCRIBE_CLASS(NetWaitBtn, (Component),
                         (NetWaitCMD, set_NetWaitCMD, StartWaitCMDListening, ShowWaitCMD, DelWaitBtn, netWaitCMD,
                          WaitingGa),
                         (), ())
};

}  // namespace game
