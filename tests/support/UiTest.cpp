#include "support/UiTest.h"

#include "engine/assets/Assets.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "ui/UiTypes.h"
#include "ui/root/UIManager.h"

namespace support {

using engine::MakeTemplate;
using engine::SceneObject;
using engine::World;
using game::UIManager;

UiTest::UiTest() : ResourceTest(Content::Default) {
    game::AddUiTypes();
    World::Copy(*MakeTemplate(R"({"name": "cameras", "children": [{"name": "CameraContainer", "children": [
        {"name": "LogicMainCamera", "components": [{"type": "Camera", "layers": 1}]}]}]})"));
    MakeRoot();
}

void UiTest::MakeRoot(int notchHeight) {
    if (UIManager::instance()) World::DestroyNow(UIManager::instance()->sceneObject);
    const engine::Weak source = engine::Assets::Load<SceneObject>("UI/UIContainer");
    source->Get<UIManager>()->notchHeight = notchHeight;
    World::Copy(*source);
}

SceneObject& UiTest::Show(std::string_view children) {
    _shown =
        World::Copy(*MakeTemplate(R"({"name": "shown", "layer": "UI", "children": [)" + std::string(children) + "]}"),
                    UIManager::instance()->popLayer->transform);
    Step();
    return *_shown;
}

SceneObject& UiTest::ShowTemplate(std::string_view path) {
    Show(R"({"name": "it", "template": ")" + std::string(path) + R"("})");
    return ObjectAt("it");
}

SceneObject& UiTest::ObjectAt(std::string_view path) const {
    const engine::Transform* found = _shown->transform->Find(path);
    if (!found) throw std::invalid_argument("nothing is shown at " + std::string(path));
    return *found->sceneObject;
}

engine::Vector2 UiTest::PixelOf(const SceneObject& object) {
    return UIManager::instance()->uiCamera->ToScreen(object.transform->Position()).XY();
}

}  // namespace support
