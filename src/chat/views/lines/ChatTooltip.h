#pragma once

#include "chat/records/ChatVO.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/controls/Button.h"
#include "engine/widgets/scrolling/ScrollView.h"

namespace game {

// The menu over a line: copy and report. It rests, hidden, in a scroll view, which stands still while it shows.
class ChatTooltip : public Component {
public:
    void Show(ChatVO* line, const Transform& anchor, SceneObject* opener);  // not while that view is dragged
    void Hide();
    void OnClickCopy();
    void OnReport();

    void ChangeTrigger(SceneObject* opener) { trigger = opener; }
    engine::ScrollView* ScrollView() const { return sceneObject->Above<engine::ScrollView>(); }
    void SetScrollViewEnabled(bool enabled) const;
    void AttachToContainer(Transform* parent) const { transform->SetParent(parent, engine::Keep::WorldPose); }

    Weak<engine::Button> btnCopy, btnReport;
    Weak<engine::Label> lblCopy, lblReport;
    Weak<SceneObject> trigger;
    Weak<Transform> messageContainer;
    Ref<ChatVO> vo;

protected:
    void OnCreated() override;

private:
    BOOST_DESCRIBE_CLASS(ChatTooltip, (Component),
                         (Show, Hide, OnClickCopy, OnReport, ChangeTrigger, ScrollView, SetScrollViewEnabled,
                          AttachToContainer, btnCopy, btnReport, lblCopy, lblReport, trigger, messageContainer, vo),
                         (), ())
};

}  // namespace game
