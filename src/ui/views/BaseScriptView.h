#pragma once

#include "foundation/IDisposable.h"
#include "resources/caches/ResourceReleaseFacade.h"
#include "ui/views/ScriptViewSkin.h"

namespace game {

// The logic of one instance of a template. Its owner binds it right after the copy is made, and disposes of it before
// that is destroyed. The skin holds its view, so a view is always made by MakeRef.
//
// No constructor reaches an override of Replace: a class that has one is made without arguments, and then bound.
class BaseScriptView : public IResourceUnit, public virtual IDisposable {
public:
    BaseScriptView() = default;
    explicit BaseScriptView(SceneObject& viewObj) { SetObjectAndViewSkin(viewObj); }
    static Ref<BaseScriptView> Make(SceneObject& viewObj) { return MakeRef<BaseScriptView>(viewObj); }

    virtual void Replace(SceneObject& viewObj) { SetObjectAndViewSkin(viewObj); }
    void SetObjectAndViewSkin(SceneObject& viewObj);
    void Dispose() override;  // forgets object and skin, and leaves them as they are

    SceneObject* sceneObject() const { return _sceneObject; }
    std::string id() const override;  // the object's name

    // All that follows is done on the skin, and throws without one.
    bool enabled() const { return Skin().Enabled(); }
    void set_enabled(bool value) { Skin().SetEnabled(value); }

    engine::RoutineHandle StartRoutine(engine::Routine routine) { return Skin().StartRoutine(std::move(routine)); }
    engine::RoutineHandle StartRoutine(Ref<engine::Steps> routine);
    engine::RoutineHandle StartRoutine_Auto(Ref<engine::Steps> routine) { return StartRoutine(std::move(routine)); }
    // Of a described method of the skin that gives Steps.
    engine::RoutineHandle StartRoutine(std::string_view methodName) { return StartNamed(methodName, {}); }
    engine::RoutineHandle StartRoutine(std::string_view methodName, Value value) {
        return StartNamed(methodName, {&value, 1});
    }

    void StopRoutine(std::string_view methodName);
    void StopRoutine(engine::Steps& routine);
    void StopRoutine(engine::RoutineHandle routine) { routine.Stop(); }
    void StopAllRoutines() { Skin().StopRoutines(); }

protected:
    // Null without a skin, and for a part of another kind.
    template <class T>
    T* Part(std::string_view propName, int predicateIndex = 0) const {
        return _viewSkin ? _viewSkin->Part<T>(propName, predicateIndex) : nullptr;
    }

    Weak<ScriptViewSkin> _viewSkin;

private:
    struct Started {
        engine::RoutineHandle handle;
        Weak<engine::Steps> steps;
        std::string methodName;
    };

    ScriptViewSkin& Skin() const;
    engine::RoutineHandle StartNamed(std::string_view methodName, std::span<const Value> arguments);
    engine::RoutineHandle Start(Ref<engine::Steps> steps, std::string_view methodName);

    Weak<SceneObject> _sceneObject;
    std::vector<Started> _routines;

    BOOST_DESCRIBE_CLASS(BaseScriptView, (IResourceUnit, IDisposable),
                         (Make, Replace, SetObjectAndViewSkin, Dispose, sceneObject, id, enabled, set_enabled,
                          (engine::RoutineHandle(Ref<engine::Steps>))StartRoutine, StartRoutine_Auto,
                          (engine::RoutineHandle(std::string_view))StartRoutine,
                          (engine::RoutineHandle(std::string_view, Value))StartRoutine,
                          (void(std::string_view))StopRoutine, (void(engine::Steps&))StopRoutine,
                          (void(engine::RoutineHandle))StopRoutine, StopAllRoutines),
                         (_viewSkin), ())
};

}  // namespace game
