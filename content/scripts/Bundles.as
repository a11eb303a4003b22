// No bundle can be loaded before the registry has the asset list. The sample takes the packaged one.
namespace Bundles {

void ReadList() {
    WWWRequest::Get(PlatformManager::streamingAssetsWWWPath() + "/Config/Common/AssetList.bytes", OnList, null, 0);
}

void OnList(WWWResponse@ response) {
    if (!response.IsSuccess) {
        ClientStateManager::RetryLater(Language::GetContent("launch_no_assets", response.error), ReadList);
        return;
    }
    AssetBundleManager::Instance().InitAssetConfig(AssetConfig::Decode(response.www.bytes));
    ClientStateManager::Enter(ClientState::LoadingTables);
}

}
