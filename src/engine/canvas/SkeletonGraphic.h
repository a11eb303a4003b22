#pragma once

#include "engine/animation/SkeletonAnimation.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// A skeleton on a canvas. It shows as its texture; the SkeletonAnimation beside it plays.
class SkeletonGraphic : public RawImage {
public:
    SkeletonAnimation& Skeleton() const { return *sceneObject->GetOrAdd<SkeletonAnimation>(); }

    BOOST_DESCRIBE_CLASS(SkeletonGraphic, (RawImage), (Skeleton), (), ())
};

}  // namespace engine
