#pragma once

#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

namespace engine {
class ParticleSystem;
class RectTransform;
}  // namespace engine

namespace game {

// Small chores on objects, canvas rectangles and particle systems.
class UITools {
public:
    static void SetActiveVirtual(SceneObject& obj, bool isShow) { obj.SetActive(isShow); }
    static void SetActiveVirtual(Transform& transform, bool isShow) { transform.sceneObject->SetActive(isShow); }
    static void SetGameActive(SceneObject* obj, bool setActive);

    // At the parent's origin, without turn or scale, and on the parent's layer.
    static void PutUnder(SceneObject& parent, SceneObject& child);
    // The source or a copy of it, active, and put under the parent if there is one. Null for what is no scene object.
    static SceneObject* AddChild(SceneObject* parent, engine::EngineObject* source, bool isNeedClone = true);

    // All direct children but those of that name.
    static void ClearAllChild(Transform& parent, std::string_view exception = {});  // at the frame's end
    static void SetAllChildInActive(Transform& parent, std::string_view exception = {});
    static std::vector<Transform*> GetAllChild(const Transform& t);
    static std::string GetHierarchy(SceneObject* obj);  // "UI\Panel\Button"

    static std::string SecondsToHMS(int64_t seconds);  // "01:02:05"; whole days are dropped
    static int RandomRange(int min, int max);          // both included
    static Vector2 roundVec2(Vector2 v);

    static void ReSetRectTrans(engine::RectTransform& rect);  // it fills the span of its anchors
    // These two anchor it in the middle.
    static void ResetRectTransSize(engine::RectTransform* rect, float width, float height);
    static void ResetRectTransScale(engine::RectTransform* rect, float scale);

    static void SetRotationOverTime(engine::ParticleSystem& ps, float degrees);
    static void SetEmissionEnabled(engine::ParticleSystem& ps, bool b);
    static void SetEmissionRateOverTime(engine::ParticleSystem& ps, float value);
    static void SetStartDelay(engine::ParticleSystem& ps, float value);
    static void SetShapeScale(engine::ParticleSystem& ps, Vector3 v);
    static void SimulateWithParams(engine::ParticleSystem& ps, float t, bool withChildren, bool restart,
                                   bool /*fixedTimeStep*/);

    BOOST_DESCRIBE_CLASS(UITools, (),
                         ((void(SceneObject&, bool))SetActiveVirtual, (void(Transform&, bool))SetActiveVirtual,
                          SetGameActive, AddChild, ClearAllChild, SetAllChildInActive, GetAllChild, GetHierarchy,
                          SecondsToHMS, RandomRange, roundVec2, ReSetRectTrans, ResetRectTransSize, ResetRectTransScale,
                          SetRotationOverTime, SetEmissionEnabled, SetEmissionRateOverTime, SetStartDelay,
                          SetShapeScale, SimulateWithParams),
                         (), ())
};

// Gives an object a callback in each frame.
class UIUpdateEventListener : public Component {
public:
    static UIUpdateEventListener* Get(SceneObject& object) { return object.GetOrAdd<UIUpdateEventListener>(); }

    Event<> updateEvent;

private:
    void OnFrame() override { updateEvent.Raise(); }

    BOOST_DESCRIBE_CLASS(UIUpdateEventListener, (Component), (Get, updateEvent), (), ())
};

}  // namespace game
