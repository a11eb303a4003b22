#include "ui/views/BaseScriptView.h"

#include "foundation/scene/Live.h"

namespace game {

using engine::RoutineHandle;
using engine::Steps;

void BaseScriptView::SetObjectAndViewSkin(SceneObject& viewObj) {
    _sceneObject = &viewObj;
    _viewSkin = viewObj.Get<ScriptViewSkin>();
    if (_viewSkin) _viewSkin->bindData = this;
}

void BaseScriptView::Dispose() {
    _sceneObject = nullptr;
    _viewSkin = nullptr;
}

std::string BaseScriptView::id() const {
    return Live(sceneObject()).name;
}

ScriptViewSkin& BaseScriptView::Skin() const {
    return Live(_viewSkin.Get());
}

RoutineHandle BaseScriptView::StartRoutine(Ref<Steps> routine) {
    return Start(std::move(routine), {});
}

RoutineHandle BaseScriptView::StartNamed(std::string_view methodName, std::span<const Value> arguments) {
    Object& skin = Skin();
    const engine::TypeInfo& type = engine::TypeOf(skin);
    return Start(type.Call(type.AddressOf(skin), methodName, arguments).As<Ref<Steps>>(), methodName);
}

RoutineHandle BaseScriptView::Start(Ref<Steps> steps, std::string_view methodName) {
    const Ref<BaseScriptView> self(this);
    const RoutineHandle handle = Skin().StartRoutine(steps);
    std::erase_if(_routines, [](const Started& started) { return !started.handle.Running(); });
    _routines.push_back({handle, steps, std::string(methodName)});
    return handle;
}

// Copies, since the end of a routine runs script code.
void BaseScriptView::StopRoutine(std::string_view methodName) {
    for (const Started& started : std::vector(_routines)) {
        if (!methodName.empty() && started.methodName == methodName) started.handle.Stop();
    }
}

void BaseScriptView::StopRoutine(Steps& routine) {
    for (const Started& started : std::vector(_routines)) {
        if (started.steps == &routine) started.handle.Stop();
    }
}

}  // namespace game
