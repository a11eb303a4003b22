/*
 * Puts scene objects into the world, finds them, and passes destruction on to Lifecycle. Creating,
 * copying and loading take one path: a tree is built outside the world, held by local Refs, and
 * then handed to Lifecycle::Enter. The searches share one depth-first walk over the active
 * objects, starting from the roots that Lifecycle keeps. Call builds on Find to pass a text
 * message to a method, and moves itself to the main thread first.
 */
#include "engine/scene/World.h"

#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/templates/Template.h"
#include "engine/scene/templates/TreeCopy.h"
#include "engine/text/Text.h"

#include <fmt/format.h>

#include <charconv>

namespace engine {
namespace {

// Null and already destroyed objects are quietly ignored, and that is tested first, so a destroyed
// transform doesn't throw while a live one does.
bool NeedsDestroying(const EngineObject* object) {
    if (!object || object->Destroyed()) return false;
    if (dynamic_cast<const Transform*>(object)) throw std::invalid_argument("a transform only goes with its object");
    return true;
}

// Matches from the last name upward. For "A/B" the object must be named B, then its parent is
// tested against "A". Without a slash, npos + 1 wraps to 0, so the whole path is the name. A slash
// at position 0, as in "/A", asks for an object without a parent.
bool PathEndsAt(const Transform* transform, std::string_view path) {
    if (!transform) return false;
    const size_t slash = path.rfind('/');
    if (transform->sceneObject->name != path.substr(slash + 1)) return false;
    if (slash == path.npos) return true;
    return slash == 0 ? !transform->Parent() : PathEndsAt(transform->Parent(), path.substr(0, slash));
}

// The first, in hierarchy order, of the active objects for which the test says so.
template <class Test>
SceneObject* FindActive(std::span<Transform* const> transforms, const Test& test) {
    for (const Transform* transform : transforms) {
        SceneObject* object = transform->sceneObject;
        // Skips everything below as well, since nothing under an inactive object is active in the
        // hierarchy.
        if (!object->ActiveInHierarchy()) continue;
        if (test(*object)) return object;
        if (SceneObject* below = FindActive(transform->Children(), test)) return below;
    }
    return nullptr;
}

template <class Number>
std::optional<Value> NumberFrom(std::string_view text) {
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be used up: "12" gives 12, while "12px", an empty text or a number out
    // of range gives nothing.
    return error == std::errc() && end == text.data() + text.size() ? std::optional<Value>(number) : std::nullopt;
}

std::optional<Value> ArgumentFromText(std::string_view text, ValueKind kind) {
    switch (kind) {
        case ValueKind::Int32: return NumberFrom<int32_t>(text);
        case ValueKind::Float: return NumberFrom<float>(text);
        case ValueKind::Bool: {
            const std::string word = ToLower(text);
            return word == "true" || word == "false" ? std::optional<Value>(word == "true") : std::nullopt;
        }
        default: return text;
    }
}

}  // namespace

SceneObject* World::Create(std::string name) {
    const std::array made{Lifecycle::MakeObject(std::move(name))};
    Lifecycle::Enter(made, nullptr);
    return made[0].Get();
}

SceneObject* World::Copy(const SceneObject& source, Transform* parent) {
    const std::array made{CopyTree(source)};
    made[0]->name += "(Clone)";
    // Comes before Enter: if the check throws, the copy has not entered the world and goes with
    // the local Ref.
    Lifecycle::CheckParent(parent, made[0]->name);
    Lifecycle::Enter(made, parent);
    return made[0].Get();
}

void World::Destroy(EngineObject* object, float afterSeconds) {
    if (NeedsDestroying(object)) Lifecycle::DestroyLater(*object, afterSeconds);
}

void World::DestroyNow(EngineObject* object) {
    if (NeedsDestroying(object)) Lifecycle::DestroyNow(*object);
}

SceneObject* World::Find(std::string_view nameOrPath) {
    return FindActive(Roots(), [&](const SceneObject& object) { return PathEndsAt(object.transform, nameOrPath); });
}

Component* World::FindOldest(bool (*test)(const Component&)) {
    Component* oldest = nullptr;
    // The callback returns false each time, so the walk doesn't stop early and reaches every
    // active object. Ids are compared before the test is called: once the component with id 3 is
    // the oldest, one with id 5 isn't tested.
    FindActive(Roots(), [&](const SceneObject& object) {
        for (const Ref<Component>& component : object.Components()) {
            if ((!oldest || component->Id() < oldest->Id()) && test(*component)) oldest = component.Get();
        }
        return false;
    });
    return oldest;
}

std::span<Transform* const> World::Roots() {
    return Lifecycle::Roots();
}

void World::KeepAcrossScenes(SceneObject& object) {
    Lifecycle::KeepAcrossScenes(object);
}

void World::Load(std::string_view scene, SceneLoadMode mode) {
    const Scene loaded{std::string(scene)};  // the name may belong to something that is about to go
    std::vector<Ref<SceneObject>> made;
    const Ref<SceneFile> file = Assets::Load<SceneFile>(scene);
    if (!file) throw std::runtime_error(fmt::format("the scene \"{}\" is missing or damaged", scene));
    // All copies are made before the old scene ends, so an exception up to here leaves the running
    // scene as it was.
    for (const Ref<SceneObject>& root : file->roots) made.push_back(CopyTree(*root));

    if (mode == SceneLoadMode::Single) Lifecycle::EndScene();
    Lifecycle::Enter(made, nullptr);
    Guarded([&] { sceneLoaded.Raise(loaded, mode); });
}

void World::Call(std::string_view object, std::string_view method, std::string_view text) {
    if (!MainThread::IsCurrent()) {
        // The texts are copied because the caller's views may be gone when the posted call runs.
        return MainThread::Post([object = std::string(object), method = std::string(method), text = std::string(text)] {
            Call(object, method, text);
        });
    }

    // Handed to Send, which supplies the parameter's shape; the text can't be converted before the
    // method is known.
    const auto argumentFor = [&](const Shape& parameter) {
        if (const std::optional<Value> argument = ArgumentFromText(text, parameter.plain)) return *argument;
        throw ValueError(fmt::format("the text for {} of \"{}\" is no {}", method, object, KindName(parameter.plain)));
    };
    SceneObject* receiver = Find(object);
    // Only the first match is tried. If it lacks the method, a later object of the same name isn't
    // asked, and the warning is the same as for no object.
    if (!receiver || !ComponentTypes::Send(*receiver, method, argumentFor)) {
        Log::Warning(fmt::format("no active object \"{}\" has a method {}", object, method));
    }
}

}  // namespace engine
