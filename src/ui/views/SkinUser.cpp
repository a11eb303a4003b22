#include "ui/views/SkinUser.h"

#include "foundation/scene/Live.h"

namespace game {

using engine::RoutineHandle;
using engine::Steps;

ScriptViewSkin& SkinUser::Skin() const {
    return Live(_viewSkin.Get());
}

RoutineHandle SkinUser::StartRoutine(Ref<Steps> routine) {
    return Start(std::move(routine), {});
}

RoutineHandle SkinUser::StartNamed(std::string_view methodName, std::span<const Value> arguments) {
    Object& skin = Skin();
    const engine::TypeInfo& type = engine::TypeOf(skin);
    return Start(type.Call(type.AddressOf(skin), methodName, arguments).As<Ref<Steps>>(), methodName);
}

RoutineHandle SkinUser::Start(Ref<Steps> steps, std::string_view methodName) {
    const Ref<SkinUser> self(this);
    const RoutineHandle handle = Skin().StartRoutine(steps);
    std::erase_if(_routines, [](const Started& started) { return !started.handle.Running(); });
    _routines.push_back({handle, steps, std::string(methodName)});
    return handle;
}

// Copies, since the end of a routine runs script code.
void SkinUser::StopRoutine(std::string_view methodName) {
    for (const Started& started : std::vector(_routines)) {
        if (!methodName.empty() && started.methodName == methodName) started.handle.Stop();
    }
}

void SkinUser::StopRoutine(Steps& routine) {
    for (const Started& started : std::vector(_routines)) {
        if (started.steps == &routine) started.handle.Stop();
    }
}

}  // namespace game
