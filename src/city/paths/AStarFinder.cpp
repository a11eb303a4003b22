#include "city/paths/AStarFinder.h"

#include "city/grid/CityConst.h"
#include "engine/core/NodeQueue.h"

namespace game {

Vector3 MapCell::position() const {
    const float half = CityConst::CityTileRealWidth() * 0.5f;
    return {half * (y + 1.0f), half * (x + 1.0f), 0};
}

// The marks, and what a search keeps for each cell. A rim of closed cells spares the search all tests of bounds.
class AStarFinder::Grid : public Object {
public:
    static constexpr uint8_t Blocked = 1, Wall = 2;

    Grid(int row, int col) : rows(row), columns(col), _stride(row + 2), _marks(_stride * (col + 2)) {
        _nodes.resize(_marks.size());
        for (int place = 0; place < std::ssize(_nodes); ++place) {
            Node& node = _nodes[place];
            node.x = place % _stride - 1;
            node.y = place / _stride - 1;
            if (!Contains(node.x, node.y)) node.visit = std::numeric_limits<uint64_t>::max();
        }
    }

    bool Contains(int64_t x, int64_t y) const { return x >= 0 && x < rows && y >= 0 && y < columns; }

    int PlaceOf(int x, int y) const {
        if (!Contains(x, y)) throw std::out_of_range(fmt::format("the path grid has no cell ({}, {})", x, y));
        return x + 1 + (y + 1) * _stride;
    }

    MapCell CellAt(int place) const {
        const int x = _nodes[place].x, y = _nodes[place].y;
        const uint8_t marks = MarksAt(place);
        return {x, y, x + y * rows, (marks & Blocked) != 0, (marks & Wall) != 0};
    }

    // Only the main thread writes, so the two steps needn't be one.
    void Mark(int x, int y, uint8_t bits, bool set) {
        const int place = PlaceOf(x, y);
        _marks[place].store(set ? MarksAt(place) | bits : MarksAt(place) & ~bits, std::memory_order_relaxed);
    }

    template <bool crossesWalls>
    CellPath Search(MapCell src, MapCell dest) {
        const int start = PlaceOf(src.x, src.y), target = PlaceOf(dest.x, dest.y);
        const std::lock_guard lock(_searching);
        _opened += 2;
        _open.Clear();
        _nodes[start].cost = 0;
        _open.Add(_nodes[start], 0);
        while (_open.Count() > 0) {
            Node& current = static_cast<Node&>(_open.Take());
            current.visit = _opened + 1;
            const int place = &current - _nodes.data();
            if (place == target) return Retrace(start, target);
            Expand<crossesWalls>(place, target);
        }
        return {CellAt(target)};
    }

    const int rows, columns;

private:
    struct Node : engine::QueueNode {
        uint64_t visit = 0;  // _opened while it is in the open list, more once it is closed: no search clears anything
        float cost = 0;
        int parent = 0;
        int x = 0, y = 0;
    };

    uint8_t MarksAt(int place) const { return _marks[place].load(std::memory_order_relaxed); }

    // The order of the directions decides between ways of equal cost.
    template <bool crossesWalls>
    void Expand(int from, int target) {
        const float costSoFar = _nodes[from].cost;
#pragma unroll
        for (const int direction : {7, 6, 5, 4, 3, 2, 1, 8}) {
            const Vector2Int step = CityDirection::steps[direction];
            const int place = from + step.x + step.y * _stride;
            Node& node = _nodes[place];
            if (node.visit > _opened) continue;
            const uint8_t marks = MarksAt(place);
            const bool climbs = crossesWalls && (marks & Wall);
            if ((marks & Blocked) && !climbs && place != target) continue;

            const float length = step.x != 0 && step.y != 0 ? std::numbers::sqrt2_v<float> : 1;
            const float cost = costSoFar + (climbs ? length + 10 : length);
            const bool isOpen = node.visit == _opened;
            if (isOpen && cost >= node.cost) continue;

            node.visit = _opened;
            node.cost = cost;
            node.parent = from;
            const int dx = node.x - _nodes[target].x, dy = node.y - _nodes[target].y;
            const float priority = cost + std::sqrt(static_cast<float>(dx * dx + dy * dy));
            isOpen ? _open.Update(node, priority) : _open.Add(node, priority);
        }
    }

    CellPath Retrace(int start, int target) const {
        size_t length = 0;
        for (int place = target; place != start; place = _nodes[place].parent) ++length;
        CellPath path;
        path.reserve(length);
        for (int place = target; place != start; place = _nodes[place].parent) path.push_back(CellAt(place));
        return path;
    }

    const int _stride;
    std::vector<std::atomic<uint8_t>> _marks;

    std::mutex _searching;  // guards what follows, but for the nodes' coordinates, which never change
    std::vector<Node> _nodes;
    engine::NodeQueue _open;
    uint64_t _opened = 0;
};

AStarFinder::AStarFinder() : _grid(MakeRef<Grid>(0, 0)) {}

AStarFinder::~AStarFinder() = default;

void AStarFinder::Initialize(int row, int col) {
    if (std::min(row, col) < 0 || std::max(row, col) > MostCells || row * col > MostCells) {
        throw std::out_of_range(fmt::format("a path grid can't have {} by {} cells", row, col));
    }
    Ref<Grid> grid = MakeRef<Grid>(row, col);
    const std::lock_guard lock(_mutex);
    std::swap(_grid, grid);
}

Ref<AStarFinder::Grid> AStarFinder::HoldGrid() const {
    const std::lock_guard lock(_mutex);
    return _grid;
}

CellPath AStarFinder::FindPath(MapCell src, MapCell dest) {
    return HoldGrid()->Search<false>(src, dest);
}

CellPath AStarFinder::FindPathCrossWall(MapCell src, MapCell dest) {
    return HoldGrid()->Search<true>(src, dest);
}

std::optional<MapCell> AStarFinder::GetCellAt(int x, int y) const {
    if (!_grid->Contains(x, y)) return std::nullopt;
    return _grid->CellAt(_grid->PlaceOf(x, y));
}

bool AStarFinder::IsWall(int x, int y) const {
    return _grid->CellAt(_grid->PlaceOf(x, y)).isWall;
}

void AStarFinder::BlockSquare(int x, int y, int expend, bool blocked) {
    for (int i = std::max(x, 0); i < _grid->rows && i <= int64_t{x} + expend; ++i) {
        for (int j = std::max(y, 0); j < _grid->columns && j <= int64_t{y} + expend; ++j) {
            _grid->Mark(i, j, Grid::Blocked, blocked);
        }
    }
}

void AStarFinder::MarkWall(int x, int y, bool wall) {
    if (_grid->Contains(x, y)) _grid->Mark(x, y, Grid::Blocked | Grid::Wall, wall);
}

void AStarFinder::MarkPost(int x, int y, bool wall) {
    for (const Vector2Int step : {Vector2Int{-1, 0}, {1, 0}, {0, -1}, {0, 1}}) {
        const auto post = GetCellAt(WrappedSum(x, 2 * step.x), WrappedSum(y, 2 * step.y));
        if (post && post->isWall) MarkWall(x + step.x, y + step.y, wall);
    }
    MarkWall(x, y, wall);
}

}  // namespace game
