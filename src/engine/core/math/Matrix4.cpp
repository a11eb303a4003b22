#include "engine/core/math/Matrix4.h"

namespace engine {
namespace {

Vector4 Column(Vector3 xyz, float w) {
    return {xyz.x, xyz.y, xyz.z, w};
}

}  // namespace

Matrix4 Matrix4::Compose(Vector3 translation, Quaternion rotation, Vector3 scale) {
    return {{Column(rotation * Vector3::Right() * scale.x, 0), Column(rotation * Vector3::Up() * scale.y, 0),
             Column(rotation * Vector3::Forward() * scale.z, 0), Column(translation, 1)}};
}

Matrix4 Matrix4::InverseCompose(Vector3 translation, Quaternion rotation, Vector3 scale) {
    for (const auto axis : Vector3::Axes) scale.*axis = std::isnormal(scale.*axis) ? 1 / scale.*axis : 0;
    Matrix4 inverse = Compose({}, rotation, scale).Transposed();
    inverse.columns[3] = Column(inverse.TransformVector(-translation), 1);
    return inverse;
}

Vector3 Matrix4::TransformPoint(Vector3 point) const {
    return (*this * Column(point, 1)).XYZ();
}

Vector3 Matrix4::TransformVector(Vector3 vector) const {
    return (*this * Column(vector, 0)).XYZ();
}

Matrix4 Matrix4::Transposed() const {
    Matrix4 result;
    for (int i = 0; i < 4; ++i) result.columns[i] = {columns[0][i], columns[1][i], columns[2][i], columns[3][i]};
    return result;
}

// Gauss-Jordan elimination on columns, with the largest pivot.
Matrix4 Matrix4::Inverse() const {
    std::array<Vector4, 4> rest = columns;
    Matrix4 inverse;
    for (int row = 0; row < 4; ++row) {
        int best = row;
        for (int i = row + 1; i < 4; ++i) {
            if (std::abs(rest[i][row]) > std::abs(rest[best][row])) best = i;
        }
        const float pivot = rest[best][row];
        if (!std::isnormal(pivot)) return {std::array<Vector4, 4>{}};

        std::swap(rest[row], rest[best]);
        std::swap(inverse.columns[row], inverse.columns[best]);
        rest[row] /= pivot;
        inverse.columns[row] /= pivot;
        for (int i = 0; i < 4; ++i) {
            if (i == row) continue;
            const float factor = rest[i][row];
            rest[i] -= rest[row] * factor;
            inverse.columns[i] -= inverse.columns[row] * factor;
        }
    }
    return inverse;
}

Vector4 operator*(const Matrix4& matrix, Vector4 vector) {
    const auto& [x, y, z, w] = matrix.columns;
    return x * vector.x + y * vector.y + z * vector.z + w * vector.w;
}

Matrix4 operator*(const Matrix4& a, const Matrix4& b) {
    return {{a * b.columns[0], a * b.columns[1], a * b.columns[2], a * b.columns[3]}};
}

}  // namespace engine
