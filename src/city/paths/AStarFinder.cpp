#include "city/paths/AStarFinder.h"

#include "city/grid/CityConst.h"

#include <bit>
#include <numbers>

namespace game {

Vector3 MapCell::position() const {
    const float half = CityConst::CityTileRealWidth() * 0.5f;
    return {half * (y + 1.0f), half * (x + 1.0f), 0};
}

namespace {

// A binary heap of places that orders ties as engine::NodeQueue does. That one was tried: with the priorities behind
// pointers, and a branch for the smaller child, a search took half as long again.
class OpenList {
public:
    explicit OpenList(size_t places) : _heap(places + 2), _indexOf(places) {}

    bool Empty() const { return _count == 0; }
    void Clear() { _count = 0; }

    // Adds the place, or lowers the priority of one that is in it.
    void Offer(int place, float priority, bool isNew) { Raise(isNew ? ++_count : _indexOf[place], {priority, place}); }

    int Take() {
        const int first = _heap[1].place;
        const Entry last = std::exchange(_heap[_count--], {engine::Infinity, 0});
        int index = 1;
        for (int child = 2; child <= _count; child = 2 * index) {
            child += _heap[child + 1].priority < _heap[child].priority;
            if (!(_heap[child].priority < last.priority)) break;
            Put(index, _heap[child]);
            index = child;
        }
        Put(index, last);
        return first;
    }

private:
    struct Entry {
        float priority;
        int place;
    };

    void Raise(int index, Entry entry) {
        for (; entry.priority < _heap[index / 2].priority; index /= 2) Put(index, _heap[index / 2]);
        Put(index, entry);
    }

    void Put(int index, Entry entry) {
        _heap[index] = entry;
        _indexOf[entry.place] = index;
    }

    std::vector<Entry> _heap;  // from 1; no priority is below the 0 that stands before them
    std::vector<uint16_t> _indexOf;
    int _count = 0;
};

}  // namespace

// The marks, and what a search keeps for each cell. A rim of closed cells spares the search all tests of bounds.
class AStarFinder::Grid : public Object {
public:
    static constexpr uint8_t Blocked = 1, Wall = 2;

    Grid(int row, int col) : rows(row), columns(col) {}

    bool Contains(int x, int y) const { return x >= 0 && x < rows && y >= 0 && y < columns; }

    int PlaceOf(int x, int y) const {
        if (!Contains(x, y)) throw std::out_of_range(fmt::format("the path grid has no cell ({}, {})", x, y));
        return x + 1 + (y + 1) * _stride;
    }

    MapCell CellAt(int place) const {
        const int x = place % _stride - 1, y = place / _stride - 1;
        const uint8_t marks = MarksAt(place);
        return {x, y, x + y * rows, (marks & Blocked) != 0, (marks & Wall) != 0};
    }

    // Only the main thread writes, so the two steps needn't be one.
    void Mark(int x, int y, uint8_t bits, bool set) {
        const int place = PlaceOf(x, y);
        _marks[place].store(set ? MarksAt(place) | bits : MarksAt(place) & ~bits, std::memory_order_relaxed);
    }

    CellPath Search(MapCell src, MapCell dest, bool crossesWalls) {
        const int start = PlaceOf(src.x, src.y), target = PlaceOf(dest.x, dest.y);
        const std::lock_guard lock(_searching);
        for (int y = 0; y < columns; ++y) std::fill_n(&_costs[PlaceOf(0, y)], rows, Unseen);
        _costs[start] = 0;
        _open.Clear();
        _open.Offer(start, 0, true);
        while (!_open.Empty()) {
            const int place = _open.Take();
            if (place == target) return Retrace(start, target);
            Expand(place, target, {place % _stride - 1 - dest.x, place / _stride - 1 - dest.y}, crossesWalls);
        }
        return {CellAt(target)};
    }

    const int rows, columns;

private:
    // Costs that any way beats, and that none does.
    static constexpr float Unseen = engine::Infinity, Closed = -1;

    // Their order decides between ways of equal cost.
    static constexpr Vector2Int steps[] = {{-1, -1}, {0, -1}, {1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}};
    static constexpr float lengths[] = {std::numbers::sqrt2_v<float>, 1};  // they take turns

    uint8_t MarksAt(int place) const { return _marks[place].load(std::memory_order_relaxed); }

    void Expand(int from, int target, Vector2Int fromTarget, bool crossesWalls) {
        const float costSoFar = std::exchange(_costs[from], Closed);
        const auto neighbour = [&](int step) { return from + steps[step].x + steps[step].y * _stride; };

        // Few neighbours gain, and no processor guesses which: so they are picked without a branch.
        unsigned gaining = 0;
#pragma unroll
        for (int step = 0; step < 8; ++step)
            gaining |= (costSoFar + lengths[step % 2] < _costs[neighbour(step)]) << step;

        for (; gaining != 0; gaining &= gaining - 1) {
            const int step = std::countr_zero(gaining), place = neighbour(step);
            const uint8_t marks = MarksAt(place);
            float cost = costSoFar + lengths[step % 2];
            if (crossesWalls && (marks & Wall)) {
                cost = costSoFar + (lengths[step % 2] + 10);
                if (cost >= _costs[place]) continue;
            } else if ((marks & Blocked) && place != target) {
                if (_costs[place] == Unseen) _costs[place] = Closed;
                continue;
            }
            const auto [dx, dy] = fromTarget + steps[step];
            const bool isNew = std::exchange(_costs[place], cost) == Unseen;
            _parents[place] = from;
            _open.Offer(place, cost + std::sqrt(static_cast<float>(static_cast<unsigned>(dx * dx + dy * dy))), isNew);
        }
    }

    CellPath Retrace(int start, int target) const {
        size_t length = 0;
        for (int place = target; place != start; place = _parents[place]) ++length;
        CellPath path;
        path.reserve(length);
        for (int place = target; place != start; place = _parents[place]) path.push_back(CellAt(place));
        return path;
    }

    const int _stride = rows + 2;
    const size_t _places = _stride * (columns + 2);
    std::vector<std::atomic<uint8_t>> _marks = decltype(_marks)(_places);

    std::mutex _searching;  // guards what follows
    std::vector<float> _costs = std::vector<float>(_places, Closed);
    std::vector<int> _parents = std::vector<int>(_places);
    OpenList _open{_places};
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
    return HoldGrid()->Search(src, dest, false);
}

CellPath AStarFinder::FindPathCrossWall(MapCell src, MapCell dest) {
    return HoldGrid()->Search(src, dest, true);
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
