#include "support/WidgetTest.h"

#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"

namespace support {

using engine::MakeTemplate;
using engine::World;

WidgetTest::WidgetTest(Content content) : EngineTest(content) {
    World::Copy(*MakeTemplate(R"({"name": "root", "components": [{"type": "WidgetRoot"}], "children": [
        {"name": "camera", "components": [{"type": "WidgetEvents"},
            {"type": "Camera", "orthographic": true, "size": 1, "nearClip": -10, "farClip": 10, "layers": 512}]},
        {"name": "layer", "layer": "UI", "components": [{"type": "Panel"}]}]})"));
    layer = World::Find("layer");
}

engine::SceneObject& WidgetTest::Show(std::string_view children) {
    _shown = World::Copy(*MakeTemplate(R"({"name": "shown", "children": [)" + std::string(children) + "]}"),
                         layer->transform);
    Step();
    return *_shown;
}

engine::SceneObject& WidgetTest::ObjectAt(std::string_view path) const {
    const engine::Transform* found = _shown->transform->Find(path);
    if (!found) throw std::invalid_argument("nothing is shown at " + std::string(path));
    return *found->sceneObject;
}

}  // namespace support
