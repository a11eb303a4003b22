#include "ui/root/BaseUI.h"

#include "engine/scene/SceneObject.h"
#include "engine/time/Clock.h"
#include "engine/widgets/Panel.h"
#include "foundation/scene/Live.h"

namespace game {

Ref<UIDataInfo> UIDataInfo::Make(std::string uiName, std::string resPath, bool canBack, game::UIType uIType) {
    const auto info = MakeRef<UIDataInfo>();
    info->UIName = std::move(uiName);
    info->ResPath = std::move(resPath);
    info->Canback = canBack;
    info->UIType = uIType;
    return info;
}

int BaseUI::ResetPanelDepth() const {
    return Live(sceneObject->Get<engine::Panel>()).depth;
}

int BaseUI::ResetPanelDepth(int depth) {
    Live(sceneObject->Get<engine::Panel>()).depth = _baseDepth = depth;
    return _maxDepth = ResetPanelDepth();
}

void BaseUI::OnFrame() {
    _sinceTick += engine::Clock::Delta();
    if (_sinceTick < 1) return;
    _sinceTick -= 1;
    SecUpdate();
}

}  // namespace game
