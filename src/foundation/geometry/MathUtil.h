#pragma once

#include "engine/core/math/Matrix4.h"
#include "engine/core/math/Rect.h"
#include "foundation/Engine.h"

#include <map>
#include <vector>

namespace game {

// Numbers and geometry for gameplay. The ground plane is x-z: what works on it ignores y. Angles are in degrees
// unless said otherwise. Any thread, but for the two operations that say so.
class MathUtil {
public:
    static constexpr float PI = engine::Pi;
    static constexpr float Deg2Rad = engine::DegreesToRadians;
    static constexpr float EPSILON = 0.001f;
    static constexpr Quaternion IdentityQuaternion{};
    static constexpr engine::Matrix4 IdentityMatrix{};

    // Numbers

    static bool FlootEqual(float f1, float f2);                             // at most 1e-5 apart
    static bool IsApproximatelyEqualTo(double initialValue, double value);  // less than 1e-5 apart
    static bool IsApproximatelyEqualTo(double initialValue, double value, double maximumDifferenceAllowed);

    // Toward ±360 and ±180, by one turn at most.
    static float RestrictAngle(float angle);
    static float RestrictInnerAngle(float angle);

    // Round the number as it is written, with 7 or 15 digits, halves away from zero. Throw std::overflow_error.
    static int RoundToInt(float val);
    static int RoundToInt(double val);
    static int64_t RoundToLong(float val);
    static int64_t RoundToLong(double val);
    static int RoundToInt(int64_t val) { return RoundToInt(static_cast<double>(val)); }
    static int64_t RoundToLong(int64_t val) { return val; }

    struct Roots {
        bool found = false;
        float result1 = NAN, result2 = NAN;

        BOOST_DESCRIBE_CLASS(Roots, (), (found, result1, result2), (), ())
    };
    // The real roots of a·x² + b·x + c. A single one is given twice.
    static Roots CalculateLinearEquationInTwoUnknwons(float a, float b, float c);

    // Distances and directions

    static float Distance2D(float x1, float y1, float x2, float y2);
    static float DistanceXZ(Vector3 a, Vector3 b);
    static float GetDistanceXZ(Vector3 a, Vector3 b) { return DistanceXZ(a, b); }
    static float SqrDistanceXZ(Vector3 a, Vector3 b);
    static float SqrDistanceUI(Vector3 a, Vector3 b);  // on x-y
    static Vector3 GetXZPosition(Vector3 position) { return {position.x, 0, position.z}; }
    static Quaternion LookRotationXZ(Vector3 direction);
    static float GetAngle(Vector3 dir1, Vector3 dir2);  // between the two look rotations
    static float TriangleArea(Vector3 p0, Vector3 p1, Vector3 p2);

    // Where a ray from the middle of a rectangle leaves it, measured from the lower left corner, less `center`.
    static Vector2 FindPointOnRectangle(Vector2 center, Vector2 size, float radians);

    // Shapes on the ground plane

    static bool IsPointInRectAngle(Vector3 p, Vector3 leftTop, Vector3 rightBottom, bool canInLine);
    // By their centres. Touching is not enough.
    static bool RectWithRectIntersect(Vector3 p1, float width1, float height1, Vector3 p2, float width2, float height2);
    // Positive when p lies left of the line from ps to pe.
    static float mulptis(Vector3 ps, Vector3 pe, Vector3 p);
    // Whether the segments v1-v2 and v3-v4 cross or touch.
    static bool CrossPoint(Vector3 v1, Vector3 v2, Vector3 v3, Vector3 v4);
    // Whether the 50 units from p along +x meet exactly one side of the quadrilateral.
    static bool isPointInRect(Vector3 p, Vector3 v0, Vector3 v1, Vector3 v2, Vector3 v3);

    // These test the circle (checkPos, checkRadius). `extends` holds half the width in x and half the length in z.
    static bool IsIntersectWithSegment(Vector3 start, Vector3 end, Vector3 checkPos, float checkRadius);
    static bool IsCircleWithRectangle(Vector3 center, Vector3 dir, Vector3 extends, Vector3 checkPos,
                                      float checkRadius);
    static bool IsCircleWithSector(Vector3 center, float minRadius, float maxRadius, Vector3 dir, float degree,
                                   Vector3 checkPos, float checkRadius);

