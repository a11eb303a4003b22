#include "foundation/geometry/MathUtil.h"

#include "engine/render/Draw.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"
#include "foundation/geometry/BezierUtil.h"
#include "foundation/geometry/LiangBarsky.h"
#include "foundation/helpers/ExtraMethods.h"
#include "support/EngineTest.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::ElementsAre;
using testing::FieldsAre;
using testing::IsNan;

Vector3 At(float x, float z) {
    return {x, 7, z};
}

TEST(MathUtil, RoundsTheWrittenNumberAwayFromZero) {
    EXPECT_EQ(MathUtil::RoundToInt(2.4999999f), 3);
    EXPECT_EQ(MathUtil::RoundToInt(2.4999999), 2);
    EXPECT_EQ(MathUtil::RoundToInt(-2.5), -3);
    EXPECT_EQ(MathUtil::RoundToLong(123456792.0f), 123456800);
    for (const double value : {3e9, 1e300, double{NAN}}) EXPECT_THROW(MathUtil::RoundToInt(value), std::overflow_error);
}

TEST(MathUtil, AnglesAreCorrectedByOneTurnAtMost) {
    EXPECT_EQ(MathUtil::RestrictAngle(-800), -440);
    EXPECT_EQ(MathUtil::RestrictInnerAngle(190), -170);
    EXPECT_EQ(MathUtil::RestrictInnerAngle(-180), -180);
}

TEST(MathUtil, RootsAreNaNWhenThereAreNone) {
    const auto roots = MathUtil::CalculateLinearEquationInTwoUnknwons;
    EXPECT_THAT(roots(1, -3, 2), FieldsAre(true, 2, 1));
    EXPECT_THAT(roots(1, 2, 1), FieldsAre(true, -1, -1));
    EXPECT_THAT(roots(0, 2, -4), FieldsAre(true, 2, 2));
    EXPECT_THAT(roots(0, 0, 5), FieldsAre(false, IsNan(), IsNan()));
    EXPECT_THAT(roots(1, 0, 1), FieldsAre(false, IsNan(), IsNan()));
}

TEST(MathUtil, FindsWhereARayLeavesARectangle) {
    constexpr float pi = MathUtil::PI;
    const std::pair<float, Vector2> cases[] = {{0, {4, 1}},  {pi / 4, {3, 2}},  {pi / 2, {2, 2}},
                                               {pi, {0, 1}}, {-pi / 4, {3, 0}}, {-3.5f * pi, {2, 2}}};
    for (const auto& [angle, point] : cases) {
        EXPECT_EQ(MathUtil::FindPointOnRectangle({1, 0}, {4, 2}, angle), point - Vector2::Right()) << angle;
    }
    EXPECT_TRUE(std::isnan(MathUtil::FindPointOnRectangle({}, {4, 2}, -engine::Infinity).x));
}

TEST(MathUtil, TellsWhichShapesMeet) {
    using M = MathUtil;
    const auto inWideBox = [](Vector3 p) { return M::isPointInRect(p, At(0, 0), At(60, 0), At(60, 1), At(0, 1)); };
    const auto inSector = [](float inner, Vector3 p) {
        return M::IsCircleWithSector({}, inner, 5, At(0, 1), 90, p, 0.5f);
    };
    const std::pair<bool, bool> cases[] = {
        {M::CrossPoint(At(0, 0), At(1, 1), At(1, 1), At(2, 0)), true},
        {M::CrossPoint(At(0, 0), At(1, 0), At(2, 0), At(3, 0)), false},
        {inWideBox(At(30, 0.5f)), true},
        {inWideBox(At(5, 0.5f)), false},  // the probe falls short
        {M::IsPointInRectAngle(At(0, 1), At(0, 2), At(2, 0), true), true},
        {M::IsPointInRectAngle(At(0, 1), At(0, 2), At(2, 0), false), false},
        {M::RectWithRectIntersect(At(0, 0), 2, 2, At(2, 0), 2, 2), false},
        {M::IsIntersectWithSegment(At(0, 0), At(4, 0), At(2, 1), 1), true},
        {M::IsIntersectWithSegment(At(0, 0), At(4, 0), At(4.8f, 0.8f), 1), false},
        {M::IsIntersectWithSegment(At(0, 0), At(0, 0), At(0, 1), 1), true},
        {M::IsCircleWithRectangle({}, At(1, 0), {1, 0, 3}, At(3.5f, 1.5f), 0.5f), true},
        {M::IsCircleWithRectangle({}, At(1, 0), {1, 0, 3}, At(0, 2), 0.5f), false},
        {inSector(2, At(0, 3)), true},
        {inSector(2, At(3, 2.5f)), true},
        {inSector(2, At(3, 2)), false},
        {inSector(2, At(0, 1)), false},
        {inSector(0, At(0, 0)), true},
        {M::IsLineInsection({0, 0}, {2, 2}, {0, 2}, {2, 0}), true},
        {M::IsLineInsection({0, 0}, {2, 2}, {0, 2}, {0.5f, 1.5f}), false},
        {M::IsLineInsection({0, 0}, {1, 0}, {0, 1}, {1, 1}), false},
        {M::IsLineInsection({0, 0}, {1, 0}, {2, 0}, {3, 0}), true},
        {M::IsTriangleInsect({2, 1}, {3, 2}, {1, 3}, {0, 0}, {0, 9}, {9, 0}), true},
        {M::IsTriangleInsect({6, 5}, {7, 6}, {5, 7}, {0, 0}, {0, 9}, {9, 0}), false},
    };
    for (const auto& row : cases) EXPECT_EQ(row.first, row.second) << "row " << &row - cases;
}

