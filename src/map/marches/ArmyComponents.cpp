#include "map/marches/ArmyComponents.h"

#include "config/tables/activity/InvasionTables.h"
#include "config/tables/battle/NpcTables.h"
#include "engine/animation/Animator.h"
#include "engine/core/Log.h"
#include "engine/input/Collider.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "map/bubbles/BubbleVo.h"
#include "map/framework/MapLayers.h"
#include "map/framework/camera/CameraConfig.h"
#include "map/framework/layout/MapUtils.h"
#include "map/units/figures/SoldierComponent.h"
#include "platform/audio/AudioFacade.h"

namespace game {
namespace {

int LevelOfWave(const std::string& waveId) {
    const auto* wave = ActivityDeadRisingNPCMeta::Get(waveId);
    const auto* npc = wave ? NpcMeta::Get(wave->npcId) : nullptr;
    if (npc) return npc->level;
    engine::Log::Error(wave ? "ArmyLevelComponent:NpcMeta is null,id:" + wave->npcId
                            : "ArmyLevelComponent:ActivityDeadRisingNPCMeta is null,id:" + waveId);
    return 1;
}

}  // namespace

UnitWrapper::UnitWrapper(const SceneObject& model) {
    for (engine::Animator* animator : model.AllBelow<engine::Animator>(true)) _animators.emplace_back(animator);
}

void UnitWrapper::SetRotation(float angle) {
    _dirPhase = Anim2DUtil::GetStateIndex(angle);
    for (const engine::Animator* animator : _animators) {
        if (!animator) continue;
        animator->transform->SetLocalScale({_dirPhase >= 5 ? -1.0f : 1.0f, 1, 1});
        animator->transform->SetAngles({45, 0, 0});
    }
}

void UnitWrapper::PlayAnimation(int row) const {
    for (engine::Animator* animator : _animators) {
        if (animator) animator->Play(AnimationConfig::State2D(row, _dirPhase));
    }
}

// ---- The model

ArmyComponent::ArmyComponent(INameGetter& getter) : _getter(&getter) {}
ArmyComponent::~ArmyComponent() = default;

void ArmyComponent::OnReinitialize(LodEntity&) {
    const std::string name = _getter->Get(display());
    if (name.empty()) return;
    _vo = NodeOf<MapArmyVO>(display());
    if (_vo) _states = _vo->onStateChange.Add([this](ArmyState state) { OnStateChange(state); });
    _lease.Request(name, [this](SceneObject* model) {
        if (model) OnResourceCompleted(*model);
    });
}

void ArmyComponent::OnResourceCompleted(SceneObject& model) {
    Place(model);
    if (_vo) model.name = _vo->id;
    model.tag = "Army";
    model.layer = Layers::DEFAULT;
    model.GetOrAdd<engine::BoxCollider>();
    const auto soldiers = model.AllBelow<SoldierComponent>(true);
    _soldiers.assign(soldiers.begin(), soldiers.end());
    _unitWrapper = soldiers.empty() ? UnitWrapper::Make(model) : nullptr;
    for (auto* sprite : model.AllBelow<engine::SpriteRenderer>(true)) sprite->sortingOrder = MAP_ENTITY_LAYER::Army;
    _lined = false;
    CatchUp();
}

// A battle turns no soldier, so those of a march that comes into view during one would keep their last march's heading.
void ArmyComponent::CatchUp() {
    if (!IsShown()) return;
    if (!std::exchange(_lined, true)) Animate(ArmyState::Departure);
    OnStateChange(_vo->armyState());
}

void ArmyComponent::OnAppear() {
    InstanceComponent::OnAppear();
    CatchUp();
}

void ArmyComponent::OnDisappear() {
    InstanceComponent::OnDisappear();
    StopSound();
}

void ArmyComponent::OnRecycle(LodEntity& level) {
    _states.End();
    _vo = nullptr;
    _soldiers.clear();
    _unitWrapper = nullptr;
    InstanceComponent::OnRecycle(level);
    StopSound();
}

void ArmyComponent::OnStateChange(ArmyState state) {
    if (!IsShown()) {
        _lined = false;
        return;
    }
    Animate(state);
    if (_vo->isSelf()) PlaySound(state == ArmyState::Battle ? BATTLE_SOUND : MOVING_SOUND);
}

void ArmyComponent::Animate(ArmyState state) const {
    const Vector2 way = _vo->endPoint - _vo->startPoint;
    const float angle = engine::Atan2(way.y, way.x) * engine::RadiansToDegrees;
    if (_unitWrapper) {
        instance()->transform->SetAngles({0, 0, angle + 90});
        _unitWrapper->SetRotation(angle);
        const bool attacks = state == ArmyState::Battle && _vo->armyType == MapArmyVO::attackWaveType;
        _unitWrapper->PlayAnimation(attacks ? AnimationConfig::Attack : AnimationConfig::Walk);
    }
    for (SoldierComponent* soldier : _soldiers) {
        if (!soldier || !soldier->sceneObject->ActiveInHierarchy()) continue;
        switch (state) {
            case ArmyState::Battle: soldier->Fire(); break;
            case ArmyState::Victory: soldier->Victory(_vo->IsAttackResource()); break;
            case ArmyState::Lose: soldier->Lose(angle); break;
            case ArmyState::SmoothReturn:
            case ArmyState::PosNoNpc: soldier->Return(angle); break;
            default: soldier->LookAt(angle);
        }
    }
}

void ArmyComponent::PlaySound(std::string_view name) {
    if (_soundName == name) return;
    StopSound();
    _soundName = name;
    _sound = AudioFacade::PlayOnce3D(_soundName, _level->sceneObject->transform->Position(), true);
    if (!_sound) return;
    _soundId = _sound->audioId;
    _sound->SetMaxDistance(10);
}

void ArmyComponent::StopSound() {
    _soundName.clear();
    const Ref sound = std::exchange(_sound, nullptr);
    if (sound && sound->audioId == _soundId) AudioFacade::StopSound(sound.Get());
}

// ---- The bubble

void ArmyBubbleComponent::OnReinitialize(LodEntity& level) {
    BubbleComponent::OnReinitialize(level);
    if (ArmyVo()) _listening.push_back(ArmyVo()->BubbleChanged.Add([this](Value data) { OnValueChanged(data); }));
}

void ArmyBubbleComponent::OnRecycle(LodEntity& level) {
    _ending.Cancel();
    BubbleComponent::OnRecycle(level);
}

void ArmyBubbleComponent::OnValueChanged(const Value& data) {
    std::string text = data.If<std::string>() ? data.As<std::string>() : "";
    float seconds = 1;
    if (const auto* list = data.If<engine::List>(); list && !list->items.empty()) {
        if (!list->items[0].IsNone()) text = list->items[0].ToText();
        if (list->items.size() > 1) seconds = list->items[1].Number<float>("a bubble's time");
    }
    _ending.Cancel();
    if (text.empty()) return HideBubble();
    ShowBubble(BubbleVo::Make(std::move(text), seconds, BubblePriority::Low));
    engine::Timer::Schedule(_ending, seconds, [this] { HideBubble(); });
}

// ---- The level

bool ArmyLevelComponent::canShow() const {
    return IsAttachSelf() && _node->armyType == MapArmyVO::attackWaveType &&
           CameraWithin(CameraRunTime::OUT_CITY_LOD_0, CameraRunTime::MAP_VIEW_LEVEL_0);
}

bool ArmyLevelComponent::IsAttachSelf() const {
    return _node && _node->endX == MapUtils::selfCityX && _node->endY == MapUtils::selfCityY;
}

void ArmyLevelComponent::Fill(MapArmyVO& march, MapLevelInfoSkin& skin) {
    skin.ShowLevel(LevelOfWave(march.npcMetaId));
    SetScale(lod());
}

void ArmyLevelComponent::SetScale(int level) {
    const float scale = level < CameraRunTime::MAP_VIEW_LEVEL_1 ? 1 : 0.5f;
    if (viewObject) viewObject->transform->SetLocalScale(Vector3::One() * scale);
}

void ArmyLevelComponent::OnViewShown() {
    if (skin()) skin()->Appear(1);
}

void ArmyLevelComponent::OnDisappear() {
    NodeBar::OnDisappear();
    if (skin()) skin()->Disappear();
}

}  // namespace game
