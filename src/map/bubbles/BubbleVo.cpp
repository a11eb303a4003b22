#include "map/bubbles/BubbleVo.h"

namespace game {

Ref<BubbleVo> BubbleVo::Make(std::string text, float displayTime, BubblePriority priority) {
    const Ref bubble = Make(BubbleType::Text, priority, displayTime, {});
    bubble->text = std::move(text);
    return bubble;
}

Ref<BubbleVo> BubbleVo::Make(HeroBubbleType heroBubbleType, float displayTime, BubblePriority priority) {
    const Ref bubble = Make(BubbleType::Icon, priority, displayTime, {});
    bubble->heroBubbleType = heroBubbleType;
    return bubble;
}

Ref<BubbleVo> BubbleVo::Make(BubbleType type, BubblePriority priority, float displayTime, Value skillVo) {
    const auto bubble = MakeRef<BubbleVo>();
    bubble->type = type;
    bubble->priority = priority;
    bubble->displayTime = displayTime;
    bubble->skillVo = std::move(skillVo);
    return bubble;
}

}  // namespace game
