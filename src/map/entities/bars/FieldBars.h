/*
 * Shows four kinds of bars on map nodes, each made of three classes: a factory that fills the
 * context, a component that decides when and where to show, and a skin that holds the widgets.
 * Data goes through the factory's GetContext into the context, while NodeBar keeps the node and,
 * once the view has arrived, hands node and skin to Fill. Two of the sets work on the same class
 * of node, MapNodeOccupyResVO, and differ in what they show of it.
 */
#pragma once

// The bars and bubbles of fields and of world events.

#include "engine/widgets/tweens/WidgetTweens.h"
#include "map/entities/bars/NodeBar.h"
#include "map/nodes/NodeKinds.h"
#include "ui/util/pictures/AsyncTexture.h"
#include "ui/util/pictures/WebTexture.h"

namespace game {

// The factory of one of these: the view's data is the display record, and its parent doesn't go by inCity.
class FieldBarFactory : public BarFactory {
protected:
    // BarFactory keeps viewPath without copying the text, so pass a constant that outlives the
    // factory. The target name is shared by the factories derived from this one, and the offset
    // stays zero.
    explicit FieldBarFactory(std::string_view viewPath) : BarFactory(viewPath, "collectInfoFollow") {}

    // GetContext calls this last, with viewPath, targetName, offset, inCity and viewData already
    // set, so what is written here wins. display is null when the data isn't a display record.
    void Adjust(UIComponentContext& context, MapDisplayData* display) override;
};

// ---- Who gathers on a plain field

class MapCollectInfoSkin : public BarSkin {
public:
    // The parts below are initialised before the constructor's body runs, so the body can already
    // test and use them.
    explicit MapCollectInfoSkin(SceneObject& viewObj);

    void ToggleResIcon(bool showRes, bool showSmallIcon);  // the head shows where the icon doesn't
    // BarSkin::Dispose stops the fade and hands on to BaseScriptView, so an override that didn't
    // call it would leave both undone.
    void Dispose() override;

    const Weak<Sprite> headQuality = Part<Sprite>("headQuality", 0);
    const Weak<engine::TextureWidget> head = Part<engine::TextureWidget>("head", 1);
    const Weak<SceneObject> headRoot = Part<SceneObject>("headRoot", 2);
    const Weak<Sprite> resIcon = Part<Sprite>("resIcon", 3), resSmallIcon = Part<Sprite>("resSmallIcon", 4),
                       headSprite = Part<Sprite>("headSprite", 5);
    Ref<AsyncEtc1Texture> headLoader;  // null without a head

    BOOST_DESCRIBE_CLASS(MapCollectInfoSkin, (BarSkin),
                         (ToggleResIcon, headQuality, head, headRoot, resIcon, resSmallIcon, headSprite), (), ())
};

struct MapCollectInfoDataFactory : FieldBarFactory {
    MapCollectInfoDataFactory();
};
// FieldBarFactory has no description of its own, so BarFactory is named as the base.
BOOST_DESCRIBE_STRUCT(MapCollectInfoDataFactory, (BarFactory), ())

class MapCollectInfoComponent : public NodeBar<MapNodeResVO, MapCollectInfoSkin> {
public:
    explicit MapCollectInfoComponent(Ref<IUIContextFactory> factory);
    static Ref<MapCollectInfoComponent> Make(Ref<IUIContextFactory> factory) {
        return MakeRef<MapCollectInfoComponent>(std::move(factory));
    }

    // Either one is enough, so Fill can meet an icon without an army and the reverse.
    bool canShow() const override { return ShowsIcon() || ShowsArmy(); }

    static std::string_view GetCollectIcon(MapNodeRelation relation);

private:
    bool ShowsIcon() const;
    bool ShowsArmy() const;
    Transform* GetViewParent() override { return MapNodeUIBarContainer::cityInfoContainer; }
    // NodeBar calls it only when both the node and the skin exist, which is why it takes
    // references. It can run again on the same skin, so it has to set whatever an earlier run may
    // have changed.
    void Fill(MapNodeResVO& field, MapCollectInfoSkin& skin) override;

