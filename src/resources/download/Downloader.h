#pragma once

#include "foundation/Engine.h"

namespace game {

class Downloader {
public:
    // The whole body. Blocks the main thread, and gives up when the server is silent for 2 s; a failure is logged.
    static std::optional<Bytes> DownloadData(std::string_view url);

    BOOST_DESCRIBE_CLASS(Downloader, (), (DownloadData), (), ())
};

}  // namespace game
