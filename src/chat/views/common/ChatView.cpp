#include "chat/views/common/ChatView.h"

#include "chat/logic/MsgDef.h"
#include "config/Language.h"
#include "ui/util/Parts.h"
#include "ui/widgets/Indicator.h"

namespace game {

void SetLocalised(engine::Label* label, std::string_view key) {
    SetPartText(label, Language::GetContent(key));
}

void ShowFloatingTip(std::string_view key) {
    engine::Dispatcher::SendNow(std::string(MsgDef::MSG_LOG_UIMSG), Language::GetContent(key));
}

void SetLocalX(Transform& transform, float x) {
    const Vector3 position = transform.LocalPosition();
    transform.SetLocalPosition({x, position.y, position.z});
}

void ApplyAnchorsAbove(const SceneObject& object) {
    const std::vector<engine::WidgetRect*> rects = object.AllAbove<engine::WidgetRect>();
    std::for_each(rects.rbegin(), rects.rend(), std::mem_fn(&engine::WidgetRect::UpdateAnchors));
}

void ApplyAnchorsBelow(const SceneObject& object) {
    for (engine::WidgetRect* rect : object.AllBelow<engine::WidgetRect>(true)) rect->UpdateAnchors();
}

void ShowWaiting(int id, SceneObject* trigger, std::optional<int> depth) {
    if (Indicator::Instance().GetIndicator(id)) return;
    const auto request = MakeRef<IndicatorVO>();
    request->trigger = trigger;
    request->POS = INDICATOR_POS::DIALOG;
    request->Mask = false;
    request->Depth = depth.value_or(request->Depth);
    Indicator::Instance().Show(id, request.Get());
}

}  // namespace game
