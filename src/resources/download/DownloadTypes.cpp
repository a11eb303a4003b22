#include "resources/download/DownloadTypes.h"

#include "engine/core/types/TypeOf.h"
#include "resources/download/Downloader.h"
#include "resources/download/FileUpdateMgr.h"
#include "resources/download/PathManager.h"
#include "resources/download/RemoteAssetDownloader.h"
#include "resources/download/StreamingFileFlusher.h"
#include "resources/package/StreamingAssetReader.h"
#include "resources/package/UxPackageManagerEX.h"

namespace game {

void AddDownloadTypes() {
    using namespace GameUpdate;
    engine::Types::Add<UpdateFileInfo, UpdateUtils, Result, FileUpdateMgr>();
    engine::Types::Add<RemoteAssetDownloader, Downloader, StreamingFileFlusher, PathManager, ResourceUtils>();
    engine::Types::Add<UxPackageManagerEX::Unpacked, UxPackageManagerEX, StreamingAssetReader>();
}

}  // namespace game
