#pragma once

#include "engine/animation/Mark.h"
#include "engine/assets/Asset.h"
#include "engine/tween/Ease.h"

#include <vector>

namespace engine {

// How a clip changes one thing: { "path": "body", "member": "LocalScale", "keys": [[0, 0, 0, 1], [0.2, 1, 1, 1]] }.
struct ClipCurve {
    std::string path;                     // from the playing object
    std::string component = "Transform";  // or "SceneObject", which has the member "Active"
    std::string member;                   // a described field, or what follows "Set" in a method's name
    EaseKind ease = EaseKind::Linear;     // from key to key; a bool holds until the next

    // By rising time: each the time, then the numbers of a bool, number, vector or colour. One stands for all.
    std::vector<std::vector<float>> keys;
};
BOOST_DESCRIBE_STRUCT(ClipCurve, (), (path, component, member, ease, keys))

// Whoever plays it holds it by Ref, so that a file may write it in place as well as name it.
struct AnimationClip : DataAsset {
    float length = 0;  // seconds
    float frameRate = 30;
    bool loop = false;
    std::vector<Mark> marks;  // by rising time
    std::vector<ClipCurve> curves;
};
BOOST_DESCRIBE_STRUCT(AnimationClip, (DataAsset), (length, frameRate, loop, marks, curves))

}  // namespace engine
