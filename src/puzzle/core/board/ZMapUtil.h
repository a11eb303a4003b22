#pragma once

#include "puzzle/core/board/ZCoordinate.h"

#include <algorithm>
#include <vector>

namespace game {

// One value for each position of a board. Outside it reads as the value that it began with, and takes nothing.
template <class T>
class ZMapUtil {
public:
    ZMapUtil() = default;
    ZMapUtil(int width, int height, T initValue)
        : _width(width), _height(height), _cells(size_t(width) * height, initValue), _initValue(initValue) {}

    static ZMapUtil Make(int width, int height, T initValue) { return {width, height, std::move(initValue)}; }

    int width() const { return _width; }
    int height() const { return _height; }
    bool IsInMap(int x, int y) const { return ZCoordinate{x, y}.IsInBox(_width, _height); }

    const T& Get(int x, int y) const { return IsInMap(x, y) ? _cells[x * _height + y] : _initValue; }
    const T& operator[](ZCoordinate at) const { return Get(at.x, at.y); }

    void Set(int x, int y, T value) {
        if (IsInMap(x, y)) _cells[x * _height + y] = std::move(value);
    }
    void Clear(T value) { std::ranges::fill(_cells, value); }

private:
    int _width = 0;
    int _height = 0;
    std::vector<T> _cells;
    T _initValue{};

    BOOST_DESCRIBE_CLASS(ZMapUtil, (), (Make, width, height, IsInMap, Get, Set, Clear), (), ())
};

}  // namespace game
