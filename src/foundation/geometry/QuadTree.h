#pragma once

#include "foundation/Engine.h"
#include "foundation/geometry/QuadRect.h"

#include <array>

namespace game {

// The handle of a rectangle in a QuadTree. It stays valid after removal, and after the tree.
class IQuadElement : public virtual Object {
public:
    virtual float x() const = 0;
    virtual float y() const = 0;
    virtual Value Data() const = 0;

    BOOST_DESCRIBE_CLASS(IQuadElement, (), (x, y, Data), (), ())
};

// A region quadtree of rectangles with data, for scripts. Every node is a QuadTree; children are made on first need
// and stay. A rectangle lies in the deepest node whose centre lines it doesn't cross, also one outside the root.
class QuadTree : public Object {
public:
    static constexpr int MAX_LEVEL = 6;

    class QuadElement final : public IQuadElement {
    public:
        QuadElement(float left, float top, float width, float height, Value data);

        float x() const override { return _left; }
        float y() const override { return _top; }
        Value Data() const override { return _data; }
        void SetData(Value data) { _data = std::move(data); }

        // Doesn't move it to another node; UpdateElement does.
        void Set(float left, float top, float width, float height);

        // Null when it is in no tree.
        QuadTree* Node() const { return _node; }

    private:
        friend class QuadTree;

        QuadTree* _node = nullptr;
        float _left, _top, _right, _bottom;
        Value _data;
        QuadElement* _previous = nullptr;
        Ref<QuadElement> _next;

        BOOST_DESCRIBE_CLASS(QuadElement, (IQuadElement), (), (), ())
    };

    QuadTree(float left, float top, float width, float height, QuadTree* parent = nullptr, int level = 0);
    QuadTree(const QuadTree&) = delete;
    ~QuadTree() override;
    static Ref<QuadTree> Create(float left, float top, float width, float height);

    const QuadRect& Bound() const { return _bound; }
    QuadTree* Parent() const { return _parent; }

    Ref<IQuadElement> Insert(float left, float top, float width, float height, Value data);
    void Insert(Ref<QuadElement> element);  // takes it out of the node that has it

    // From whichever node has it. Recycling, which the first form does, also drops its data.
    void Remove(IQuadElement* element);
    void Remove(Ref<QuadElement> ele, bool recycle);

    // An element stays in its node as long as that holds the new rectangle.
    void UpdateElement(IQuadElement* element, float left, float top, float width, float height);

    static bool InCurenntBound(const QuadRect& treeBound, float left, float top, float width, float height);

    // Appends the candidates to the list, a new one for null, and returns it: a node's own elements before those of
    // its children. Elements are compared in x alone; y only decides which nodes are visited.
    Ref<engine::List> Query(float left, float top, float width, float height, Ref<engine::List> resultList) const;

private:
    QuadTree* ChildFor(const QuadElement& element);
    void Collect(const QuadRect& area, std::vector<Value>& found) const;

    QuadRect _bound;
    Vector2 _centre = _bound.Centre();
    Weak<QuadTree> _parent;
    int _level;
    std::array<Ref<QuadTree>, 4> _children;  // top left, top right, bottom left, bottom right

    // Linked through the elements, so that moving one allocates nothing.
    Ref<QuadElement> _first;
    QuadElement* _last = nullptr;

    BOOST_DESCRIBE_CLASS(QuadTree, (),
                         (Create, (Ref<IQuadElement>(float, float, float, float, Value))Insert,
                          (void(IQuadElement*))Remove, UpdateElement, Query),
                         (), ())
};

}  // namespace game
