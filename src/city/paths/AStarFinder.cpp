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

// A binary heap of places that orders ties as engine::NodeQueue does. That one was tried, with its priorities behind
// pointers: a search took four times as long.
//
// What costs here are branches that no processor foretells. So choices are made by arithmetic, priorities are compared
// as whole numbers, and the gap that DropFirst leaves sinks to the bottom, two levels at a time, before the last entry
// fills it.
class OpenList {
public:
    struct Entry {
        uint32_t priority;  // a float's bits: of those that aren't negative, they have the order
        uint32_t place;
    };

    // The memory of a list, for one at a time. Unused entries lie behind all others.
    struct Memory {
        explicit Memory(size_t places) : entries(std::bit_ceil(places), None), indexOf(places) { entries[0] = {}; }

        std::vector<Entry> entries;  // from 1; none is before the one that stands in front
        std::vector<uint16_t> indexOf;
    };

    explicit OpenList(Memory& memory) : _entries(memory.entries.data()), _indexOf(memory.indexOf.data()) {}
    ~OpenList() { std::fill_n(_entries + 1, _count, None); }

    bool Empty() const { return _count == 0; }

    // Adds the place, or lowers the priority of one that is in it.
    void Offer(size_t place, float priority, bool isNew) {
        const Entry entry{std::bit_cast<uint32_t>(priority), static_cast<uint32_t>(place)};
        _count += isNew;
        const size_t known = _indexOf[place];
        size_t index = known + ((_count - known) & -size_t{isNew});

        // Few rise, and most of these by one level.
        const Entry above = _entries[index / 2];
        const bool rises = entry.priority < above.priority;
        Put(index, rises ? above : entry);
        index >>= rises;
        for (; entry.priority < _entries[index / 2].priority; index /= 2) Put(index, _entries[index / 2]);
        Put(index, entry);
    }

    size_t First() const { return _entries[1].place; }

    void DropFirst() {
        const Entry last = std::exchange(_entries[_count], None);
        if (--_count == 0) return;

        size_t gap = 1;
        const int levels = std::bit_width(_count) - 1;
        if (levels % 2) gap = Lift(gap, 2 + IsSecondLess(2));
        for (int pair = levels / 2; pair > 0; --pair) {
            const bool second = IsSecondLess(2 * gap);
            const size_t left = IsSecondLess(4 * gap), right = 2 + IsSecondLess(4 * gap + 2);
            gap = Lift(Lift(gap, 2 * gap + second), 4 * gap + (second ? right : left));
        }
        gap >>= gap > _count;  // the lowest level isn't full
        for (; _entries[gap / 2].priority >= last.priority; gap /= 2) Put(gap, _entries[gap / 2]);
        Put(gap, last);
    }

private:
    static constexpr Entry None{std::numeric_limits<uint32_t>::max(), 0};

    bool IsSecondLess(size_t first) const { return _entries[first + 1].priority < _entries[first].priority; }

    size_t Lift(size_t to, size_t from) {
        Put(to, _entries[from]);
        return from;
    }

    void Put(size_t index, Entry entry) {
        _entries[index] = entry;
        _indexOf[entry.place] = static_cast<uint16_t>(index);
    }

    Entry* const _entries;
    uint16_t* const _indexOf;
    size_t _count = 0;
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

    // Only the main thread writes, so the steps needn't be one.
    void Mark(int x, int y, uint8_t bits, bool set) {
        const int place = PlaceOf(x, y);
        _marks[place].store(set ? MarksAt(place) | bits : MarksAt(place) & ~bits, std::memory_order_relaxed);
        _edition.store(_edition.load(std::memory_order_relaxed) + 1, std::memory_order_release);
    }

    CellPath Search(MapCell src, MapCell dest, bool crossesWalls) {
        return crossesWalls ? Search<true>(src, dest) : Search<false>(src, dest);
    }

    const int rows, columns;

private:
    // Costs that any way beats, and that none does.
    static constexpr float Unseen = engine::Infinity, Closed = -1;

    // Their order decides between ways of equal cost. Slanted and straight ones take turns.
    static constexpr Vector2Int steps[] = {{-1, -1}, {0, -1}, {1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}};
    static constexpr float lengths[] = {std::numbers::sqrt2_v<float>, 1};

    uint8_t MarksAt(int place) const { return _marks[place].load(std::memory_order_relaxed); }

    // Reads the marks, if they have changed. One that it misses has yet to make the next edition.
    void ReadMarks(bool crossesWalls) {
        const std::pair now(_edition.load(std::memory_order_acquire), crossesWalls);
        if (std::exchange(_read, now) == now) return;
        for (int y = 0; y < columns; ++y) {
            for (int x = 0, place = PlaceOf(0, y); x < rows; ++x, ++place) {
                const uint8_t marks = MarksAt(place);
                _ground[place] = (marks & Blocked) && !(crossesWalls && (marks & Wall)) ? Closed : Unseen;
            }
        }
    }

    // Flat, since a call for each cell would take a tenth of the time.
    template <bool crossesWalls>
    [[gnu::flatten]] CellPath Search(MapCell src, MapCell dest) {
        const int start = PlaceOf(src.x, src.y), target = PlaceOf(dest.x, dest.y);
        const std::lock_guard lock(_searching);
        ReadMarks(crossesWalls);
        std::ranges::copy(_ground, _costs.begin());
        _costs[target] = Unseen;
        _costs[start] = 0;

        const ptrdiff_t stride = _stride;
        std::array<ptrdiff_t, 8> offsets;
        for (int step = 0; step < 8; ++step) offsets[step] = steps[step].x + steps[step].y * stride;
        float* const costs = _costs.data();
        uint16_t* const parents = _parents.data();
        OpenList open(_memory);
        open.Offer(start, 0, true);
        while (!open.Empty()) {
            const size_t from = open.First();
            if (from == static_cast<size_t>(target)) return Retrace(start, target);

            // Few neighbours gain, and nothing tells which. To know them early, the list drops the cell only
            // afterwards.
            const float costSoFar = std::exchange(costs[from], Closed);
            unsigned gaining = 0;
#pragma unroll
            for (int step = 0; step < 8; ++step) {
                const float known = costs[from + steps[step].x + steps[step].y * stride];
                gaining |= (costSoFar + lengths[step % 2] < known) << step;
            }
            open.DropFirst();

            const Vector2Int fromTarget{static_cast<int>(from % stride) - 1 - dest.x,
                                        static_cast<int>(from / stride) - 1 - dest.y};
            for (; gaining != 0; gaining &= gaining - 1) {
                const int step = std::countr_zero(gaining);
                const size_t place = from + offsets[step];
                float length = lengths[step % 2];
                if (crossesWalls && (MarksAt(place) & Wall)) length += 10;
                const float cost = costSoFar + length;
                if (crossesWalls && cost >= costs[place]) continue;

                const auto [dx, dy] = fromTarget + steps[step];
                const float estimate = std::sqrt(static_cast<float>(static_cast<unsigned>(dx * dx + dy * dy)));
                const bool isNew = std::exchange(costs[place], cost) == Unseen;
                parents[place] = static_cast<uint16_t>(from);
                open.Offer(place, cost + estimate, isNew);
            }
        }
        return {CellAt(target)};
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
    std::atomic<int64_t> _edition = 1;  // of the marks

    std::mutex _searching;  // guards what follows
    std::pair<int64_t, bool> _read;
    std::vector<float> _ground = std::vector<float>(_places, Closed),
                       _costs = _ground;  // as a search begins, and goes on
    std::vector<uint16_t> _parents = std::vector<uint16_t>(_places);
    OpenList::Memory _memory{_places};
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
