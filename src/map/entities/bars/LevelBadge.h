/*
 * Shows the level of a node with three classes: the factory takes its offset from whoever makes
 * it, the skin holds and fades the widgets, and the component decides by camera level whether to
 * show them.
 */
#pragma once

#include "map/entities/bars/NodeBar.h"
#include "map/nodes/MapNodeVO.h"

namespace game {

class MapLevelInfoSkin : public BarSkin {
public:
    explicit MapLevelInfoSkin(SceneObject& viewObj);

    void ShowLevel(int value);  // without a name

    // The numbers follow the order bg, level, namebg, name, not that of the declarations, which
    // are grouped by type.
    const Weak<Sprite> bg = Part<Sprite>("bg", 0), namebg = Part<Sprite>("namebg", 2);
    const Weak<Label> level = Part<Label>("level", 1), name = Part<Label>("name", 3);

    BOOST_DESCRIBE_CLASS(MapLevelInfoSkin, (BarSkin), (bg, level, namebg, name), (), ())
};

class MapLevelInfoDataFactory : public BarFactory {
public:
    MapLevelInfoDataFactory(float x, float y, float z);
    static Ref<MapLevelInfoDataFactory> Make(float x, float y, float z) {
        return MakeRef<MapLevelInfoDataFactory>(x, y, z);
    }

    BOOST_DESCRIBE_CLASS(MapLevelInfoDataFactory, (BarFactory), (Make), (), ())
};

// The level of any node. From afar, that of a field which a friend holds is half transparent.
class MapLevelInfoComponent : public NodeBar<MapNodeVO, MapLevelInfoSkin> {
public:
    explicit MapLevelInfoComponent(Ref<IUIContextFactory> factory);
    static Ref<MapLevelInfoComponent> Make(Ref<IUIContextFactory> factory) {
        return MakeRef<MapLevelInfoComponent>(std::move(factory));
    }

    // Levels 1 and 5 still show it, 0 and 6 don't; without a node it can't show.
    bool canShow() const override { return _node && CameraWithin(1, 5); }
    void OnDisappear() override;

    // Written by Fill, so it keeps the last answer until the next refresh.
    bool IsFriend = false;

private:
    Transform* GetViewParent() override;
    void Fill(MapNodeVO& node, MapLevelInfoSkin& skin) override;
    void OnViewShown() override;

    BOOST_DESCRIBE_CLASS(MapLevelInfoComponent, (MapBar), (Make, IsFriend), (), ())
};

}  // namespace game
