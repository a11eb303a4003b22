#pragma once

#include "engine/core/Describe.h"

#include <vector>

namespace engine {

// The base of what a NodeQueue holds. Both fields are the queue's to write.
struct QueueNode {
    float priority = 0;
    int queueIndex = 0;  // counted from 1
};
BOOST_DESCRIBE_STRUCT(QueueNode, (), (priority, queueIndex))

// A binary heap, lowest priority first, whose nodes know their place in it. It doesn't own them: a node stays alive,
// and out of other queues, while it is in this one.
//
// A node passes another only with a strictly lower priority. That decides ties, and with them which of several
// equally long paths a search finds.
class NodeQueue {
public:
    // Throws when the node is in the queue already.
    void Add(QueueNode& node, float priority);

    // Throws when the queue is empty.
    QueueNode& Take();

    bool Contains(const QueueNode& node) const;

    // Throws when the node is not in the queue.
    void Update(QueueNode& node, float priority);

    void Clear() { _heap.resize(1); }
    int Count() const { return static_cast<int>(_heap.size()) - 1; }

private:
    void Place(QueueNode& node, int index);
    void Raise(QueueNode& node);
    void Sink(QueueNode& node);

    std::vector<QueueNode*> _heap{nullptr};  // place 0 stays empty, so the children of i are 2i and 2i + 1
};

}  // namespace engine
