#include "foundation/geometry/MathUtil.h"

#include "engine/render/Draw.h"
#include "engine/scene/Transform.h"
#include "foundation/text/NumberText.h"

namespace game {
namespace {

float RestrictTo(float limit, float angle) {
    if (angle < -limit) angle += 360;
    return angle > limit ? angle - 360 : angle;
}

// By way of the text, so that a rounded number and a shown one never differ.
template <class Int>
Int RoundAsWritten(auto value) {
    if (!std::isfinite(value)) throw std::overflow_error("can't round " + FormatNumber(value) + " to an integer");
    return Parse<Int>(FormatNumber(value, "F0"));
}

bool IsBetween(float value, float a, float b, float margin = 0) {
    return std::min(a, b) - margin <= value && value <= std::max(a, b) + margin;
}

// A quarter turn to the left on the ground plane.
Vector3 Sideways(Vector3 direction) {
    return {-direction.z, 0, direction.x};
}

// The s and t for which s·first + t·second = point, as fractions over a denominator that isn't negative.
struct Weights {
    float s, t, whole;
};
Weights Decompose(Vector2 point, Vector2 first, Vector2 second) {
    const float sign = engine::Sign(Cross(first, second));
    return {sign * Cross(point, second), sign * Cross(first, point), sign * Cross(first, second)};
}

std::vector<int> Choose(const MathUtil::Positions& target, Vector3 pos, const auto& isWanted) {
    std::vector<int> ids;
    for (const auto& [id, position] : target) {
        if (isWanted(position)) ids.push_back(id);
    }
    MathUtil::SortByDistance(pos, ids, target);
    return ids;
}

}  // namespace

bool MathUtil::FlootEqual(float f1, float f2) {
    return std::abs(f1 - f2) <= 0.00001;
}

bool MathUtil::IsApproximatelyEqualTo(double initialValue, double value) {
    return IsApproximatelyEqualTo(initialValue, value, 0.00001);
}

bool MathUtil::IsApproximatelyEqualTo(double initialValue, double value, double maximumDifferenceAllowed) {
    return std::abs(initialValue - value) < maximumDifferenceAllowed;
}

float MathUtil::RestrictAngle(float angle) {
    return RestrictTo(360, angle);
}

float MathUtil::RestrictInnerAngle(float angle) {
    return RestrictTo(180, angle);
}

int MathUtil::RoundToInt(float val) {
    return RoundAsWritten<int>(val);
}

int MathUtil::RoundToInt(double val) {
    return RoundAsWritten<int>(val);
}

int64_t MathUtil::RoundToLong(float val) {
    return RoundAsWritten<int64_t>(val);
}

int64_t MathUtil::RoundToLong(double val) {
    return RoundAsWritten<int64_t>(val);
}

MathUtil::Roots MathUtil::CalculateLinearEquationInTwoUnknwons(float a, float b, float c) {
    if (a == 0) return b == 0 ? Roots{} : Roots{true, -c / b, -c / b};

    const float discriminant = b * b + a * -4 * c;
    if (!(discriminant >= 0)) return {};
    const double root = std::sqrt(double{discriminant});
    return {true, static_cast<float>((root - b) / (2.0 * a)), static_cast<float>((-b - root) / (2.0 * a))};
}

float MathUtil::Distance2D(float x1, float y1, float x2, float y2) {
    return Vector2{x1 - x2, y1 - y2}.Length();
}

float MathUtil::DistanceXZ(Vector3 a, Vector3 b) {
    return (a - b).XZ().Length();
}

float MathUtil::SqrDistanceXZ(Vector3 a, Vector3 b) {
    return (a - b).XZ().SquaredLength();
}

float MathUtil::SqrDistanceUI(Vector3 a, Vector3 b) {
    return (a - b).XY().SquaredLength();
}

Quaternion MathUtil::LookRotationXZ(Vector3 direction) {
    return Quaternion::LookRotation(GetXZPosition(direction));
}

float MathUtil::GetAngle(Vector3 dir1, Vector3 dir2) {
    const Quaternion first = Quaternion::LookRotation(dir1);
    const Quaternion second = Quaternion::LookRotation(dir2);
    if (first == second) return 0;
    return engine::Acos(std::min(std::abs(Dot(first, second)), 1.0f)) * 2 * 57.29578f;
}

float MathUtil::TriangleArea(Vector3 p0, Vector3 p1, Vector3 p2) {
    const Vector3 base = p1 - p0;
    const Vector3 side = p2 - p0;
    const float sine = engine::Sin(Angle(base, side) * Deg2Rad);
    return base.Length() * (sine * side.Length()) * 0.5f;
}

Vector2 MathUtil::FindPointOnRectangle(Vector2 center, Vector2 size, float radians) {
    // All turns at once: added one by one, they would never raise a huge angle.
    if (radians < -PI) radians += std::ceil((-PI - radians) / (2 * PI)) * (2 * PI);

    const float corner = engine::Atan2(size.y, size.x);
    const float slope = engine::Tan(radians);
    const Vector2 half = size / 2;
    const Vector2 middle = half - center;
    const Vector2 toRightEdge{half.x, slope * half.x};
    const Vector2 toTopEdge{half.y / slope, half.y};

    if (-corner < radians && radians <= corner) return middle + toRightEdge;
    if (corner < radians && radians <= PI - corner) return middle + toTopEdge;
    if (radians > PI - corner || radians <= -(PI - corner)) return middle - toRightEdge;
    return middle - toTopEdge;
}

bool MathUtil::IsPointInRectAngle(Vector3 p, Vector3 leftTop, Vector3 rightBottom, bool canInLine) {
    if (canInLine) return leftTop.x <= p.x && p.x <= rightBottom.x && rightBottom.z <= p.z && p.z <= leftTop.z;
    return leftTop.x < p.x && p.x < rightBottom.x && rightBottom.z < p.z && p.z < leftTop.z;
}

bool MathUtil::RectWithRectIntersect(Vector3 p1, float width1, float height1, Vector3 p2, float width2, float height2) {
    return std::abs(p1.x - p2.x) < (width1 + width2) * 0.5f && std::abs(p1.z - p2.z) < (height1 + height2) * 0.5f;
}

float MathUtil::mulptis(Vector3 ps, Vector3 pe, Vector3 p) {
    return Cross((pe - ps).XZ(), (p - ps).XZ());
}

bool MathUtil::CrossPoint(Vector3 v1, Vector3 v2, Vector3 v3, Vector3 v4) {
    const auto reaches = [](Vector3 high, Vector3 low) { return high.x >= low.x && high.z >= low.z; };
    return reaches(Max(v1, v2), Min(v3, v4)) && reaches(Max(v3, v4), Min(v1, v2)) &&
           mulptis(v1, v2, v3) * mulptis(v1, v2, v4) <= 0 && mulptis(v3, v4, v1) * mulptis(v3, v4, v2) <= 0;
}

bool MathUtil::isPointInRect(Vector3 p, Vector3 v0, Vector3 v1, Vector3 v2, Vector3 v3) {
    const auto hits = [p](Vector3 from, Vector3 to) -> int { return CrossPoint(p, p + Vector3{50, 0, 0}, from, to); };
    return hits(v0, v1) + hits(v1, v2) + hits(v2, v3) + hits(v3, v0) == 1;
}

bool MathUtil::IsIntersectWithSegment(Vector3 start, Vector3 end, Vector3 checkPos, float checkRadius) {
    const auto covers = [&](Vector3 point) { return DistanceXZ(point, checkPos) <= checkRadius; };
    if (SqrDistanceXZ(start, end) < EPSILON) return covers(start);

    const Vector3 along = GetXZPosition(end - start).Normalised();
    const Vector3 across = Sideways(along).Normalised();
    if (std::abs(Dot(checkPos, across) - Dot(start, across)) > checkRadius) return false;
    return IsBetween(Dot(checkPos, along), Dot(start, along), Dot(end, along)) || covers(start) || covers(end);
}

bool MathUtil::IsCircleWithRectangle(Vector3 center, Vector3 dir, Vector3 extends, Vector3 checkPos,
                                     float checkRadius) {
    if (extends.z < 0 || extends.x < 0 || checkRadius < 0) return false;

    const auto overlapsOn = [&](Vector3 axis, float half) {
        return IsBetween(Dot(checkPos.XZ(), axis.XZ()), Dot(center - half * axis, axis),
                         Dot(center + half * axis, axis), checkRadius);
    };
    const Vector3 forward = GetXZPosition(dir).Normalised();
    return overlapsOn(forward, extends.z) && overlapsOn(Sideways(forward), extends.x);
}

bool MathUtil::IsCircleWithSector(Vector3 center, float minRadius, float maxRadius, Vector3 dir, float degree,
                                  Vector3 checkPos, float checkRadius) {
    const float distance = DistanceXZ(center, checkPos);
    if (checkRadius < 0 || distance < minRadius - checkRadius || distance > maxRadius + checkRadius) return false;

    for (const float turn : {-degree / 2, degree / 2}) {
        const Vector3 edge = GetXZPosition(Quaternion::AngleAxis(turn, Vector3::Up()) * dir).Normalised();
        if (IsIntersectWithSegment(center + edge * minRadius, center + edge * maxRadius, checkPos, checkRadius)) {
            return true;
        }
    }
    const Vector3 toCircle = GetXZPosition(checkPos - center).Normalised();
    return toCircle.SquaredLength() < EPSILON || GetAngle(GetXZPosition(dir).Normalised(), toCircle) <= degree / 2;
}

bool MathUtil::IsLineInsection(Vector2 v1, Vector2 v2, Vector2 v3, Vector2 v4) {
    const auto [s, t, whole] = Decompose(v3 - v1, v2 - v1, v3 - v4);
    return 0 <= s && s <= whole && 0 <= t && t <= whole;
}

bool MathUtil::IsPointInTriangle(Vector2 a, Vector2 b, Vector2 c, Vector2 p) {
    const auto [s, t, whole] = Decompose(p - a, b - a, c - a);
    return s >= 0 && t >= 0 && s + t <= whole;
}

bool MathUtil::IsTriangleInsect(Vector2 t10, Vector2 t11, Vector2 t12, Vector2 t20, Vector2 t21, Vector2 t22) {
    const Vector2 first[] = {t10, t11, t12};
    const Vector2 second[] = {t20, t21, t22};
    constexpr std::pair<int, int> edges[] = {{0, 1}, {0, 2}, {1, 2}};
    for (const auto& [a, b] : edges) {
        for (const auto& [c, d] : edges) {
            if (IsLineInsection(first[a], first[b], second[c], second[d])) return true;
        }
    }
    return std::ranges::any_of(second, [&](Vector2 corner) { return IsPointInTriangle(t10, t11, t12, corner); }) ||
           std::ranges::any_of(first, [&](Vector2 corner) { return IsPointInTriangle(t20, t21, t22, corner); });
}

std::vector<int> MathUtil::GetEntitiesInRange(const Positions& target, Vector3 pos, Vector3, float radius) {
    return Choose(target, pos, [&](Vector3 position) { return Distance(pos, position) <= radius; });
}

std::vector<int> MathUtil::GetEntitiesInSector(const Positions& target, Vector3 pos, Vector3 dir, float radius,
                                               float angle, float inradius) {
    return Choose(target, pos, [&](Vector3 position) {
        const float distance = Distance(pos, position);
        if (distance > radius || distance < inradius) return false;

        // Radians taken from degrees: ranges are tuned to this. Nearer than 0.5 it is NaN, which keeps the entity.
        const float allowance = engine::Asin(0.5f / distance);
        return !(Angle(position - pos, dir) - allowance > angle * 0.5f);
    });
}

std::vector<int> MathUtil::GetEntitiesFrontLine_Rect(const Positions& target, Vector3 pos, Vector3 dir, float distance,
                                                     float width, float offsetX, float offsetY) {
    const Vector3 halfSide = Sideways(dir) * (width + offsetX) * 0.5f;
    const Vector3 ahead = dir * (distance + offsetY);
    const Vector3 right = pos + halfSide, farRight = right + ahead;
    const Vector3 left = pos - halfSide, farLeft = left + ahead;

    const std::pair<Vector3, Vector3> outline[] = {
        {pos, right}, {pos, left}, {right, farRight}, {left, farLeft}, {farRight, farLeft}};
    for (const auto& [from, to] : outline) engine::Draw::Line(from, to, Colour::Red(), 2);

    return Choose(target, pos,
                  [&](Vector3 position) { return isPointInRect(position, farRight, farLeft, left, right); });
}

void MathUtil::SortByDistance(Vector3 pos, std::vector<int>& gos, const Positions& target) {
    std::ranges::stable_sort(gos, {}, [&](int id) {
        const float distance = Distance(pos, target.at(id));
        return std::isnan(distance) ? engine::Infinity : distance;
    });
}

Vector3 MathUtil::ExtractTranslationFromMatrix(const engine::Matrix4& matrix) {
    return matrix.columns[3].XYZ();
}

Quaternion MathUtil::ExtractRotationFromMatrix(const engine::Matrix4& matrix) {
    return Quaternion::LookRotation(matrix.columns[2].XYZ(), matrix.columns[1].XYZ());
}

Vector3 MathUtil::ExtractScaleFromMatrix(const engine::Matrix4& matrix) {
    return {matrix.columns[0].Length(), matrix.columns[1].Length(), matrix.columns[2].Length()};
}

MathUtil::Pose MathUtil::DecomposeMatrix(const engine::Matrix4& matrix) {
    return {ExtractTranslationFromMatrix(matrix), ExtractRotationFromMatrix(matrix), ExtractScaleFromMatrix(matrix)};
}

void MathUtil::SetTransformFromMatrix(Transform& transform, const engine::Matrix4& matrix) {
    const Pose pose = DecomposeMatrix(matrix);
    transform.SetLocalPosition(pose.localPosition);
    transform.SetLocalRotation(pose.localRotation);
    transform.SetLocalScale(pose.localScale);
}

engine::Matrix4 MathUtil::TranslationMatrix(Vector3 offset) {
    return engine::Matrix4::Compose(offset, IdentityQuaternion, Vector3::One());
}

}  // namespace game