    BOOST_DESCRIBE_CLASS(MapCollectInfoComponent, (MapBar), (Make, GetCollectIcon), (), ())
};

// ---- Who gathers on an occupiable field, or else who holds it

class MapNewResInfoBar : public BarSkin {
public:
    using BarSkin::BarSkin;

    void Dispose() override;

    const Weak<Sprite> collectIcon = Part<Sprite>("collectIcon", 0), ownerIcon = Part<Sprite>("ownerIcon", 1);
    const Weak<engine::TextureWidget> head = Part<engine::TextureWidget>("head", 2);
    const Weak<Sprite> headBg = Part<Sprite>("headBg", 3);
    const Weak<SceneObject> ownerTip = Part<SceneObject>("ownerTip", 4);
    const Weak<Label> ownerTipLbl = Part<Label>("ownerTipLbl", 5);
    const Weak<Sprite> headKuang = Part<Sprite>("headKuang", 6);
    // Declared after head because members are initialised in the order of declaration: placed
    // above it, this would read head before it is set.
    const Ref<WebTexture> headLoader = head ? WebTexture::Make(head) : nullptr;

    BOOST_DESCRIBE_CLASS(MapNewResInfoBar, (BarSkin),
                         (collectIcon, ownerIcon, head, headBg, ownerTip, ownerTipLbl, headKuang), (), ())
};

struct MapOccupyResInfoDataFactory : FieldBarFactory {
    MapOccupyResInfoDataFactory();
};
BOOST_DESCRIBE_STRUCT(MapOccupyResInfoDataFactory, (BarFactory), ())

class MapOccupyResInfoComponent : public NodeBar<MapNodeOccupyResVO, MapNewResInfoBar> {
public:
    explicit MapOccupyResInfoComponent(Ref<IUIContextFactory> factory);
    static Ref<MapOccupyResInfoComponent> Make(Ref<IUIContextFactory> factory) {
        return MakeRef<MapOccupyResInfoComponent>(std::move(factory));
    }

    bool canShow() const override;

    // These three take only the relation, so they can be called without a component or a field.
    static std::string_view GetBgKuang(MapNodeRelation relation);
    static std::string_view GetCollectIcon(MapNodeRelation relation);
    static std::string_view GetOwnerIcon(MapNodeRelation relation);

private:
    // The map's container even if the context says inCity, which MapBar's own version would
    // follow.
    Transform* GetViewParent() override { return MapContainer(); }
    void Fill(MapNodeOccupyResVO& field, MapNewResInfoBar& skin) override;

    BOOST_DESCRIBE_CLASS(MapOccupyResInfoComponent, (MapBar), (Make, GetBgKuang, GetCollectIcon, GetOwnerIcon), (), ())
};

// ---- What a field with a stationed hero yields, floating up every few seconds

class MapResBubbleBar : public BarSkin {
public:
    using BarSkin::BarSkin;

    void DoTextFloat(std::string_view text, std::string_view iconSpriteName);
    void RemoveFloatText();
    void Dispose() override;

    const Weak<SceneObject> container = Part<SceneObject>("container", 0);
    const Weak<engine::PositionTween> labelTweenPos = Part<engine::PositionTween>("labelTweenPos", 1);
    const Weak<engine::AlphaTween> labelTweenAlpha = Part<engine::AlphaTween>("labelTweenAlpha", 2);
    const Weak<Label> textLabel = Part<Label>("textLabel", 3);
    const Weak<Sprite> resIcon = Part<Sprite>("resIcon", 4);