using MathUtilTest = support::EngineTest;

TEST_F(MathUtilTest, ChoosesEntitiesNearestFirst) {
    const MathUtil::Positions all{
        {1, {0, 0, 5}}, {2, {0, 0, -0.3f}}, {3, {2, 0, 0.5f}}, {4, {0.5f, 0, 1}}, {5, {0, 0, 6}}};
    EXPECT_THAT(MathUtil::GetEntitiesInRange(all, {}, {}, 5), ElementsAre(2, 4, 3, 1));
    EXPECT_THAT(MathUtil::GetEntitiesInSector(all, {}, Vector3::Forward(), 5, 90, 0), ElementsAre(2, 4, 1));
    EXPECT_THAT(MathUtil::GetEntitiesFrontLine_Rect(all, {}, Vector3::Forward(), 5, 1, 1, 0.5f), ElementsAre(4, 1));

    Step(1);
    EXPECT_EQ(engine::Draw::Lines().size(), 5u);
    Step(1);
    EXPECT_TRUE(engine::Draw::Lines().empty());
}

TEST_F(MathUtilTest, AMatrixBecomesATransformsPose) {
    const auto matrix = engine::Matrix4::Compose({1, 2, 3}, Quaternion::Euler(10, 20, 30), {2, 3, 4});
    Transform& transform = *engine::World::Create()->transform;
    MathUtil::SetTransformFromMatrix(transform, matrix);
    EXPECT_EQ(transform.LocalToWorld(), matrix);
    ExtraMethods::Reset(transform);
    EXPECT_EQ(transform.LocalToWorld(), MathUtil::IdentityMatrix);
}

TEST(BezierUtil, ArchesUpToTheCapAndIsZeroOffTheCurve) {
    const Vector3 from{0, 0, 0}, to{50, 0, 0};
    const Vector3 middle = BezierUtil::GetMiddlePosition(from, to, -1);
    EXPECT_EQ(BezierUtil::LerpPosition(from, middle, to, 0.5f), (Vector3{25, 5, 0}));
    EXPECT_EQ(BezierUtil::LerpDirection(from, middle, to, 1), (Vector3{25, -10, 0}));
    EXPECT_EQ(BezierUtil::GetMiddlePosition(from, to, 10), (Vector3{25, 3, 0}));
    EXPECT_EQ(BezierUtil::LerpPosition(from, to, 1.5f), Vector3::Zero());
}

TEST(LiangBarsky, CutsSegmentsToTheRectangle) {
    LiangBarsky square{1, 1, 0, 0};
    square.ValidateCoordinate();
    EXPECT_THAT(square.ClipLine(-1, 0.5f, 3, 0.5f), FieldsAre(true, 0, 0.5f, 1, 0.5f));
    EXPECT_THAT(square.ClipLine(-3, 0, -1, 1), FieldsAre(false, -3, 0, -1, 1));
    EXPECT_TRUE(square.ClipLine(0, 0, 0, 0).visible);
    EXPECT_FALSE(square.ClipLine(0, 0, 1, 0).visible);
}

}  // namespace
}  // namespace game
