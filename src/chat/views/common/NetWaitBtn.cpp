#include "chat/views/common/NetWaitBtn.h"

#include "chat/logic/ChatSocket.h"
#include "chat/logic/MsgDef.h"
#include "chat/views/common/ChatGameUtils.h"
#include "chat/views/common/Utils.h"
#include "engine/core/types/Shape.h"
#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "foundation/events/CallIfSet.h"
#include "ui/util/Parts.h"

namespace game {

void NetWaitingBtn::InitCMDWait(int command, Transform& target, std::function<void(NetWaitingBtn*)> action) {
    SceneObject& object = CopyChatTemplate(netwaitBtnKey, nullptr);
    Pylon::Chat::GameUtils::ChangeSceneObjectLayer(*object.transform, target.sceneObject->layer);
    NetWaitingBtn* overlay = object.GetOrAdd<NetWaitingBtn>();
    overlay->Init(command, target);
    CallIfSet(std::move(action), overlay);
}

// Not only from its start on: the reply may be the next thing to come.
void NetWaitingBtn::OnCreated() {
    widget = sceneObject->Get<engine::Widget>();
    _spinner = transform->Find("waiting");
    engine::Dispatcher::Add(MsgDef::MSG_RECEIVE_PROTOMESSAGE, this, &NetWaitingBtn::OnRecieveData);
}

void NetWaitingBtn::Init(int command, Transform& target) {
    transform->SetParent(&target, engine::Keep::LocalPose);
    transform->SetLocalPosition({});
    transform->SetLocalScale(Vector3::One());
    if (const auto* covered = target.sceneObject->Get<engine::Widget>()) {
        widget->SetSize(covered->width, covered->height);
        widget->ResizeCollider();
        widget->depth = covered->depth + 10;
    }
    ShowPart(_spinner.Get(), false);
    mCMD = command;
    mTar = target.sceneObject;
    initTime = engine::Clock::Now() + 1;
    mInit = true;
}

void NetWaitingBtn::OnAfterFrame() {
    if (mInit && engine::Clock::Now() > initTime) ShowPart(_spinner.Get(), true);
}

void NetWaitingBtn::OnRecieveData(const engine::Message& message) {
    if (message.data.IsNone() || engine::FromValue<GameBase::Packet>(message.data)._PacketCmdID != mCMD) return;
    if (!ChatSocket::instance().ContainCMD(mCMD)) InPool();
}

void NetWaitingBtn::InPool() {
    engine::World::Destroy(sceneObject);
}

void NetWaitingBtn::OnDisabled() {
    if (mCMD != 0) InPool();
}

void NetWaitBtn::OnEnabled() {
    DelWaitBtn();
    StartWaitCMDListening();
}

void NetWaitBtn::StartWaitCMDListening() {
    if (netWaitCMD <= 0 || !ChatSocket::instance().ContainCMD(netWaitCMD)) return DelWaitBtn();
    if (!WaitingGa) ShowWaitCMD();
}

void NetWaitBtn::ShowWaitCMD() {
    NetWaitingBtn::InitCMDWait(netWaitCMD, *transform, [this](NetWaitingBtn* overlay) { WaitingGa = overlay; });
}

void NetWaitBtn::DelWaitBtn() {
    if (WaitingGa && WaitingGa->mCMD == netWaitCMD) std::exchange(WaitingGa, nullptr)->InPool();
}

}  // namespace game
