#include "ui/root/HUDRoot.h"

#include "engine/scene/World.h"
#include "ui/util/UITools.h"

namespace game {
namespace {

SceneObject* FindOrMakeContainer(const std::string& name) {
    if (SceneObject* found = engine::World::Find(name)) return found;
    SceneObject* made = engine::World::Create(name);
    UITools::PutUnder(*HUDRoot::infoContainer, *made);
    return made;
}

}  // namespace

void HUDRoot::OnCreated() {
    if (go) return;
    go = sceneObject;
    infoContainer = engine::World::Find("InfoContainer");
    if (!infoContainer) throw std::logic_error("the scene has no \"InfoContainer\"");

    tipContainer = FindOrMakeContainer("TipContainer");
    menuScaleRoot = FindOrMakeContainer("MenuScaleRoot");
    mainCityUIScaleRoot = FindOrMakeContainer("MainCityUIScaleRoot");
    mapUIScaleRoot = FindOrMakeContainer("MapUIScaleRoot");
}

}  // namespace game
