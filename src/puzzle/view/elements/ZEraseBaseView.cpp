#include "puzzle/view/elements/ZEraseBaseView.h"

namespace game {
namespace {

// Draws as no material does, but has a colour.
Ref<engine::Material> MakePlainMaterial() {
    const auto plain = MakeRef<engine::Material>();
    plain->renderQueue = 3000;
    return plain;
}

}  // namespace

const std::vector<Weak<engine::Renderer>>& ZEraseBaseView::renders() {
    if (!_renders) {
        const std::vector<engine::Renderer*> all = sceneObject->AllBelow<engine::Renderer>(true);
        _renders.emplace(all.begin(), all.end());
    }
    return *_renders;
}

void ZEraseBaseView::CopyMaterials() {
    for (const Weak<engine::Renderer>& renderer : renders()) {
        if (!renderer) continue;
        Materials& materials = _materials.emplace_back(Materials{renderer, renderer->sharedMaterials, {}});
        for (const engine::Material* shared : materials.shared) {
            materials.copies.push_back(shared ? MakeRef<engine::Material>(*shared) : nullptr);
        }
        if (materials.shared.empty()) materials.copies.push_back(MakePlainMaterial());
    }
}

void ZEraseBaseView::SetAlpha(float alpha) {
    static const int colour = engine::Shader::PropertyId("_Color"), tint = engine::Shader::PropertyId("_TintColor");
    constexpr float dimmed = 2.0f / 3;

    const bool wasFaded = std::exchange(_isFaded, alpha < 0.98f);
    if (!_isFaded && !wasFaded) return;
    if (_materials.empty()) CopyMaterials();

    for (const auto& [renderer, shared, copies] : _materials) {
        if (!renderer) continue;
        if (!_isFaded) {
            renderer->sharedMaterials = shared;
            continue;
        }
        for (const Ref<engine::Material>& copy : copies) {
            if (!copy) continue;
            const bool hasColour = !copy->shader || copy->Has(colour);
            if (!hasColour && !copy->Has(tint)) continue;
            copy->values.Set(hasColour ? colour : tint, Colour{dimmed, dimmed, dimmed, alpha});
        }
        renderer->sharedMaterials.assign(copies.begin(), copies.end());
    }
}

}  // namespace game
