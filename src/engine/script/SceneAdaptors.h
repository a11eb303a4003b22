#pragma once

#include "engine/assets/Texture.h"
#include "engine/render/Camera.h"
#include "engine/scene/ForeignComponent.h"
#include "engine/scene/SceneObject.h"
#include "engine/script/Adaptor.h"

namespace engine {

class Domain;

// Shows a script object's class, methods and variables to the scene.
class ScriptComponent : public ForeignComponent {
public:
    std::string ClassName() const override;
    bool IsA(std::string_view className) const override;
    const Shape* ParameterOf(std::string_view method) const override;
    void CallMethod(std::string_view method, std::span<const Value> arguments) override;
    std::vector<Field> Fields() const override;
    Value GetField(std::string_view name) const override;
    void SetField(std::string_view name, const Value& value) override;

protected:
    explicit ScriptComponent(Object& self) : _self(self) {}
    ~ScriptComponent() = default;

private:
    Object& _self;
};

// The adaptor of Component, and the base of the adaptor of every class derived from it: the scene makes and finds such
// script classes by name, and their callbacks are methods named like the native ones. OnCreated, OnStarted and OnFrame
// count only where the object's own class declares them.
template <std::derived_from<Component> T>
class ComponentAdaptor : public Adaptor<T>, public ScriptComponent {
public:
    template <class... Arguments>
    explicit ComponentAdaptor(Arguments&&... arguments)
        : Adaptor<T>(std::forward<Arguments>(arguments)...), ScriptComponent(static_cast<Object&>(*this)) {}

protected:
    using ScriptLink::Implement;
    using ScriptLink::Override;

    // clang-format off
    void OnCreated() override { Override(MemberName::Own("OnCreated"), [&] { T::OnCreated(); }); }
    void OnStarted() override { Override(MemberName::Own("OnStarted"), [&] { T::OnStarted(); }); }
    void OnFrame() override { Override(MemberName::Own("OnFrame"), [&] { T::OnFrame(); }); }
    void OnEnabled() override { Override("OnEnabled", [&] { T::OnEnabled(); }); }
    void OnDisabled() override { Override("OnDisabled", [&] { T::OnDisabled(); }); }
    void OnFixedStep() override { Override("OnFixedStep", [&] { T::OnFixedStep(); }); }
    void OnAfterFrame() override { Override("OnAfterFrame", [&] { T::OnAfterFrame(); }); }
    void OnGui() override { Override("OnGui", [&] { T::OnGui(); }); }
    void OnDestroyed() override { Override("OnDestroyed", [&] { T::OnDestroyed(); }); }
    void OnVisible() override { Override("OnVisible", [&] { T::OnVisible(); }); }
    void OnInvisible() override { Override("OnInvisible", [&] { T::OnInvisible(); }); }
    void OnBeforeDraw(Camera& camera) override { Override("OnBeforeDraw", [&] { T::OnBeforeDraw(camera); }, camera); }
    void OnImage(RenderTexture& from, RenderTexture& to) override {
        Override("OnImage", [&] { T::OnImage(from, to); }, from, to);
    }
    void OnPaused(bool paused) override { Override("OnPaused", [&] { T::OnPaused(paused); }, paused); }
    void OnFocused(bool focused) override { Override("OnFocused", [&] { T::OnFocused(focused); }, focused); }
    void OnQuit() override { Override("OnQuit", [&] { T::OnQuit(); }); }
    // clang-format on
};

// Base::Component, Base::Steps and Base::WaitCondition.
void AddSceneBases(Domain& domain);

}  // namespace engine
