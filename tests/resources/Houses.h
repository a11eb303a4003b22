#pragma once

#include "engine/assets/Assets.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/scene/World.h"
#include "resources/ResourceFacade.h"
#include "resources/ResourceManager.h"
#include "resources/bundles/AssetBundleManager.h"
#include "support/LogCapture.h"
#include "support/Pictures.h"
#include "support/ResourceTest.h"

#include <gmock/gmock.h>

namespace game {

// Hut and Barn both need the material Wood, which needs the texture Grain. Tent does too, but has to be downloaded.
class Houses : public support::ResourceTest {
protected:
    Houses() {
        const auto house = [](const std::string& name) {
            return R"({"name": ")" + name + R"(", "position": [1, 2, 3],
                       "components": [{"type": "MeshRenderer", "sharedMaterials": ["Art/Wood"]}]})";
        };
        Pack({{"Bundle_A/Prefabs/Hut.template", house("Hut")},
              {"Bundle_A/Prefabs/Barn.template", house("Barn")},
              {"Bundle_C/Camp/Prefabs/Tent.template", house("Tent")},
              {"Bundle_A/Prefabs/UI/Sign.template", R"({"name": "Sign"})"},
              {"Bundle_A/Art/Wood.mat", R"({"textures": {"_MainTex": "Art/Grain"}})"},
              {"Bundle_A/Art/Grain.png", support::Png(2, 2)}});
    }

    AssetBundleInfo& Record(std::string_view id) { return *bundles.GetAssetBundleInfo(id); }

    Ref<Resource> Load(const std::string& name) { return manager.Load("Prefabs/" + name, ResourceType::Template); }
    Ref<Resource> LoadAsync(const std::string& name, Resource::Callback callback = {}) {
        return manager.LoadAsync("Prefabs/" + name, ResourceType::Template, std::move(callback));
    }

    // Whether it is a house with its material and that one's texture.
    static bool IsWhole(engine::EngineObject* house) {
        const auto* object = dynamic_cast<SceneObject*>(house);
        const engine::Material* wood = object ? object->Get<engine::MeshRenderer>()->SharedMaterial() : nullptr;
        return wood && wood->MainTexture();
    }

    static bool AnythingLoaded() {
        return engine::Assets::FindLoaded([](engine::EngineObject&) { return true; });
    }

    ResourceManager& manager = ResourceManager::Instance();
    ResourceFacade& facade = ResourceFacade::instance();
    AssetBundleManager& bundles = AssetBundleManager::Instance();
    support::LogCapture log;
};

}  // namespace game