    // Shapes in two dimensions, edges included

    static float CrossVal(Vector2 u, Vector2 v) { return Cross(u, v); }
    // Segments on one line always count as meeting.
    static bool IsLineInsection(Vector2 v1, Vector2 v2, Vector2 v3, Vector2 v4);
    static bool IsPointInTriangle(Vector2 a, Vector2 b, Vector2 c, Vector2 p);
    static bool IsTriangleInsect(Vector2 t10, Vector2 t11, Vector2 t12, Vector2 t20, Vector2 t21, Vector2 t22);

    // Choosing entities: ids, the nearest to `pos` first

    using Positions = std::map<int, Vector3>;
    static std::vector<int> GetEntitiesInRange(const Positions& target, Vector3 pos, Vector3 dir, float radius);
    static std::vector<int> GetEntitiesInSector(const Positions& target, Vector3 pos, Vector3 dir, float radius,
                                                float angle, float inradius);
    // The rectangle ahead of `pos`, scaled by the length of `dir`. Main thread: it is drawn as debug lines.
    static std::vector<int> GetEntitiesFrontLine_Rect(const Positions& target, Vector3 pos, Vector3 dir, float distance,
                                                      float width, float offsetX, float offsetY);
    static void SortByDistance(Vector3 pos, std::vector<int>& gos, const Positions& target);

    // Matrices

    struct Pose {
        Vector3 localPosition;
        Quaternion localRotation;
        Vector3 localScale;

        BOOST_DESCRIBE_CLASS(Pose, (), (localPosition, localRotation, localScale), (), ())
    };
    static Vector3 ExtractTranslationFromMatrix(const engine::Matrix4& matrix);
    static Quaternion ExtractRotationFromMatrix(const engine::Matrix4& matrix);
    static Vector3 ExtractScaleFromMatrix(const engine::Matrix4& matrix);
    static Pose DecomposeMatrix(const engine::Matrix4& matrix);
    static void SetTransformFromMatrix(Transform& transform, const engine::Matrix4& matrix);  // main thread
    static engine::Matrix4 TranslationMatrix(Vector3 offset);

    BOOST_DESCRIBE_CLASS(
        MathUtil, (),
        (FlootEqual, (bool(double, double))IsApproximatelyEqualTo, (bool(double, double, double))IsApproximatelyEqualTo,
         RestrictAngle, RestrictInnerAngle, (int(float))RoundToInt, (int(double))RoundToInt, (int(int64_t))RoundToInt,
         (int64_t(float))RoundToLong, (int64_t(double))RoundToLong, (int64_t(int64_t))RoundToLong,
         CalculateLinearEquationInTwoUnknwons, Distance2D, DistanceXZ, GetDistanceXZ, SqrDistanceXZ, SqrDistanceUI,
         GetXZPosition, LookRotationXZ, GetAngle, TriangleArea, FindPointOnRectangle, IsPointInRectAngle,
         RectWithRectIntersect, mulptis, CrossPoint, isPointInRect, IsIntersectWithSegment, IsCircleWithRectangle,
         IsCircleWithSector, CrossVal, IsLineInsection, IsPointInTriangle, IsTriangleInsect, GetEntitiesInRange,
         GetEntitiesInSector, GetEntitiesFrontLine_Rect, SortByDistance, ExtractTranslationFromMatrix,
         ExtractRotationFromMatrix, ExtractScaleFromMatrix, DecomposeMatrix, SetTransformFromMatrix, TranslationMatrix),
        (), ())
};

class MathExtensions {
public:
    static bool IsRectIntEquals(engine::RectInt rect1, engine::RectInt rect2) { return rect1 == rect2; }

    // z stays.
    static Vector3 Add(Vector3 v1, Vector2 v2) { return v1 + ToVector3(v2); }
    static Vector3 Subtract(Vector3 v1, Vector2 v2) { return v1 - ToVector3(v2); }

    BOOST_DESCRIBE_CLASS(MathExtensions, (), (IsRectIntEquals, Add, Subtract), (), ())
};

}  // namespace game
