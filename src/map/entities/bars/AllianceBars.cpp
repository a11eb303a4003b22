#include "map/entities/bars/AllianceBars.h"

#include "config/ClientConfig.h"
#include "config/Language.h"
#include "config/tables/world/CastleTables.h"
#include "config/time/TimeUtil.h"
#include "foundation/device/GameMain.h"
#include "foundation/text/Format.h"
#include "foundation/threading/Scheduler.h"
#include "map/nodes/AllianceSimpleInfoVO.h"
#include "map/nodes/MapComponentType.h"
#include "map/nodes/MapNodeAssetPath.h"
#include "ui/util/Parts.h"

namespace game {
namespace {

constexpr Vector3 JustBelow{0, -0.5f, 0};
constexpr int StorageBuildingType = 16, HospitalBuildingType = 17;  // as the table has them

std::string FlagSprite(const std::string& name) {
    return name.starts_with("ui") ? name : "ui_union_" + name;
}

// Paints the flag and the country of the alliance, and gives its record; null when it has none.
const AllianceSimpleInfoVO* ShowAlliance(AllianceBarSkin& skin, std::string_view id) {
    const AllianceSimpleInfoVO* alliance = AllianceSimpleInfoVOContent::instance().Get(id);
    if (alliance && alliance->flagInfo) skin.Render(*alliance->flagInfo);
    if (alliance) SetPartSprite(skin.country, alliance->country);
    return alliance;
}

void ShowCastleOwner(AllianceBarSkin& skin, const MapNodeAllianceCastleVO& castle) {
    if (const AllianceSimpleInfoVO* alliance = ShowAlliance(skin, castle.allianceId)) {
        SetPartText(skin.name, fmt::format("[{}]{}", alliance->aliasName, castle.nameOutside));
    }
}

std::string_view KeyOfState(AllianceBuildingState state, bool yieldsResources) {
    using enum AllianceBuildingState;
    if (yieldsResources && (state == Compelete || state == Garrison)) return "allianceBuildingUnderGather";
    switch (state) {
        case Constructing: return "allianceBuildingBegin";
        case Compelete: return "allianceBuildingUnderNoPlayer";
        case Repairing: return "allianceBuildingUnderRepair";
        case Dismantling: return "allianceBuildingUnderDemolish";
        case Garrison: return "allianceBuildingUnderGarrison";
        case Broken: return "allianceBuildingUnderDamage";
        default: return {};
    }
}

std::string NameWithState(const MapNodeAllianceBuildingVO& building, const std::string& alias) {
    using Bar = MapAllianceBuildingBottomBarComponent;
    const auto saying = [&](std::string_view key) {
        if (key.empty()) return std::string();
        return Format(
            building.isSelf ? Bar::selfAllianceBuildingNameGreenFormat : Bar::otherAllianceBuildingNameGreenFormat,
            alias, Language::GetContent(building.name), Language::GetContent(key));
    };
    const DBuildingMeta* row = DBuildingMeta::HasMeta(building.metaId) ? DBuildingMeta::Get(building.metaId) : nullptr;
    const int type = row ? row->type : 0;
    if (type == HospitalBuildingType) return saying("allianceBuildingInTreatment");
    return saying(type == StorageBuildingType ? "allianceBuildingUnderStorage" : "") +
           saying(KeyOfState(building.state, DBuildingMeta::IsResourceAllianceBuilding(type)));
}

}  // namespace

AllianceBarSkin::AllianceBarSkin(SceneObject& viewObj) : BarSkin(viewObj) {
    SetPartText(name, "");
    SetPartSprite(country, "");
    for (Sprite* part : {flagBanner, flagBannerStyle, flagBadge}) {
        if (part) part->colour = Colour::Clear();
    }
}

void AllianceBarSkin::Render(const AllianceFlagInfo& info) {
    ShowPart(flagBannerStyle, !info.bannerStyle.empty());
    SetPartSprite(flagBannerStyle, FlagSprite(info.bannerStyle));
    SetPartSprite(flagBadge, FlagSprite(info.badge));
    if (flagBanner) flagBanner->colour = info.bannerColor();
    if (flagBannerStyle) flagBannerStyle->colour = info.bannerColor();
    if (flagBadge) flagBadge->colour = info.badgeColor();
}

void AllianceBarSkin::Arrange() {
    ShowPart(country, MapNodeUtil::allianceShowCountry);
    if (table) table->Reposition();
    if (_contentBg) _contentBg->Execute();
}

MapAllianceBuildingBottomBarSkin::MapAllianceBuildingBottomBarSkin(SceneObject& viewObj) : AllianceBarSkin(viewObj) {
    Fade({namebg, name, flagBanner, flagBannerStyle, flagBadge, country});
}

MapAllianceCastleBottomBar::MapAllianceCastleBottomBar(SceneObject& viewObj) : AllianceBarSkin(viewObj) {
    Fade({namebg, name, flagBanner, flagBannerStyle, flagBadge});
}

MapAllianceBuildingBarFactory::MapAllianceBuildingBarFactory()
    : BarFactory(MapNodeAssetPath::MAP_ALLIANCE_INFO_BAR, "mapAllianceFollow", {0, -1.1f, 0}) {}

MapAllianceBuildingBottomBarDataFactory::MapAllianceBuildingBottomBarDataFactory()
    : BarFactory(MapNodeAssetPath::MAP_ALLIANCE_LEVEL_INFO_BAR, "mapLevelFollow") {}

void MapAllianceBuildingBottomBarDataFactory::Adjust(UIComponentContext& context, MapDisplayData* display) {
    const auto* building = NodeOf<MapNodeAllianceBuildingVO>(display);
    if (!building || building->buildingType != building->FortType) context.offset = JustBelow;
}

MapAllianceCastleBarFactory::MapAllianceCastleBarFactory()
    : BarFactory(MapNodeAssetPath::MAP_ALLIANCE_CASTLE_BAR, "mapAllianceFollow", {0, 1.1f, 0}) {}

MapAllianceCastleBottomBarDataFactory::MapAllianceCastleBottomBarDataFactory()
    : BarFactory(MapNodeAssetPath::MAP_ALLIANCE_CASTLE_BOTTOM_BAR, "mapLevelFollow", JustBelow) {}

MapAllianceCastlePvpPveBarDataFactory::MapAllianceCastlePvpPveBarDataFactory()
    : BarFactory(MapNodeAssetPath::MAP_ALLIANCE_CASTLE_PVPPVE_BAR, "mapLevelFollow", {0, 1, 0}) {}

MapAllianceBuildingBarComponent::MapAllianceBuildingBarComponent(Ref<IUIContextFactory> factory)
    : NodeBar(std::move(factory), MapComponentType::MAP_ALLIANCE_BAR) {}

bool MapAllianceBuildingBarComponent::canShow() const {
    return _node && !_node->IsHideUI && _node->buildingType == _node->FortType && CameraWithin(5, 8);
}

void MapAllianceBuildingBarComponent::Fill(MapNodeAllianceBuildingVO& building, MapAllianceBuildingBarSkin& skin) {
    if (const AllianceSimpleInfoVO* alliance = ShowAlliance(skin, building.AllianceKey())) {
        const std::string_view format =
            building.isSelf ? selfAllianceBuildingNameFormat : otherAllianceBuildingNameFormat;
        SetPartText(skin.name, Format(format, alliance->aliasName, building.name));
    }
    SetScale(CameraLevel());
    skin.Arrange();
}

MapAllianceBuildingBottomBarComponent::MapAllianceBuildingBottomBarComponent(Ref<IUIContextFactory> factory)
    : NodeBar(std::move(factory), MapComponentType::MAP_ALLIANCE_INFO_BAR) {}

void MapAllianceBuildingBottomBarComponent::Fill(MapNodeAllianceBuildingVO& building,
                                                 MapAllianceBuildingBottomBarSkin& skin) {
    SetScale(CameraLevel());
    if (CameraLevel() > 4) return;
    ShowPart(skin.namebg, true);
    if (const AllianceSimpleInfoVO* alliance = ShowAlliance(skin, building.AllianceKey())) {
        SetPartText(skin.name, NameWithState(building, alliance->aliasName));
    }
    skin.Arrange();
}

void MapAllianceBuildingBottomBarComponent::OnViewShown() {
    if (skin()) skin()->Appear();
}

void MapAllianceBuildingBottomBarComponent::OnDisappear() {
    _visible = false;
    if (skin()) skin()->Disappear();
}

MapAllianceCastleBarComponent::MapAllianceCastleBarComponent(Ref<IUIContextFactory> factory)
    : NodeBar(std::move(factory), MapComponentType::MAP_CASTLE_BAR) {}

void MapAllianceCastleBarComponent::Fill(MapNodeAllianceCastleVO& castle, MapAllianceCastleBar& skin) {
    ShowCastleOwner(skin, castle);
    SetScale(CameraLevel());
    SetPartText(skin.level, std::to_string(castle.level));
    skin.Arrange();
}

MapAllianceCastleBottomBarComponent::MapAllianceCastleBottomBarComponent(Ref<IUIContextFactory> factory)
    : NodeBar(std::move(factory), MapComponentType::MAP_CASTLE_INFO_BAR) {}

void MapAllianceCastleBottomBarComponent::Fill(MapNodeAllianceCastleVO& castle, MapAllianceCastleBottomBar& skin) {
    SetScale(CameraLevel());
    if (CameraLevel() > 4) return;
    const bool withFlag = castle.isHasOwner() && !castle.PvpFighting();
    ShowPart(skin.flag, withFlag);
    withFlag ? ShowCastleOwner(skin, castle) : SetPartText(skin.name, castle.nameOutside);
    SetPartText(skin.level, std::to_string(castle.level));
    const Content content{skin.name ? skin.name->Text() : "", castle.level, withFlag};
    if (content == _laidOut) return;  // or it would blink
    _laidOut.reset();
    ShowPart(skin.sceneObject(), false);
    TaskScheduler::instance().Schedule([self = Weak(this), content] {
        if (self) self->LayOut(content);
    });
}

void MapAllianceCastleBottomBarComponent::LayOut(const Content& content) {
    const MapAllianceCastleBottomBar* view = skin();
    if (!_visible || !view) return;
    _laidOut = content;
    ShowPart(view->sceneObject(), true);
    if (view->table) view->table->Reposition();
    if (view->contentBg && view->name) view->contentBg->SetWidth(view->name->width + 190 - (content.withFlag ? 0 : 60));
}

void MapAllianceCastleBottomBarComponent::OnViewShown() {
    if (skin()) skin()->Appear();
}

void MapAllianceCastleBottomBarComponent::OnDisappear() {
    NodeBar::OnDisappear();
    if (skin()) skin()->Disappear();
}

MapAllianceCastlePvpPveBarComponent::MapAllianceCastlePvpPveBarComponent(Ref<IUIContextFactory> factory)
    : NodeBar(std::move(factory), MapComponentType::MAP_CASTLE_PVEPVE_BAR) {}

bool MapAllianceCastlePvpPveBarComponent::canShow() const {
    return _node && !_node->IsHideUI && (_node->PveBattle() || _node->PvpFighting()) && CameraWithin(1, 5);
}

void MapAllianceCastlePvpPveBarComponent::Fill(MapNodeAllianceCastleVO& castle, MapAllianceCastlePvpPveBar& skin) {
    const bool betweenPlayers = castle.state == MapWorldCastleState::PVP;
    if (betweenPlayers || castle.state == MapWorldCastleState::PVE) {
        SetPartText(skin.title, Language::GetContent(betweenPlayers ? "CastleFighting" : "CastleRecover"));
        ShowPart(skin.flag, betweenPlayers);
    }
    if (betweenPlayers) ShowAlliance(skin, castle.tempAllianceId);
    RefreshRemainTime();
    AddTimeLimitUpdator();
    SetScale(CameraLevel());
}

void MapAllianceCastlePvpPveBarComponent::AddTimeLimitUpdator() {
    if (!_ticking) _ticking = GameMain::EachFrame([this] { RefreshRemainTime(); });
}

void MapAllianceCastlePvpPveBarComponent::RefreshRemainTime() {
    const int64_t now = ClientConfig::serverTime();
    if (!_node || !skin() || _node->clientTime < now) return;
    SetPartText(skin()->time,
                TimeUtil::ParseMillisecondToString(_node->clientTime - now, TimeUtil::TimeStyle::DDHHMMSS));
}

}  // namespace game
