#pragma once

#include "engine/assets/Asset.h"
#include "foundation/Engine.h"

#include <string>
#include <vector>

namespace game {

// The authored settings of a view component, for scripts to read.
class ComponentConfigAsset : public engine::DataAsset {
public:
    Vector3 offset;
    std::string viewPath;
    std::string followTargetName = "followTarget";

    // In reserve, so that a script can get a new setting without a new build.
    std::vector<float> preservedFloats;
    std::vector<Vector3> preservedVector;
    std::vector<Colour> preservedColor;
    std::vector<std::string> preservedString;

    BOOST_DESCRIBE_CLASS(ComponentConfigAsset, (engine::DataAsset),
                         (offset, viewPath, followTargetName, preservedFloats, preservedVector, preservedColor,
                          preservedString),
                         (), ())
};

}  // namespace game
