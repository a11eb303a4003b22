#pragma once

#include "engine/widgets/Widget.h"
#include "foundation/Engine.h"

namespace game {

// Draws a texture as the mask of its panel's other widgets, below them. Without a texture it is no mask.
class UIMask : public engine::Widget {
public:
    static constexpr std::string_view STENCIAL_MASK_SHADER = "Unlit/Transparent Colored_Etc2 Mask";

    engine::Texture* MainTexture() const override { return mask; }
    engine::Material* GetMaterial() const override;  // all masks share one
    bool IsMask() const override { return GetMaterial() != nullptr; }

    // Scripts call them; they have no effect.
    void RefreshMask() {}
    void EnableGrayEffect() {}
    void DisableGrayEffect() {}

    Weak<engine::Texture> mask;

protected:
    void OnEnabled() override;
    void Fill(engine::Geometry& geometry) override;
    bool LookChanged() override { return _look.Changed(IdOf(mask)); }

private:
    static inline Weak<engine::Material> _material;
    engine::Snapshot<4> _look;

    BOOST_DESCRIBE_CLASS(UIMask, (engine::Widget),
                         (STENCIAL_MASK_SHADER, RefreshMask, EnableGrayEffect, DisableGrayEffect, mask), (), ())
};

}  // namespace game
