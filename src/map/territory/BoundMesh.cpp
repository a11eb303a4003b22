/*
 * Turns closed loops of axis-parallel lines into one mesh, a band one cell wide with a straight
 * quad per line and, on request, arcs at the corners. LinkLoop must run first: it gives the lines
 * their neighbours, lengths and turns, and the pieces of a line depend on those of the lines
 * beside it. GetDirection then picks the row of bandShapes that places the pieces, and BandBuilder
 * gathers vertices, uvs and triangles until Finish completes the mesh.
 */
#include "map/territory/BoundMesh.h"

namespace game {
namespace {

// Nine gaps of 10 degrees make a quarter turn and nine of 20 a half turn. The uv tables, the 10
// and 11 in the strip's pattern and the array sizes 27 and 54 rest on this number too.
constexpr int arcPoints = 10;

// Where the pieces of a line of one direction lie, from its start.
struct BandShape {
    // A cell (x, y) fills x-1 to x and y to y+1, so the offsets of opposite directions aren't
    // mirror images.
    Vector2 clockwiseCentre, anticlockwiseCentre;
    Vector2 ringCentre, hairpinCentre;  // of a half turn between two more lines of two cells, and of any other
    bool quadFromEnd;
    std::array<Vector2, 2> across;  // from a cell to the quad's two sides
    Vector2 startInset, endInset;   // from the line's ends to the quad's, between corners
    std::array<Vector2, 4> uvs;
};

// clang-format off
constexpr BandShape bandShapes[] = {
    {{-1, 0}, {-2, 2},  {-1.5, 1.5},  {-1.5, 2},  false, {{{0, 0}, {0, 1}}},  {-1, 0}, {0, 0},  {{{1, 1}, {1, 0}, {0, 1}, {0, 0}}}},
    {{0, 0},  {-2, -1}, {-1.5, -0.5}, {-2, -0.5}, true,  {{{0, 0}, {-1, 0}}}, {0, 0},  {0, 1},  {{{1, 0}, {0, 0}, {1, 1}, {0, 1}}}},
    {{0, 1},  {1, -1},  {0.5, -0.5},  {0.5, -1},  true,  {{{0, 0}, {0, 1}}},  {0, 0},  {-1, 0}, {{{0, 1}, {0, 0}, {1, 1}, {1, 0}}}},
    {{-1, 1}, {1, 2},   {0.5, 1.5},   {1, 1.5},   false, {{{0, 0}, {-1, 0}}}, {0, 1},  {0, 0},  {{{0, 0}, {1, 0}, {0, 1}, {1, 1}}}},
};
// As in the quads, u is 1 on the side that a Line_Clockwise turn bends towards. Ten points leave
// nine gaps, so v skips 0.5 to end on 1.
constexpr Vector2 clockwiseUvs[] = {
    {1, 0.5f}, {0, 0}, {0, 0.1f}, {0, 0.2f}, {0, 0.3f}, {0, 0.4f}, {0, 0.6f}, {0, 0.7f}, {0, 0.8f}, {0, 0.9f}, {0, 1}};
constexpr Vector2 anticlockwiseUvs[] = {
    {1, 0}, {1, 0.1f}, {1, 0.2f}, {1, 0.3f}, {1, 0.4f}, {1, 0.5f}, {1, 0.6f}, {1, 0.7f}, {1, 0.8f}, {1, 1},
    {0, 0}, {0, 0.1f}, {0, 0.2f}, {0, 0.3f}, {0, 0.4f}, {0, 0.5f}, {0, 0.6f}, {0, 0.7f}, {0, 0.8f}, {0, 1}};
// clang-format on

bool HasBand(int direction) {
    return direction >= BoundMesh::Right && direction <= BoundMesh::Up;
}

const BandShape& BandOf(int direction) {
    return bandShapes[direction - 1];
}

Vector2 AheadOf(int direction) {
    return BoundMesh::steps[direction].ToFloat();
}

// Going straight on counts as inward too, as GetLineTurn only calls a positive cross product
// clockwise.
bool IsInward(int turn) {
    return turn == BoundMesh::Line_Anticlosewish;
}

// A line of one cell beside an inward turn is taken up by that turn's wide arc.
bool PreviousIsShortened(const BoundLine& line) {
    return line.preLine->length == 1 && IsInward(line.preLine->preLineTurn);
}

bool IsShortenedAtEnd(const BoundLine& line) {
    return line.length == 1 && IsInward(line.nextLineTurn);
}

// The wide arcs of both turns would claim the middle one of its three cells, so one half turn
// replaces them.
bool IsHairpin(const BoundLine& line) {
    return line.length == 2 && IsInward(line.preLineTurn) && IsInward(line.nextLineTurn);
}

// Begins behind the centre, as seen along the line.
void AddArc(std::vector<Vector3>& vertices, Vector2 centre, int direction, float radius, float degreesPerPoint) {
    // A positive step turns from `arm` towards `quarter`, a negative one away from it. For Right
    // with centre (0, 1), radius 1 and 10 degrees, the points run from (1, 1) to (0, 2).
    const Vector2 arm = AheadOf(direction) * -radius, quarter{-arm.y, arm.x};
    for (int i = 0; i < arcPoints; ++i) {
        const float angle = static_cast<float>(i) * degreesPerPoint * engine::DegreesToRadians;
        vertices.push_back(ToVector3(centre + arm * engine::Cos(angle) + quarter * engine::Sin(angle)));
    }
}

std::vector<Vector3> ArcStrip(Vector2 centre, int direction, float outerRadius, float degreesPerPoint) {
    std::vector<Vector3> vertices;
    AddArc(vertices, centre, direction, outerRadius, degreesPerPoint);
    AddArc(vertices, centre, direction, outerRadius - 1, degreesPerPoint);
    return vertices;
}

// An inward turn takes a cell off that end of the line.
std::pair<Vector2, Vector2> EndsBetweenTurns(int direction, const BoundLine& line) {
    const Vector2 ahead = AheadOf(direction);
    return {line.start.XY() + ahead * IsInward(line.preLineTurn), line.end.XY() - ahead * IsInward(line.nextLineTurn)};
}

// Rows go by y, so a quad along x alternates between its ends and one along y doesn't.
std::vector<Vector3> BandQuad(int direction, Vector2 from, Vector2 to) {
    const BandShape& band = BandOf(direction);
    // Together the two swaps give the corners one order for all four directions: the row of lower
    // y first, and greater x before smaller. So DEFAULT_TRIANGLES winds every quad the same way.
    if (band.quadFromEnd) std::swap(from, to);
    std::vector quad{ToVector3(from + band.across[0]), ToVector3(from + band.across[1]), ToVector3(to + band.across[0]),
                     ToVector3(to + band.across[1])};
    if (AheadOf(direction).x != 0) std::swap(quad[1], quad[2]);
    return quad;
}

void LinkLoop(const BoundLoop& loop) {
    if (std::ranges::count(loop, nullptr)) throw std::invalid_argument("a loop of a border lacks a line");
    for (size_t i = 0; i < loop.size(); ++i) {
        BoundLine &line = *loop[i], &next = *loop[(i + 1) % loop.size()];
        line.nextLineTurn = next.preLineTurn = BoundMesh::GetLineTurn(line, next);
    }
}

class BandBuilder {
public:
    void Add(const std::vector<Vector3>& vertices, std::span<const Vector2> uvs, std::span<const int> triangles) {
        // The fixed uv tables are passed even for a piece without vertices; adding them would
        // shift the uvs of all later pieces.
        if (vertices.empty()) return;
        // Indices count from the vertices already in the mesh, so this has to come before the
        // insert.
        for (const int index : triangles) _triangles.push_back(static_cast<int>(_mesh->vertices.size()) + index);
        _mesh->vertices.insert(_mesh->vertices.end(), vertices.begin(), vertices.end());
        _mesh->uvs.insert(_mesh->uvs.end(), uvs.begin(), uvs.end());
    }

