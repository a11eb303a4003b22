#include "ui/util/UIMask.h"

#include "engine/assets/Assets.h"

namespace game {

engine::Material* UIMask::GetMaterial() const {
    if (!mask) return nullptr;
    if (!_material) _material = engine::Assets::Make<engine::Material>(engine::Shader::Find(STENCIAL_MASK_SHADER));
    return _material;
}

void UIMask::OnEnabled() {
    depth = -100;
    Widget::OnEnabled();
}

void UIMask::Fill(engine::Geometry& geometry) {
    if (mask) geometry.AddQuad(DrawingRect(), {0, 0, 1, 1}, ToColour32(colour));
}

}  // namespace game
