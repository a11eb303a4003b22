#include "foundation/geometry/GeometryTypes.h"

#include "engine/core/TypeOf.h"
#include "engine/scene/Transform.h"
#include "foundation/geometry/AtlasUtil.h"
#include "foundation/geometry/ColorUtil.h"
#include "foundation/geometry/ExtraMethods.h"
#include "foundation/geometry/LiangBarsky.h"
#include "foundation/geometry/MathUtil.h"
#include "foundation/geometry/QuadTree.h"
#include "foundation/geometry/RectExtensions.h"

namespace game {

void AddGeometryTypes() {
    engine::Types::Add<MathUtil, MathExtensions, LiangBarsky, LiangBarsky::Clipped, RectExtensions, ColorUtil,
                       ExtraMethods, AtlasUtil, IQuadElement, QuadTree, QuadTree::QuadElement>();
}

}  // namespace game
