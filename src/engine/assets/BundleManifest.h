#pragma once

#include "engine/assets/Asset.h"

#include <map>

namespace engine {

// Lists the bundles that were built together. It lies in one of them, under a fixed name.
class BundleManifest : public DataAsset {
public:
    static constexpr std::string_view entryName = "BundleManifest";

    std::map<std::string, std::vector<std::string>> dependencies;  // by bundle: those that it refers to

    BOOST_DESCRIBE_CLASS(BundleManifest, (DataAsset), (dependencies), (), ())
};

}  // namespace engine