    BOOST_DESCRIBE_CLASS(MapResBubbleBar, (BarSkin),
                         (DoTextFloat, RemoveFloatText, container, labelTweenPos, labelTweenAlpha, textLabel, resIcon),
                         (), ())
};

struct MapResAddBubbleDataFactory : FieldBarFactory {
    MapResAddBubbleDataFactory();
};
BOOST_DESCRIBE_STRUCT(MapResAddBubbleDataFactory, (BarFactory), ())

class MapResAddBubbleComponent : public NodeBar<MapNodeOccupyResVO, MapResBubbleBar> {
public:
    explicit MapResAddBubbleComponent(Ref<IUIContextFactory> factory);
    static Ref<MapResAddBubbleComponent> Make(Ref<IUIContextFactory> factory) {
        return MakeRef<MapResAddBubbleComponent>(std::move(factory));
    }

    // Both ends count: for a field with a stationed hero, camera levels 2 and 5 show the bubble, 1
    // and 6 don't.
    bool canShow() const override { return _node && _node->HasStationed() && CameraWithin(2, 5); }

    // The tick runs in each frame, from the first refresh until it is recycled.
    void AddTimeLimitUpdator();
    // Resetting an empty optional does nothing, so this may also be called when no tick runs.
    void RemoveTimeLimitUpdator() { _ticking.reset(); }
    void FloatTextTick();

private:
    Transform* GetViewParent() override { return MapContainer(); }
    void Fill(MapNodeOccupyResVO& field, MapResBubbleBar& skin) override;
    // Ends the tick before the view goes, so that FloatTextTick doesn't run for a view that is
    // being disposed.
    void BeforeViewDispose() override { RemoveTimeLimitUpdator(); }

    std::optional<Subscription> _ticking;
    float _elapsed = 0;  // also over its uses, so that the fields don't all tick together
    int _amount = 0;

    BOOST_DESCRIBE_CLASS(MapResAddBubbleComponent, (MapBar),
                         (Make, AddTimeLimitUpdator, RemoveTimeLimitUpdator, FloatTextTick), (), ())
};

// ---- The bubble of a world event that is on, which can be tapped

class MapEventBubbleSkin : public BarSkin {
public:
    using BarSkin::BarSkin;

    const Weak<Transform> container = Part<Transform>("container", 0);
    const Weak<Sprite> SPIcon = Part<Sprite>("SPIcon", 1);
    const Weak<SceneObject> button = Part<SceneObject>("button", 2);

    BOOST_DESCRIBE_CLASS(MapEventBubbleSkin, (BarSkin), (container, SPIcon, button), (), ())
};

// Despite its name it makes no component, only the context for one.
struct MapEventBubbleComponentFactory : FieldBarFactory {
    MapEventBubbleComponentFactory();

private:
    // Takes the place of FieldBarFactory's version, which runs only if this one calls it.
    // GetContext reaches it through the base class, so it can be private.
    void Adjust(UIComponentContext& context, MapDisplayData* display) override;
};
BOOST_DESCRIBE_STRUCT(MapEventBubbleComponentFactory, (BarFactory), ())

class MapEventBubbleComponent : public NodeBar<MapWorldEventVO, MapEventBubbleSkin> {
public:
    explicit MapEventBubbleComponent(Ref<IUIContextFactory> factory);
    static Ref<MapEventBubbleComponent> Make(Ref<IUIContextFactory> factory) {
        return MakeRef<MapEventBubbleComponent>(std::move(factory));
    }

    // An event that is enabled but already finished gets no bubble, nor does data of another kind,
    // for which _node is null.
    bool canShow() const override { return _node && _node->isEnable && !_node->finish; }

    void OnBubbleClicked(SceneObject* clicked);

private:
    Transform* GetViewParent() override { return MapContainer(); }
    void Fill(MapWorldEventVO& event, MapEventBubbleSkin& skin) override;
    void BeforeViewDispose() override;

    Subscription _clicks;

    BOOST_DESCRIBE_CLASS(MapEventBubbleComponent, (MapBar), (Make, OnBubbleClicked), (), ())
};

}  // namespace game
