#pragma once

#include "engine/core/math/Quaternion.h"

#include <array>

namespace engine {

// Transforms column vectors, so a * b applies b first. The identity by default.
struct Matrix4 {
    // The images of the x, y and z axes, then the translation.
    std::array<Vector4, 4> columns{{{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}}};

    static constexpr Matrix4 Identity() { return {}; }

    // Scales, then turns, then moves.
    static Matrix4 Compose(Vector3 translation, Quaternion rotation, Vector3 scale);
    // Undoes that. An axis whose scale is zero maps to 0.
    static Matrix4 InverseCompose(Vector3 translation, Quaternion rotation, Vector3 scale);

    float operator()(int row, int column) const { return columns[column][row]; }
    float& operator()(int row, int column) { return columns[column][row]; }

    // Without division by w. A vector ignores the translation.
    Vector3 TransformPoint(Vector3 point) const;
    Vector3 TransformVector(Vector3 vector) const;

    Matrix4 Transposed() const;
    Matrix4 Inverse() const;  // all zeros when there is none

    friend bool operator==(const Matrix4&, const Matrix4&) = default;
};
BOOST_DESCRIBE_STRUCT(Matrix4, (), (columns))

Vector4 operator*(const Matrix4& matrix, Vector4 vector);
Matrix4 operator*(const Matrix4& a, const Matrix4& b);

}  // namespace engine
