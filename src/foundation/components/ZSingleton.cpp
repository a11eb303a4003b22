#include "foundation/components/ZSingleton.h"

#include "engine/core/Log.h"
#include "engine/core/types/TypeInfo.h"
#include "engine/scene/World.h"
#include "foundation/log/OutputLogger.h"

namespace game {

void ZSingletonManager::Add(SceneObject* host) {
    std::erase_if(Singletons, [](const Weak<SceneObject>& recorded) { return !recorded; });
    Singletons.emplace_back(host);
}

void ZSingletonManager::Destroy() {
    for (SceneObject* host : std::exchange(Singletons, {})) engine::World::Destroy(host);
}

namespace ZSingleton {

void Slot::Apply(Component& newcomer) {
    _applicants.emplace_back(&newcomer);
}

Component* Slot::Current(const std::type_info& type) {
    for (size_t i = 0; i < _applicants.size();) {
        Component* applicant = _applicants[i];
        if (applicant && (!applicant->sceneObject || applicant->sceneObject->IsTemplate())) {
            ++i;
            continue;
        }
        _applicants.erase(_applicants.begin() + i);
        if (applicant && std::exchange(_instance, applicant)) {
            engine::Log::Info("Singleton " + engine::NameOf(type) + " duplicated");
        }
    }
    return _instance;
}

Component& Slot::CurrentOrNew(const std::type_info& type, void (*addTo)(SceneObject&)) {
    if (Component* current = Current(type)) return *current;

    const std::string name = engine::NameOf(type);
    SceneObject* host = engine::World::Create(name);
    addTo(*host);
    // The game has sound players of its own, so whoever asks for the puzzle's has made a mistake.
    if (name.ends_with("ZAudioManager")) OutputLogger::Error("ZAudioManager should not come into existence");
    ZSingletonManager::Add(host);

    Component* made = Current(type);
    if (!made) throw std::logic_error(name + " destroyed itself while it was created");
    return *made;
}

}  // namespace ZSingleton
}  // namespace game
