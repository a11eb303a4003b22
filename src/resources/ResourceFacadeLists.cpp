// The facade's resource lists, and what they say about downloads.

#include "config/PlatformManager.h"
#include "engine/core/Log.h"
#include "engine/core/io/Files.h"
#include "foundation/io/FileUtils.h"
#include "foundation/log/OutputLogger.h"
#include "net/http/WWWRequest.h"
#include "resources/ResourceFacade.h"
#include "resources/bundles/AssetBundleManager.h"

#include <fmt/format.h>

namespace game {

using GameUpdate::UpdateFileInfo;

void ResourceFacade::InitResList(WWWResponse& response) {
    if (!response.www) throw std::invalid_argument("The reply with the resource list was already disposed");
    _resList = ResList::Parse(response.www->text());
}

void ResourceFacade::InitResListLocal() {
    const std::string file = PlatformManager::streamingAssetsPath() + "/Config/Common/ResList.json";
    const auto text = engine::ReadTextFile(file);
    if (!text) throw engine::FileError("There is no file " + file);
    _resListLocal = ResList::Parse(*text);
}

bool ResourceFacade::IsInResListBundleA(std::string_view fileName) const {
    return !_resList || !_resList->IsInGroup(fileName);
}

bool ResourceFacade::IsInResListBundleA(const AssetBundleInfo& bundle) const {
    return IsInResListBundleA(bundle.bundleFileName);
}

std::string ResourceFacade::GetResPathfromResList(std::string_view fileName, std::string_view extension) const {
    return _resListLocal ? _resListLocal->FolderOf(fileName, extension) : "";
}

bool ResourceFacade::CheckResDownLoadReady(std::string_view path, ResourceType type, std::string_view savePath) const {
    return CheckResDownLoadReady(AssetBundleManager::IdOf(path).append(Resource::GetFileExtension(type)), savePath);
}

bool ResourceFacade::CheckResDownLoadReady(std::string_view realFileName, std::string_view savePath) const {
    const AssetBundleInfo* bundle = AssetBundleManager::Instance().GetAssetBundleInfo(realFileName);
    if (!bundle) {
        OutputLogger::Error(fmt::format("CheckResDownLoadReady AssetBundle Not Found res:{}", realFileName));
        return true;
    }
    const auto isThere = [&](const AssetBundleInfo* needed) { return CheckHaveDownLoad(*needed, savePath); };
    return std::ranges::all_of(bundle->DistinctDependencies(), isThere) && isThere(bundle);
}

std::vector<UpdateFileInfo> ResourceFacade::GetUpdateInfoListByResFileName(const std::vector<std::string>& ids) const {
    ILDictionary<std::string, UpdateFileInfo> files;
    const auto add = [&](const AssetBundleInfo& bundle, std::string_view gap) {
        if (IsPackaged(bundle)) return;
        if (const UpdateFileInfo* file = ListedFile(bundle)) return files.Set(file->fileName, *file);
        engine::Log::Error(fmt::format("得不到UpdateFileInfo: {}{}{}", bundle.id, gap, bundle.bundleFileName));
    };
    for (const std::string& id : ids) {
        const AssetBundleInfo* bundle = AssetBundleManager::Instance().GetAssetBundleInfo(id);
        if (!bundle) {
            engine::Log::Error("得不到BundleInfo: " + id);
            continue;
        }
        for (const AssetBundleInfo* needed : bundle->DistinctDependencies()) add(*needed, " ");
        add(*bundle, "   ");
    }
    return files.ToList();
}

bool ResourceFacade::IsPackaged(const AssetBundleInfo& bundle) const {
    return bundle.extractFromPackage && IsInResListBundleA(bundle);
}

const UpdateFileInfo* ResourceFacade::ListedFile(const AssetBundleInfo& bundle) const {
    return _resList ? _resList->updateFileInfoDic.Find(bundle.bundleFileName) : nullptr;
}

bool ResourceFacade::CheckHaveDownLoad(const AssetBundleInfo& bundle, std::string_view savePath) const {
    if (IsPackaged(bundle)) return true;
    const UpdateFileInfo* listed = ListedFile(bundle);
    if (!listed) {
        OutputLogger::Error(
            fmt::format("CheckHaveDownLoad 得不到UpdateFileInfo: {} {}", bundle.id, bundle.bundleFileName));
        return true;
    }
    const auto file = engine::TrySafeJoin(savePath, bundle.bundleFileName);
    return file && FileUtils::GetMD5HashFromFile(*file) == listed->fileMD5;
}

}  // namespace game
