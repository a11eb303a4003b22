#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Object.h"

#include <vector>

namespace engine {

// The base of what a NodeQueue holds. Both fields are the queue's to write.
struct QueueNode : Object {
    float priority = 0;
    int queueIndex = 0;  // counted from 1
};
BOOST_DESCRIBE_STRUCT(QueueNode, (), (priority, queueIndex))

// A binary heap, lowest priority first, whose nodes know their place in it. A node is in one queue at a time.
//
// A node passes another only with a strictly lower priority. That decides ties, and with them which of several
// equally long paths a search finds.
class NodeQueue : public Object {
public:
    // Throws when the node is in the queue already.
    void Add(QueueNode& node, float priority);

    // Throws when the queue is empty.
    Ref<QueueNode> Take();

    bool Contains(const QueueNode& node) const;

    // Throws when the node is not in the queue.
    void Update(QueueNode& node, float priority);

    void Clear() { _heap.resize(1); }
    int Count() const { return static_cast<int>(_heap.size()) - 1; }

private:
    void Swap(int a, int b);
    void Raise(int index);
    void Sink(int index);

    std::vector<Ref<QueueNode>> _heap{1};  // place 0 stays empty, so the children of i are 2i and 2i + 1

    BOOST_DESCRIBE_CLASS(NodeQueue, (), (Add, Take, Contains, Update, Clear, Count), (), ())
};

}  // namespace engine
