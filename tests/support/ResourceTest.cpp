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

void ReadAssetList() {
    const auto file = engine::ReadFile(PlatformManager::streamingAssetsPath() + "/Config/Common/AssetList.bytes");
    AssetBundleManager::Instance().InitAssetConfig(AssetConfig::Decode(file.value()));
}

}  // namespace

ResourceTest::ResourceTest(Content content) : EngineTest(content) {
    AddResourcesTypes();
    PlatformManager::Init();
    engine::World::Create("MainLoop")->Add<MainLoop>();
    if (content == Content::Default) ReadAssetList();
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
    ReadAssetList();
}

}  // namespace support
