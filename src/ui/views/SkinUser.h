#pragma once

#include "ui/views/SkinHolder.h"

namespace game {

// What views and dialogs do through their skin. Without one, all but Part throws.
class SkinUser : public SkinHolder {
public:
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

private:
    struct Started {
        engine::RoutineHandle handle;
        Weak<engine::Steps> steps;
        std::string methodName;
    };

    ScriptViewSkin& Skin() const;
    engine::RoutineHandle StartNamed(std::string_view methodName, std::span<const Value> arguments);
    engine::RoutineHandle Start(Ref<engine::Steps> steps, std::string_view methodName);

    std::vector<Started> _routines;

    BOOST_DESCRIBE_CLASS(SkinUser, (SkinHolder),
                         (enabled, set_enabled, (engine::RoutineHandle(Ref<engine::Steps>))StartRoutine,
                          StartRoutine_Auto, (engine::RoutineHandle(std::string_view))StartRoutine,
                          (engine::RoutineHandle(std::string_view, Value))StartRoutine,
                          (void(std::string_view))StopRoutine, (void(engine::Steps&))StopRoutine,
                          (void(engine::RoutineHandle))StopRoutine, StopAllRoutines),
                         (), ())
};

}  // namespace game
