/*
 * Sorts rectangles into nested quadrants, so that a query can skip those its area doesn't reach.
 * Insert walks down with ChildFor, which makes nodes as needed, and appends the element to the
 * list of the node where the walk ends. UpdateElement climbs from the element's node towards the
 * root until a node holds the new rectangle, and inserts again from there. Query has Collect walk
 * the nodes with an area that is cut at each centre. An element knows its node, so removal needs
 * no search.
 */
#include "foundation/geometry/QuadTree.h"

#include "foundation/geometry/RectExtensions.h"

namespace game {
namespace {

constexpr int RightHalf = 1;  // the bits of a quadrant's number
constexpr int LowerHalf = 2;

// The part of the area that lies in a quadrant around the centre.
QuadRect PartIn(int quadrant, const QuadRect& area, Vector2 centre) {
    // Clamped, so that a part never reaches past the area: with the centre at 4, the right part of
    // 2 to 10 is 4 to 10, and that of 6 to 10 stays whole.
    const Vector2 inner = Max(centre, area.Min());
    const Vector2 outer = Min(centre, area.Max());
    return QuadRect::MinMaxRect(quadrant & RightHalf ? inner.x : area.x, quadrant & LowerHalf ? inner.y : area.y,
                                quadrant & RightHalf ? area.XMax() : outer.x,
                                quadrant & LowerHalf ? area.YMax() : outer.y);
}

// Strict, so an area from 30 to 50 with the centre at 50 visits the left quadrants alone.
bool Reaches(int quadrant, const QuadRect& area, Vector2 centre) {
    return (quadrant & RightHalf ? area.XMax() > centre.x : area.x < centre.x) &&
           (quadrant & LowerHalf ? area.YMax() > centre.y : area.y < centre.y);
}

}  // namespace

QuadTree::QuadElement::QuadElement(float left, float top, float width, float height, Value data)
    : _data(std::move(data)) {
    Set(left, top, width, height);
}

void QuadTree::QuadElement::Set(float left, float top, float width, float height) {
    _left = left;
    _top = top;
    _right = left + width;
    _bottom = top + height;
}

// _centre is computed from _bound by its default initializer, so _bound must stay declared before
// it.
QuadTree::QuadTree(float left, float top, float width, float height, QuadTree* parent, int level)
    : _bound(left, top, width, height), _parent(parent), _level(level) {}

// Handles held elsewhere end up with a null node but keep their data. Taking the elements off
// singly also keeps the destruction of a long list from recursing through _next.
QuadTree::~QuadTree() {
    while (_first) Remove(_first, false);
}

Ref<QuadTree> QuadTree::Create(float left, float top, float width, float height) {
    return MakeRef<QuadTree>(left, top, width, height);
}

Ref<IQuadElement> QuadTree::Insert(float left, float top, float width, float height, Value data) {
    const auto element = MakeRef<QuadElement>(left, top, width, height, std::move(data));
    Insert(element);
    return element;
}

void QuadTree::Insert(Ref<QuadElement> element) {
    // Comes before the linking, which overwrites _previous while the old neighbours would still
    // point at the element.
    Remove(element, false);

    QuadTree* node = this;
    while (QuadTree* child = node->ChildFor(*element)) node = child;
    element->_node = node;
    element->_previous = std::exchange(node->_last, element.Get());
    (element->_previous ? element->_previous->_next : node->_first) = element;
}

void QuadTree::Remove(IQuadElement* element) {
    if (auto* own = dynamic_cast<QuadElement*>(element)) Remove(own, true);
}

// Takes a Ref because the list may hold the only other one, and the element is still used after it
// is unlinked.
void QuadTree::Remove(Ref<QuadElement> ele, bool recycle) {
    QuadTree* node = std::exchange(ele->_node, nullptr);
    // An element in no tree is left as it is, data included, even when recycling.
    if (!node) return;

    // Where a neighbour is missing, the node's own end is patched instead. _next is moved out
    // last, since its _previous is reached through it.
    QuadElement* previous = std::exchange(ele->_previous, nullptr);
    (ele->_next ? ele->_next->_previous : node->_last) = previous;
    (previous ? previous->_next : node->_first) = std::move(ele->_next);
    if (recycle) ele->_data = {};
}

void QuadTree::UpdateElement(IQuadElement* element, float left, float top, float width, float height) {
    auto* own = dynamic_cast<QuadElement*>(element);
    if (!own) return;
    own->Set(left, top, width, height);

    // Stops at the root even if that doesn't hold the rectangle either. For an element in no tree
    // this stays null, so nothing is inserted below and only its edges change.
    QuadTree* node = own->_node;
    while (node && node->_parent && !InCurenntBound(node->_bound, left, top, width, height)) node = node->_parent;
    if (node != own->_node) node->Insert(own);
}

bool QuadTree::InCurenntBound(const QuadRect& treeBound, float left, float top, float width, float height) {
    return RectExtensions::IsInclude(treeBound, engine::Rect{left, top, width, height});
}

Ref<engine::List> QuadTree::Query(float left, float top, float width, float height,
                                  Ref<engine::List> resultList) const {
    if (!resultList) resultList = MakeRef<engine::List>();
    Collect({left, top, width, height}, resultList->items);
    return resultList;
}

// Null when the element belongs into this node.
QuadTree* QuadTree::ChildFor(const QuadElement& element) {
    // Touching a centre line isn't crossing it: with the centre at 50, 20 to 50 goes left, 50 to
    // 70 goes right, and 40 to 60 stays in this node.
    const bool isLeft = element._right <= _centre.x;
    const bool isUpper = element._bottom <= _centre.y;
    const bool straddles = !(isLeft || element._left >= _centre.x) || (!isUpper && element._top < _centre.y);
    if (straddles || _level >= MAX_LEVEL) return nullptr;

    const int quadrant = (isLeft ? 0 : RightHalf) | (isUpper ? 0 : LowerHalf);
    Ref<QuadTree>& child = _children[quadrant];
    if (!child) {
        const QuadRect part = PartIn(quadrant, _bound, _centre);
        child = MakeRef<QuadTree>(part.x, part.y, part.width, part.height, this, _level + 1);
    }
    return child.Get();
}

void QuadTree::Collect(const QuadRect& area, std::vector<Value>& found) const {
    for (QuadElement* element = _first.Get(); element; element = element->_next.Get()) {
        // Twice the distance of the middles against the sum of the widths, which saves halving
        // both. An element from 0 to 4 and an area from 3 to 7 give 6 < 8, a hit; an area from 4
        // to 8 gives 8 < 8, so touching is none.
        const float twiceApart = std::abs((element->_left + element->_right) - (2 * area.x + area.width));
        if (twiceApart < (element->_right - element->_left) + area.width) found.emplace_back(element);
    }
    for (int quadrant = 0; quadrant < 4; ++quadrant) {
        // The area is cut at centre lines only and never checked against _bound, so elements
        // outside the root can be found too.
        if (_children[quadrant] && Reaches(quadrant, area, _centre)) {
            _children[quadrant]->Collect(PartIn(quadrant, area, _centre), found);
        }
    }
}

}  // namespace game
