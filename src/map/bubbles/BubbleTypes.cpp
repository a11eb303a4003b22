#include "engine/core/types/TypeOf.h"
#include "map/MapTypes.h"
#include "map/bubbles/BubbleComponent.h"
#include "map/bubbles/NPCBubble.h"

namespace game {

void AddBubbleTypes() {
    using engine::Types;
    Types::Add<BubbleType, BubblePriority, IBubbleLand, BubbleVo, NPCBubbleView, NPCBubble, NPCBubbleFactory>();
    Types::Add<BubbleComponent, NPCBubbleComponent>();
}

}  // namespace game
