#include "engine/core/math/Bounds.h"
#include "engine/core/math/Colour.h"
#include "engine/core/math/Curve.h"
#include "engine/core/math/Matrix4.h"
#include "engine/core/math/Ray.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Scalar, ConversionsTakeHalvesToEvenAndSaturate) {
    const struct {
        double value;
        int rounded, truncated;
    } cases[] = {
        {2.5, 2, 2}, {3.5, 4, 3}, {-2.7, -3, -2}, {1e30, INT32_MAX, INT32_MAX}, {-INFINITY, INT32_MIN, INT32_MIN},
        {NAN, 0, 0}};
    for (const auto& [value, rounded, truncated] : cases) {
        EXPECT_EQ(Round(value), rounded) << value;
        EXPECT_EQ(Truncate(value), truncated) << value;
    }
    EXPECT_EQ(Truncate<int64_t>(0x1p63), INT64_MAX);
}

TEST(Vector, DegenerateInputGivesZeroAndNeverNaN) {
    EXPECT_EQ((Vector3{1e-6f, 0, 0}.Normalised()), Vector3::Zero());
    EXPECT_EQ(Angle(Vector3::Zero(), Vector3::Up()), 0);
    EXPECT_EQ(MoveTowards(Vector2::One(), Vector2::One(), -1), Vector2::One());
    EXPECT_EQ(Quaternion::LookRotation({}), Quaternion::Identity());
    EXPECT_EQ(Matrix4::InverseCompose({1, 1, 1}, {}, {2, 0, 1}).TransformPoint({5, 5, 5}), (Vector3{2, 0, 4}));
}

TEST(Quaternion, EulerAnglesTurnAboutZThenXThenY) {
    const float h = std::sqrt(0.5f);
    EXPECT_EQ(Cross(Vector3::Up(), Vector3::Forward()), Vector3::Right());
    EXPECT_EQ((Quaternion::Euler(0, 180, 45) * Vector3{1, 2, 0}), (Vector3{h, 3 * h, 0}));
    EXPECT_EQ(Quaternion::Euler(90, 90, 0) * Vector3::Up(), Vector3::Right());
}

TEST(Quaternion, AnglesAndAxesGiveTheRotationBack) {
    for (const Vector3 angles :
         {Vector3{10, 20, 30}, {350, 180, 0}, {0, 0, 180}, {0, 180, 180}, {90, 40, 10}, {270, 40, 10}}) {
        const Quaternion rotation = Quaternion::Euler(angles);
        EXPECT_LT(Angle(Quaternion::Euler(rotation.Angles()), rotation), 0.01f);
        EXPECT_LT(Angle(Quaternion::LookRotation(rotation * Vector3::Forward(), rotation * Vector3::Up()), rotation),
                  0.01f);
    }
    EXPECT_LT(Distance(Quaternion::Euler(-10, 0, 370).Angles(), {350, 0, 10}), 1e-3f);
    EXPECT_EQ(Quaternion::LookRotation(Vector3::Down()) * Vector3::Forward(), Vector3::Down());
    EXPECT_EQ(Quaternion::FromTo(Vector3::Right(), Vector3::Left()) * Vector3::Right(), Vector3::Left());
}

TEST(Quaternion, SlerpGoesTheShorterWayAtAnEvenPace) {
    EXPECT_LT(Angle(Slerp({}, Quaternion::Euler(0, 240, 0), 0.25f), Quaternion::Euler(0, -30, 0)), 0.01f);
}

TEST(Matrix4, BothInversesUndoAPose) {
    const Vector3 place{1, -2, 3}, scale{2, -1, 0.5f}, point{0.5f, 1, 2};
    const Quaternion rotation = Quaternion::Euler(20, 90, 90);
    const Matrix4 pose = Matrix4::Compose(place, rotation, scale);

    EXPECT_EQ(pose.TransformPoint(point), place + rotation * Scale(point, scale));
    EXPECT_EQ(pose.Inverse() * pose, Matrix4::Identity());
    EXPECT_EQ(Matrix4::InverseCompose(place, rotation, scale), pose.Inverse());
    EXPECT_EQ(Matrix4::Compose(place, rotation, {}).Inverse()(3, 3), 0);
}

TEST(Shapes, BoxesGrowAndPlanesMeasureWithSign) {
    Bounds box({1, 1, 1}, {2, 2, 2});
    box.Encapsulate(Vector3{-2, 1, 1});
    EXPECT_EQ(box, Bounds({0, 1, 1}, {4, 2, 2}));
    EXPECT_TRUE(box.Contains({2, 2, 2}));
    EXPECT_FALSE(box.Contains({2, 2, 2.1f}));

    const Plane floor(Vector3::Up(), {0, 1, 0});
    EXPECT_EQ(floor.Distance(Ray({0, 4, 0}, {0, -5, 0})), 3);
    EXPECT_EQ(floor.Distance(Ray({0, 4, 0}, Vector3::Up())), -3);
    EXPECT_EQ(floor.Distance(Ray({0, 4, 0}, Vector3::Right())), 0);
}

TEST(Curve, FollowsItsTangentsAndIsFlatOutside) {
    const Curve curve{{{1, 2, 0, 4}, {3, 4, 0, Infinity}, {4, 9}}};
    for (const auto& [time, value] : {std::pair{0.0f, 2}, {2, 4}, {3, 4}, {3.9f, 4}, {4, 9}, {50, 9}}) {
        EXPECT_FLOAT_EQ(curve.Evaluate(time), value) << time;
    }
    EXPECT_FLOAT_EQ(Curve::Linear(0, 0, 2, 8).Evaluate(0.5f), 2);
    EXPECT_EQ(Curve().Evaluate(1), 0);
}

TEST(Colour, ParsesSixOrEightDigitsAndNothingElse) {
    EXPECT_EQ(ToColour32(*ParseColour("#FFd700")), (Colour32{255, 215, 0, 255}));
    EXPECT_EQ(ToColour32(*ParseColour("#01020304")), (Colour32{1, 2, 3, 4}));
    for (const char* text : {"", "#", "FFD7001", "#FFD70", "#FFD70G", "#-FD700", "#0xD700"})
        EXPECT_FALSE(ParseColour(text)) << text;
}

}  // namespace
}  // namespace engine
