#include "engine/assets/Texture.h"
#include "engine/core/types/TypeOf.h"
#include "ui/UiTypes.h"
#include "ui/root/BaseUI.h"
#include "ui/root/HUDRoot.h"
#include "ui/root/MaskContext.h"
#include "ui/root/UIManager.h"

namespace game {

void AddUiRootTypes() {
    engine::Types::Add<UIManager, UIContainer, UIConst, HUDRoot, LoadingComponent, MaskContext>();
    engine::Types::Add<BaseUI, BasePanel, UIDataInfo, UILayType, UIType, UIPopType>();
}

}  // namespace game
