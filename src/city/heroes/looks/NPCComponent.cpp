/*
 * Loads a hero's model, turns it, and keeps its clip, tool and effect in step with the animation
 * asked for. OnReinitialize requests the model by the name from the getter, and OnModelArrived
 * collects its parts, without which nothing can be animated. PlayAnimation then switches tool and
 * effect at once, while Update, run each frame, starts the clip. OnRecycle undoes all this before
 * the base class has its turn.
 */
#include "city/heroes/looks/NPCComponent.h"

#include "city/heroes/HeroEntity.h"
#include "config/tables/hero/HeroMatchTables.h"
#include "engine/core/Log.h"
#include "foundation/device/GameMain.h"
#include "map/units/PlaceUnder.h"
#include "resources/ResourceFacade.h"
#include "ui/util/Parts.h"

namespace game {
namespace {

// What goes with an animation.
struct Outfit {
    NpcAnimateType animation;
    NpcToolsType tool = NpcToolsType::None;
    NpcActionEffectType effect = NpcActionEffectType::None;
};

// Wakuang, for example, brings the Hoe and Stone_Effect. An animation without a row, such as Walk,
// gets None for both, which hides whatever the last one showed.
Outfit OutfitOf(NpcAnimateType animation) {
    using enum NpcAnimateType;
    using Tool = NpcToolsType;
    using Effect = NpcActionEffectType;
    static constexpr Outfit outfits[] = {
        {Dashui, Tool::Bucket},
        {Tishuitong, Tool::Bucket},
        {Walk_baolanzi, Tool::Bucket},
        {Tiyoutong, Tool::Jerrican},
        {Jiaoshui, Tool::WateringPot},
        {Jiaoshui1, Tool::WateringPot},
        {Wakuang, Tool::Hoe, Effect::Stone_Effect},
        {Tuiche_idle, Tool::Cart},
        {Tuiche, Tool::Cart},
        {Tuiche_walk, Tool::Cart},
        {Tuiche_run, Tool::Cart},
        {Gengdi1, Tool::HeZuiChu},
        {Kangmutou, Tool::Wood},
        {KanShu, Tool::Axe, Effect::Leaf_Effect},
        {Build, Tool::Hammer},
        {Attack, Tool::Knife, Effect::Attack_Effect},
        {AttackIdle, Tool::Knife},
        {ExploreIdle, Tool::Torch},
        {ExploreRun, Tool::Torch},
        {LieOnTheCouch, Tool::Couch},
        {Write, Tool::BOOK},
        {Handling, Tool::WoodHeap},
        {Cure, Tool::Wounded},
        {Study, Tool::Beaker},
        {Study_Probability, Tool::Beaker},
        {Carry, Tool::None, Effect::Food_Effect},
        {DunXiaGuDao, Tool::None, Effect::Food_Effect},
        {HuanHu, Tool::None, Effect::Upgrade_Effect},
    };
    const Outfit* found = std::ranges::find(outfits, animation, &Outfit::animation);
    return found == std::end(outfits) ? Outfit{animation} : *found;
}

// Null when there is no such template.
SceneObject* Attach(std::string_view path, Transform& point) {
    SceneObject* instance = ResourceFacade::instance().LoadTemplate(path);
    if (!instance) return nullptr;
    PlaceUnder(&point, *instance);
    instance->SetActive(true);
    return instance;
}

}  // namespace

bool NPCComponent::canShow() const {
    const auto* hero = NodeOf<HeroElement>(display());
    return hero && hero->blackboard && IsHeroShown(*hero->blackboard);
}

void NPCComponent::OnReinitialize(LodEntity& level) {
    if (auto* entity = dynamic_cast<HeroEntity*>(level.parent.Get())) {
        // The callback holds a bare pointer to this component, so OnRecycle has to clear it.
        entity->changeRotation = [this](Quaternion rotation) { SetRotation(rotation); };  // copies allocate nothing
        // Kept until the model arrives, as there is no body to turn yet.
        _rotation = entity->rotation();
    }
    const std::string name = display() ? _getter->Get(*display()) : std::string();
    if (name.empty()) return;
    // Frames may run before the model is there; Update does nothing until the animator is ready.
    _frames = GameMain::EachFrame([this] { Update(); });
    // The name is captured by copy because the callback may run after this method has returned.
    _lease.Request(name, [this, name](SceneObject* model) {
        model ? OnModelArrived(*model) : engine::Log::Error("英雄的prefab没有加载成功，策划看一下 name:" + name);
    });
}

void NPCComponent::OnModelArrived(SceneObject& model) {
    Place(model);
    if (const auto* skin = model.Get<CityNpcSkin>()) {
        if (skin->RotationObj) skin->RotationObj->SetLocalPosition({0, -PIVOT_POSITION_OFF, 0});
        _parts = {skin->animator, skin->body, skin->EffectCantainer};
    }
    // The skin has no fields for these points, so they are found by name. If one is missing, tools
    // meant for it aren't loaded.
    for (Transform* part : model.AllBelow<Transform>(true)) {
        const std::string& name = part->sceneObject->name;
        if (name == "Hand_R") _parts.mainHand = part;
        if (name == "Hand_L") _parts.offHand = part;
        if (name == "ROOT01") _parts.vehicle = part;
    }
    // Applies the latest rotation set while the model was loading.
    if (_rotation) SetRotation(*_rotation);
}

void NPCComponent::OnDisappear() {
    InstanceComponent::OnDisappear();
    // With both at None, asking for the same animation after the model returns counts as a change
    // and starts the clip again.
    _curAnim = _playing = NpcAnimateType::None;
}

void NPCComponent::OnRecycle(LodEntity& level) {
    if (auto* entity = dynamic_cast<HeroEntity*>(level.parent.Get())) entity->changeRotation = nullptr;
    _frames.End();
    // The exchange empties the dictionary first, so the next hero starts with no tools on record.
    for (const auto& [type, tool] : std::exchange(_tools, {})) Discard(tool);
    for (const auto& [type, effect] : std::exchange(_effects, {})) Discard(effect);
    // Undoes the shift that CheckNpcTools makes for the cart. It must come before _parts is
    // cleared, which drops the animator.
    if (_parts.animator) _parts.animator->transform->SetLocalPosition({});
    _parts = {};
    _rotation.reset();
    _curAnim = _playing = NpcAnimateType::None;
    InstanceComponent::OnRecycle(level);
}

// Taken off at once: the model may go to another hero before the frame ends.
void NPCComponent::Discard(SceneObject* attached) {
    // Null where the template wasn't found or the object is already gone.
    if (!attached) return;
    attached->transform->SetParent(nullptr, engine::Keep::LocalPose);
    ResourceFacade::instance().Destroy(attached);
}

void NPCComponent::SetRotation(Quaternion rotation) {
    _rotation = rotation;
    if (_parts.body) _parts.body->SetRotation(rotation);
}

// Of several calls within one frame, only the last one's clip starts, since Update reads just the
// latest _curAnim.
void NPCComponent::PlayAnimation(NpcAnimateType animation) {
    if (!CanAnimate()) return;
    _curAnim = animation;
    CheckNpcTools(animation);
    CheckNpcActionEffects(animation);
}

// An animation's number may come from a table. One that has no clip plays nothing.
void NPCComponent::Update() {
    const auto clip = static_cast<size_t>(_curAnim);
    // _playing stays untouched when the animator isn't ready, so the next frame tries again.
    if (_curAnim == _playing || clip >= MainNpcConst::AnimationName.size() || !CanAnimate()) return;
    _playing = _curAnim;
    _parts.animator->CrossFade(MainNpcConst::AnimationName[clip], 0.1f);
}

void NPCComponent::CheckNpcTools(NpcAnimateType animation) {
    ShowWeapon(OutfitOf(animation).tool, true);
    // Null until an animation with a cart has been played.
    const SceneObject* cart = _tools[NpcToolsType::Cart];
    if (animation == NpcAnimateType::Idle || !cart || !_parts.animator) return;
    // For animations other than Idle, the figure stands 2 units back along z while the cart shows,
    // and returns to 0 once it is hidden.
    _parts.animator->transform->SetLocalPosition({0, 0, cart->ActiveSelf() ? -2.0f : 0.0f});
    if (cart->ActiveSelf()) cart->transform->SetLocalAngles({58.6f, 55, 15});
}

// With Hoe and Axe loaded, asking for Axe shows it and, if hideOther is set, hides Hoe; otherwise
// Hoe stays as it was. None with hideOther hides them all.
void NPCComponent::ShowWeapon(NpcToolsType tool, bool hideOther) {
    using enum NpcToolsType;
    // A tool number beyond the table throws here, before anything is shown or hidden.
    const std::string_view path = MainNpcConst::ToolPath.at(static_cast<size_t>(tool));
    for (const NpcToolsType loaded : _tools.KeyList()) {
        if (loaded == tool || hideOther) ShowPart(_tools[loaded], loaded == tool);
    }
    Transform* point = tool == Couch || tool == Wounded ? _parts.vehicle
                       : tool == BOOK                   ? _parts.offHand
                                                        : _parts.mainHand;
    // A failed load is stored as null too, so ContainsKey prevents another try until the model is
    // recycled. With no point to hang it on, nothing is stored, and a later call tries again.
    if (tool != None && point && !_tools.ContainsKey(tool)) _tools.Set(tool, Attach(path, *point));
}

void NPCComponent::CheckNpcActionEffects(NpcAnimateType animation) {
    CheckNpcActionEffects(OutfitOf(animation).effect);
}

void NPCComponent::CheckNpcActionEffects(NpcActionEffectType effect) {
    // Effects exclude each other: all loaded ones but the one asked for are hidden, and None hides
    // every one.
    for (const NpcActionEffectType loaded : _effects.KeyList()) ShowPart(_effects[loaded], loaded == effect);
    const std::string* path = MainNpcConst::NpcActionEffectPath.Find(effect);
    if (path && _parts.effects && !_effects.ContainsKey(effect)) _effects.Set(effect, Attach(*path, *_parts.effects));
}

// An empty name makes NPCComponent load no model; that is the answer for a display without a hero
// and for an id that isn't in the table.
std::string PNNPCGetter::Get(MapDisplayData& display) {
    const auto* hero = NodeOf<HeroElement>(&display);
    if (!hero) return {};
    const bool fake = hero->id.find("_Fake") != std::string::npos;
    // Cuts at the first underscore: "101_Fake" looks up row 101 and takes its fakeModel, while
    // "101" takes cityModel from the same row.
    const std::string id = fake ? hero->id.substr(0, hero->id.find('_')) : hero->id;
    if (!HeroBase_QRVMeta::HasMeta(id)) return {};
    const HeroBase_QRVMeta& row = *HeroBase_QRVMeta::Get(id);
    return fmt::format("{}/{}", MainNpcConst::NpcModelPath, fake ? row.fakeModel : row.cityModel);
}

}  // namespace game