    Ref<engine::Mesh> Finish() {
        _mesh->colours.assign(_mesh->vertices.size(), Colour::White());
        _mesh->SetTriangles(std::move(_triangles));
        _mesh->RecalculateNormals();
        _mesh->RecalculateBounds();
        return _mesh;
    }

private:
    const Ref<engine::Mesh> _mesh = MakeRef<engine::Mesh>();
    std::vector<int> _triangles;
};

// The pattern once for each gap between two points of an arc, its corners moving on by one unless they are the hub.
template <size_t count>
constexpr auto AlongArc(std::array<int, count> pattern, bool zeroIsHub) {
    std::array<int, (arcPoints - 1) * count> indices{};
    for (size_t i = 0; i < indices.size(); ++i) {
        const int corner = pattern[i % count];
        indices[i] = zeroIsHub && corner == 0 ? 0 : corner + static_cast<int>(i / count);
    }
    return indices;
}

}  // namespace

// 0, 1, 2, then 0, 2, 3, up to 0, 9, 10: the hub stays while the rim moves on.
const std::array<int, 27> BoundMesh::CLOCKWISE_CORNER_TRIANGLES = AlongArc(std::array{0, 1, 2}, true);
// 0, 10, 11, 0, 11, 1 up to 8, 18, 19, 8, 19, 9, where 10 to 19 are the inner row.
const std::array<int, 54> BoundMesh::ANTI_CLOCKWISE_CORNER_TRIANGLES = AlongArc(std::array{0, 10, 11, 0, 11, 1}, false);

Ref<engine::Mesh> BoundMesh::CreateLineMeshWithCorner(const std::vector<BoundLoop>& loops) {
    BandBuilder band;
    for (const BoundLoop& loop : loops) {
        if (loop.size() < 4) continue;
        LinkLoop(loop);
        for (const Ref<BoundLine>& line : loop) {
            const int direction = GetDirection(*line);
            if (IsInward(line->preLineTurn)) {
                band.Add(GetAntiClockwiseCornerVertices(direction, *line), anticlockwiseUvs,
                         ANTI_CLOCKWISE_CORNER_TRIANGLES);
            } else {
                band.Add(GetClockwiseCornerVertices(direction, *line), clockwiseUvs, CLOCKWISE_CORNER_TRIANGLES);
            }
            band.Add(GetLineVerticesWithCorner(direction, *line), GetUVs(direction), DEFAULT_TRIANGLES);
        }
    }
    return band.Finish();
}

Ref<engine::Mesh> BoundMesh::CreateLineMesh(const BoundLoop& loop) {
    LinkLoop(loop);
    BandBuilder band;
    for (const Ref<BoundLine>& line : loop) {
        const int direction = GetDirection(*line);
        band.Add(GetVertices(direction, *line), GetUVs(direction), DEFAULT_TRIANGLES);
    }
    return band.Finish();
}

int BoundMesh::GetDirection(const BoundLine& line) {
    const Vector3 way = (line.end - line.start).Normalised();
    for (int direction = Right; direction <= Up; ++direction) {
        if (way == ToVector3(AheadOf(direction))) return direction;
    }
    return 0;
}

std::vector<Vector2> BoundMesh::GetUVs(int direction) {
    if (!HasBand(direction)) return {};
    return {BandOf(direction).uvs.begin(), BandOf(direction).uvs.end()};
}

int BoundMesh::GetLineTurn(BoundLine& current, BoundLine& next) {
    // Rounded to whole cells, as the shapes of the corners hang on exact lengths of 1 and 2.
    for (BoundLine* line : {&current, &next}) line->length = engine::Floor(Distance(line->start, line->end) + 0.5f);
    current.nextLine = &next;
    next.preLine = &current;
    return Cross(current.end - current.start, next.end - next.start).z > 0 ? Line_Clockwise : Line_Anticlosewish;
}

std::vector<Vector3> BoundMesh::GetClockwiseCornerVertices(int direction, const BoundLine& line) {
    // A corner next to such a one-cell line gets no fan; GetLineVerticesWithCorner lengthens the
    // adjoining quad over its cell instead.
    if (!HasBand(direction) || PreviousIsShortened(line) || IsShortenedAtEnd(line)) return {};
    const Vector2 centre = line.start.XY() + BandOf(direction).clockwiseCentre;
    std::vector fan{ToVector3(centre)};
    AddArc(fan, centre, direction, 1, 10);
    return fan;
}

std::vector<Vector3> BoundMesh::GetAntiClockwiseCornerVertices(int direction, const BoundLine& line) {
    // This test comes first because in a ring each line is a hairpin that follows a hairpin, and
    // still draws its own half turn. Any other line after a hairpin has its corner covered by that
    // half turn.
    if (IsHairpin(line)) return GetAntiClockwiseCornerVertices2(direction, line);
    if (!HasBand(direction) || IsHairpin(*line.preLine)) return {};
    return ArcStrip(line.start.XY() + BandOf(direction).anticlockwiseCentre, direction, 2, -10);
}

std::vector<Vector3> BoundMesh::GetAntiClockwiseCornerVertices2(int direction, const BoundLine& line) {
    if (!HasBand(direction)) return {};
    // Around a hole of one cell all four lines are two long and their half turns share a centre:
    // Right from (0, 0) and Up from (-2, 0) both give (-1.5, 1.5). Otherwise Right from (0, 0)
    // takes (-1.5, 2) and runs from (0, 2) to (-3, 2).
    const bool ring = line.length == 2 && line.nextLine->length == 2 && line.preLine->length == 2;
    const BandShape& band = BandOf(direction);
    return ArcStrip(line.start.XY() + (ring ? band.ringCentre : band.hairpinCentre), direction, 1.5f, -20);
}

std::vector<Vector3> BoundMesh::GetLineVerticesWithCorner(int direction, const BoundLine& line) {
    if (!HasBand(direction)) return {};
    const auto [from, to] = EndsBetweenTurns(direction, line);
    // One inward turn on a line of one cell, or two on a line of two, leave no straight part.
    if (from == to) return {};
    const BandShape& band = BandOf(direction);
    const Vector2 ahead = AheadOf(direction);
    // Right from (3, 3) to (-3, 3) between clockwise turns spans x from 2 to -3, which leaves both
    // turning cells to the fans. Where a fan was dropped, the quad reaches one cell further.
    return BandQuad(direction, from + band.startInset - ahead * PreviousIsShortened(line),
                    to + band.endInset + ahead * IsShortenedAtEnd(*line.nextLine));
}

// Each end reaches a cell further than between corners.
std::vector<Vector3> BoundMesh::GetVertices(int direction, const BoundLine& line) {
    if (!HasBand(direction)) return {};
    const auto [from, to] = EndsBetweenTurns(direction, line);
    const BandShape& band = BandOf(direction);
    return BandQuad(direction, from + band.startInset - AheadOf(direction), to + band.endInset + AheadOf(direction));
}

}  // namespace game
