#pragma once

#include "collections/ILDictionary.h"
#include "collections/Singleton.h"
#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonAnimation.h"
#include "engine/canvas/SkeletonGraphic.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "engine/widgets/Label.h"
#include "foundation/Engine.h"
#include "map/units/render/SmallEffects.h"
#include "ui/lists/effects/KitParticleWidget.h"

#include <deque>
#include <map>

namespace game {

class PuzzlePoolAutoRecyle;

// One copy of an effect.
struct ParticlePoolItem : Object {
    std::string Path;
    Weak<SceneObject> Obj;
    Weak<Transform> transform;
    Weak<PuzzlePoolAutoRecyle> PPA_comp;
    Weak<KitParticleWidget> NPW_comp;

    // For its users.
    Weak<engine::SkeletonGraphic> STG_comp;
    Weak<engine::SkeletonAnimation> STA_comp;
    Weak<engine::Animator> AMR_comp;
    Weak<engine::Label> UILb_comp;
    std::vector<Weak<engine::ParticleRenderer>> PSR_comps;
    ILDictionary<std::string, Weak<ParMove>> PM_comp;
    ILDictionary<std::string, Weak<engine::ParticleSystem>> PSS_comp;
};
BOOST_DESCRIBE_STRUCT(ParticlePoolItem, (),
                      (Path, Obj, transform, PPA_comp, NPW_comp, STG_comp, STA_comp, AMR_comp, UILb_comp, PSR_comps,
                       PM_comp, PSS_comp))

// Starts the particles of a copy whenever it becomes active, and gives it back when they have run their course.
class PuzzlePoolAutoRecyle : public Component {
public:
    // The seconds that the effects on and below it run; -1 when one loops, unless the object is named "…totem…" or
    // "…impact…". A clip player's clip is added to that, and an animator's last clip replaces it.
    static float GetParticleTimeLength(const Transform* effect);

    void ResourceEffectEnd();

    std::vector<Weak<engine::ParticleSystem>> particleSystem;
    float time = 0;  // 0 or less: it stays until it is given back
    int curOrderLayer = -1;
    Weak<ParticlePoolItem> PPI;

private:
    void OnCreated() override;
    void OnEnabled() override;

    BOOST_DESCRIBE_CLASS(PuzzlePoolAutoRecyle, (Component),
                         (GetParticleTimeLength, ResourceEffectEnd, particleSystem, time, curOrderLayer, PPI), (), ())
};

// The scripts' pool of effects, by resource path and without a limit. The board's own come from ZEraseElementPool.
class PuzzleParticePool : public Object, public Singleton<PuzzleParticePool> {
public:
    // Forgets all. Templates and idle copies are kept below the root.
    void Init(SceneObject* root);

    // An active copy, which the caller places; `offset` is its widget's. A missing resource is logged, and gives an
    // empty object.
    Ref<ParticlePoolItem> Get(const std::string& path, bool offset);
    // The same of "Effects/Prefabs/Puzzle/" and of "Prefabs/Tarsel/". The unnamed arguments don't count.
    Ref<ParticlePoolItem> GetPoolObject(std::string_view path, Vector3 = {}, bool = false, bool = true, int = 0,
                                        bool = true, int = 0, const Value& = {}, bool offset = false);
    Ref<ParticlePoolItem> GetPoolTarselObject(std::string_view name, Vector3 = {}, bool = true, int = 0, int = 0);

    // An item that isn't out at the moment is destroyed. All forms do the same, at once.
    void Recyle(ParticlePoolItem* item);
    static void UnSpawn(ParticlePoolItem* item) { Instance().Recyle(item); }
    static void UnSpawn(bool /*pool*/, ParticlePoolItem* item) { UnSpawn(item); }
    static void UnSpawn(bool /*isPool*/, ParticlePoolItem* item, float /*delayTime*/, bool /*force*/) { UnSpawn(item); }

    void Dispose();  // releases the templates; the idle copies stay

private:
    Ref<ParticlePoolItem> TakeIdle(const std::string& path);
    SceneObject& TemplateOf(const std::string& path);
    void Shelve(SceneObject& object) const;

    struct Loan {
        Ref<ParticlePoolItem> item;
        std::string path;
    };

    std::map<std::string, Weak<SceneObject>> _templates;
    std::map<std::string, std::deque<Ref<ParticlePoolItem>>> _idle;
    std::map<const ParticlePoolItem*, Loan> _loans;
    Weak<SceneObject> _root;

    BOOST_DESCRIBE_CLASS(PuzzleParticePool, (),
                         (Instance, Init, Get, GetPoolObject, GetPoolTarselObject, Recyle,
                          (void(ParticlePoolItem*))UnSpawn, (void(bool, ParticlePoolItem*))UnSpawn,
                          (void(bool, ParticlePoolItem*, float, bool))UnSpawn, Dispose),
                         (), ())
};

}  // namespace game
