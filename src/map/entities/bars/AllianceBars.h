#pragma once

// The bars of alliance buildings and castles. While their alliance has no record they leave flag, name and country as
// they are, which on a new skin is blank.

#include "engine/widgets/layout/Envelope.h"
#include "engine/widgets/layout/Table.h"
#include "map/entities/bars/NodeBar.h"
#include "map/nodes/AllianceNodes.h"

namespace game {

class AllianceFlagInfo;

// The parts of all five skins; each template has those that it needs.
class AllianceBarSkin : public BarSkin {
public:
    explicit AllianceBarSkin(SceneObject& viewObj);

    void Render(const AllianceFlagInfo& info);
    void Arrange();  // shows the country if that is wanted, lines the parts up and fits the background

    const Weak<Label> name = Part<Label>("name"), level = Part<Label>("level");
    const Weak<Sprite> flagBanner = Part<Sprite>("flagBanner"), flagBannerStyle = Part<Sprite>("flagBannerStyle"),
                       flagBadge = Part<Sprite>("flagBadge");
    const Weak<Sprite> namebg = Part<Sprite>("namebg"), country = Part<Sprite>("country");
    const Weak<SceneObject> flag = Part<SceneObject>("flag");
    const Weak<engine::Table> table = Part<engine::Table>("table");

private:
    const Weak<engine::Envelope> _contentBg = Part<engine::Envelope>("contentBg");

    BOOST_DESCRIBE_CLASS(AllianceBarSkin, (BarSkin),
                         (Render, name, level, flagBanner, flagBannerStyle, flagBadge, namebg, country, flag, table),
                         (), ())
};

struct MapAllianceBuildingBarSkin : AllianceBarSkin {
    using AllianceBarSkin::AllianceBarSkin;
};
BOOST_DESCRIBE_STRUCT(MapAllianceBuildingBarSkin, (AllianceBarSkin), ())

struct MapAllianceBuildingBottomBarSkin : AllianceBarSkin {
    explicit MapAllianceBuildingBottomBarSkin(SceneObject& viewObj);
};
BOOST_DESCRIBE_STRUCT(MapAllianceBuildingBottomBarSkin, (AllianceBarSkin), ())

struct MapAllianceCastleBar : AllianceBarSkin {
    using AllianceBarSkin::AllianceBarSkin;
};
BOOST_DESCRIBE_STRUCT(MapAllianceCastleBar, (AllianceBarSkin), ())

struct MapAllianceCastleBottomBar : AllianceBarSkin {
    explicit MapAllianceCastleBottomBar(SceneObject& viewObj);

    const Weak<Sprite> contentBg = Part<Sprite>("contentBg");
};
BOOST_DESCRIBE_STRUCT(MapAllianceCastleBottomBar, (AllianceBarSkin), (contentBg))

struct MapAllianceCastlePvpPveBar : AllianceBarSkin {
    using AllianceBarSkin::AllianceBarSkin;

    const Weak<Label> title = Part<Label>("title"), time = Part<Label>("time");
};
BOOST_DESCRIBE_STRUCT(MapAllianceCastlePvpPveBar, (AllianceBarSkin), (title, time))

// ---- Factories

struct MapAllianceBuildingBarFactory : BarFactory {
    MapAllianceBuildingBarFactory();
};
BOOST_DESCRIBE_STRUCT(MapAllianceBuildingBarFactory, (BarFactory), ())

struct MapAllianceBuildingBottomBarDataFactory : BarFactory {
    MapAllianceBuildingBottomBarDataFactory();

    void SetOffset(float x, float y, float z) { _offset = {x, y, z}; }  // for forts

private:
    void Adjust(UIComponentContext& context, MapDisplayData* display) override;
};
BOOST_DESCRIBE_STRUCT(MapAllianceBuildingBottomBarDataFactory, (BarFactory), (SetOffset))

struct MapAllianceCastleBarFactory : BarFactory {
    MapAllianceCastleBarFactory();
};
BOOST_DESCRIBE_STRUCT(MapAllianceCastleBarFactory, (BarFactory), ())

struct MapAllianceCastleBottomBarDataFactory : BarFactory {
    MapAllianceCastleBottomBarDataFactory();

    void SetOffset(float x, float y, float z) { _offset = {x, y, z}; }
};
BOOST_DESCRIBE_STRUCT(MapAllianceCastleBottomBarDataFactory, (BarFactory), (SetOffset))

struct MapAllianceCastlePvpPveBarDataFactory : BarFactory {
    MapAllianceCastlePvpPveBarDataFactory();

    void SetOffset(float, float, float) {}  // the bar has its fixed place
};
BOOST_DESCRIBE_STRUCT(MapAllianceCastlePvpPveBarDataFactory, (BarFactory), (SetOffset))

// ---- Bars

// A fort's alliance and name, from afar.
class MapAllianceBuildingBarComponent : public NodeBar<MapNodeAllianceBuildingVO, MapAllianceBuildingBarSkin> {
public:
    static constexpr std::string_view selfAllianceBuildingNameFormat = "[47cdf3][{0}]{1}[-]";
    static constexpr std::string_view otherAllianceBuildingNameFormat = "[d6c6b5][{0}]{1}[-]";

