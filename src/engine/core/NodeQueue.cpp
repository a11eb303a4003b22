#include "engine/core/NodeQueue.h"

#include <stdexcept>

namespace engine {

void NodeQueue::Add(QueueNode& node, float priority) {
    if (Contains(node)) throw std::invalid_argument("NodeQueue::Add: the node is in the queue already");
    _heap.push_back(&node);
    node.priority = priority;
    node.queueIndex = Count();
    Raise(node);
}

QueueNode& NodeQueue::Take() {
    if (Count() == 0) throw std::out_of_range("NodeQueue::Take: the queue is empty");
    QueueNode& first = *_heap[1];
    QueueNode& last = *_heap.back();
    _heap.pop_back();
    if (Count() > 0) {
        Place(last, 1);
        Sink(last);
    }
    return first;
}

bool NodeQueue::Contains(const QueueNode& node) const {
    return node.queueIndex >= 1 && node.queueIndex <= Count() && _heap[node.queueIndex] == &node;
}

void NodeQueue::Update(QueueNode& node, float priority) {
    if (!Contains(node)) throw std::invalid_argument("NodeQueue::Update: the node is not in the queue");
    node.priority = priority;
    Raise(node);
    Sink(node);
}

void NodeQueue::Place(QueueNode& node, int index) {
    _heap[index] = &node;
    node.queueIndex = index;
}

void NodeQueue::Raise(QueueNode& node) {
    int index = node.queueIndex;
    for (; index > 1 && node.priority < _heap[index / 2]->priority; index /= 2) Place(*_heap[index / 2], index);
    Place(node, index);
}

void NodeQueue::Sink(QueueNode& node) {
    int index = node.queueIndex;
    for (int child = 2 * index; child <= Count(); child = 2 * index) {
        if (child < Count() && _heap[child + 1]->priority < _heap[child]->priority) ++child;
        if (!(_heap[child]->priority < node.priority)) break;
        Place(*_heap[child], index);
        index = child;
    }
    Place(node, index);
}

}  // namespace engine
