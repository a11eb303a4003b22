#include "engine/widgets/WidgetRoot.h"

#include "engine/device/Screen.h"
#include "engine/scene/Transform.h"

namespace engine {

WidgetRoot* WidgetRoot::Above(const Transform& transform) {
    for (WidgetRoot* root : _all) {
        if (transform.IsBelow(*root->transform)) return root;
    }
    return nullptr;
}

int WidgetRoot::ActiveHeight() const {
    return std::max(1, Round(double(manualWidth) * screen.height / std::max(1, screen.width)));
}

Vector2 WidgetRoot::Size() const {
    return Vector2Int{manualWidth, ActiveHeight()}.ToFloat();
}

float WidgetRoot::PixelSize() const {
    return float(ActiveHeight()) / float(std::max(1, screen.height));
}

void WidgetRoot::OnEnabled() {
    _all.push_back(this);
    OnFrame();
}

void WidgetRoot::OnDisabled() {
    std::erase(_all, this);
}

void WidgetRoot::OnFrame() {
    const float scale = 2.0f / float(ActiveHeight());
    if (transform->LocalScale().y != scale) transform->SetLocalScale({scale, scale, scale});
}

}  // namespace engine
