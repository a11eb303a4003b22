#pragma once

#include "engine/animation/SkeletonAnimation.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// A skeleton on a canvas. It shows as its texture; the SkeletonAnimation beside it plays.
class SkeletonGraphic : public RawImage {
public:
    SkeletonAnimation& Skeleton() const { return *sceneObject->GetOrAdd<SkeletonAnimation>(); }

protected:
    // A skeleton has a size of its own, so its rectangle may well have none.
    void Fill(Geometry& geometry, Rect place) override {
        const Vector2 own = texture ? Vector2Int{texture->Width(), texture->Height()}.ToFloat() : Vector2();
        RawImage::Fill(geometry, place.Size() == Vector2() ? Rect::FromMinMax(own / -2, own / 2) : place);
    }

private:
    BOOST_DESCRIBE_CLASS(SkeletonGraphic, (RawImage), (Skeleton), (), ())
};

}  // namespace engine