    explicit MapAllianceBuildingBarComponent(Ref<IUIContextFactory> factory);
    static Ref<MapAllianceBuildingBarComponent> Make(Ref<IUIContextFactory> factory) {
        return MakeRef<MapAllianceBuildingBarComponent>(std::move(factory));
    }

    bool canShow() const override;

private:
    void Fill(MapNodeAllianceBuildingVO& building, MapAllianceBuildingBarSkin& skin) override;

    BOOST_DESCRIBE_CLASS(MapAllianceBuildingBarComponent, (MapBar),
                         (selfAllianceBuildingNameFormat, otherAllianceBuildingNameFormat, Make), (), ())
};

// Any building's, with its state, from close by. When it disappears it only fades.
class MapAllianceBuildingBottomBarComponent
    : public NodeBar<MapNodeAllianceBuildingVO, MapAllianceBuildingBottomBarSkin> {
public:
    static constexpr std::string_view selfAllianceBuildingNameGreenFormat = "[47cdf3][{0}]{1}[-]([00FF00]{2}[-])";
    static constexpr std::string_view otherAllianceBuildingNameGreenFormat = "[d6c6b5][{0}]{1}[-]([00FF00]{2}[-])";

    explicit MapAllianceBuildingBottomBarComponent(Ref<IUIContextFactory> factory);
    static Ref<MapAllianceBuildingBottomBarComponent> Make(Ref<IUIContextFactory> factory) {
        return MakeRef<MapAllianceBuildingBottomBarComponent>(std::move(factory));
    }

    bool canShow() const override { return _node && !_node->IsHideUI && CameraWithin(1, 5); }
    void OnDisappear() override;

private:
    void Fill(MapNodeAllianceBuildingVO& building, MapAllianceBuildingBottomBarSkin& skin) override;
    void OnViewShown() override;

    BOOST_DESCRIBE_CLASS(MapAllianceBuildingBottomBarComponent, (MapBar),
                         (selfAllianceBuildingNameGreenFormat, otherAllianceBuildingNameGreenFormat, Make), (), ())
};

// The owner of a castle, from afar.
class MapAllianceCastleBarComponent : public NodeBar<MapNodeAllianceCastleVO, MapAllianceCastleBar> {
public:
    explicit MapAllianceCastleBarComponent(Ref<IUIContextFactory> factory);
    static Ref<MapAllianceCastleBarComponent> Make(Ref<IUIContextFactory> factory) {
        return MakeRef<MapAllianceCastleBarComponent>(std::move(factory));
    }

    bool canShow() const override { return _node && !_node->IsHideUI && _node->isHasOwner() && CameraWithin(5, 8); }

private:
    void Fill(MapNodeAllianceCastleVO& castle, MapAllianceCastleBar& skin) override;

    BOOST_DESCRIBE_CLASS(MapAllianceCastleBarComponent, (MapBar), (Make), (), ())
};

// Any castle's name, from close by. A new one is hidden until the scheduler's next pass lays it out.
class MapAllianceCastleBottomBarComponent : public NodeBar<MapNodeAllianceCastleVO, MapAllianceCastleBottomBar> {
public:
    explicit MapAllianceCastleBottomBarComponent(Ref<IUIContextFactory> factory);
    static Ref<MapAllianceCastleBottomBarComponent> Make(Ref<IUIContextFactory> factory) {
        return MakeRef<MapAllianceCastleBottomBarComponent>(std::move(factory));
    }

    bool canShow() const override { return _node && !_node->IsHideUI && CameraWithin(1, 5); }
    void OnDisappear() override;

private:
    void Fill(MapNodeAllianceCastleVO& castle, MapAllianceCastleBottomBar& skin) override;
    void OnViewShown() override;
    void BeforeViewDispose() override { _laidOut.reset(); }

    struct Content {
        std::string name;
        int level;
        bool withFlag;
        bool operator==(const Content&) const = default;
    };
    void LayOut(const Content& content);

    std::optional<Content> _laidOut;

    BOOST_DESCRIBE_CLASS(MapAllianceCastleBottomBarComponent, (MapBar), (Make), (), ())
};

// The fight for a castle, and the time that it has left.
class MapAllianceCastlePvpPveBarComponent : public NodeBar<MapNodeAllianceCastleVO, MapAllianceCastlePvpPveBar> {
public:
    explicit MapAllianceCastlePvpPveBarComponent(Ref<IUIContextFactory> factory);
    static Ref<MapAllianceCastlePvpPveBarComponent> Make(Ref<IUIContextFactory> factory) {
        return MakeRef<MapAllianceCastlePvpPveBarComponent>(std::move(factory));
    }

    bool canShow() const override;

    // It counts down in each frame, also hidden, from the first refresh until it is recycled.
    void AddTimeLimitUpdator();
    void RemoveTimeLimitUpdator() { _ticking.reset(); }
    void RefreshRemainTime();

private:
    Transform* GetViewParent() override { return MapContainer(); }
    void Fill(MapNodeAllianceCastleVO& castle, MapAllianceCastlePvpPveBar& skin) override;
    void BeforeViewDispose() override { RemoveTimeLimitUpdator(); }

    std::optional<Subscription> _ticking;

    BOOST_DESCRIBE_CLASS(MapAllianceCastlePvpPveBarComponent, (MapBar),
                         (Make, AddTimeLimitUpdator, RemoveTimeLimitUpdator, RefreshRemainTime), (), ())
};

}  // namespace game
