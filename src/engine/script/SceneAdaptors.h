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
    void OnCreated() override { Tell(MemberName::Own("OnCreated"), [&] { T::OnCreated(); }); }
    void OnStarted() override { Tell(MemberName::Own("OnStarted"), [&] { T::OnStarted(); }); }
    void OnFrame() override {
        Tell(MemberName::Own("OnFrame"), [&] { if constexpr (requires { T::OnFrame(); }) T::OnFrame(); });
    }
    void OnEnabled() override { Tell("OnEnabled", [&] { T::OnEnabled(); }); }
    void OnDisabled() override { Tell("OnDisabled", [&] { T::OnDisabled(); }); }
    void OnFixedStep() override {
        Tell("OnFixedStep", [&] { if constexpr (requires { T::OnFixedStep(); }) T::OnFixedStep(); });
    }
    void OnAfterFrame() override {
        Tell("OnAfterFrame", [&] { if constexpr (requires { T::OnAfterFrame(); }) T::OnAfterFrame(); });
    }
    void OnGui() override {
        Tell("OnGui", [&] { if constexpr (requires { T::OnGui(); }) T::OnGui(); });
    }
    void OnDestroyed() override { Tell("OnDestroyed", [&] { T::OnDestroyed(); }); }
    void OnVisible() override { Tell("OnVisible", [&] { T::OnVisible(); }); }
    void OnInvisible() override { Tell("OnInvisible", [&] { T::OnInvisible(); }); }
    void OnBeforeDraw(Camera& camera) override { Tell("OnBeforeDraw", [&] { T::OnBeforeDraw(camera); }, camera); }
    void OnImage(RenderTexture& from, RenderTexture& to) override {
        Tell("OnImage", [&] { T::OnImage(from, to); }, from, to);
    }
    void OnPaused(bool paused) override { Tell("OnPaused", [&] { T::OnPaused(paused); }, paused); }
    void OnFocused(bool focused) override { Tell("OnFocused", [&] { T::OnFocused(focused); }, focused); }
    void OnQuit() override { Tell("OnQuit", [&] { T::OnQuit(); }); }
    // clang-format on

private:
    // The scene's callbacks have no mark: one exception doesn't silence a component.
    void Tell(const MemberName& member, auto native, const auto&... arguments) {
        Override(Marked(Marking::None, member), native, arguments...);
    }
};

// What ComponentAdaptor forwards, as scripts declare it. No description has them, since scripts must not call them.
inline constexpr std::string_view componentCallbacks[] = {"OnCreated()",
                                                          "OnEnabled()",
                                                          "OnStarted()",
                                                          "OnFixedStep()",
                                                          "OnFrame()",
                                                          "OnAfterFrame()",
                                                          "OnDisabled()",
                                                          "OnDestroyed()",
                                                          "OnVisible()",
                                                          "OnInvisible()",
                                                          "OnBeforeDraw(Camera@)",
                                                          "OnImage(RenderTexture@, RenderTexture@)",
                                                          "OnPaused(bool)",
                                                          "OnFocused(bool)",
                                                          "OnQuit()",
                                                          "OnGui()"};

// Base::Component, Base::Steps and Base::WaitCondition.
void AddSceneBases(Domain& domain);

}  // namespace engine
