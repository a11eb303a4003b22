#pragma once

#include "engine/render/renderers/TextMesh.h"
#include "map/views/EntityComponentView.h"
#include "ui/widgets/sprites/AtlasMeshes.h"

namespace game {

// A land's flag, where the record of its sprite wants it.
class MapFlagCompView : public EntityComponentView {
public:
    static constexpr Vector3 localScale{0.0006f, 0.0006f, 0.0004f};

    void Replace(SceneObject& viewObj) override;
    void Refresh() override;

    Weak<UIAtlasWithMeshRenderer> flagRender;

protected:
    Transform* GetViewRoot() override;
    void OnDataChange() override { _localPos = usualPlace; }

private:
    static constexpr Vector3 usualPlace{0.0128f, 0.0236f, 0.0281f};

    Vector3 _localPos = usualPlace;

    BOOST_DESCRIBE_CLASS(MapFlagCompView, (EntityComponentView), (localScale, flagRender), (), ())
};

// On the template that shows a building's level.
class BuildingUpgradeMarker : public Component {
public:
    void SetLevel(int level) const;

    Weak<engine::TextMesh> text;
    Weak<SceneObject> upgradeMarker, anchor;

    BOOST_DESCRIBE_CLASS(BuildingUpgradeMarker, (Component), (SetLevel, text, upgradeMarker, anchor), (), ())
};

}  // namespace game
