#include "support/ResourceTest.h"

#include "config/PlatformManager.h"
#include "engine/core/io/Files.h"
#include "engine/scene/World.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/log/StorageManager.h"
#include "resources/ResourceFacade.h"
#include "resources/ResourceManager.h"
#include "resources/ResourcesTypes.h"
#include "resources/bundles/AssetBundleManager.h"
#include "resources/bundles/AssetList.h"
#include "resources/bundles/BundlePacker.h"
#include "support/Preparation.h"

namespace support {

using namespace game;

namespace {

class MainLoop : public Component {
    void OnFrame() override {
        TaskScheduler::instance().Update();
        ResourceManager::Instance().Update();
        ResourceFacade::instance().Update();
    }
};

AssetConfig ReadAssets(const std::filesystem::path& content) {
    return AssetConfig::Decode(engine::ReadFile(content / "Config/Common/AssetList.bytes").value());
}

const AssetConfig& DefaultAssets() {
    static const AssetConfig assets = ReadAssets(ContentFolder());
    return assets;
}

const Preparation preparation([] {
    AddResourcesTypes();
    DefaultAssets();
});

}  // namespace

ResourceTest::ResourceTest(Content content) : EngineTest(content) {
    AddResourcesTypes();
    PlatformManager::Init();
    engine::World::Create("MainLoop")->Add<MainLoop>();
    if (content == Content::Default) AssetBundleManager::Instance().InitAssetConfig(DefaultAssets());
}

ResourceTest::~ResourceTest() {
    EndEngine();
    TaskScheduler::instance().Clear();
    Singletons::EndAll();
    OutputLogger::Restart();
    StorageManager::Instance().Reset();
}

void ResourceTest::Pack(const std::map<std::string, std::string>& sources) {
    const TemporaryFolder folder;
    for (const auto& [path, content] : sources) folder.Write(path, content);
    PackBundles(folder.Path(), temporaryContent.Path());
    AssetBundleManager::Instance().InitAssetConfig(ReadAssets(temporaryContent.Path()));
}

}  // namespace support
