#include "resources/download/Downloader.h"

#include "engine/core/Log.h"
#include "engine/web/WebRequest.h"

namespace game {

std::optional<Bytes> Downloader::DownloadData(std::string_view url) {
    const auto request = engine::WebRequest::Get(url);
    request->stallTimeout = 2;
    request->Wait();
    if (request->Result() == engine::WebResult::Success && request->CarriesFile())
        return engine::ToBytes(request->Body());
    engine::Log::Error("The download of " + request->Url() + " has failed: " + request->Error());
    return std::nullopt;
}

}  // namespace game
