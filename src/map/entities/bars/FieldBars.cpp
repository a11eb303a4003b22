#include "map/entities/bars/FieldBars.h"

#include "config/ClientConfig.h"
#include "config/tables/settings/Settings.h"
#include "engine/time/Clock.h"
#include "engine/widgets/WidgetListener.h"
#include "foundation/device/GameMain.h"
#include "map/framework/camera/CameraConfig.h"
#include "map/nodes/MapComponentType.h"
#include "map/nodes/MapNodeAssetPath.h"
#include "ui/util/Parts.h"

namespace game {
namespace {

constexpr float YieldSeconds = 3;

// A relation without a picture of its own counts as hostile.
std::string_view PictureFor(MapNodeRelation relation, std::string_view own, std::string_view allied,
                            std::string_view hostile) {
    return relation == MapNodeRelation::SELF ? own : relation == MapNodeRelation::FRIEND ? allied : hostile;
}

}  // namespace

void FieldBarFactory::Adjust(UIComponentContext& context, MapDisplayData* display) {
    context.inCity = true;
    context.viewData = display;
}

MapCollectInfoSkin::MapCollectInfoSkin(SceneObject& viewObj) : BarSkin(viewObj) {
    if (head) headLoader = AsyncEtc1Texture::Make(head);
    ToggleResIcon(false, false);
}

void MapCollectInfoSkin::ToggleResIcon(bool showRes, bool showSmallIcon) {
    ShowPart(headRoot, !showRes);
    ShowPart(resIcon, showRes);
    ShowPart(resSmallIcon, showSmallIcon);
}

void MapCollectInfoSkin::Dispose() {
    if (headLoader) std::exchange(headLoader, nullptr)->Dispose();
    BarSkin::Dispose();
}

MapCollectInfoDataFactory::MapCollectInfoDataFactory() : FieldBarFactory(MapNodeAssetPath::MAP_ARMY_INFO_BAR) {}

MapCollectInfoComponent::MapCollectInfoComponent(Ref<IUIContextFactory> factory)
    : NodeBar(std::move(factory), MapComponentType::ARMY_INFO_BAR) {}

// Both compare the scale at which a level begins with the number of the camera's level.
bool MapCollectInfoComponent::ShowsIcon() const {
    return _node && _node->hasOwner() && CameraRunTime::GetCameraScale(3) >= CameraLevel();
}

bool MapCollectInfoComponent::ShowsArmy() const {
    return _node && _node->isSelf && CameraRunTime::GetCameraScale(2) <= CameraLevel();
}

std::string_view MapCollectInfoComponent::GetCollectIcon(MapNodeRelation relation) {
    return PictureFor(relation, MapNodeAssetPath::SELF_ARMY_COLLECT_ICON, MapNodeAssetPath::FRIEND_ARMY_COLLECT_ICON,
                      MapNodeAssetPath::ENEMY_ARMY_COLLECT_ICON);
}

void MapCollectInfoComponent::Fill(MapNodeResVO& field, MapCollectInfoSkin& skin) {
    SetPartSprite(skin.resIcon, GetCollectIcon(field.relation));
    SetPartSprite(skin.resSmallIcon, GetCollectIcon(field.relation));
    skin.ToggleResIcon(ShowsIcon(), ShowsArmy());
    if (ShowsArmy() && skin.headLoader && skin.headLoader->path() != field.heroHead) {
        skin.headLoader->set_path(field.heroHead);
    }
}

void MapNewResInfoBar::Dispose() {
    if (headLoader) headLoader->Dispose();  // or its download would land on the widget's next user
    BarSkin::Dispose();
}

MapOccupyResInfoDataFactory::MapOccupyResInfoDataFactory() : FieldBarFactory(MapNodeAssetPath::MAP_NEW_RES_INFO_BAR) {}

MapOccupyResInfoComponent::MapOccupyResInfoComponent(Ref<IUIContextFactory> factory)
    : NodeBar(std::move(factory), MapComponentType::OCCUPY_RES_INFO_BAR) {}

bool MapOccupyResInfoComponent::canShow() const {
    return _node && CameraLevel() <= 5 && (_node->hasOwner() || _node->hasCollectOwner());
}

std::string_view MapOccupyResInfoComponent::GetBgKuang(MapNodeRelation relation) {
    switch (relation) {
        case MapNodeRelation::FRIEND: return "Ui_common_frame_QRV_198";
        case MapNodeRelation::ENEMY: return "Ui_common_frame_QRV_199";
        default: return "Ui_common_frame_QRV_200";
    }
}

std::string_view MapOccupyResInfoComponent::GetCollectIcon(MapNodeRelation relation) {
    return PictureFor(relation, MapNodeAssetPath::SELF_ARMY_COLLECT_MAINUI,
                      MapNodeAssetPath::FRIEND_ARMY_COLLECT_MAINUI, MapNodeAssetPath::ENEMY_ARMY_COLLECT_MAINUI);
}

std::string_view MapOccupyResInfoComponent::GetOwnerIcon(MapNodeRelation relation) {
    return PictureFor(relation, MapNodeAssetPath::SELF_ARMY_OWNER_MAINUI, MapNodeAssetPath::FRIEND_ARMY_OWNER_MAINUI,
                      MapNodeAssetPath::ENEMY_ARMY_OWNER_MAINUI);
}

void MapOccupyResInfoComponent::Fill(MapNodeOccupyResVO& field, MapNewResInfoBar& skin) {
    SetPartSprite(skin.headKuang, GetBgKuang(field.relation));
    if (!canShow()) return;
    const bool gathered = field.hasCollectOwner();
    ShowPart(skin.collectIcon, gathered);
    ShowPart(skin.ownerIcon, !gathered);
    ShowPart(skin.head, gathered && ClientConfig::playerBaseLv > Settings::Current().newResBubbleIsShow);
    ShowPart(skin.ownerTip, false);
    if (!gathered) return SetPartSprite(skin.ownerIcon, GetOwnerIcon(field.relation));
    SetPartSprite(skin.collectIcon, GetCollectIcon(field.relation));
    if (skin.headLoader) MapNodeUtil::SetHeadToWebTexture(*skin.headLoader, field.headTex, "LeaderHead", true);
}

void MapResBubbleBar::DoTextFloat(std::string_view text, std::string_view iconSpriteName) {
    if (!textLabel) return;
    ShowPart(textLabel, true);
    textLabel->SetText(text);
    SetPartSprite(resIcon, iconSpriteName);
    for (engine::WidgetTween* tween : std::array<engine::WidgetTween*, 2>{labelTweenPos, labelTweenAlpha}) {
        if (!tween) continue;
        tween->Play();
        tween->ResetToBeginning();
    }
}

void MapResBubbleBar::RemoveFloatText() {
    if (labelTweenPos) engine::Tween::KillTarget(labelTweenPos);
    if (labelTweenPos && labelTweenAlpha) engine::Tween::KillTarget(labelTweenAlpha);
}

void MapResBubbleBar::Dispose() {
    BarSkin::Dispose();
    RemoveFloatText();
}

MapResAddBubbleDataFactory::MapResAddBubbleDataFactory() : FieldBarFactory(MapNodeAssetPath::MAP_RES_BUBBLE_BAR) {}

MapResAddBubbleComponent::MapResAddBubbleComponent(Ref<IUIContextFactory> factory)
    : NodeBar(std::move(factory), MapComponentType::MAP_RES_BUBBLE) {}

void MapResAddBubbleComponent::Fill(MapNodeOccupyResVO& field, MapResBubbleBar& skin) {
    _amount = static_cast<int>(std::floor(static_cast<float>(field.speedPerHour) / 3600 * YieldSeconds + 1));
    ShowPart(skin.textLabel, false);
    AddTimeLimitUpdator();
}

void MapResAddBubbleComponent::AddTimeLimitUpdator() {
    if (!_ticking) _ticking = GameMain::EachFrame([this] { FloatTextTick(); });
}

void MapResAddBubbleComponent::FloatTextTick() {
    if (!_node || !skin()) return;
    _elapsed += engine::Clock::Delta();
    if (_elapsed < YieldSeconds) return;
    _elapsed = 0;
    skin()->DoTextFloat("+" + std::to_string(_amount), _node->CollectIcon);
}

MapEventBubbleComponentFactory::MapEventBubbleComponentFactory() : FieldBarFactory(MapNodeAssetPath::MAP_NODE_BUBBLE) {}

void MapEventBubbleComponentFactory::Adjust(UIComponentContext& context, MapDisplayData* display) {
    FieldBarFactory::Adjust(context, display);
    if (const auto* event = NodeOf<MapWorldEventVO>(display)) context.offset = _offset = event->bubbleOffset;
}

MapEventBubbleComponent::MapEventBubbleComponent(Ref<IUIContextFactory> factory)
    : NodeBar(std::move(factory), MapComponentType::MAP_EVENT_BUBBLE) {}

void MapEventBubbleComponent::Fill(MapWorldEventVO& event, MapEventBubbleSkin& skin) {
    ShowPart(skin.sceneObject(), _visible && canShow());
    if (!canShow()) return;
    SetPartSprite(skin.SPIcon, event.bubbleAsset);
    if (engine::WidgetListener* listener = engine::WidgetListener::Get(skin.button)) {
        listener->onClick.Clear();
        _clicks = listener->onClick.Add([this](SceneObject* clicked) { OnBubbleClicked(clicked); });
    }
}

void MapEventBubbleComponent::OnBubbleClicked(SceneObject*) {
    const Ref<MapWorldEventVO> event = _node.Lock();
    if (const auto callback = event ? event->onBubbleClicked : nullptr) callback(event.Get());
}

void MapEventBubbleComponent::BeforeViewDispose() {
    _node = nullptr;
    _clicks.End();
}

}  // namespace game
