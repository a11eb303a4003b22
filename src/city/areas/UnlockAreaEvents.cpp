#include "city/areas/UnlockAreaEvents.h"

#include "foundation/scene/Live.h"

namespace game {

void UnlockAreaEventData::Recycle(std::vector<Ref<UnlockAreaEventData>>& events) {
    for (const auto& event : std::exchange(events, {})) {
        if (event) event->Dispose();
    }
}

void UnlockAreaEventData::UpdateFrom(std::string path, Vector3 position) {
    modelPath = std::move(path);
    modelLocalPos = position;
}

void UnlockAreaEventProcesser::RefreshEventTemplate(const UnlockAreaEventData* eventData, Transform* entityParent) {
    if (!eventData || eventData->modelPath.empty()) return RemoveModelTemplates();
    if (!_eventTpl) _eventTpl = MakeRef<LocalAsyncTemplate>(entityParent, "", true, true, true);
    const Ref<LocalAsyncTemplate> model = _eventTpl;
    model->set_path(eventData->modelPath);
    model->set_rotation(Quaternion::Identity());
    model->set_position(eventData->modelLocalPos);
}

void UnlockAreaEventProcesser::RemoveModelTemplates() {
    if (const auto model = std::exchange(_eventTpl, nullptr)) model->Dispose();
}

void UnlockCityLevelSign::set_level(std::string text) {
    _level = std::move(text);
    if (!_text) _text = sceneObject->FirstBelow<engine::TextMesh>();
    Live(_text.Get()).SetText(_level);
}

}  // namespace game
